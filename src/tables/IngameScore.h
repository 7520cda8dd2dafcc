// Points for breaking chips: a score for each kind of event, and bonuses in percent that grow with counts.
//
// The file holds five lists, one after another with an empty line between them: the scores, then the steps by normal
// blocks, by gimmick blocks, by combos and by moves that are left.
#pragma once
#include "tables/Table.h"

enum class ScoreKind : int { Combo, NormalBlock, GimmickBlock, LastBonus, SpecialNormalBlock, Max };
DESCRIBE_ENUM(ScoreKind, Combo, NormalBlock, GimmickBlock, LastBonus, SpecialNormalBlock, Max)

namespace Table {
struct tb_scoreType {
    std::string ScoreType; // A ScoreKind.
    int Score = 0;
    COLUMNS(tb_scoreType, ScoreType, Score)
};

// A step holds up to its count, which has another name in each list.
struct tb_scoreConstant {
    int Id = 0;
    int NormalBlockCount = 0, GimmickBlockCount = 0, ComboCount = 0, MoveCount = 0;
    int Constant = 0;
    COLUMNS(tb_scoreConstant, Id, NormalBlockCount, GimmickBlockCount, ComboCount, MoveCount, Constant)
};

class IngameScoreTable : public AnyTable {
public:
    const tb_scoreType* TryGetScoreTypeByKind(ScoreKind kind) const;
    // Percent. Counts beyond the last step have its bonus.
    int GetNormalBlockConstant(int count) const { return At(normalBlock_, count); }
    int GetGimmickConstant(int count) const { return At(gimmick_, count); }
    int GetComboConstant(int count) const { return At(combo_, count); }
    int GetLastBonusConstant(int count) const { return At(lastBonus_, count); }

    void Load(std::string_view csv) override;

private:
    using Steps = std::vector<int>; // The index is the count.
    static int At(const Steps& steps, int count);
    static Steps ReadSteps(std::string_view csv, int tb_scoreConstant::*count);

    std::map<ScoreKind, tb_scoreType> scores_;
    Steps normalBlock_, gimmick_, combo_, lastBonus_;
};
extern IngameScoreTable IngameScore;
}
