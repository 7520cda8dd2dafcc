#include "userdata/RewardInfo.h"
#include "util/RewardRules.h"

bool RewardInfo::isBuffItem() const {
    return type == DataGroupType::Item && GameUtil::GetItemType(id) == ItemType::Buff;
}
