// Quests: achievements, and those of the season pass. The game reports events in batches; each quest chain that waits
// for one advances (SavedQuest.h). Conditions are looked up in the tables each time, so nothing needs updating for a
// new day, pass or player.
#pragma once
#include "engine/base/Reflect.h"
#include "protocol/Enums.h"
#include <string>
#include <vector>

struct QuestUpdateData {
    QuestConditionType type = QuestConditionType::None;
    std::string connectId; // The thing that it was done with or to; empty: it doesn't matter.
    int value = 0;

    QuestUpdateData() = default;
    QuestUpdateData(QuestConditionType type, int value) : type(type), value(value) {}
    QuestUpdateData(QuestConditionType type, std::string connectId, int value)
        : type(type), connectId(std::move(connectId)), value(value) {}
    QuestUpdateData(QuestConditionType type, int connectId, int value)
        : QuestUpdateData(type, std::to_string(connectId), value) {}
    DESCRIBE_RECORD(QuestUpdateData, void, type, connectId, value)
};

namespace QuestProgressUpdater {
using Batch = std::vector<QuestUpdateData>;

void ApplyQuestUpdates(const Batch& batch);
void ApplyAchieveQuestUpdates(const Batch& batch); // Leaves the pass quests out.
void RefreshCategories();                          // Begins a new day or week of the pass quests.
}
