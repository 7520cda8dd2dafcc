/*
 * Makes the records of goods still to be used, finds them and ends them. Both kinds take their id
 * from NextEventNum and build their key from it, so grants of the same item can stand side by
 * side. A choice ends with its first use. A heart ends when it is taken from the pocket, and
 * AddHeart follows in the same transaction so that the pocket and the heart count change together.
 */
#include "rules/goods/SyncDataChoice.h"
#include "rules/goods/RewardManager.h"
#include "rules/KeyedRecords.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/PlayState.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SyncDataChoice)
DESCRIBED_BLOCK(SyncDataHeartPocket)

// ---- Choices ----

SyncDataChoice::SyncDataChoice(int itemId, int itemCount, morvLogType where)
    : id(PlayState::NextEventNum()),
      itemId(itemId),
      itemCount(itemCount),
      remainItemCount(itemCount),
      where(int(where)) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataChoice* SyncDataChoice::GetSyncDataChoice(int id) {
    return FindBlock<SyncDataChoice>(id);
}

std::vector<SyncDataChoice*> SyncDataChoice::GetAllChoiceInfo() {
    return GetObjectList<SyncDataChoice>();
}

void SyncDataChoice::SetRewarded(int /*characterId*/, int giveItemCount) {
    // Giving 12 of 10 remaining parts leaves 0, not -2.
    remainItemCount = std::max(0, remainItemCount - giveItemCount);
    UpdateToDelState(); // also with parts left: one choice, one character
}

void SyncDataChoice::CheckUpdateSyncDataDifference(SyncDataBase& serverData) {
    const auto& other = static_cast<SyncDataChoice&>(serverData);
    // A difference in remainItemCount alone doesn't lead to KeepLocalState.
    if (itemId != other.itemId || itemCount != other.itemCount) KeepLocalState();
}

// ---- Hearts from others ----

SyncDataHeartPocket::SyncDataHeartPocket(std::string accountId, std::string name)
    : id(PlayState::NextEventNum()),
      accountId(std::move(accountId)),
      name(std::move(name)),
      AddTime(TimeStamp::GetServerNow()) {
    Key = MakeSyncKey(Kind, id);
}

SyncDataHeartPocket* SyncDataHeartPocket::GetSyncDataHeartPocket(int id) {
    return FindBlock<SyncDataHeartPocket>(id);
}

std::vector<SyncDataHeartPocket*> SyncDataHeartPocket::GetAllHeartPocket() {
    auto hearts = GetObjectList<SyncDataHeartPocket>();
    std::erase_if(hearts, [](const SyncDataHeartPocket* heart) { return heart->received != 0; });
    return hearts;
}

void SyncDataHeartPocket::ReceiveHeartFromPocket(int id) {
    const auto* heart = GetSyncDataHeartPocket(id);
    if (heart && !heart->received && !RewardManager::IsHeartFull()) ReceiveAutoHeartFromPocket({id});
}

void SyncDataHeartPocket::ReceiveAutoHeartFromPocket(const std::vector<int>& ids) {
    // With a maximum of 5 and 3 hearts, room is 2, so the third usable id stays in the pocket. At
    // 0 or below nothing is taken, though AddHeart still runs with 0.
    const int room = RewardManager::GetMaxHeart() - RewardManager::GetHeart();
    Transaction([&] {
        int taken = 0;
        for (int id : ids) {
            if (taken >= room) break;
            auto* heart = GetSyncDataHeartPocket(id);
            // Unknown and received ids use up no room. The mark set by RemoveHeartFromPocket also
            // makes a repeated id count once.
            if (!heart || heart->received) continue;
            RemoveHeartFromPocket(id);
            ++taken;
        }
        const auto context = ClientLogManager::CreateLogContext(morvLogType::HeartFromPocket);
        RewardManager::AddHeart(taken, morvLogType::HeartFromPocket, context.key);
    });
    // Called after the transaction, also when no heart was taken.
    RewardManager::HeartPocketChanged();
}

void SyncDataHeartPocket::RemoveHeartFromPocket(int id) {
    auto* heart = GetSyncDataHeartPocket(id);
    if (!heart) return;
    heart->received = 1;
    heart->UpdateToDelState();
}

bool SyncDataHeartPocket::CheckHeartPocketReddot() {
    return HasReddotOfType(reddotType::HeartPocket);
}

void SyncDataHeartPocket::CheckUpdateSyncDataDifference(SyncDataBase& serverData) {
    if (received != static_cast<SyncDataHeartPocket&>(serverData).received) KeepLocalState();
}
}
