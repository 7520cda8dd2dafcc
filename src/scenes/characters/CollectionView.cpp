/*
 * Shows the collections, what the player owns of each, and the button that claims the gift. The
 * view gives its list the number of groups, and FillRow hands each row its group; SetGroup then
 * passes the members on to the units. Ownership and reward state are read from the rules when a
 * row is filled, so ShowState must refresh the rows after a change. A click on a missing member
 * tells how to get it, and a click on the reward claims it and opens the result.
 */
#include "scenes/characters/CollectionView.h"
#include "core/SoundManager.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Collections.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardTexts.h"
#include "rules/shop/ObtainWays.h"
#include "tables/Collection.h"
#include "tables/Say.h"
#include "tables/Texts.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "ui/UISlotItem.h"
#include "ui/UISlotItemTooltip.h"
#include "userdata/UserData.h"

DESCRIBED(UICharacterCollectionUnit)
DESCRIBED(UICharacterCollectionTableItem)
DESCRIBED(UICharacterCollectionView)
DESCRIBED(PopupCollectionGuide)

namespace {
constexpr std::string_view RewardTitle = "COLLECTION_REWARD",
                           RewardText = "COLLECTION_REWARD_TEXT"; // {0}: the collection.

// One piece is enough, whatever kind of goods the collection asks for.
bool Owns(const Table::tb_Collection& row) {
    return RewardManager::HasReward(row.TargetDataGroupType, row.TargetId, 1);
}
}

// ---- Something to own ----

void UICharacterCollectionUnit::Set(const Table::tb_Collection& row) {
    const bool isOwned = Owns(row);
    // The row is kept only while something is missing, which is how OnClicked_Unit knows to stay
    // silent for what is owned.
    row_ = isOwned ? nullptr : &row;
    Icons::Show(spriteCollection, row.Atlas, row.Icon);
    constexpr float missing = 0.8f;
    spriteCollection->SetDisabledLook(!isOwned);
    spriteCollection->SetAlpha(isOwned ? 1 : missing);
    objOwned->SetActive(isOwned);
}

void UICharacterCollectionUnit::OnClicked_Unit() {
    if (!row_) return;
    const bool isCharacter = row_->TargetDataGroupType == DataGroupType::Character;
    // The row's own text comes first, then the general one for characters. Anything else without a
    // text gets no toast and no sound.
    const std::string key = !row_->LockDescLocale.empty() ? row_->LockDescLocale
                            : isCharacter                 ? Characters::GetObtainText(row_->TargetId)
                                                          : "";
    if (key.empty()) return;
    const std::string name = SayInOneLine(RewardTexts::GetNameKey(row_->TargetDataGroupType, row_->TargetId));
    SoundManager::PlayButtonSound();
    PopupScene::ShowToast(fmt::format("{}: {}", name, Say(key)));
}

// ---- A collection ----

void UICharacterCollectionTableItem::SetGroup(const Table::CollectionGroup& group, Camera* camera) {
    group_ = &group;
    // Limited by both lists, so that neither the members nor the units are read past their end.
    const size_t count = std::min(group.Members.size(), listUnits.size());
    for (size_t i = 0; i < listUnits.size(); ++i) {
        listUnits[i]->GetObject()->SetActive(i < count);
        if (i < count) listUnits[i]->Set(*group.Members[i]);
    }
    // The units in use fill the whole width: at 600, four of them get 150 each. The lower limit of
    // 1 prevents a division by zero for an empty group.
    cellGrid->cellWidth = width / float(std::max<size_t>(count, 1));
    cellGrid->RepositionNow();

    Texts::SetLocaleText(labelTitle, group.TitleLocale);
    labelCount->SetText(fmt::format("{}/{}", Collections::CountOwnedTargets(group.GroupId), group.Members.size()));
    slotReward->SetItemWithTooltip(group.RewardDataGroupType, group.RewardId, group.RewardCount,
                                   TooltipArrow::DownRight, camera, SlotLook::Boxes);
    // Received and complete are separate: the first swaps the button and the count for the mark,
    // the second enables the button. Both states are set either way, since the row may have shown
    // another group before.
    const bool isReceived = UserData::SavedBaseData::CheckCollectionRewarded(group.GroupId);
    const bool isComplete = Collections::IsGroupComplete(group.GroupId);
    Get<SpriteWidget>()->SetSpriteName(isComplete ? "Row_Ready" : "Row");
    labelCount->GetObject()->SetActive(!isReceived);
    objRewarded->SetActive(isReceived);
    objRewardBtn->SetActive(!isReceived);
    objRewardBtn->Get<Button>()->SetEnabled(isComplete);
}

void UICharacterCollectionTableItem::OnClicked_Reward() {
    SoundManager::PlayButtonSound();
    const auto rewards = Collections::ClaimReward(group_->GroupId);
    // No result means that nothing was granted, so no reward window may open.
    if (!rewards) return;
    RewardResults::OpenWithDescription(Say(RewardTitle), Say(RewardText, Say(group_->TitleLocale)),
                                       group_->RewardDataGroupType, group_->RewardId, *rewards, {});
}

// ---- All of them ----

void UICharacterCollectionView::Open() {
    UICharacterBaseView::Open();
    // Just 0 is replaced, so any other value of the mark outlives the visit.
    if (UserData::GetCollectionRedDot() == 0) UserData::SetCollectionRedDot(1);
    reuseTableList->Init(Table::Collection.GetGroupCount(), 0, {this, &UICharacterCollectionView::FillRow});
}

void UICharacterCollectionView::ShowState() {
    labelCollectionCount->SetText(
        fmt::format("{}/{}", Collections::CountCompleteGroups(), Table::Collection.GetGroupCount()));
    reuseTableList->RefreshAll();
}

void UICharacterCollectionView::FillRow(ReuseScrollItem* item, int index) {
    // The list counts by position, so the index is first turned into a group id. A missing group
    // leaves the row as it was.
    const auto* group = Table::Collection.TryGetCollectionGroupById(Table::Collection.GetGroupIds()[size_t(index)]);
    if (auto* row = item->Get<UICharacterCollectionTableItem>(); row && group) row->SetGroup(*group, GetCamera());
}

void UICharacterCollectionView::OnClicked_Guide() {
    SoundManager::PlayButtonSound();
    PopupScene::Show(PopupId::CollectionGuide);
}
