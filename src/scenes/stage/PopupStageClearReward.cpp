#include "scenes/stage/PopupStageClearReward.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Format.h"
#include "engine/widgets/Label.h"
#include "rules/characters/Characters.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SyncDataStage.h"
#include "scenes/stage/StageScene.h"
#include "tables/Character.h"
#include "tables/IngameStage.h"
#include "tables/TableManager.h"
#include "ui/FigureObject.h"
#include "ui/UISlotItem.h"
#include "userdata/UserData.h"
#include "util/PoolManager.h"

DESCRIBED(PopupStageClearReward)

namespace {
constexpr std::string_view FixedTexts[] = {"STAGE_CLEAR", "STAGE_SCORE", "STAGE_CONTINUE"};
constexpr float FirstStar = 0.5f, StarStep = 0.35f, StarSeconds = 0.3f; // seconds
const Curve Bounce{{{0, 0, 3, 3}, {0.6f, 1.25f, 0, 0}, {1, 1, 0, 0}}};
}

void PopupStageClearReward::Setup(const StageClearResult& result) {
    const IngameType mode = IngameState::CurrentType;
    const bool isNormal = mode == IngameType::Normal;
    isClosing_ = false;
    rewardLines_.clear();
    SoundManager::FadeOutMusic();
    SoundManager::PlaySound("fanfare");

    objResultScore->SetActive(isNormal);
    label_ScoreValue->SetText(Text::Format("{0:N0}", result.Score));
    if (mode == IngameType::Night)
        GrantNightReward();
    else if (result.Gold > 0)
        rewardLines_.push_back({DataGroupType::Item, FixedItemId::Gold, result.Gold});
    if (mode == IngameType::League)
        RewardManager::AddGold(result.Gold, morvLogType::IngameClear,
                               ClientLogManager::CreateLogContext(morvLogType::IngameClear).Key);
    if (result.AlbumId) rewardLines_.push_back({DataGroupType::Item, result.AlbumId, 1});
    for (const RewardInfo& reward : IngameState::AbilityRewards) rewardLines_.push_back(reward);
    ShowRewards();

    if (const auto* row = Table::Character.TryGetActiveCharacterById(IngameState::GetModeCharacterSkinId()))
        figure_ = GameUtil::SpawnFigureCharacter(row->ChrPrefabs, 1, trans_CharacterPos, true, false, false, false);
    if (figure_) {
        figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
        figure_->Play(CharacterAniState::Side_Happy_L, {}, true);
    }
    ShowStars(isNormal ? result.Stars : 0, result.IsSkipped);
    PlayOpenTween();
}

// The stage's own rewards the first time, gold from then on.
void PopupStageClearReward::GrantNightReward() {
    const auto* stage = IngameState::StageRecord;
    const int id = UserData::GetCurrentStageId();
    const auto context = ClientLogManager::CreateLogContext(morvLogType::IngameClearNightBonus).Key;
    const auto give = [&](DataGroupType type, int reward, int count) {
        if (!reward || count <= 0) return;
        RewardManager::GiveReward(type, reward, count, morvLogType::IngameClearNightBonus, context);
        rewardLines_.push_back({type, reward, count});
    };
    UserData::Transaction([&] {
        if (UserData::SyncDataStage::CheckNightReward(id))
            return give(DataGroupType::Item, FixedItemId::Gold, StageScene::GetInstance()->GetResultGold());
        give(stage->Dgt1, stage->Rid1, stage->Rc1);
        give(stage->Dgt2, stage->Rid2, stage->Rc2);
        UserData::SyncDataStage::SetNightReward(id);
    });
}

void PopupStageClearReward::ShowRewards() {
    for (size_t i = 0; i < rewardItem.size(); ++i) {
        const bool isShown = i < rewardLines_.size();
        rewardItem[i]->GetObject()->SetActive(isShown);
        if (isShown)
            rewardItem[i]->SetItem(rewardLines_[i].type, rewardLines_[i].id, rewardLines_[i].count, true, false, {});
    }
}

// ---- One star after the other, then the way on ----

void PopupStageClearReward::ShowStars(int count, bool isSkipped) {
    const float first = isSkipped ? 0 : FirstStar, step = isSkipped ? 0 : StarStep;
    for (int i = 0; i < int(Array_Star.size()); ++i) {
        Array_Star[size_t(i)]->SetActive(false);
        if (i < count) StartSequence(PopStar(Array_Star[size_t(i)], first + float(i) * step));
    }
    objBtnContinue->SetActive(false);
    StartSequence(ShowContinue(first + float(count) * step + StarSeconds));
}

Sequence PopupStageClearReward::PopStar(Ref<SceneObject> star, float delay) {
    co_await Seconds(delay);
    star->SetActive(true);
    SoundManager::PlaySound("goal");
    auto* pop = Tween::Prepare<TweenScale>(star, StarSeconds);
    pop->from = {0, 0, 1};
    pop->to = {1, 1, 1};
    pop->curve = Bounce;
    pop->Launch();
}

Sequence PopupStageClearReward::ShowContinue(float delay) {
    co_await Seconds(delay);
    objBtnContinue->SetActive(true);
}

void PopupStageClearReward::OnClicked_Continue() {
    if (!std::exchange(isClosing_, true)) OnClose(true);
}

void PopupStageClearReward::LocalizeTexts() {
    for (size_t i = 0; i < label_Fixed.size(); ++i) label_Fixed[i]->SetText(TableManager::GetLocaleText(FixedTexts[i]));
}

void PopupStageClearReward::CleanUp() {
    if (FigureObject* figure = std::exchange(figure_, {})) PoolManager::Despawn(figure->GetObject());
}
