// Lessons are tables with a step in each line: its name, then its fields in order, each followed by '/'. Fields that
// are left out at the end keep their defaults, empty ones are 0. A list has '^' after each entry.
//
// A step is a sequence, given its fields:
//     Sequence WaitSecond(WaitSecondFields fields);
#pragma once
#include "engine/base/Text.h"
#include "engine/scene/Sequence.h"
#include "tables/Table.h"
#include "tutorial/TutorialData.h"
#include <functional>

enum class PopupId : int;

namespace TutorialScript {
struct Step {
    std::function<Sequence()> run;
    std::vector<PopupId> opened; // Popups that may open during the lesson.
    int closedTutorial = 0;      // A lesson that this one makes needless; 0: none.
    bool onlyWaits = false, needsStage = false;
};
// None, with a line in the log, if the script is missing or has a fault.
std::optional<std::vector<Step>> Load(std::string_view name);
std::vector<Step> Read(std::string_view csv); // Throws at a fault, and names it with its line.

std::string Rewrite(std::string_view step, std::string_view fields); // Fills in the fields that were left out.

// ---- For the lists of steps ----
using Type = TutorialStepType;
std::string ToTable(const TypeInfo& fields, size_t needed, std::string_view text);
std::string ToText(const TypeInfo& fields, const void* record);
template <class Fields> Fields ReadFields(size_t needed, std::string_view text) {
    std::vector<Fields> rows;
    Table::ReadRows(ToTable(Fields::StaticType(), needed, text), ValueInfoOf<std::vector<Fields>>(), &rows);
    rows.resize(1); // A table has no rows that are empty.
    return rows[0];
}
template <class Entry> std::vector<Entry> ReadList(size_t needed, std::string_view text) {
    std::vector<Entry> entries;
    for (const std::string& entry : Text::Split(text, "^")) {
        if (entry.empty()) break;
        entries.push_back(ReadFields<Entry>(needed, entry));
    }
    return entries;
}

struct StepKind {
    Type type;
    std::function<std::function<Sequence()>(std::string_view text)> read;
    std::function<std::string(std::string_view text)> rewrite;

    StepKind(Type type, Sequence (*play)())
        : type(type), read([play](std::string_view) { return play; }), rewrite([](std::string_view) { return ""; }) {}
    template <class Fields> StepKind(Type type, size_t needed, Sequence (*play)(Fields))
        : type(type),
          read([=](std::string_view text) {
              return [play, fields = ReadFields<Fields>(needed, text)] { return play(fields); };
          }),
          rewrite([=](std::string_view text) {
              const Fields fields = ReadFields<Fields>(needed, text);
              return ToText(Fields::StaticType(), &fields);
          }) {}
    template <class Entry> StepKind(Type type, size_t needed, Sequence (*play)(std::vector<Entry>))
        : type(type),
          read([=](std::string_view text) {
              return [play, entries = ReadList<Entry>(needed, text)] { return play(entries); };
          }),
          rewrite([=](std::string_view text) {
              std::string all;
              for (const Entry& entry : ReadList<Entry>(needed, text)) all += ToText(Entry::StaticType(), &entry) + '^';
              return all;
          }) {}
};
extern const std::vector<StepKind> GeneralSteps, ScreenSteps, StageSteps;
}
