// Boosters are selected on the HUD and used on a cell. They are spent only if the cell accepts them.
#include "scenes/stage/StageScene.h"
#include "board/AreaInfoManager.h"
#include "board/Chip.h"
#include "board/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/MatchManager.h"
#include "board/special/LineEffect.h"
#include "board/special/PrismEffect.h"
#include "board/StageMainBoard.h"
#include "core/Lessons.h"
#include "core/SoundManager.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/StageSceneUI.h"
#include "scenes/stage/UIInGameItem.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr float HammerTime = 0.4f, StripeTime = 0.6f; // Seconds from the touch to the blow.
constexpr float RestTime = 0.2f, AreaDelay = 0.1f;

UIInGameBoosterItem* ButtonOf(const IngameItemSlot* slot) {
    auto* hud = StageSceneUI::GetInstance();
    return hud && slot ? hud->GetBoosterButton(slot->hudIndex) : nullptr;
}
}

// ---- Choosing ----

const Table::tb_ItemIngame* StageScene::GetCurrentItem() const {
    return selectedBooster_ ? selectedBooster_->ingameRow : nullptr;
}

// As if the player had tapped its button. An item that the player doesn't own isn't offered for sale.
Sequence StageScene::SelectPendingBooster() {
    const IngameItemSlot* slot = Boosters::GetSlot(std::exchange(pendingBoosterItem, nullptr)->Id);
    co_await Until([this] { return IsPlayable() && CanShowHint() && !Lessons::isPlaying; });
    if (auto* button = ButtonOf(slot); button && slot->GetCount() > 0 && !selectedBooster_) button->OnClicked_Item();
}

void StageScene::SelectBooster(IngameItemSlot* slot) {
    selectedBooster_ = slot;
    canTapSpecialChip = canSwipe = false;
    isBoosterTargetMode = true;
    ClearSelectFx();
    ShowBoosterTargets();
}

// Darkens everything that the booster can't be used on.
void StageScene::ShowBoosterTargets() {
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Board::IsInBoard(cell->point)) cell->SetDimmed(selectedBooster_ && !CanUseBooster(*cell));
    GimmickManager::SetDimmed(selectedBooster_);
    selectedBooster_ ? board->StopHintTimer() : StartHintTimer();
}

bool StageScene::CanUseBooster(const AreaInfo& cell) const {
    const Table::tb_ItemIngame& item = *GetCurrentItem();
    const bool isTarget =
        item.UseType == IngameItemUseType::ChangeChip ? cell.chip && !cell.HasCoverLayer() && !cell.chip->IsBound()
        : item.UseType == IngameItemUseType::BreakChipColor ? ChipTypeRule::IsColourItemTargetCell(&cell)
                                                            : ChipTypeRule::IsItemTargetCell(&cell);
    if (!isTarget || !cell.hasSlot || cell.GetCurtain()) return false;
    if (!cell.chip || cell.HasCoverLayer()) return true;
    const IngameObjectType kind = cell.chip->record->Type;
    const BoostRelationType relation = kind == IngameObjectType::Normal        ? BoostRelationType::Normal
                                       : kind == IngameObjectType::SpecialChip ? BoostRelationType::SpecialChip
                                                                               : BoostRelationType::ETC;
    return cell.chip->GetObject()->IsActiveSelf() && int(item.BoostRelation) & int(relation);
}

void StageScene::CancelBooster() {
    if (!selectedBooster_ || isBoosterUsed_) return;
    SoundManager::PlaySound("toggle-off");
    if (auto* button = ButtonOf(selectedBooster_)) button->Unmark();
    EndBoosterMode(false);
}

void StageScene::EndBoosterMode(bool isUsed) {
    if (isUsed) help_.RetryLateChips();
    if (!selectedBooster_) return;
    selectedBooster_ = nullptr;
    isBoosterUsed_ = false;
    if (!board->IsDecided()) SetBoardInputEnabled(true);
    if (auto* hud = StageSceneUI::GetInstance()) hud->DeselectBoosters();
    ShowBoosterTargets();
}

// ---- Using ----

bool StageScene::OnUseBoosterOnCell(AreaInfo* cell) {
    Board::GetMatchManager().StopHints(false);
    if (!cell || !selectedBooster_ || isBoosterUsed_ || !CanUseBooster(*cell)) return true;
    if (cell->chip) SoundManager::PlaySound(cell->chip->record->TouchSfx);
    ConsumeSelectedBooster();
    StartSequence(BoosterSequence(cell));
    return true;
}

