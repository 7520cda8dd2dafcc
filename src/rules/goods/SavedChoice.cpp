/*
 * Keeps two kinds of gift until the player uses them: choices of charms for a friend, and hearts
 * sent by other accounts. Both are saved blocks keyed by an event number, looked up through
 * FindBlock and taken out with Remove. Using a gift grants its reward and removes its block inside
 * one Transaction. The last part keeps the accounts that sent hearts as one string joined with
 * colons.
 */
#include "rules/goods/SavedChoice.h"
#include "engine/base/Text.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardGrants.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/EventLog.h"
#include "rules/stages/PlayState.h"
#include "tables/Character.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace UserData {
DESCRIBED_BLOCK(SavedChoice)
DESCRIBED_BLOCK(SavedHeartPocket)

static bool IsChoiceOfParts(int itemId) {
    // These three item types leave the friend open, so their grants can wait as a choice. A choice
    // saved for an item of another type doesn't show up in GetPendingChoices.
    const ItemType type = Items::GetType(itemId);
    return type == ItemType::ChoiceCharacterpart || type == ItemType::GradeChoiceCharacterpart ||
           type == ItemType::GradeRandomCharacterpart;
}

// ---- Choices ----

SavedChoice::SavedChoice(int itemId, int itemCount, MorvLogType where)
    : id(PlayState::NextEventNum()),
      itemId(itemId),
      itemCount(itemCount),
      remainItemCount(itemCount),
      where(int(where)) {
    // The key comes from the event number, not from the item, so that two grants of the same item
    // can wait side by side.
    Key = MakeSyncKey(Kind, id);
}

SavedChoice* SavedChoice::GetSavedChoice(int id) {
    return FindBlock<SavedChoice>(id);
}

std::vector<SavedChoice*> SavedChoice::GetAllChoiceInfo() {
    return GetObjectList<SavedChoice>();
}

void SavedChoice::SetRewarded(int /*characterId*/, int giveItemCount) {
    // Giving more than is left ends at 0, not below.
    remainItemCount = std::max(0, remainItemCount - giveItemCount);
    Remove(); // One choice is for one friend, even if charms are left.
}

void SavedChoice::TakeDifference(SavedBlock& serverData) {
    const auto& other = static_cast<SavedChoice&>(serverData);
    // Only what was granted is compared. A different remainder alone doesn't make the local state
    // win.
    if (itemId != other.itemId || itemCount != other.itemCount) KeepLocalState();
}

std::vector<SavedChoice*> GetPendingChoices() {
    auto choices = SavedChoice::GetAllChoiceInfo();
    // A choice that is already being removed can still be in the list, so its state is tested
    // along with its counts.
    std::erase_if(choices, [](const SavedChoice* choice) {
        return choice->IsInDelState() || choice->itemCount < 1 || choice->remainItemCount < 1 ||
               !IsChoiceOfParts(choice->itemId);
    });
    return choices;
}

std::optional<RewardLines> ReceiveChoiceReward(int choiceId, int characterId, MorvLogType logType) {
    SavedChoice* choice = SavedChoice::GetSavedChoice(choiceId);
    // This test comes before the transaction, so an unknown friend costs the player nothing.
    if (!choice || !Table::Character.TryGetCharacterById(characterId)) return {}; // The choice still waits.
    RewardLines granted;
    const bool isStored = Transaction([&] {
        // The whole itemCount goes to the one friend. The grant and the removal share a
        // transaction, because a choice that outlived its grant could be used again.
        granted = RewardManager::GiveReward(DataGroupType::Characterpart, characterId, choice->itemCount, logType,
                                            ClientLogManager::NewKey(logType), choiceId);
        choice->SetRewarded(characterId, choice->itemCount);
    });
    // The granted lines count only if the transaction was stored. Otherwise the caller gets
    // nullopt, even though the lines were filled in.
    return isStored ? std::optional(granted) : std::nullopt;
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
    // A heart is marked as received before its block is removed, so the mark is what hides it
    // here.
    std::erase_if(hearts, [](const SavedHeartPocket* heart) { return heart->received != 0; });
    return hearts;
}

void SavedHeartPocket::ReceiveHeartFromPocket(int id) {
    const auto* heart = GetSavedHeartPocket(id);
    // With full hearts the gift stays in the pocket for later.
    if (heart && !heart->received && !RewardManager::IsHeartFull()) ReceiveAutoHeartFromPocket({id});
}

void SavedHeartPocket::ReceiveAutoHeartFromPocket(const std::vector<int>& ids) {
    // The room is measured once, before anything is taken. With 3 of 5 hearts and four ids, the
    // room is 2: two gifts are used up and the other two stay.
    const int room = RewardManager::GetMaxHeart() - RewardManager::GetHeart();
    Transaction([&] {
        int taken = 0;
        for (int id : ids) {
            if (taken >= room) break;
            auto* heart = GetSavedHeartPocket(id);
            // Unknown ids and hearts already received don't use up room. This also keeps an id
            // that is listed twice from counting twice.
            if (!heart || heart->received) continue;
            RemoveHeartFromPocket(id);
            ++taken;
        }
        constexpr auto logType = MorvLogType::HeartFromPocket;
        // The hearts are added in one sum, under one log key, after the loop has counted what was
        // really taken.
        RewardManager::AddHeart(taken, logType, ClientLogManager::NewKey(logType));
    });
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

// ---- Accounts that sent hearts ----

bool AddHeartHelper(const std::string& accountId) {
    const auto helpers = GetHeartHelpers();
    if (std::ranges::count(helpers, accountId) > 0) return false;
    // The first account stands without a separator, as a leading colon would break the list into
    // one piece too many.
    SetHeartHelper(helpers.empty() ? accountId : GetHeartHelper() + ":" + accountId);
    return true;
}

std::vector<std::string> GetHeartHelpers() {
    // No helpers must give an empty list, not a list with one empty name, so the string is tested
    // before it is split.
    if (GetHeartHelper().empty()) return {};
    return Text::Split(GetHeartHelper(), ":");
}
}
