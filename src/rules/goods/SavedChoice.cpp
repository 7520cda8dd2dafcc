#include "rules/goods/SavedChoice.h"
#include "rules/goods/Hearts.h"
#include "rules/KeyedRecords.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/PlayState.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedChoice)
DESCRIBED_BLOCK(SavedHeartPocket)

// ---- Choices ----

SavedChoice::SavedChoice(int itemId, int itemCount, MorvLogType where)
    : id(PlayState::NextEventNum()),
      itemId(itemId),
      itemCount(itemCount),
      remainItemCount(itemCount),
      where(int(where)) {
    Key = MakeSyncKey(Kind, id);
}

SavedChoice* SavedChoice::GetSavedChoice(int id) {
    return FindBlock<SavedChoice>(id);
}

std::vector<SavedChoice*> SavedChoice::GetAllChoiceInfo() {
    return GetObjectList<SavedChoice>();
}

void SavedChoice::SetRewarded(int /*characterId*/, int giveItemCount) {
    remainItemCount = std::max(0, remainItemCount - giveItemCount);
    Remove(); // One choice is for one friend, even if charms are left.
}

void SavedChoice::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedChoice&>(serverData);
    if (itemId != other.itemId || itemCount != other.itemCount) KeepLocalState();
}

// ---- Hearts from others ----

SavedHeartPocket::SavedHeartPocket(std::string accountId, std::string name)
    : id(PlayState::NextEventNum()),
      accountId(std::move(accountId)),
      name(std::move(name)),
      AddTime(TimeStamp::GetServerNow()) {
    Key = MakeSyncKey(Kind, id);
}

SavedHeartPocket* SavedHeartPocket::GetSavedHeartPocket(int id) {
    return FindBlock<SavedHeartPocket>(id);
}

std::vector<SavedHeartPocket*> SavedHeartPocket::GetAllHeartPocket() {
    auto hearts = GetObjectList<SavedHeartPocket>();
    std::erase_if(hearts, [](const SavedHeartPocket* heart) { return heart->received != 0; });
    return hearts;
}

void SavedHeartPocket::ReceiveHeartFromPocket(int id) {
    const auto* heart = GetSavedHeartPocket(id);
    if (heart && !heart->received && !RewardManager::IsHeartFull()) ReceiveAutoHeartFromPocket({id});
}

void SavedHeartPocket::ReceiveAutoHeartFromPocket(const std::vector<int>& ids) {
    const int room = RewardManager::GetMaxHeart() - RewardManager::GetHeart();
    Transaction([&] {
        int taken = 0;
        for (int id : ids) {
            if (taken >= room) break;
            auto* heart = GetSavedHeartPocket(id);
            if (!heart || heart->received) continue;
            RemoveHeartFromPocket(id);
            ++taken;
        }
        const auto context = ClientLogManager::CreateLogContext(MorvLogType::HeartFromPocket);
        RewardManager::AddHeart(taken, MorvLogType::HeartFromPocket, context.key);
    });
    RewardManager::HeartPocketChanged();
}

void SavedHeartPocket::RemoveHeartFromPocket(int id) {
    auto* heart = GetSavedHeartPocket(id);
    if (!heart) return;
    heart->received = 1;
    heart->Remove();
}

bool SavedHeartPocket::CheckHeartPocketReddot() {
    return HasReddotOfType(ReddotType::HeartPocket);
}

void SavedHeartPocket::TakeDifference(SavedBlock& serverData) {
    if (received != static_cast<SavedHeartPocket&>(serverData).received) KeepLocalState();
}
}
