/*
 * Offers more turns for a price once a play has used up its own, and passes a bought offer on to
 * the stage. Setup picks the row of the purchase table and the number of gift turns; showing the
 * offer and paying for it both work from these two fields, so they must be set first. Paying is
 * one transaction, after which the popup closes and the stage continues. If the transaction fails,
 * the popup stays open with its offer unchanged.
 */
#include "scenes/stage/PopupTurnAdd.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/log/ClientLogManager.h"
#include "rules/plays/StageLog.h"
#include "rules/plays/StageRules.h"
#include "rules/shop/ShopManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SavedStage.h"
#include "scenes/shop/Names.h"
#include "scenes/shop/ShopWays.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/PopupExitEventInfo.h"
#include "scenes/stage/StageBackground.h"
#include "scenes/stage/StageFriend.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/UIHeartCost.h"
#include "scenes/stage/UIMissionInfo.h"
#include "tables/IngameBalance.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/FigureObject.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/Prices.h"
#include "ui/UISlotItem.h"
#include "userdata/UserData.h"

DESCRIBED(PopupTurnAdd)

namespace {

constexpr int CloseFrom = 75; // From this percentage of the goals on, the player was close.

// The modes share one table but have separate ranges in it: the second offer of a play has index 2
// in most modes, 102 in Tower and 202 in Occupy.
int GetOfferIndex(int offer) {
    switch (IngameState::CurrentType) {
    case IngameType::Tower: return 100 + offer;
    case IngameType::Occupy: return 200 + offer;
    default: return offer;
    }
}

bool HasBonusTurns() { // They are a gift after many tries.
    const int stage = UserData::GetCurrentStageId();
    switch (IngameState::CurrentType) {
    case IngameType::Normal: return UserData::SavedStage::IsBonusTurnFailureState(stage);
    case IngameType::Night: return UserData::SavedStage::IsNightBonusTurnFailureState(stage);
    case IngameType::League: return UserData::SavedStage::IsLeagueBonusTurnFailureState();
    default: return false;
    }
}
}

void PopupTurnAdd::Setup(int offer) {
    bonusTurnCount_ = HasBonusTurns() ? TableManager::GetConstInt(ConstKey::BonusTurns) : 0;
    const int index = GetOfferIndex(offer);
    purchaseRow_ = Table::IngameTurnPurchase.TryGetIngameTurnPurchaseByIndex(index);
    // An offer without a row of its own falls back to the last one of its group. Only if that
    // fails too does purchaseRow_ stay null.
    if (!purchaseRow_) purchaseRow_ = Table::IngameTurnPurchase.TryGetLastOfGroup(index);
    if (!purchaseRow_) Log::Error("turns can't be bought: IngameTurnPurchase has no row for {}", index);
    figure_ = ShowFriendOnPopup(transCharacterPos, CharacterAniState::Side_Sad_L);
    eventInfo->Setup(ExitEventInfoKind::TurnAdd);
    PlayOpenTween();
}

void PopupTurnAdd::ShowState() {
    ShowGoals(arrayMissionInfo, IngameState::Missions);
    labelDesc->SetText(Say(IngameState::GetMissionDonePercent() >= CloseFrom ? "TURN_ADD_CLOSE" : "TURN_ADD_DESC"));
    ShowModeMark(arrayBg);
    heartCost->ShowLoss();
    labelExit->SetText(GetLeaveText(StageText::GiveUp));
    ShowOffer();
}

void PopupTurnAdd::ShowOffer() {
    addTurnCount_ = 0;
    size_t shown = 0;
    const auto lines = purchaseRow_ ? Rewards::ExpandPackage(purchaseRow_->DataGroupType, purchaseRow_->RewardId,
                                                             purchaseRow_->RewardCount)
                                    : std::nullopt;
    // A package that can't be expanded counts as empty: the label then shows +0, and no goods
    // appear.
    for (const auto& line : lines.value_or(std::vector<Rewards::RewardTriple>())) {
        if (line.type != DataGroupType::Item) continue;
        // The turns are an item within the package, but go to their own label instead of a slot.
        // Goods for which no slot is left aren't shown. A count of 1 is passed on as 0.
        if (line.id == FixedItemId::KeepGoing)
            addTurnCount_ = line.count;
        else if (shown < arrayAddItem.size())
            arrayAddItem[shown++]->SetItem(line.type, line.id, line.count > 1 ? line.count : 0);
    }
    for (size_t i = 0; i < arrayAddItem.size(); ++i) arrayAddItem[i]->GetObject()->SetActive(i < shown);
    objPlus->SetActive(shown > 0);
    labelAddTurnCount->SetText(fmt::format("+{}", addTurnCount_));
    labelAddBonusTurnCount->GetObject()->SetActive(bonusTurnCount_ > 0);
    labelBonusTurnMessage->SetActive(bonusTurnCount_ > 0);
    labelAddBonusTurnCount->SetText(fmt::format("+{}", bonusTurnCount_));
    // The button depends on the row alone, not on what the player owns, because a click without
    // enough gold leads to the shop.
    buttonContinue->GetObject()->SetActive(purchaseRow_);
    if (!purchaseRow_) return;
    Icons::ShowItem(purchaseRow_->CostItemId, spriteCost);
    const int price = purchaseRow_->CostValue;
    Prices::Show(*labelCost, price, RewardManager::GetCount(purchaseRow_->CostItemId) >= price);
}

void PopupTurnAdd::OnClicked_Purchase() {
    if (!purchaseRow_) return;
    const int price = purchaseRow_->CostValue;
    if (RewardManager::GetCount(purchaseRow_->CostItemId) < price) {
        SoundManager::PlayButtonSound();
        return ShopWays::OpenNotEnoughGoodsPopup(ShopTab::Gold, ShopEntryType::TurnAdd, price, 0);
    }
    const MorvLogType logType = Table::IngameTurnPurchaseTable::GetLogType(purchaseRow_->Index);
    // Only the payment and its records are stored here. The turns are left to
    // ContinueWithPurchase, which gets the row further down.
    const bool isStored = UserData::Transaction([&] {
        const auto context =
            ClientLogManager::NewKey(logType, RewardTableType::IngameTurnPurchase, purchaseRow_->Index);
        RewardManager::AddItem(purchaseRow_->CostItemId, -price, logType, context);
        UserData::SavedBaseData::SetFirstKeepgoingStage(IngameState::GetStageId());
        ClientLogManager::WriteIngameTurnLog(addTurnCount_ + bonusTurnCount_, price, purchaseRow_->CostItemId,
                                             Stages::GetTurnPurchaseStarterText(*purchaseRow_));
    });
    if (!isStored) {
        PopupScene::OpenNotify(ShopText::Failed, ShopText::FailedTitle);
        return;
    }
    SoundManager::PlaySound("purchase");
    StageScene* stage = StageScene::GetInstance();
    // Copied before the popup closes, so that what the stage receives doesn't depend on this
    // popup's fields afterwards.
    const auto* row = purchaseRow_;
    const int bonus = bonusTurnCount_;
    playsCloseSound = false; // The purchase is heard.
    CloseWithoutCallback();
    // Set back at once, so that a later closing without a purchase is heard again.
    playsCloseSound = true;
    if (stage) stage->ContinueWithPurchase(row, bonus); // The gallery has none.
}

// Gives back the figure from Setup. It is null if nobody came along.
void PopupTurnAdd::CleanUp() {
    Figures::Return(figure_);
}
