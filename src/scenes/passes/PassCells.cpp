/*
 * Draws the quests of a season pass and gives sprites and captions the look of the pass's group. A
 * quest cell keeps just its row and a callback, and reads progress, state and purchase anew
 * whenever it is shown, so it has to be shown again after any of them changes. A press on the
 * reward button is handed to the callback, and nothing is claimed here. The methods that play
 * something change what is seen and leave the saved data alone.
 */
#include "scenes/passes/PassCells.h"
#include "core/SceneSingleton.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/events/PassState.h"
#include "rules/goods/RewardRules.h"
#include "rules/quests/PassQuests.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestRules.h"
#include "rules/quests/SavedQuest.h"
#include "scenes/passes/Names.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/Icons.h"
#include "ui/Tooltips.h"
#include "ui/UIBaseTooltip.h"
#include "ui/UITimer.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"

DESCRIBED(UIPassLook)
DESCRIBED(UIPassQuest)

std::string Passes::GetSpriteName(int passGroup, std::string_view sprite) {
    const auto* pass = Table::Pass.TryGetPassByGroup(passGroup);
    // The name is made of the kind of pass, its form and the sprite, as in "PassQel", the form,
    // "/" and the sprite for a trail. A group that isn't in the table gets the default form.
    return fmt::format("Pass{}{}/{}", IsQelGroup(passGroup) ? "Qel" : "Battle",
                       EnumText(pass ? pass->EventFormType : EventFormType::Default), sprite);
}

namespace {
struct Edges {
    Color caption, button; // The button to buy a pass has a colour of its own.
};
// First passes with a trail, then those with a shop; by form.
constexpr Edges CaptionEdges[2][3] = {{{Color::FromRgb(0x004221), Color::FromRgb(0x7f001d)},
                                       {Color::FromRgb(0x6c2400), Color::FromRgb(0x004221)},
                                       {Color::FromRgb(0x2c1747), Color::FromRgb(0x6c2400)}},
                                      {{Color::FromRgb(0x7f001d), Color::FromRgb(0x6c2400)},
                                       {Color::FromRgb(0x00353d), Color::FromRgb(0x7f001d)},
                                       {Color::FromRgb(0x3c0255), Color::FromRgb(0x6c2400)}}};

void SetEdge(Label& caption, Color edge) {
    caption.SetOutline(edge);
    caption.SetShadow(edge.WithAlpha(0.6f));
}
}

void UIPassLook::ShowGroup(int passGroup) {
    const auto* pass = Table::Pass.TryGetPassByGroup(passGroup);
    // The clamp keeps the index within the three columns of CaptionEdges, even if the table brings
    // a further form. An unknown group uses the first.
    const int form = pass ? std::clamp(int(pass->EventFormType), 0, 2) : 0;
    const Edges& edges = CaptionEdges[Passes::IsQelGroup(passGroup) ? 0 : 1][form];
    for (const auto& caption : captions) SetEdge(*caption, edges.caption);
    if (buttonCaption) SetEdge(*buttonCaption, edges.button);
    for (const auto& sprite : sprites) {
        const std::string name = sprite->SpriteName();
        // Keeps what follows the last slash, so a sprite that already wears one look can change to
        // another. Without a slash rfind gives npos, and adding 1 wraps to 0, which keeps the
        // whole name.
        sprite->SetSpriteName(Passes::GetSpriteName(passGroup, name.substr(name.rfind('/') + 1)));
    }
}

bool Passes::IsUnlockDue() {
    return IsHeldPurchased() && !LocalPrefs::IsQelPassPaidRevealShown();
}

void Passes::PlayStamp(SceneObject* stamp) {
    stamp->SetActive(true);
    // Shrinks from 2.2 times the size to the normal one in 0.2 seconds. Easing in makes it fastest
    // at the end, like something that lands.
    TweenScale::Begin(stamp, 0.2f, {2.2f, 2.2f, 1}, {1, 1, 1})->method = Easing::EaseIn;
}

// ---- A quest ----

void UIPassQuest::Show(const Table::tb_Quest* row, int passGroup, const Chosen& onReceive) {
    // Set before anything else, as IsReceived and the helpers below read it.
    row_ = row;
    onReceive_ = onReceive;
    look->ShowGroup(passGroup);
    objNoRace->SetActive(!row);
    // An empty cell counts as received too, so it wears the stamp next to its own notice.
    objReceived->SetActive(IsReceived());
    labelRewardCount->GetObject()->SetActive(!IsReceived());
    for (const auto& part :
         {spriteReward->GetObject(), gauge->GetObject(), spriteIcon->GetObject(), labelQuest->GetObject()})
        part->SetActive(row);
    // The helpers after this block use row_ without a check, so an empty cell has to hide the
    // remaining parts and leave here.
    if (!row) {
        for (const auto& part : {labelRepeatCount->GetObject(), timer->GetObject(), buttonGet.Get(), objMore.Get()})
            part->SetActive(false);
        return;
    }
    Icons::Show(spriteIcon, "Icons", row->Icon);
    labelQuest->SetText(QuestManager::GetQuestDescription(row->Id));
    Icons::ShowReward(row->DataGroupType, row->RewardId, spriteReward);
    ShowButton();
    ShowProgress(passGroup); // After the button, beside which the gauge is shorter.
    ShowReward();
    ShowMore(passGroup);
}

bool UIPassQuest::IsReceived() const {
    return !row_ || UserData::SavedQuest::GetQuestState(row_->Id) == RewardStateType::Received;
}

