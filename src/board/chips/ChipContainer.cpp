/*
 * Gives a chip a view from a pool that fits its record, and exchanges the view when the record
 * changes. TryDamage filters or resizes a hit before the base class takes it; once it lands, a
 * clip plays, RefreshRecord looks up the row for the life that is left, and RefreshView brings the
 * new view at once or after the clip. Two waits may be open, one for the next view and one for the
 * regrowth of a generator, and Release ends both.
 */
#include "board/chips/ChipContainer.h"
#include "board/Board.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/OrderRemoveHandler.h"
#include "board/IngameClock.h"
#include "board/map/CellLayerInfo.h"
#include "board/special/SpecialChipManager.h"
#include "core/SoundManager.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

DESCRIBED(ChipContainer)
using namespace ObjectAnimDefine;

namespace {
constexpr float RegrowSeconds = 0.7f;
constexpr int RegrownLife = 3;

bool IsMagnet(ChipElement element) {
    return element == ChipElement::MagnetS || element == ChipElement::MagnetN;
}
bool IsMergePiece(ChipElement element) {
    return IsMagnet(element) || element == ChipElement::Merge_Key || element == ChipElement::Merge_Door;
}
}

// ---- Set-up ----

void ChipContainer::InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) {
    // Set ahead of the base class, because ReplaceViewObject reads the prefab from the record.
    record = row;
    ReplaceViewObject();
    Chip::InitFromRecord(x, y, row, layer);
    if (IsMagnet(row->Element)) PlayPoleFx();
    PlayChangeAnimation();
}

void ChipContainer::SetupView(bool keepsState, int grade) {
    Chip::SetupView(keepsState, grade);
    const bool pointsSomewhere =
        record->Element == ChipElement::SmallDirection || record->Element == ChipElement::DragonEgg;
    // Layer info of another type, or none, gives null here, and the chip keeps the direction it
    // has.
    if (const auto* given = dynamic_cast<const DirectionLayerInfo*>(layerInfo.get());
        given && pointsSomewhere && given->direction != Direction::Invalid)
        chipDirection = given->direction;
    if (!viewRoot) return;
    viewRoot->SetLayerOfAll(0);
    if (viewUnit) viewUnit->SetGradeSprite(grade);
    OnCellChanged();
    ApplyViewScale();
    if (!IsBound()) PlayAnimationSequence(GetRestClip(), {}, {});
    // The view may be a fresh one, so a darkened chip has to be dimmed again.
    if (keepsState && isDarkened) SetDimmed(true);
}

// The old view goes back to its pool.
void ChipContainer::ReplaceViewObject() {
    if (viewRoot) {
        // This also cancels a waiting respawn, which would otherwise replace the new view once
        // more.
        StopViewAnimation();
        PoolManager::Despawn(viewRoot);
    }
    viewRoot =
        PoolManager::SpawnAsset(AssetCategory::Object, record->ChipPrefab, rootObject ? rootObject.Get() : GetObject());
    viewUnit = viewRoot ? viewRoot->Get<ChipUnit>() : nullptr;
}

void ChipContainer::Release() {
    StopViewAnimation();
    // The handles are emptied as they are passed on, so a reused chip holds nothing from its last
    // use.
    IngameClock::StopRoutine(std::exchange(regenerateWait_, nullptr));
    FxManager::StopFx(std::exchange(poleFx_, nullptr));
    Chip::Release();
}

void ChipContainer::StopViewAnimation() {
    if (viewUnit) viewUnit->StopAnimation();
    IngameClock::StopRoutine(std::exchange(viewRespawnWait_, nullptr));
}

// ---- Hits ----

