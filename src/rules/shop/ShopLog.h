// The client log's lines about purchases.
#pragma once
#include "userdata/RewardInfo.h"

namespace ClientLogManager {
void WriteShopPurchaseLog(int shopId, int logDetail, const RewardLines& rewards, bool flag);
}
