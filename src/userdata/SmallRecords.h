// Records that are kept as JSON texts.
#pragma once
#include "engine/base/Reflect.h"
#include "protocol/Enums.h"
#include "protocol/Messages.h"

// An amount of one thing.
struct DataGroupReward {
    DataGroupType type = DataGroupType::None;
    int id = 0, count = 0;

    DataGroupReward() = default;
    DataGroupReward(DataGroupType type, int id, int count) : type(type), id(id), count(count) {}
    explicit DataGroupReward(const PMReward& reward);
    explicit DataGroupReward(const PMUserDataChange& change);
    DESCRIBE_RECORD(DataGroupReward, void, type, id, count)
};

struct DataGroupRewardList {
    std::vector<DataGroupReward> list;
    void Add(const DataGroupReward& reward) { list.push_back(reward); }
    DESCRIBE_RECORD(DataGroupRewardList, void, list)
};

namespace UserData {
// The start of the stage being played.
struct IngameStartInfo {
    int stage = 0, time = 0, type = 0;
    DESCRIBE_RECORD(IngameStartInfo, void, stage, time, type)
};

// Something that happened to an id at a time.
struct IdTime {
    int id = 0, time = 0;
    DESCRIBE_RECORD(IdTime, void, id, time)
};
}
