// What players do, for the quests that count it. Every theme reports it here. The quests listen (QuestProgress.cpp),
// and store their progress in the same transaction.
#pragma once
#include "engine/base/Delegate.h"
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
inline CallbackList<const Batch&> Reported;

inline void ApplyQuestUpdates(const Batch& batch) {
    if (!batch.empty()) Reported(batch);
}
}
