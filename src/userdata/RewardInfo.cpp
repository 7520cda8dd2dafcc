#include "userdata/RewardInfo.h"
#include "rules/goods/RewardRules.h"

bool RewardInfo::isBuffItem() const {
    return type == DataGroupType::Item && GameUtil::GetItemType(id) == ItemType::Buff;
}
