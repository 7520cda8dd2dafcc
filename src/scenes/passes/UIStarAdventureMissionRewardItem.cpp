/*
 * Shows the reward of one mission, its price in stars, and the clips that bring the cell in,
 * reward it or take it out. Setup stores the row, and the other methods read it without a check,
 * so it must come first. PlayState runs a clip as a sequence and keeps it in state_ meanwhile,
 * which lets ResetLook jump an unfinished clip to its end.
 */
#include "scenes/passes/UIStarAdventureMissionRewardItem.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/PlayState.h"
#include "scenes/characters/PopupTextureGuide.h"
#include "scenes/passes/StarAdventureScene.h"
#include "tables/StarAdventure.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"
#include "ui/UISlotItemTooltip.h"

DESCRIBED(UIStarAdventureMissionRewardItem)

bool UIStarAdventureMissionRewardItem::IsReceived() const {
    return UserData::SavedStarAdventure::GetRewardState(row_->Id) == RewardStateType::Received;
}

void UIStarAdventureMissionRewardItem::Setup(const Table::tb_StarAdventure* row) {
    // A null row leaves the cell with the row and look it had.
    if (!row) return;
    row_ = row;
    ResetLook();
    ShowState();
}

void UIStarAdventureMissionRewardItem::ShowState() {
    slotTooltipItem->SetItem(row_->DataGroupType, row_->RewardId, row_->RewardCount, TooltipArrow::DownRight,
                             StarAdventureScene::GetCamera(),
                             {this, &UIStarAdventureMissionRewardItem::OnClicked_Item});
    RefreshNeedPoint();
}

void UIStarAdventureMissionRewardItem::ResetLook() {
    if (state_ != AniState::None) SkipToEnd(state_);
    // Both looks stay hidden until one of the In clips switches on the one that fits.
    objNormal->SetActive(false);
    objReceived->SetActive(false);
}

void UIStarAdventureMissionRewardItem::RefreshNeedPoint() {
    // Before "::" the language looks for types and namespaces only, so PlayState is the rules
    // class here and not this class's method. With 3 stars available, a price of 5 is grey and a
    // price of 3 is not; a received reward is never grey.
    const bool isMissing = !IsReceived() && PlayState::GetAvailableStarCount() < row_->Point;
    for (const auto& sprite : arraySprite) sprite->SetDisabledLook(isMissing);
    labelStarNeedPoint->SetDisabledLook(isMissing);
    labelStarNeedPoint->SetText(std::to_string(row_->Point));
    // The new number may be wider or narrower, so the row is laid out after the text is set.
    tableNeedPoint->RepositionNow();
}

// ---- The states ----

void UIStarAdventureMissionRewardItem::SkipToEnd(AniState state) {
    if (aniReward->Play(EnumText(state))) {
        aniReward->Find(EnumText(state))->SetNormalizedTime(1);
        aniReward->Sample();
    }
    state_ = AniState::None;
}

void UIStarAdventureMissionRewardItem::PlayState(AniState state, const Action& onDone) {
    // Ends a clip still waiting in PlayClip, so the callback passed with it does not run.
    StopAllSequences();
    StartSequence(PlayClip(state, onDone));
}

Sequence UIStarAdventureMissionRewardItem::PlayClip(AniState state, Action onDone) {
    if (state == AniState::InNormal || state == AniState::InComplete) {
        co_await NextFrame();
        objNormal->SetActive(!IsReceived());
        objReceived->SetActive(IsReceived());
        tableNeedPoint->MarkForReposition();
    }
    const ClipState* clip = aniReward->Find(EnumText(state));
    // Without a clip for the state there is no wait, and onDone still runs, so a caller's chain
    // goes on.
    if (clip) {
        state_ = state;
        aniReward->Play(clip->name);
        co_await Seconds(clip->Length());
        state_ = AniState::None;
    }
    onDone();
}

void UIStarAdventureMissionRewardItem::OnClicked_Item() {
    SoundManager::PlayButtonSound();
    if (!row_ || IsReceived()) return;
    // Too few stars open a guide in place of the claim; exactly the price is enough.
    if (PlayState::GetAvailableStarCount() < row_->Point) {
        if (auto* guide = PopupScene::Open<PopupTextureGuide>(PopupId::TextureGuide))
            guide->Setup(PopupTextureGuide::GuideType::StarAdventureAddPlay, StarText::GuideTitle, StarText::Guide,
                         nullptr);
    } else
        StarAdventureScene::OnRewardMissionSlot(this);
}