bool ChipContainer::TryDamage(PendingDamage hit) {
    if (hit.amount < 1) return false;
    const ChipElement element = record->Element;
    const bool isForced = hit.cause == DamageType::Force;
    // These causes take the whole life: with a life of 4, a hit of 1 becomes 4. A merge does so
    // too, but on RockyRock it keeps its amount.
    if (isForced || hit.cause == DamageType::Fever ||
        (hit.cause == DamageType::Merge && element != ChipElement::RockyRock))
        hit.amount = life;
    if (element == ChipElement::SmallDirection || element == ChipElement::DragonEgg) {
        const bool isTurnedAway = chipDirection != Board::GetGravityDirection();
        // Without a bind, a splash reaches such a chip only if it points along gravity. Other
        // causes get through in each direction.
        if (ChipTypeRule::IsSplashCause(hit.cause) && !IsBound() && isTurnedAway) return false;
        hit.amount = std::min(hit.amount, life);
    } else if (IsMergePiece(element) && !isForced) { // Only ice and leaves on them can be hit.
        if (!IsBound()) return false;
        // Damage already on its way is taken off: with a bindLevel of 3 and 2 pending, only 1 more
        // is accepted.
        hit.amount = std::min(hit.amount, bindLevel - pendingDamage);
    } else if (!IsBound() && GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(this))
        return false;
    return Chip::TryDamage(hit);
}

void ChipContainer::OnDamageApplied(const PendingDamage& /*damage*/) {
    if (!viewUnit) return;
    // The view of the hit before is still waiting for its clip. It is brought in now, so that the
    // new clip does not play on an outdated look.
    if (viewRespawnWait_) RespawnView();
    PlayAnimationSequence(OB_hit, {}, OB_idle);
}

// Flower pots hand out their fruit, and bloom again a little later.
void ChipContainer::OnLifeDepleted() {
    if (!ChipTypeRule::IsGenerator(record->Element)) return;
    GimmickManager::GetBreakDropHandler().LaunchDrops(this);
    // The life is back at once, while the look follows when Regenerate is done. The immunity is
    // derived from the same 0.7 seconds as that wait.
    immuneTicks = IngameClock::ToTicks(RegrowSeconds);
    PlayAnimationSequence(OB_hit, {}, {});
    life = RegrownLife;
    IngameClock::StopRoutine(regenerateWait_);
    regenerateWait_ = IngameClock::StartRoutine(Regenerate(this));
}

Sequence ChipContainer::Regenerate(UseRef<ChipContainer> chip) {
    co_await Frames(IngameClock::ToTicksMinusOne(RegrowSeconds));
    if (!chip) co_return;
    // Set again, so that RefreshRecord looks up the row for 3 whatever happened to the life during
    // the wait.
    chip->life = RegrownLife;
    chip->RefreshRecord();
    chip->RefreshView();
}

void ChipContainer::OnBreakBegin() {
    FxManager::StopFx(std::exchange(poleFx_, nullptr));
    Chip::OnBreakBegin();
}

// ---- A new level, a new view ----

void ChipContainer::RefreshRecord() {
    const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(record->Element, life);
    // The lookup may give a row of another grade. Without an exact match the chip keeps its
    // record.
    if (row && row->Grade == life) record = row;
    Chip::RefreshRecord();
}

void ChipContainer::RefreshView() {
    if (!RespawnViewAfterClip(OB_hit)) RespawnView();
}

void ChipContainer::SetRecord(ObjectRow row, bool immediate) {
    // The same row is ignored, unless immediate is set; then the view is built anew even for an
    // unchanged record.
    if (!row || (!immediate && row == record)) return;
    record = row;
    // The record is already the new one while the old view plays its last clip. The wait is
    // started along with it and brings the new view when the clip is over.
    if (!immediate && RespawnViewAfterClip(OB_remove)) return PlayAnimationSequence(OB_remove, {}, {});
    RespawnView();
}

void ChipContainer::RespawnView() {
    const Vector3 scale = GetObject()->LocalScale(); // Chips on several cells are larger.
    ReplaceViewObject();
    SetupView(true, record->Grade);
    GetObject()->SetLocalScale(scale);
    if (life < 1) Board::GetSpecialChipManager().RemoveGroupTarget(this);
}

bool ChipContainer::RespawnViewAfterClip(std::string_view clip) {
    const float seconds = GetClipLength(clip);
    // False tells the caller that no wait was started and that it has to exchange the view itself.
    if (seconds <= 0) return false;
    // Only one respawn is pending at a time, and a later call counts its seconds from now.
    IngameClock::StopRoutine(viewRespawnWait_);
    viewRespawnWait_ = IngameClock::StartRoutine(RespawnLater(this, seconds));
    return true;
}

