/*
 * Runs one cover of a cell from its first view to its removal. Damage lowers the life at once,
 * while the view follows in ShowNewLevel, for some elements only after a fade. From there the
 * cover either breaks and tells its owner through the delegate given to Init, or plays its hit
 * clip and then swaps its view for that of the new level. Views come from the pool and can be
 * missing, so the methods that use one check for it first. Waiting routines keep a UseRef to the
 * cover and stop quietly if it is gone when they wake up.
 */
#include "board/gimmicks/CoverContainer.h"
#include "board/Board.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnit.h"
#include "board/chips/ChipUnitGroupEdge.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/ScoreManager.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/base/Random.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

using namespace ObjectAnimDefine;

DESCRIBED(CoverContainer)

void CoverContainer::Init(AreaInfo* cell, const Table::tb_IngameObject* newRow, Gone onGone) {
    area = cell;
    row = newRow;
    element_ = row->Element;
    // The grade of the first row is the starting life: a row of grade 3 lasts for three hits of 1.
    life = row->Grade;
    isAppearing = false;
    // Emptied here, so whoever wants to follow the dimming has to link itself after Init.
    setDim = {};
    onGone_ = std::move(onGone);
    GetObject()->SetLocalPosition(cell->centre);
    RebuildView();
}

// ---- Life ----

void CoverContainer::Damage(int damage) {
    // Damage beyond the remaining life is cut off, so it brings no score: 3 damage on a life of 2
    // scores 2.
    const int dealt = std::min(damage, life);
    life -= dealt;
    Board::GetScoreManager().AddBlockScore(element_, dealt);
    if (life > 0) SoundManager::PlaySound(row->DamageSfx);
    PlayDamageFx();
    // Fog and dark clouds fade out before the next level shows; for the other elements it follows
    // at once.
    const float fade = element_ == ChipElement::Fog ? 0.45f : element_ == ChipElement::DarkCloud ? 0.05f : 0;
    if (fade == 0) return ShowNewLevel();
    if (view) view->FadeMainSprite(fade, 0);
    IngameClock::StartRoutine(AfterFade(fade));
}

Sequence CoverContainer::AfterFade(float seconds) {
    const UseRef<CoverContainer> self = this;
    // Keeps the board busy until the faded cover has its new view or has started to break.
    const Hold token = GimmickManager::AcquireBusyToken("cover");
    co_await IngameClock::Wait(seconds);
    if (self) self->ShowNewLevel();
}

void CoverContainer::ShowNewLevel() {
    // A hit during the clip of the last one cancels the pending rebuild, which would otherwise
    // replace the view in the middle of the new clip.
    IngameClock::StopRoutine(rebuild_);
    // This comes before the row lookup, so Break still has the row from before the hit for its
    // sound and effect. There is no level 0 to look up.
    if (life < 1) return Break(true);
    colors_.Restore();
    row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element_, life);
    // The hit clip runs on the view of the old level; the new one appears when the clip is over,
    // or now if there is no clip.
    const float seconds = PlayClip(OB_hit);
    if (seconds > 0)
        rebuild_ = IngameClock::StartRoutine(RebuildAfter(seconds));
    else
        RebuildView();
}

Sequence CoverContainer::RebuildAfter(float seconds) {
    const UseRef<CoverContainer> self = this;
    co_await Frames(IngameClock::ToTicksMinusOne(seconds));
    if (self) self->RebuildView();
}

void CoverContainer::RebuildView() {
    // The old view goes back to the pool before the new one is spawned from the prefab of the
    // current row, so row has to be set before this call.
    if (view) PoolManager::Despawn(view->GetObject());
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::Object, row->ChipPrefab, GetObject());
    view = object ? object->Get<ChipUnit>() : nullptr;
    if (!view) return;
    view->SetLayer(0);
    view->SetMainAlpha(1); // The view may have been faded out by its last cover.
    if (ChipUnitGroupEdge* edge = GetGroupEdge()) {
        edge->AddEdgeFlags(Direction::Invalid);
        edge->ShowSidesByFlags();
    }
    const bool isHigh = element_ == ChipElement::Fog || element_ == ChipElement::Curtain;
    // Fog and curtains are drawn above dark clouds, and those above the rest. A hidden picture
    // gets order 19 on the slot layer, fog 200 on the chip layer.
    SetSortingOrder(isHigh ? 200 : element_ == ChipElement::DarkCloud ? 190 : 19);
}

void CoverContainer::GrowLife(int max) {
    // Adds one level up to max, and rebuilds even when the life is full already. With max 3, a
    // life of 2 becomes 3 and then stays there. The table needs a row for the resulting level.
    life = std::min(life + 1, max);
    row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element_, life);
    RebuildView();
}

void CoverContainer::Break(bool playEffects) {
    if (playEffects) {
        SoundManager::PlaySound(row->BreakSfx);
        PlayFx(row->BreakFx);
    }
    StopIdleEffect();
    colors_.Restore();
    if (view) PoolManager::Despawn(view->GetObject());
    view = nullptr;
    // The delegate is taken out before the call, so the field is already empty when the owner is
    // told, and the owner may set this cover up again without its new delegate being wiped.
    const Gone onGone = std::exchange(onGone_, {});
    onGone(area);
}

// ---- View ----

