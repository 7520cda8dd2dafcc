#include "scenes/passes/PassCells.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/passes/PassClaims.h"
#include "rules/passes/PassState.h"
#include "rules/quests/QuestManager.h"
#include "rules/quests/QuestProgress.h"
#include "rules/quests/QuestRules.h"
#include "scenes/passes/Names.h"
#include "tables/Names.h"
#include "tables/Pass.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "ui/Parts.h"
#include "ui/RewardIcons.h"
#include "ui/RewardResults.h"
#include "ui/ScreenHelpers.h"
#include "ui/UISlotItemTooltip.h"
#include "ui/UITimer.h"
#include "util/TimeStamp.h"

DESCRIBED(UIPassLook)
DESCRIBED(UIPassStep)
DESCRIBED(UIPassQuest)

std::string GameUtil::GetPassSpriteName(int passGroup, std::string_view sprite) {
    const auto* pass = Table::Pass.TryGetPassByGroup(passGroup);
    return fmt::format("{}/{}", GetPassAtlasName(pass ? pass->EventFormType : EventFormType::Default), sprite);
}

namespace {
// By form, of passes with a trail and of those with a shop.
constexpr Color CaptionEdges[2][3] = {{Color::FromRgb(0x004221), Color::FromRgb(0x6c2400), Color::FromRgb(0x2c1747)},
                                      {Color::FromRgb(0x7f001d), Color::FromRgb(0x00353d), Color::FromRgb(0x3c0255)}};
}

void UIPassLook::ShowGroup(int passGroup) {
    const auto* pass = Table::Pass.TryGetPassByGroup(passGroup);
    const int form = pass ? std::clamp(int(pass->EventFormType), 0, 2) : 0;
    const Color edge = CaptionEdges[GameUtil::IsQelPassGroup(passGroup) ? 0 : 1][form];
    for (const auto& caption : captions) {
        caption->SetOutline(edge);
        caption->SetShadow(edge.WithAlpha(0.6f));
    }
    for (const auto& sprite : sprites) {
        const std::string name = sprite->SpriteName();
        sprite->SetSpriteName(GameUtil::GetPassSpriteName(passGroup, name.substr(name.rfind('/') + 1)));
    }
}

// ---- A step of the trail ----

void UIPassStep::Show(const Table::tb_PassReward& row, int coins, bool isSeen, Camera* camera,
                      const Action& onClaimed) {
    row_ = &row;
    onClaimed_ = onClaimed;
    isReached_ = isSeen && coins >= row.GoalCount;
    look->ShowGroup(row.Group);
    stone->SetSpriteName(GameUtil::GetPassSpriteName(row.Group, isReached_ ? "Step_Reached" : "Step"));
    labelStep->SetText(std::to_string(row.Step - 1));
    objWay->SetActive(isReached_);
    objLock->SetActive(!ServerData::IsHeldPassPurchased());
    ShowSide(false, camera);
    ShowSide(true, camera);
}

void UIPassStep::ShowSide(bool isPaid, Camera* camera) {
    const Side& side = isPaid ? paid : free;
    const DataGroupType type = isPaid ? row_->PayRewardDataGroupType : row_->FreeRewardDataGroupType;
    const bool hasReward = type != DataGroupType::None;
    const bool isReceived = hasReward && ServerData::IsPassRewardReceived(row_->Id, isPaid);
    const bool isOpen = hasReward && isReached_ && !isReceived && (!isPaid || ServerData::IsHeldPassPurchased());
    side.cell->GetObject()->SetActive(hasReward);
    side.cell->SetSpriteName(GameUtil::GetPassSpriteName(row_->Group, isReceived ? "CellDone"
                                                                      : isOpen   ? "CellReady"
                                                                      : isPaid   ? "CellPaid"
                                                                                 : "Cell"));
    side.claim->SetActive(isOpen);
    side.done->SetActive(isReceived);
    if (!hasReward) return;
    side.slot->SetItemWithTooltip(type, isPaid ? row_->PayRewardId : row_->FreeRewardId,
                                  isPaid ? row_->PayRewardCount : row_->FreeRewardCount,
                                  isPaid ? E_TooltipArrowType::Down : E_TooltipArrowType::Up, camera, false, false);
}

