/*
 * Sorts the lessons on loading into those with a fixed order and those that may come at any time,
 * and notes the two that are asked for by trigger.
 */
#include "tables/Tutorial.h"

Table::TutorialTable Table::Tutorial;

namespace Table {
void TutorialTable::PostLoad() {
    ordered_.clear();
    unordered_.clear();
    intro_ = nightLobby_ = nullptr;
    for (const auto& [id, row] : GetRows()) {
        (row.Order ? ordered_ : unordered_).push_back(&row);
        // If several rows share this trigger, the last one counts.
        if (row.TriggerType == TutorialTrigger::CompleteIntro) intro_ = &row;
        if (row.TriggerType == TutorialTrigger::EnterNightLobby) nightLobby_ = &row;
    }
    // Lessons of equal Order stay in row order.
    std::ranges::stable_sort(ordered_, {}, &tb_Tutorial::Order);
}
}
