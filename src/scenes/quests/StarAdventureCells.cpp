/*
 * Fills two kinds of cells of the star adventure: steps with a reward or a character figure, and
 * mission rewards that come and go with animation clips. Both ask SavedStarAdventure for the state
 * of their row rather than keeping a copy, and leave the claim itself to StarAdventureScene. A
 * step is refreshed through Setup and ShowState. A mission cell is reset by Setup, and PlayState
 * then brings it in.
 */
#include "scenes/quests/StarAdventureCells.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/base/Log.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/quests/SavedStarAdventure.h"
#include "rules/stages/PlayState.h"
#include "scenes/characters/PopupCharacterInfo.h"
#include "scenes/quests/StarAdventureScene.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/StarAdventure.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/FigureObject.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"
#include "ui/PopupTextureGuide.h"
#include "ui/UISlotItem.h"
#include "ui/UISlotItemTooltip.h"

DESCRIBED(UIStarAdventureAchieveItem)
DESCRIBED(UIStarAdventureMissionRewardItem)

// ---- A step ----

void UIStarAdventureAchieveItem::Setup(int stepId, int index) {
    dataIndex = index;
    // A step id of 0 stands for a place that is still to come: only the notice is shown and the
    // rest is skipped.
    objActive->SetActive(stepId != 0);
    objComingSoon->SetActive(stepId == 0);
    if (auto* back = Get<SpriteWidget>()) back->SetEnabled(stepId != 0);
    const auto* before = std::exchange(row_, Table::StarAdventure.TryGetActiveStarAdventureById(stepId));
    // The figure belongs to the row before. It is given back only when the row changes, so setting
    // up the same step again doesn't spawn it anew.
    if (row_ != before) Figures::Return(figure_);
    if (stepId == 0) return;
    if (!row_) return Log::Error("star adventure: expected a step {}, found none", stepId);

    slotTooltipItem->SetActive(!IsCharacterReward());
    IsCharacterReward() ? ShowCharacter() : ShowReward();
    labelStarPoint->SetText(std::to_string(row_->Point));
    ShowState(UserData::SavedStarAdventure::GetRewardState(row_->Id));
}

bool UIStarAdventureAchieveItem::IsCharacterReward() const {
    return row_ && row_->DataGroupType == DataGroupType::Character;
}

void UIStarAdventureAchieveItem::ShowCharacter() {
    labelRewardInfo->GetObject()->SetActive(false);
    const auto* character = Table::Character.TryGetActiveCharacterById(row_->RewardId);
    if (!character) return Log::Error("step {}: expected a character {}, found none", row_->Id, row_->RewardId);
    // Setup has returned any figure of another row, so one that is still here fits. Its pose was
    // chosen when it was spawned and isn't changed here.
    if (figure_) return;
    const float scale = TableManager::GetConstFloat(ConstKey::StepFigureScale, 1);
    figure_ = Figures::Spawn(character->ChrPrefabs, trCharPos, {.scale = scale});
    if (!figure_) return;
    if (UserData::SavedStarAdventure::GetRewardState(row_->Id) == RewardStateType::Received)
        figure_->Play(CharacterAniState::Front_Idle_1);
    else
        figure_->PlayImmediately(CharacterAniState::Front_Idle);
}

void UIStarAdventureAchieveItem::ShowReward() {
    // The slot gets a count of 0, as the amount is written in labelRewardInfo instead.
    slotTooltipItem->SetItemWithTooltip(row_->DataGroupType, row_->RewardId, 0, TooltipArrow::DownRight,
                                        StarAdventureScene::GetCamera());
    const auto* item =
        row_->DataGroupType == DataGroupType::Item ? Table::Item.TryGetItemById(row_->RewardId) : nullptr;
    // A buff is looked up by the item's own id, and its label tells the minutes it lasts. Other
    // items tell their number: a RewardCount of 5 reads ×5.
    const auto* buff = item && item->Type == ItemType::Buff ? Table::Buff.TryGetBuffById(item->Id) : nullptr;
    labelRewardInfo->SetText(buff ? Texts::FormatMinutesText(buff->Minute) : fmt::format("×{}", row_->RewardCount));
    // Rewards that aren't items, and box items, show no label.
    labelRewardInfo->GetObject()->SetActive(item && !item->IsBoxItem);
}

void UIStarAdventureAchieveItem::ShowState(RewardStateType state) {
    const bool isReady = state == RewardStateType::Achieved, isReceived = state == RewardStateType::Received;
    if (auto* back = Get<SpriteWidget>()) back->SetSpriteName(isReady ? "Ui/Card_Chosen" : "Ui/Card");
    buttonUnit->SetEnabled(!isReceived);
    buttonGetReward->GetObject()->SetActive(isReady);
    labelGetReward->GetObject()->SetActive(isReady);
    objReceived->SetActive(isReceived);
    objLock->SetActive(!isReady && !isReceived);
    spriteStar->SetSpriteName(isReady || isReceived ? "Items/Star" : "Icons/StarOff");
    labelStarPoint->GetObject()->SetActive(!isReady && !isReceived);
    // The reward's slot lies in the way of a claim, so it takes no taps while the step is ready.
    if (!IsCharacterReward()) slotTooltipItem->itemInfo->SetClickable(!isReady);
    // The tween's being enabled tells whether the step was ready before. Without a change nothing
    // is done, so a refresh doesn't start the motion over; when readiness ends, the tween goes
    // back to its start and stops.
    if (isReady == tsUnit->IsEnabled()) return;
    tsUnit->ResetToStart();
    isReady ? tsUnit->PlayForward() : tsUnit->SetEnabled(false);
}