void StageScene::ConsumeSelectedBooster() {
    const Table::tb_ItemIngame& item = *GetCurrentItem();
    selectedBooster_->ConsumeBooster();
    if (auto* button = ButtonOf(selectedBooster_)) button->Unmark();
    if (auto* hud = StageSceneUI::GetInstance()) hud->RefreshBoosterItems();
    SetBoardInputEnabled(false);
    isBoosterUsed_ = true;
    IngamePlayStats::CountItemUsed(item.Id);
    Stages::EnqueuePlayRecord(IngamePlayStateType::Booster);
    if (!item.CountKey.empty()) AnalyticsEvents::AddCount(item.CountKey, 1);
}

Sequence StageScene::BoosterSequence(Ref<AreaInfo> cell) {
    Hold effect = Board::BeginPlayingEffect("booster");
    const Table::tb_ItemIngame& item = *GetCurrentItem();
    const bool takesColour = item.UseType == IngameItemUseType::BreakChipColor;
    const Vector3 toolPlace = takesColour ? Board::GetCentre() : cell->centre; // A colour is struck all over the board.
    SceneObject* const layer = StageMainBoard::GetLayerTransform(BoardLayer::FX);
    SoundManager::PlaySound(item.TouchSfx);
    const UseRef<FxInstance> mark =
        FxManager::PlayFx(FxNameDefine::Ingame_Block_Select, {.parent = layer, .position = cell->centre});
    if (mark) mark->SetLooping(true);
    const UseRef<FxInstance> tool = FxManager::PlayFx(item.TouchFx, {.parent = layer, .position = toolPlace});

    if (takesColour) {
        SoundManager::PlaySound(item.ApplySfx);
        PrismEffect::Hits hits = Board::GetPrismEffect().BuildBoosterTargets(*cell);
        co_await Board::GetPrismEffect().PlayBoosterSequence(cell->chip.Get(), std::move(hits), toolPlace);
    } else if (item.UseType == IngameItemUseType::ChangeChip) {
        co_await IngameClock::Wait(HammerTime);
        SoundManager::PlaySound(item.ApplySfx);
        board->ChangeChipObject(cell->chip,
                                Table::IngameObject.TryGetIngameObjectByElementAndGrade(item.GetObjectElement()));
    } else {
        const bool isHammer = item.UseType == IngameItemUseType::BreakChip;
        co_await IngameClock::Wait(isHammer ? HammerTime : StripeTime);
        SoundManager::PlaySound(item.ApplySfx);
        StageMainBoard::PlayShake();
        DamageTargets targets;
        if (isHammer) {
            targets.emplace_back(cell->chip, 0, false, 0, cell->point);
        } else {
            const int hitId = board->NextDamageNo();
            LineHits upright = VerticalLineEffect.BuildBoosterTargets(*cell, hitId);
            LineHits level = HorizontalLineEffect.BuildBoosterTargets(*cell, hitId);
            const auto* row = HorizontalLineEffect.GetBoosterRow();
            GimmickManager::GetBarrierHandler().DamageLines(row ? row->DelayDamage : 0,
                                                            {upright.segments, level.segments});
            targets = std::move(upright.targets);
            AddOtherCells(targets, std::move(level.targets));
        }
        board->DispatchDamageTargets(std::move(targets), DamageType::BoosterItem, false);
        while (!board->IsDamageDispatchDone()) co_await NextFrame();
    }
    FxManager::StopFx(mark);
    if (tool && tool->IsLooping()) FxManager::StopFx(tool);
    EndBoosterMode(true);
    board->MarkForRescan();
    board->RestartBoardLoop(false);
    co_await IngameClock::Wait(RestTime);
}

Sequence StageScene::AreaBoosterSequence(Ref<AreaInfo> cell, int radius) {
    const Hold effect = Board::BeginPlayingEffect("area booster");
    co_await IngameClock::Wait(RestTime);
    DamageTargets targets;
    for (int x = cell->GetX() - radius; x <= cell->GetX() + radius; ++x)
        for (int y = cell->GetY() - radius; y <= cell->GetY() + radius; ++y)
            if (const AreaInfo* hit = AreaInfoManager::GetArea(x, y);
                hit && (!hit->chip || hit->chip->GetObject()->IsActiveSelf()))
                targets.emplace_back(hit->chip, AreaDelay, false, 0, hit->point);
    board->DispatchDamageTargets(std::move(targets), DamageType::BoosterItem, false);
    while (!board->IsDamageDispatchDone()) co_await NextFrame();
    co_await IngameClock::Wait(RestTime);
    board->RestartBoardLoop(false);
}