void UIPassStep::PlayReached() {
    SoundManager::PlaySound(PassSound::Step);
    TweenScale::Begin(stone->GetObject(), 0.35f, Vector3{1.5f, 1.5f, 1}, {1, 1, 1})->method = Easing::EaseOut;
}

void UIPassStep::Claim(bool isPaid) {
    SoundManager::PlayButtonSound();
    if (!row_ || !isReached_) return;
    const DataGroupType type = isPaid ? row_->PayRewardDataGroupType : row_->FreeRewardDataGroupType;
    const int id = isPaid ? row_->PayRewardId : row_->FreeRewardId;
    const int count = isPaid ? row_->PayRewardCount : row_->FreeRewardCount;
    const auto lines = GameUtil::ClaimReward(GameUtil::ClaimOf(*row_, isPaid), {type, id, count});
    if (!lines) return;
    RewardManager::OpenRewardResultDefault(TableManager::GetLocaleText(PassText::RewardTitle), type, id, *lines, {});
    onClaimed_();
}

// ---- A quest ----

int GameUtil::GetPassQuestRewardCount(const Table::tb_Quest& row) {
    const auto* progress = UserData::SyncDataQuest::GetSyncDataQuest(row);
    const bool isRepeated = row.QuestCategoryType == QuestCategoryType::PassBase && row.QuestGoalCount > 0;
    return row.RewardCount * (isRepeated && progress ? std::max(progress->value / row.QuestGoalCount, 1) : 1);
}

void UIPassQuest::Show(const Table::tb_Quest& row, int passGroup, const Action& onClaimed) {
    row_ = &row;
    onClaimed_ = onClaimed;
    const auto* progress = UserData::SyncDataQuest::GetSyncDataQuest(row);
    const auto state = progress ? progress->state : RewardStateType::None;
    const bool isRepeated = row.QuestCategoryType == QuestCategoryType::PassBase;
    const int goal = std::max(row.QuestGoalCount, 1), value = progress ? progress->value : 0;
    look->ShowGroup(passGroup);
    GameUtil::ShowIcon(spriteIcon, "Icons", row.Icon);
    labelQuest->SetText(QuestManager::GetQuestDescription(row.Id));
    labelProgress->SetText(Text::Format(TableManager::GetLocaleText(PassText::Progress),
                                        isRepeated ? value : std::clamp(value, 0, goal), goal));
    gauge->SetValue(std::min(float(value) / float(goal), 1.0f));
    GameUtil::SetRewardIcon(row.DataGroupType, row.RewardId, spriteReward);
    button_Get->SetActive(state == RewardStateType::Achieved);
    objReceived->SetActive(state == RewardStateType::Received);
    const int rounds = isRepeated ? value / goal : 0;
    labelRepeatCount->GetObject()->SetActive(rounds > 1);
    labelRepeatCount->SetText(Text::Format(TableManager::GetLocaleText(PassText::Times), rounds));

    const int end = progress ? progress->time + TableManager::GetConstInt(ConstKey::TimeAttackMinutes) *
                                                    int(TimeStamp::SecondsPerMinute)
                             : 0;
    const bool runs = row.QuestCategoryType == QuestCategoryType::PassTime && state == RewardStateType::None &&
                      end > TimeStamp::GetServerNow();
    SetShown(timer, runs);
    if (runs) timer->StartTimer(unsigned(end), {this, &UIPassQuest::ShowReward});
    ShowReward();
}

void UIPassQuest::ShowReward() {
    const auto* progress = UserData::SyncDataQuest::GetSyncDataQuest(*row_);
    const int64_t end =
        progress && progress->state != RewardStateType::None ? progress->atime : TimeStamp::GetServerNow();
    const bool isDoubled = row_->QuestCategoryType == QuestCategoryType::PassTime && progress &&
                           GameUtil::IsWithinTimeLimit(progress->time, int(end));
    labelRewardCount->SetText(std::to_string(GameUtil::GetPassQuestRewardCount(*row_) * (isDoubled ? 2 : 1)));
}

void UIPassQuest::OnClicked_Reward() {
    SoundManager::PlaySound(PassSound::Claim);
    if (row_ && GameUtil::ClaimReward(GameUtil::ClaimOf(*row_),
                                      {row_->DataGroupType, row_->RewardId, GameUtil::GetPassQuestRewardCount(*row_)}))
        onClaimed_();
}