void UIStarAdventureAchieveItem::OnClicked_Clicked() {
    // ShowState makes this label active only for a step that is ready, so it serves as the flag
    // here. The check precedes the sound because OnClicked_GetReward plays its own.
    if (labelGetReward->GetObject()->IsActive()) return OnClicked_GetReward();
    SoundManager::PlayButtonSound();
    if (!IsCharacterReward()) return slotTooltipItem->ShowTooltip();
    if (auto* popup = PopupScene::Open<PopupCharacterInfo>(PopupId::CharacterInfo, {}, true))
        popup->SetupCharacter(row_->RewardId, true);
}

void UIStarAdventureAchieveItem::OnClicked_GetReward() {
    SoundManager::PlayButtonSound();
    if (!row_) return;
    StarAdventureScene::ReceiveRewardWithResult(row_->Id, {});
    // While stars fly, the screen keeps the steps as they are: those ahead light up when they arrive.
    ShowState(UserData::SavedStarAdventure::GetRewardState(row_->Id));
}

// ---- A mission ----

bool UIStarAdventureMissionRewardItem::IsReceived() const {
    // Needs a row; OnClicked_Item tests for one before it asks.
    return UserData::SavedStarAdventure::GetRewardState(row_->Id) == RewardStateType::Received;
}

void UIStarAdventureMissionRewardItem::Setup(const Table::tb_StarAdventure* row) {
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
    // A clip that was cut short is first brought to its end, so that nothing it moves is left
    // halfway. Then the cell takes the final pose of Out and waits for PlayState.
    if (state_ != AniState::None) SkipToEnd(state_);
    SkipToEnd(AniState::Out); // Until it comes in.
    objNormal->SetActive(false);
    objReceived->SetActive(false);
}

void UIStarAdventureMissionRewardItem::RefreshNeedPoint() {
    // With 12 stars a mission of 20 is greyed out, with 20 it isn't. One already received is never
    // grey, whatever the number of stars.
    const bool isMissing = !IsReceived() && PlayState::GetAvailableStarCount() < row_->Point;
    for (const auto& sprite : arraySprite) sprite->SetDisabledLook(isMissing);
    labelStarNeedPoint->SetDisabledLook(isMissing);
    labelStarNeedPoint->SetText(std::to_string(row_->Point));
    // The number's width changes with its digits, so the table is laid out again.
    tableNeedPoint->RepositionNow();
}

void UIStarAdventureMissionRewardItem::SkipToEnd(AniState state) {
    if (aniReward->Play(EnumText(state))) {
        // Time 1 is the end of the clip, and Sample applies that pose at once instead of with the
        // next update.
        aniReward->Find(EnumText(state))->SetNormalizedTime(1);
        aniReward->Sample();
    }
    state_ = AniState::None;
}

void UIStarAdventureMissionRewardItem::PlayState(AniState state, const Action& onDone) {
    // One clip runs at a time. A sequence stopped here doesn't get to its onDone, so callers can't
    // count on that call.
    StopAllSequences();
    StartSequence(PlayClip(state, onDone));
}

// The action is taken by value: PlayState has only a reference, which may be gone before the clip
// ends.
Sequence UIStarAdventureMissionRewardItem::PlayClip(AniState state, Action onDone) {
    if (state == AniState::InNormal || state == AniState::InComplete) {
        // ResetLook hid both objects. Clips that bring the cell in wait a frame, then show the one
        // that fits the state at that moment.
        co_await NextFrame();
        objNormal->SetActive(!IsReceived());
        objReceived->SetActive(IsReceived());
        tableNeedPoint->MarkForReposition();
    }
    const ClipState* clip = aniReward->Find(EnumText(state));
    if (clip) {
        // Set only while the clip runs, so that ResetLook can tell which one was interrupted.
        state_ = state;
        aniReward->Play(clip->name);
        co_await Seconds(clip->Length());
        state_ = AniState::None;
    }
    // Reached without a clip as well, so a missing animation doesn't hold up what follows.
    onDone();
}

void UIStarAdventureMissionRewardItem::OnClicked_Item() {
    SoundManager::PlayButtonSound();
    if (!row_ || IsReceived()) return;
    // With too few stars a tap explains how to get more. Having exactly as many as Point is enough
    // to pass the cell on to the scene.
    if (PlayState::GetAvailableStarCount() < row_->Point) {
        if (auto* guide = PopupScene::Open<PopupTextureGuide>(PopupId::TextureGuide))
            guide->Setup(PopupTextureGuide::GuideType::StarAdventureAddPlay, StarText::GuideTitle, StarText::Guide,
                         nullptr);
    } else
        StarAdventureScene::OnRewardMissionSlot(this);
}
