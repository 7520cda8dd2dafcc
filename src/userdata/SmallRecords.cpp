/*
 * Turns two kinds of service messages into a DataGroupReward through its plain constructor of
 * type, id and count.
 */
#include "userdata/SmallRecords.h"
#include "protocol/PCommon.pb.h"

DataGroupReward::DataGroupReward(const PMReward& reward)
    : DataGroupReward(DataGroupType(reward.type()), reward.id(), reward.count()) {}

// The change's value becomes the id and its amount the count. The type is always None, so code
// that needs a real type has to set it afterwards.
DataGroupReward::DataGroupReward(const PMUserDataChange& change)
    : DataGroupReward(DataGroupType::None, change.value(), change.amount()) {}
