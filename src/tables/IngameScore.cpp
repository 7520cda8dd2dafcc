/*
 * Reads one text with five lists, divided by blank lines: the score types, then the steps for
 * normal blocks, gimmicks, combos and moves. TakeList cuts each list off the front, so the calls
 * in Load must keep the order of the text. ReadSteps spreads each list over an array indexed by
 * count, which At reads.
 */
#include "tables/IngameScore.h"
#include "engine/base/Text.h"
#include "util/Parsing.h"

Table::IngameScoreTable Table::IngameScore;

namespace Table {
namespace {
std::string_view TakeList(std::string_view& csv) {
    const auto [list, rest] = Text::Cut(csv, "\n\n");
    // Moves the caller's view past the list, so the next call starts at the following one.
    csv = rest;
    return list;
}

template <class Row> std::vector<Row> ReadList(std::string_view csv) {
    std::vector<Row> rows;
    ReadRows(csv, ValueInfoOf<std::vector<Row>>(), &rows);
    return rows;
}
}

const tb_scoreType* IngameScoreTable::TryGetScoreTypeByKind(ScoreKind kind) const {
    const auto found = scores_.find(kind);
    return found == scores_.end() ? nullptr : &found->second;
}

int IngameScoreTable::At(const Steps& steps, int count) {
    // A count beyond the end gets the last value and a negative one the first; without steps the
    // result is 0.
    return steps.empty() ? 0 : steps[size_t(std::clamp(count, 0, int(steps.size()) - 1))];
}

// A step begins after the previous one, even if that had a lower count and filled nothing.
IngameScoreTable::Steps IngameScoreTable::ReadSteps(std::string_view csv, int tb_scoreConstant::*count) {
    Steps steps;
    int start = 0;
    for (const tb_scoreConstant& row : ReadList<tb_scoreConstant>(csv)) {
        // Only ever grows. Counts 2 and 5 with constants 10 and 20 put 10 at 0 to 2 and 20 at 3 to
        // 5.
        if (row.*count >= int(steps.size())) steps.resize(size_t(row.*count) + 1);
        for (int i = start; i <= row.*count; ++i) steps[size_t(i)] = row.Constant;
        // The lower bound of -1 keeps start from falling below 0, where it would index outside the
        // array.
        start = std::max(row.*count, -1) + 1;
    }
    return steps;
}

void IngameScoreTable::Load(std::string_view csv) {
    scores_.clear();
    // If a kind appears twice, emplace keeps the first row.
    for (const tb_scoreType& row : ReadList<tb_scoreType>(TakeList(csv)))
        if (!row.ScoreType.empty()) scores_.emplace(Parsing::ParseEnum<ScoreKind>(row.ScoreType), row);
    normalBlock_ = ReadSteps(TakeList(csv), &tb_scoreConstant::NormalBlockCount);
    gimmick_ = ReadSteps(TakeList(csv), &tb_scoreConstant::GimmickBlockCount);
    combo_ = ReadSteps(TakeList(csv), &tb_scoreConstant::ComboCount);
    lastBonus_ = ReadSteps(TakeList(csv), &tb_scoreConstant::MoveCount);
}
}