void UIPassQuest::ShowProgress(int passGroup) {
    const auto* progress = UserData::SavedQuest::GetSavedQuest(*row_);
    const bool isRepeated = row_->QuestCategoryType == QuestCategoryType::PassBase;
    // A goal of at least 1 keeps the divisions below valid, and a quest without saved progress
    // counts as 0.
    const int goal = std::max(row_->QuestGoalCount, 1), value = progress ? progress->value : 0;
    // The repeated quest shows its whole amount, others stop at the goal: with 7 of 3, the first
    // reads 7 and 3, the second 3 and 3.
    labelProgress->SetText(IsReceived() && !Passes::IsQelGroup(passGroup)
                               ? Say(PassText::Done)
                               : Say(PassText::Progress, isRepeated ? value : std::min(value, goal), goal));
    gauge->SetValue(IsReceived() ? 1 : std::min(float(value) / float(goal), 1.0f));
    // Counts full rounds that wait to be claimed: a value of 7 with a goal of 3 gives 2. The label
    // is hidden at 0.
    const int rounds = isRepeated ? value / goal : 0;
    labelRepeatCount->GetObject()->SetActive(rounds > 0);
    labelRepeatCount->SetText(Say(PassText::Times, rounds));
}

void UIPassQuest::ShowButton() {
    const bool isBanned = !Passes::PaysQuest(*row_); // The button opens the offer.
    // A quest that pays only with the pass has its button even before it is achieved, since the
    // button doesn't claim there.
    const bool hasButton = isBanned || UserData::SavedQuest::GetQuestState(row_->Id) == RewardStateType::Achieved;
    buttonGet->SetActive(hasButton);
    constexpr int toReward = 336, toButton = 212;
    // The gauge ends at the button if there is one, and otherwise reaches as far as the reward.
    gauge->Get<Widget>()->SetWidth(hasButton ? toButton : toReward);
    labelGet->SetText(Say(isBanned ? PassText::Pass : PassText::Claim));
}

// Returns when the double reward ends, in server seconds. It applies to timed quests that have
// begun and aren't achieved yet: begun at 1000 with 30 minutes allowed, it ends at 2800.
int UIPassQuest::GetDoubledUntil() const {
    const auto* progress = UserData::SavedQuest::GetSavedQuest(*row_);
    if (!progress || row_->QuestCategoryType != QuestCategoryType::PassTime || progress->state != RewardStateType::None)
        return 0;
    const int minutes = TableManager::GetConstInt(ConstKey::TimeAttackMinutes);
    const int end = progress->time + minutes * int(TimeStamp::SecondsPerMinute);
    return end > TimeStamp::GetServerNow() ? end : 0;
}

void UIPassQuest::ShowReward() {
    const int end = GetDoubledUntil();
    timer->GetObject()->SetActive(end != 0);
    if (end != 0) timer->StartTimer(unsigned(end), {});
    // Once the quest is achieved, GetDoubledUntil gives 0. From then on the claim itself tells
    // whether the goal was met in time, so the doubled amount stays visible without the timer.
    const bool isDoubled = end != 0 || Rewards::ClaimOf(*row_).times > 1;
    labelRewardCount->SetText(std::to_string(row_->RewardCount * (isDoubled ? 2 : 1)));
    labelRewardCount->SetColor(isDoubled ? PassColor::Doubled : Color::White);
}

void UIPassQuest::ShowMore(int passGroup) {
    const bool isRepeated = row_->QuestCategoryType == QuestCategoryType::PassBase; // It pays with the pass alone.
    // A bought pass still counts as locked until its unlocking has been seen, so that PlayUnlock
    // has a lock to open.
    const bool isLocked = !Passes::IsHeldPurchased() || Passes::IsUnlockDue();
    // The multiple includes the basic reward, which is shown elsewhere: 10 medals at a multiple of
    // 3 leave 20 more.
    const int more = row_->RewardCount * (Passes::GetQuestMultiple(*row_) - 1);
    // The repeated quest may have nothing to add, yet its lock is shown while the pass is locked.
    // Trails never show this part.
    objMore->SetActive(!Passes::IsQelGroup(passGroup) && !IsReceived() && (more > 0 || (isRepeated && isLocked)));
    // Has to come before SetActive below, because it detects the lock's return by its still being
    // hidden. Sample applies the first frame at once.
    if (isLocked && !objMoreLock->IsActiveSelf()) { // Whole again after the last season.
        objMore->Get<ClipPlayer>()->Rewind();
        objMore->Get<ClipPlayer>()->Sample();
    }
    objMoreLock->SetActive(isLocked);
    labelMore->SetText(isRepeated ? "" : fmt::format("+{}", more));
}

Vector3 UIPassQuest::RewardPlace() const {
    return spriteReward->GetObject()->Position();
}

void UIPassQuest::PlayReceived() {
    for (const auto& part : {buttonGet.Get(), labelRewardCount->GetObject(), objMore.Get()}) part->SetActive(false);
    Passes::PlayStamp(objReceived);
}

void UIPassQuest::PlayUnlock() {
    // A cell whose extra reward is hidden has no lock to open.
    if (objMore->IsActiveSelf()) objMore->Get<ClipPlayer>()->Play();
}

void UIPassQuest::OnClicked_Reward() {
    SoundManager::PlaySound(PassSound::Claim);
    // The callback gets the cell itself, so that its owner can read the row and play the effects
    // on it. An empty cell passes nothing on.
    if (row_) onReceive_(this);
}

void UIPassQuest::OnClicked_Medal() {
    const auto* screen = GetObject()->GetAbove<SceneController>();
    // The tooltip needs the camera of the screen above this cell, so without such a screen none is
    // shown.
    if (!row_ || !screen) return;
    SoundManager::PlayButtonSound();
    Tooltips::ShowReward(TooltipArrow::DownLeft, row_->DataGroupType, row_->RewardId, spriteReward->GetObject(),
                         screen->MainCamera);
}
