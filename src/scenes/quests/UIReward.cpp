#include "scenes/quests/UIReward.h"
#include "engine/animation/Clip.h"
#include "ui/UISlotItem.h"
#include "ui/UISlotItemTooltip.h"

DESCRIBED(UIReward)

void UIReward::Play(DataGroupType type, int id, int count, SceneObject* target, const Action& onFinished) {
    if (isPlaying) Finish();
    onFinished_ = onFinished;
    target_ = target;
    if (itemSlot) {
        if (itemSlot->itemInfo) itemSlot->itemInfo->SetClickable(false);
        itemSlot->SetItemWithTooltip(type, id, count, TooltipArrow::UpLeft, nullptr);
    }
    GoToTarget();
    isPlaying = true;
    if (!GetObject()->IsActive()) return Finish(); // A hidden object runs no sequence that could end it.
    StartSequence(play_, PlayRoutine());
}

// The target's list may still be placing its rows in the first frame.
Sequence UIReward::PlayRoutine() {
    const bool flies = animationReward && animationReward->Play(); // Its first pose shows at once.
    co_await NextFrame();
    GoToTarget();
    target_ = nullptr;
    if (flies) co_await Seconds(animationReward->clip->Length);
    End();
}

void UIReward::GoToTarget() {
    if (target_) GetObject()->SetPosition(target_->Position());
}

void UIReward::Finish() {
    StopSequence(play_);
    play_ = nullptr;
    End();
}

void UIReward::End() {
    isPlaying = false;
    target_ = nullptr;
    std::exchange(onFinished_, {})();
}

void UIReward::OnHidden() {
    if (isPlaying) Finish();
}
