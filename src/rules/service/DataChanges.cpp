// Single changes that the service orders: gifts, corrections, and what it takes back.
#include "protocol/PCommon.pb.h"
#include "rules/characters/CharacterRewards.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/characters/SavedProfile.h"
#include "rules/events/PassState.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/Buffs.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedServerReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassPurchase.h"
#include "rules/passes/PassRewards.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/SavedQuest.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/service/ServiceData.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "tables/Character.h"
#include "tables/IngameStage.h"
#include "tables/Item.h"
#include "tables/Pass.h"
#include "tables/PiggyBank.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/ServerEventKind.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

namespace UserData {
namespace {
constexpr auto Admin = MorvLogType::Admin;

LogKey NewKey() {
    return ClientLogManager::NewKey(Admin);
}

// ---- Items ----

void AddToItem(int id, int count) { // Never below 0.
    // The limit applies to the change, not to the result: with 5 in stock and an order of -8,
    // AddItem gets -5.
    RewardManager::AddItem(id, Values::ClampDeltaAtZero(RewardManager::GetCount(id), count), Admin, NewKey());
}

// Buffs and other items take separate counts because AddItem orders always give one buff, while
// ItemCount and GoodsCount pass their amount for both. An id that the item table lacks changes
// nothing.
void AddItemOrBuff(int id, int buffCount, int count) {
    const auto* item = Table::Item.TryGetItemById(id);
    if (!item) return;
    if (item->Type == ItemType::Buff)
        RewardManager::GrantBuff(id, buffCount, Admin, nullptr, NewKey());
    else
        AddToItem(id, count);
}

// ---- Friends ----

void ChangeParts(int characterId, int count) {
    // Parts are kept on the character's own block, so an order for a character without one is
    // dropped.
    auto* character = SavedCharacter::GetSavedCharacter(characterId);
    if (character)
        character->AddPartCount(Values::ClampDeltaAtZero(character->partCount, count), Admin, NewKey(), false);
}

// Takes a difference in levels, not a target. The sum is held at 1 or more: level 3 with -5 ends
// at level 1.
void ChangeLevel(int characterId, int levels) {
    if (auto* character = SavedCharacter::GetSavedCharacter(characterId))
        character->SetLevelForCheat(Values::AddWithFloorOne(character->level, levels), Admin);
}

void TakeCharacter(int characterId) {
    SavedCharacter::StopCharacter(characterId);
    // Compares bases rather than ids, so the main character is also reset if it has another id of
    // the same base.
    if (Characters::IsSameBase(GetMainCharacterId(), characterId)) ResetMainCharacter();
}

// The order names only the skin. The character it belongs to comes from the ReferenceId of the
// skin's own row, so an id without a row adds nothing.
void AddSkin(int skinId) {
    if (const auto* row = Table::Character.TryGetCharacterById(skinId))
        SavedCharacter::AddSkin(row->ReferenceId, skinId, Admin, {});
}

// ---- Profile ----

void TakeProfile(int id) {
    // One id is tried against profile, frame and back alike, since the order does not say which
    // kind it is. Whichever of them shows the removed id falls back to its default.
    SavedProfile::RemoveProfile(id);
    if (GetProfileId() == id) SetProfileId(1);
    if (GetFrameId() == id) SetFrameId(10'001);
    if (GetBackId() == id) SetBackId(0);
}

// ---- Progress ----

void SetStageStars(int stageId, int stars) {
    auto* stage = SavedStage::GetSavedStage(stageId);
    if (!stage) return;
    stage->starCount = stars;
    stage->UpdateDataToDB();
    // The recount has to follow the new star count, or the total would still hold the old one.
    PlayState::RecountStars();
}

// Setting the clear also sets the night reward, while taking it back goes through ResetNightClear
// alone. A stage without a saved block is left as it is.
void SetStageNightClear(int stageId, bool isCleared) {
    if (!SavedStage::GetSavedStage(stageId)) return;
    if (!isCleared) return SavedStage::ResetNightClear(stageId);
    SavedStage::SetNightClear(stageId);
    SavedStage::SetNightReward(stageId);
}

void SetStarAdventureReward(int rowId, bool isReceived) {
    if (isReceived)
        SavedStarAdventure::SetRewarded(rowId, Admin, NewKey());
    else
        SavedStarAdventure::ResetRewarded(rowId);
    // Needed in both directions, as the stars used depend on which rewards are marked as received.
    SavedStarAdventure::RecountUsedStars();
}

// Changes the progress of a quest by a difference that is kept between 0 and the goal. A gain
// takes the usual path of quest updates. A loss resets the quest and then feeds it what remains:
// at 7 of 10, a change of -3 resets it and reports 4.
void ChangeQuest(int questId, int change) {
    const auto* row = Table::Quest.TryGetActiveQuestById(questId);
    auto* quest = row ? SavedQuest::GetSavedQuest(*row) : nullptr;
    if (!quest) return;
    const auto update = [&](int value) {
        QuestProgressUpdater::ApplyAchieveQuestUpdates({{row->QuestConditionType, row->ConnectId, value}});
    };
    const int delta = Values::ClampDelta(quest->value, change, row->QuestGoalCount);
    if (delta >= 0) return update(delta);
    // Has to be worked out before the reset, which discards the old progress.
    const int value = quest->value + delta;
    quest->ResetQuestBaseData();
    update(value);
    quest->SetAutoRewarded();
}

// Every stage below the one given counts as cleared, and no other.
void SetReachedStage(int stageId) {
    if (!Table::IngameStage.TryGetIngameStageById(stageId)) return;
    const int zoneId = Table::Zone.GetZoneIdByStage(stageId);
    // A stage that belongs to no zone is only selected; zone, stars and saved stages stay
    // untouched.
    if (zoneId == 0) return IngameState::SelectStage(stageId);

    PlayState::CurrentZoneId = zoneId;
    PlayState::SetMaxStage(stageId);
    if (auto* zone = SavedZone::GetSavedZone(zoneId)) zone->ResetReward();
    // For stage 5, this removes the blocks of stage 5 and above, and the next loop fills in stages
    // 1 to 4.
    for (const auto* stage : SavedStage::GetAllStageInfo())
        if (stage->id >= stageId) RemoveSavedBlock(stage->Key);
    for (int id = 1; id < stageId; ++id) {
        constexpr int stars = 3, score = 9'999;
        // Only gaps are filled with 3 stars and this score. A stage that already has a block keeps
        // its own result, but its clear time is renewed like the others.
        if (!SavedStage::GetSavedStage(id)) Create<SavedStage>(id, stars, score, Stages::MakePlayKey());
        SavedStage::UpdateClearTime(id);
    }
    // Comes after both loops, as each of them can change the sum of stars.
    PlayState::RecountStars();
    IngameState::SelectStage(stageId);
}

// ---- Events and shops ----

void SetPiggyBank(int step, int score) {
    const auto* event = ServerEvents::GetActive(int(ServerEventKind::GatherDia));
    if (!event) return;
    // An order beyond the end is cut back to the last step, and the score to the goal of that
    // step. With 5 steps and a goal of 100, step 9 and score 120 become step 5 and score 100.
    const int lastStep = Table::PiggyBank.GetStepCountByGroup(event->Group);
    const auto* row = Table::PiggyBank.TryGetPiggyBankByGroupAndStep(event->Group, std::min(step, lastStep));
    // The saved step counts from 0 and the table's from 1, so row 5 is saved as 4.
    if (row) SavedServerReward::SetPiggyBack(row->Step - 1, std::min(score, row->StepGoalCount));
}

void SetAttendReward(int rewardId, bool isReceived) {
    constexpr int eventUniqueId = 6; // The attendance that this order corrects.
    if (isReceived)
        SavedServerReward::SetMonthlyAttendReward(eventUniqueId, rewardId);
    else
        SavedServerReward::ReSetMonthlyAttendSingleReward(rewardId);
}

// What the amount means depends on the type: a difference for items, parts and levels, a new value
// for stage stars and buy counts, and a flag for rewards and the pass. The id likewise names an
// item, a character, a stage or a table row.
void Apply(const PMUserDataChange& change) {
    const int id = change.value(), value = change.amount();
    const auto group = DataGroupType(change.datagrouptype());
    using enum UserDataChangeType;
    switch (UserDataChangeType(change.changetype())) {
    case Data: RewardManager::AddItem(id, value, Admin, NewKey()); break;
    case AddItem: AddItemOrBuff(id, 1, value); break;
    // Adds the negative of the whole count, which leaves 0; the amount in the order is ignored.
    case RemoveItem: RewardManager::AddItem(id, -RewardManager::GetCount(id), Admin, NewKey()); break;
    case ItemCount:
    // In spite of the names, the amount is added to the count and does not replace it.
    case GoodsCount: AddItemOrBuff(id, value, value); break;
    case ForDatagroup: RewardManager::GiveReward(group, id, value, Admin, NewKey()); break;

    case AddZentil: RewardManager::GiveCharacter(id, Admin); break;
    case RemoveZentil: TakeCharacter(id); break;
    case ZentilLevel: ChangeLevel(id, value); break;
    case Qelstone: ChangeParts(id, value); break;
    // Both names need their qualifiers to tell them apart: within this function, the enumerator
    // brought in by using enum hides the function of the same name.
    case UserDataChangeType::AddSkin: UserData::AddSkin(id); break;
    case RemoveSkin: SavedCharacter::TakeSkin(id); break;

    case Nickname: SetNickname(change.nickname()); break;
    case AddProfile:
        // Only ids in the profile table are granted, so that the player never gets one that cannot
        // be looked up.
        if (Table::Profile.TryGetProfileById(id))
            RewardManager::GiveReward(DataGroupType::Profile, id, 1, Admin, NewKey());
        break;
    case RemoveProfile: TakeProfile(id); break;
    case ChangeProfile:
        // The player can be switched only to a profile they own; the same holds for the frame and
        // the back below.
        if (SavedProfile::HasProfile(id)) SetProfileId(id);
        break;
    case ChangeFrame:
        if (SavedProfile::HasFrame(id)) SetFrameId(id);
        break;
    case ChangeBack:
        if (SavedProfile::HasBack(id)) SetBackId(id);
        break;

    case MapStar: SetStageStars(id, value); break;
    case MapLevel: SetReachedStage(id); break;
    case Skincoin: SetStageNightClear(id, value > 0); break;
    case StaradventureState: SetStarAdventureReward(id, value == 1); break;
    case AchieveState: ChangeQuest(id, value); break;
    case ChangeCollectionReward:
        value != 0 ? SavedBaseData::SetCollectionRewarded(id) : SavedBaseData::ResetCollectionRewarded(id);
        break;

    case PassActive:
        if (value != 0)
            Passes::ApplyPurchase();
        else
            Passes::EndPurchased();
        break;
    case SetPasscoin:
        // Coins belong to a running pass, so without one the order has no effect.
        if (Passes::GetCurrentUniqueId() != 0) AddToItem(FixedItemId::Qelcoin, value);
        break;
    case PassRewardReset: {
        // The data group chooses the side of the pass: Character means the paid side, and every
        // other group the free one. Steps are sent from 0 and kept from 1, so id 0 is step 1.
        const PassSide side = group == DataGroupType::Character ? PassSide::Paid : PassSide::Free;
        value == 1 ? Passes::GiveStepReward(id + 1, side) : Passes::TakeBackStepReward(id + 1, side);
        break;
    }
    case PassshopBuycount: SavedShopBuyRecord::SetPassShopBuyRecord(id, value); break;
    case EventshopBuycount: SavedShopBuyRecord::SetShopBuyRecord(int(ServerEventKind::EventShop), id, value); break;
    case SteprewardBuycount: SavedShopBuyRecord::SetShopBuyRecord(int(ServerEventKind::StepReward), id, value); break;
    case Piggybank: SetPiggyBank(id, value); break;
    case SpecialAttend: SetAttendReward(id, value > 0); break;
    case Prereserve:
        if (value > 0)
            SavedServerReward::SetPreReserveReward(id);
        else
            SavedServerReward::ResetPreReserveReward();
        break;
    default: break; // The client has no part in it, but takes the order.
    }
}
}

bool ApplyUserDataChange(const PMUserDataChange& change) {
    // An expiry time of 0 means that the change never expires.
    const bool isExpired = change.expiretime() >= 1 && change.expiretime() < TimeStamp::GetServerNow();
    // Change numbers only go up. With 41 stored, 41 is refused as a repeat and 42 is applied; if
    // 43 comes first, 42 is refused afterwards. An expired change does not move the stored number.
    if (isExpired || change.changenum() <= GetChangeDataNum()) return false;
    // The change and its number are stored together. Otherwise a failure between them could apply
    // a gift twice or lose it. The number also advances for orders that changed nothing, so they
    // count as taken.
    return Transaction([&] {
        Apply(change);
        SetChangeDataNum(change.changenum());
    });
}
}
