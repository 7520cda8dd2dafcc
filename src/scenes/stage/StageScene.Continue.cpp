// Turns and points that are added to a running play: bought at its end, or given by the character.
#include "scenes/stage/StageScene.h"
#include "board/ActionNames.h"
#include "board/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/widgets/Label.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/LogKeys.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/StageSceneUI.h"
#include "stage/FxManager.h"
#include "stage/IngameItemManager.h"
#include "stage/ScoreManager.h"
#include "tables/IngameBalance.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "util/PoolManager.h"

namespace {
constexpr std::string_view NumberTemplate = "FlyingNumber", LandingFx = "Turn_Bonus";
constexpr std::string_view NumberSound = "turn-bonus", LandingSound = "count";
constexpr float ShownTime = 0.7f;    // seconds, before the number flies
constexpr Vector3 Bend{200, 300, 0}; // of its way
}

void StageScene::ContinueWithPurchase(const Table::tb_IngameTurnPurchase* row, int turns) {
    GetIngameItemManager().IsPurchasePhase = true;
    ++KeepGoingCount;
    const auto goods = GameUtil::ExpandPackageReward(row->DataGroupType, row->RewardId, row->RewardCount);
    for (const auto& line : goods.value_or(std::vector<GameUtil::RewardTriple>())) {
        const auto* item = line.type == DataGroupType::Item ? Table::Item.TryGetItemById(line.id) : nullptr;
        if (item && item->Type == ItemType::Keepgoing)
            turns += line.count;
        else if (item)
            GetIngameItemManager().AddPendingItem(Table::ItemIngame.TryGetItemIngameById(line.id));
    }
    StartSequence(PlayAddedTurns(turns));
}

Sequence StageScene::PlayAddedTurns(int turns) {
    co_await AddTurnsSequence(turns, true);
    StartTurnLoop({});
}

Sequence StageScene::AddTurnsSequence(int turns, bool isPurchase) {
    auto* hud = StageSceneUI::GetInstance();
    SceneObject* counter = hud ? hud->GetTurnCountTransform() : nullptr;
    co_await FlyNumber(fmt::format("+{}", turns), counter);
    if (counter) FxManager::PlayFx(LandingFx, {.parent = counter, .layer = SortingLayer::UIFx});
    if (isPurchase) AnalyticsEvents::AddCount(StageLogKeys::BuyTurn, 1);
    AddTurns(turns, true);
    ServerData::EnqueueStagePlayRecord(ingamePlayStateType::AddTurn);
}

void StageScene::AddTurns(int turns, bool isShown) {
    RemainTurns += turns;
    if (isShown) AddShownTurns(turns);
}

Sequence StageScene::ScoreBonusSequence(int percent) {
    auto* hud = StageSceneUI::GetInstance();
    co_await FlyNumber(fmt::format("+{} %", percent), hud ? hud->GetScoreBoosterTarget() : nullptr);
    GetScoreManager().AddScoreRate(float(percent) * 0.01f);
    if (hud) hud->ShowScoreBonus(percent);
}

// It stands in the middle, then flies to its place, and is gone there.
Sequence StageScene::FlyNumber(std::string text, SceneObject* target) {
    auto* hud = StageSceneUI::GetInstance();
    SceneObject* panel = hud ? hud->GetFxPanelTransform() : nullptr;
    const UseRef<SceneObject> number =
        panel && target ? PoolManager::SpawnResource(AssetCategory::UI, NumberTemplate, panel) : nullptr;
    if (!number) co_return; // what it stands for counts all the same
    number->GetBelow<Label>()->SetText(text);
    SoundManager::PlaySound(NumberSound);
    TweenScale::Begin(number, 0.25f, {0.3f, 0.3f, 1}, {1, 1, 1});
    co_await Seconds(ShownTime);
    if (!number) co_return;
    if (const ObjectAction* flight = ObjectActionList::GetSelfNamedAction(ActionName::NumberFlight)) {
        const Vector3 start = number->LocalPosition(), end = panel->ToLocal(target->Position());
        BezierMover::BeginWithControlPoints(number, flight->Duration, start, start + Bend, end, flight->AnimCurve);
        TweenScale::Begin(number, flight->Duration, flight->GetOptionVector(1));
        co_await Seconds(flight->Duration);
    }
    SoundManager::PlaySound(LandingSound);
    if (number) PoolManager::Despawn(number);
}
