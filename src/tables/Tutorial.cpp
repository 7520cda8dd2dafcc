#include "tables/Tutorial.h"

Table::TutorialTable Table::Tutorial;

namespace Table {
void TutorialTable::PostLoad() {
    ordered_.clear();
    unordered_.clear();
    intro_ = nightLobby_ = nullptr;
    for (const auto& [id, row] : GetRows()) {
        (row.Order ? ordered_ : unordered_).push_back(&row);
        if (row.TriggerType == TutorialTrigger::CompleteIntro) intro_ = &row;
        if (row.TriggerType == TutorialTrigger::EnterNightLobby) nightLobby_ = &row;
    }
    std::stable_sort(ordered_.begin(), ordered_.end(),
                     [](const tb_Tutorial* a, const tb_Tutorial* b) { return a->Order < b->Order; });
}
}
