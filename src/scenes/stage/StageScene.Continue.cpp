// Turns that are added to a running play: bought at its end, or given by the friend.
#include "scenes/stage/StageScene.h"
#include "board/views/FloatingDisplays.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/LogKeys.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/IngameItemManager.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameBalance.h"
#include "tables/Item.h"
#include "tables/ItemIngame.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

// Takes up a lost play again. The turns passed in and those inside the package are added together;
// other items are queued for the board.
void StageScene::ContinueWithPurchase(const Table::tb_IngameTurnPurchase* row, int turns) {
    // LookAfterPlayer treats this flag as a sign that the player is being looked after, so it
    // doesn't leave for the lobby while the turns are being added.
    GetIngameItemManager().isPurchasePhase = true;
    isLost_ = false;
    // Counts purchases, not turns: it rises by one however many turns were bought.
    ++recorder_.boughtTurns;
    const auto goods = Rewards::ExpandPackage(row->DataGroupType, row->RewardId, row->RewardCount);
    // If the package can't be expanded, the list is empty and only the turns passed in are given.
    // With 5 turns passed in and a turn item of count 3 in the package, 8 are added.
    for (const auto& line : goods.value_or(std::vector<Rewards::RewardTriple>())) {
        const auto* item = line.type == DataGroupType::Item ? Table::Item.TryGetItemById(line.id) : nullptr;
        if (item && item->Type == ItemType::Keepgoing)
            turns += line.count;
        else if (item)
            for (int i = 0; i < line.count; ++i)
                GetIngameItemManager().AddPendingItem(Table::ItemIngame.TryGetItemIngameById(line.id));
    }
    StartSequence(PlayAddedTurns(turns));
}

// The turns must be in place before the turn loop starts again.
Sequence StageScene::PlayAddedTurns(int turns) {
    co_await AddTurnsSequence(turns);
    AnalyticsEvents::AddCount(StageLogKeys::BuyTurn, 1);
    StartTurnLoop({});
}

// The number flies to the counter first, so the count changes when it arrives. Without a HUD the
// turns are still added and recorded.
Sequence StageScene::AddTurnsSequence(int turns) {
    auto* hud = StageSceneUI::GetInstance();
    SceneObject* counter = hud ? hud->GetTurnCountTransform() : nullptr;
    if (hud) co_await hud->FlyNumber(fmt::format("+{}", turns), counter);
    if (counter)
        FxManager::PlayFx(FxNameDefine::Ingame_Combo_Move_End, {.parent = counter, .layer = SortingLayer::UIFx});
    AddTurns(turns);
    Stages::EnqueuePlayRecord(IngamePlayStateType::AddTurn);
}

// The real count has to rise first, because it caps the shown one. With 3 left and 3 shown, adding
// 5 gives 8 and 8; the other way round the display would stay at 3.
void StageScene::AddTurns(int turns) {
    remainTurns += turns;
    AddShownTurns(turns);
}

void StageScene::AddShownTurns(int turns) {
    shownTurns = std::min(remainTurns, shownTurns + turns);
    if (auto* hud = StageSceneUI::GetInstance()) hud->SetTurnCount(shownTurns);
}

void StageScene::ShowBlockMakingInfo(SceneObject* at, int count) {
    const auto* hud = StageSceneUI::GetInstance();
    const FxInstance* fx = FxManager::PlayFx(FxNameDefine::Ingame_BlockMaking_Info_Prefab_Name,
                                             {.parent = hud ? hud->GetFxPanelTransform() : nullptr, .target = at});
    // The display is looked up only if the effect was created, and an effect without this
    // component shows no number.
    if (auto* display = fx ? fx->GetObject()->Get<BlockMakingDisplayInfo>() : nullptr) display->Show(count);
}
