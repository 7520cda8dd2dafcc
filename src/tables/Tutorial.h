// Lessons: what starts each, the script that it runs, and its reward.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"
#include "util/TutorialTrigger.h"

namespace Table {
struct tb_Tutorial {
    int Id = 0;
    std::string ScriptName;
    TutorialTrigger TriggerType = TutorialTrigger::Max;
    std::string ConnectId; // The condition, in a form for each trigger.
    bool EnableSkip = false;
    int Order = 0; // 0: may come at any time.
    ::DataGroupType DataGroupType = ::DataGroupType::None;
    int RewardId = 0, RewardCount = 0;
    COLUMNS(tb_Tutorial, Id, ScriptName, TriggerType, ConnectId, EnableSkip, Order, DataGroupType, RewardId,
            RewardCount)
};

struct TutorialTable : TableOf<&tb_Tutorial::Id> {
    const tb_Tutorial* TryGetTutorialById(int id) const { return Find(id); }
    const std::vector<const tb_Tutorial*>& GetOrderedTutorials() const { return ordered_; }
    const std::vector<const tb_Tutorial*>& GetUnorderedTutorials() const { return unordered_; }
    const tb_Tutorial* GetIntroTutorial() const { return intro_; }
    const tb_Tutorial* GetNightLobbyTutorial() const { return nightLobby_; }
    void PostLoad() override;

private:
    std::vector<const tb_Tutorial*> ordered_, unordered_;
    const tb_Tutorial *intro_ = nullptr, *nightLobby_ = nullptr;
};
extern TutorialTable Tutorial;
}
