#include "userdata/RewardInfo.h"
#include "engine/base/Log.h"

bool RewardInfo::isBuffItem() const {
    NOT_BUILT();
    return {};
}