void CoverContainer::PlayDamageFx() {
    PlayFx(row->DamageFx);
}

FxInstance* CoverContainer::PlayFx(std::string_view name) {
    return FxManager::PlayFx(name, {.parent = GetObject()->Parent(), .target = GetObject()});
}

// A view without the clip is stopped and rewound, so that no earlier animation goes on. The 0
// returned then tells callers that there is nothing to wait for.
float CoverContainer::PlayClip(std::string_view name, float speed) {
    if (!view) return 0;
    if (view->HasClip(name)) return view->PlayAnimation(name, speed);
    view->StopAnimation();
    view->RewindAnimation();
    return 0;
}

float CoverContainer::GetClipLength(std::string_view name) const {
    return view ? view->GetClipLength(name) : 0;
}

void CoverContainer::PlayAppearClip() {
    IngameClock::StartRoutine(Appear());
}

Sequence CoverContainer::Appear() {
    const UseRef<CoverContainer> self = this;
    if (const float seconds = PlayClip(OB_create); seconds > 0) {
        // The token lives only inside this block, so the board is free again before the idle clip
        // starts. Without a create clip the cover goes straight to idle and never counts as
        // appearing.
        const Hold token = GimmickManager::AcquireBusyToken("cover appears");
        isAppearing = true;
        co_await IngameClock::Wait(seconds);
        if (!self) co_return;
    }
    PlayClip(OB_idle);
    isAppearing = false;
}

void CoverContainer::HideForAppear() {
    if (view) view->GetObject()->SetLocalScale({});
}

void CoverContainer::PlayAppear() {
    if (!view) return;
    const ObjectAction* action = ObjectActionList::GetAction(ActionName::CellAppear, ActionName::CoverAppear);
    // Without an action the view gets its full size at once; otherwise it would keep the zero
    // scale left by HideForAppear.
    if (!action) return view->GetObject()->SetLocalScale(Vector3::One);
    auto* tween = Tween::Prepare<TweenScale>(view->GetObject(), action->Duration);
    // The options of the action are read by position: delay, start scale, end scale.
    tween->delay = action->GetOptionFloat(0);
    tween->from = action->GetOptionVector(1);
    tween->to = action->GetOptionVector(2);
    tween->curve = action->AnimCurve;
    tween->usesGameTime = true;
    tween->Launch();
}

void CoverContainer::SetDimmed(bool dim) {
    colors_.SetDimmed(*GetObject(), dim);
    setDim(dim);
}

void CoverContainer::SetSortingOrder(int order) {
    const bool isUnderChips = ChipTypeRule::IsOneOf(
        element_, {ChipElement::CoverBlock, ChipElement::HiddenCoverTile, ChipElement::HiddenPicture});
    SetSortingOrder(order, isUnderChips ? SortingLayer::IngameSlot : SortingLayer::IngameChip);
}

void CoverContainer::SetSortingOrder(int order, SortingLayer layer) {
    if (view) view->SetSortingOrder(order, layer);
}

void CoverContainer::SetViewActive(bool active) {
    if (view) view->SetActive(active);
}

ChipUnitGroupEdge* CoverContainer::GetGroupEdge() const {
    return view ? view->GetGroupEdge() : nullptr;
}

// ---- Dark clouds flash now and then, a few at a time ----

void CoverContainer::StartIdleEffect() {
    StartSequence(idle_, Idle());
}

Sequence CoverContainer::Idle() {
    const auto secondsBetween = [](std::string_view min, std::string_view max) {
        return Seconds(Random::Range(TableManager::GetConstFloat(min), TableManager::GetConstFloat(max)));
    };
    const int maxPlaying = TableManager::GetConstInt(ConstKey::CoverIdleMaxPlaying);
    const int maxSkips = TableManager::GetConstInt(ConstKey::CoverIdleMaxSkips);
    const float chance = TableManager::GetConstFloat(ConstKey::CoverIdleChance);
    HoldList& playing = GimmickManager::GetCoverLayerHandler().playingClouds;
    for (int skips = 0;;) {
        // A turn is skipped if too many clouds are playing or if the draw fails. With a chance of
        // 0.2 and at most 3 skips, a draw of 0.5 skips until three skips are counted; after that
        // only a full list holds the cloud back.
        if (playing.Count() >= maxPlaying || (skips < maxSkips && Random::Range(0.0f, 1.0f) > chance)) {
            ++skips;
            co_await secondsBetween(ConstKey::CoverIdleSkipDelayMin, ConstKey::CoverIdleSkipDelayMax);
            continue;
        }
        skips = 0;
        // The place is taken before the delay, so clouds that are about to flash count towards the
        // limit too. It is given back at the end of this turn of the loop.
        const Hold place = playing.Take("cloud");
        co_await secondsBetween(ConstKey::CoverIdleDelayMin, ConstKey::CoverIdleDelayMax);
        idleFx_ = PlayFx(FxNameDefine::Block_Object_darkcloud_Idle);
        co_await Seconds(4);
        FxManager::StopFx(idleFx_);
    }
}

void CoverContainer::StopIdleEffect() {
    // A stopped sequence doesn't reach its own StopFx, so an effect that is still playing has to
    // be ended here.
    FxManager::StopFx(idleFx_);
    StopSequence(idle_);
}
