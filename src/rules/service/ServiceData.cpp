#include "rules/service/ServiceData.h"
#include "protocol/PCommon.pb.h"
#include "protocol/Protocol.h"
#include "protocol/SharedFields.h"
#include "rules/goods/RewardManager.h"
#include "rules/stages/PlayState.h"
#include "userdata/UserData.h"

namespace UserData {
namespace {
// Far from where adding to them would overflow.
void LimitAmounts(AccountDB& account, MoneyDB& money, StageDB& stage) {
    constexpr int highest = 1'000'000'000;
    for (int* amount : {&money.Gold,
                        &money.FreeGold,
                        &money.Diamond,
                        &money.FreeDiamond,
                        &money.SkinPart,
                        &money.Heart,
                        &money.NHeart,
                        &stage.MaxStageId,
                        &stage.CurrentStageId,
                        &account.StarCount,
                        &account.UsedStarCount,
                        &account.TowerTicket,
                        &account.PaidTowerTicket,
                        &account.Oheart,
                        &account.PaidOheart,
                        &account.PassCoin,
                        &account.EventCoin,
                        &account.ConquestPoint,
                        &account.WishCount,
                        &account.ContinueClear,
                        &account.MaxContinueClear,
                        &account.NightContinueClear,
                        &account.MaxNightContinueClear,
                        &account.LeagueContinueClear,
                        &account.LeagueClearCount,
                        &account.NightClearCount,
                        &account.PlayCountLeague})
        *amount = std::clamp(*amount, 0, highest);
}
}

void ApplyUserGameData(const PMUserGameData& data) {
    AccountDB account;
    MoneyDB money;
    StageDB stage;
    Protocol::CopyFields(data, account);
    Protocol::CopyFields(data, money);
    Protocol::CopyFields(data, stage);
    money.HeartRemoveTick = Protocol::ToTicks(data.heartremovetime());
    money.NHeartRemoveTick = Protocol::ToTicks(data.nheartremovetime());
    LimitAmounts(account, money, stage);
    account.MaxLeagueContinueClear = GetAccountDB().MaxLeagueContinueClear; // The service does not know it.

    const bool isDone = Transaction([&] {
        GetAccountDB() = account;
        GetMoneyDB() = money;
        GetStageDB() = stage;
        SaveRecord(account);
        SaveRecord(money);
        SaveRecord(stage);
    });
    if (!isDone || !RewardManager::IsReady()) return; // Before that, readers of the rows will see the change anyway.
    RewardManager::LoadCounts();
    PlayState::Init();
}
}