Sequence ChipContainer::RespawnLater(UseRef<ChipContainer> chip, float seconds) {
    co_await IngameClock::Wait(seconds);
    if (chip) chip->RespawnView();
}

// ---- Ice and leaves ----

void ChipContainer::RemoveBind() {
    Chip::RemoveBind();
    ApplyViewScale();
}

void ChipContainer::OnBindChanged(bool isBound) {
    if (viewUnit && isBound) {
        // The clip comes before the animation is switched off, so that the chip is held in the
        // pose of its direction.
        if (HasDirection()) PlayAnimationSequence(Directions::GetClipName(chipDirection, Direction::Invalid), {}, {});
        viewUnit->SetAnimationEnabled(false);
    } else if (viewUnit && !GimmickManager::GetOrderRemoveHandler().IsLockedByOrder(this))
        PlayAnimationSequence(HasDirection() ? OB_active : OB_create, {}, GetRestClip());
    // A bind hides the effects, with one exception: a magnet under leaves keeps its glow.
    SetFxShown(!isBound || (bindElement == ChipElement::BindLeaf && IsMagnet(record->Element)));
}

// ---- Looks ----

void ChipContainer::PlayChangeAnimation() {
    if (!HasDirection()) PlayAnimationSequence(OB_create, {}, OB_idle);
}

void ChipContainer::OnGravityChanged(Direction gravity) {
    if (!HasDirection() || IsBound()) return;
    const auto clip = Directions::GetClipName(chipDirection, gravity);
    // The sound and the active clip are kept for gravity that matches the chip; any other
    // direction only changes the resting clip.
    if (gravity != chipDirection) return PlayAnimationSequence(clip, {}, {});
    SoundManager::PlaySound("arrow");
    PlayAnimationSequence(OB_active, {}, clip);
}

void ChipContainer::OnVisibilityChanged(bool visible) {
    if (!viewUnit) return;
    viewUnit->SetActive(visible);
    if (!visible || IsBound() || breakRequested) return; // A broken one, which may still fall, has faded.
    if (HasDirection())
        PlayAnimationSequence(GetRestClip(), {}, {});
    else
        PlayIdle();
}

void ChipContainer::ShiftSortingOrder(int order) {
    if (viewUnit) viewUnit->SetSortingOrder(order);
}
void ChipContainer::SetOverlayAlpha(float alpha) {
    if (viewUnit) viewUnit->SetMainAlpha(alpha);
}

void ChipContainer::SetUnderCurtain(bool under) {
    Chip::SetUnderCurtain(under);
    SetFxShown(!under);
}

// Binds and the curtain both use this switch, and the last call decides.
void ChipContainer::SetFxShown(bool shown) {
    if (poleFx_) poleFx_->GetObject()->SetActive(shown);
    if (viewUnit) viewUnit->SetFxActive(shown);
}

void ChipContainer::PlayPoleFx() {
    const auto name = record->Element == ChipElement::MagnetS ? FxNameDefine::Block_Object_Magnet_S_Glow
                                                              : FxNameDefine::Block_Object_Magnet_N_Glow;
    // The glow hangs on the chip and not on its view, so it stays when ReplaceViewObject returns
    // the view to the pool.
    poleFx_ = FxManager::PlayFx(
        name, {.parent = GetObject(), .target = GetObject(), .layer = SortingLayer::IngameChip, .order = 30});
    if (poleFx_) poleFx_->SetLooping(true);
}

void ChipContainer::SetViewScale(float scale) {
    if (viewRoot) viewRoot->SetLocalScale({scale, scale, scale});
}
void ChipContainer::ApplyViewScale() {
    SetViewScale(GetViewScale());
    // The alpha goes back to 1 along with the scale, so a new set-up or the loss of a bind undoes
    // an earlier SetOverlayAlpha.
    SetOverlayAlpha(1);
}
