// The looks of a chip: the ice or leaves on it, its root, its clips and effects.
#include "board/chips/Chip.h"
#include "board/Board.h"
#include "board/cells/AreaInfo.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTweener.h"
#include "board/chips/ChipTypeRule.h"
#include "board/chips/ChipUnit.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/map/CellLayerInfo.h"
#include "board/moves/GravityManager.h"
#include "board/ScoreManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "board/views/ActionNames.h"
#include "board/views/DimColors.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/scene/Frame.h"
#include "tables/IngameObject.h"
#include "ui/FxComponents.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"
#include "util/PoolManager.h"

using namespace ObjectAnimDefine;

namespace {
constexpr float NearRest = 2; // Board units. A root that is closer to its rest jumps back.
constexpr int InFrontOfBoard = -500;
}

// ---- Ice and leaves ----

void Chip::SetBind(ChipElement element, int level) {
    const ObjectRow row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element, level);
    // An unknown element or level leaves the present bind as it is.
    if (!row) return;
    // Each change of level replaces the whole view, so the old one goes back to the pool before
    // the next is taken.
    if (bindUnit) PoolManager::Despawn(bindUnit->GetObject());
    bindRecord = row;
    bindElement = row->Element;
    bindLevel = level;
    // A row without a prefab still binds the chip; it just has nothing to show.
    SceneObject* view = row->ChipPrefab.empty()
                            ? nullptr
                            : PoolManager::SpawnAsset(AssetCategory::Object, row->ChipPrefab, GetObject());
    bindUnit = view ? view->Get<ChipUnit>() : nullptr;
    if (bindUnit) bindUnit->SetSortingOrder(50);
    OnBindChanged(true);
}

// Takes as many levels as there are and returns the rest of the damage. An amount of 3 on level 2
// takes 2 and returns 1. The caller must make sure that a bind exists, since its record is read
// unchecked.
int Chip::DamageBind(int amount) {
    isBindDamaged = true;
    const int taken = std::min(amount, bindLevel);
    bindLevel -= taken;
    if (!bindRecord->DamageFx.empty())
        FxManager::PlayFx(bindRecord->DamageFx, {.parent = GetObject()->Parent(), .target = GetObject()});
    // The score counts levels, so one strong hit earns as much as several weak ones.
    Board::GetScoreManager().AddBlockScore(bindElement, taken);
    const bool isBroken = bindLevel < 1;
    // Goals count the bind once, when its last level goes.
    if (isBroken)
        Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, bindElement, this, nullptr);
    SoundManager::PlaySound(isBroken ? bindRecord->BreakSfx : bindRecord->DamageSfx);

    const float seconds = bindUnit ? bindUnit->PlayAnimation(isBroken ? OB_remove : OB_hit) : 0;
    if (!isBroken && record->Element != ChipElement::BindIce) PlayAnimationSequence(OB_bind, {}, {});
    // A further hit replaces the routine that is still waiting. Two quick hits on level 3 thus
    // show level 1 directly, without level 2 in between.
    IngameClock::StopRoutine(bindSequence_);
    bindSequence_ = IngameClock::StartRoutine(ShowBindLater(this, seconds));
    onBindBreak();
    return amount - taken;
}

// The new level is shown after the clip of the hit. After the last one the chip is free.
Sequence Chip::ShowBindLater(UseRef<Chip> chip, float seconds) {
    // The chip is read here before any wait. With 0 seconds neither branch waits, and the new
    // level appears at once.
    if (seconds > 0 && chip->bindLevel < 1)
        co_await Seconds(seconds); // As its clip, also in the faster bonus.
    else if (seconds > 0)
        co_await IngameClock::Wait(seconds);
    // During the wait the chip may have been released, or have lost its bind in another way.
    if (!chip || !chip->HasBind()) co_return;
    // At level 0 the element is still set, and RemoveBind is what clears it. SetBind with the same
    // element swaps in the view of the lower level.
    chip->bindLevel < 1 ? chip->RemoveBind() : chip->SetBind(chip->bindElement, chip->bindLevel);
}

void Chip::RemoveBind() {
    Board::GetSpecialChipManager().RemoveBoundChip(this);
    bindElement = ChipElement::Invalid;
    bindRecord = nullptr;
    bindLevel = 0;
    OnBindChanged(false);
    if (bindUnit) PoolManager::Despawn(bindUnit->GetObject());
    bindUnit = nullptr;
    OnBindRemoved();
    // Once free, the chip may complete a match where it stands or may have to fall, so both are
    // started here.
    Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::MatchCheck, this);
    GravityManager::EnqueueGravityStartAt(GetCellX(), GetCellY(), GravityMoveType::All);
}

void Chip::BreakBind() {
    // Uses the ordinary damage with the full level, so score, goals, sound and clip follow as for
    // a hit.
    if (IsBound()) DamageBind(bindLevel);
}

// ---- Its root: moves add up, scales multiply ----

Vector3 Chip::GetRootLocalPosition() const {
    return viewRoot ? viewRoot->LocalPosition() : Vector3();
}

Vector3 Chip::GetRootLocalEulerAngles() const {
    return viewRoot ? viewRoot->LocalRotation().ToEuler() : Vector3();
}

Vector3 Chip::GetRootLocalScale() const {
    // Without a root the neutral scale is 1, not 0, so a caller can multiply by it.
    return viewRoot ? viewRoot->LocalScale() : Vector3{1, 1, 1};
}

void Chip::SetRootLocalPosition(Vector3 position) {
    if (viewRoot) viewRoot->SetLocalPosition(position);
}

void Chip::ScaleRoot(Vector3 factor) {
    if (!viewRoot) return;
    const Vector3 scale = viewRoot->LocalScale();
    // Factors pile up: two calls with 0.5 leave a quarter. Whoever sets a scale anew for each
    // frame must reset the root first.
    viewRoot->SetLocalScale({scale.x * factor.x, scale.y * factor.y, scale.z * factor.z});
}

void Chip::ResetRootTransform(TweenChannel channels) {
    if (!viewRoot) return;
    if (HasChannel(channels, TweenChannel::Position)) viewRoot->SetLocalPosition({});
    if (HasChannel(channels, TweenChannel::Rotation)) viewRoot->SetLocalRotation({});
    // Rest means the size of the chip in its present state, which needn't be 1.
    if (HasChannel(channels, TweenChannel::Scale)) viewRoot->SetLocalScale(Vector3{1, 1, 1} * GetViewScale());
}

float Chip::GetViewScale() const {
    if (!record) return 1;
    // A bound chip can have a size of its own; a ratio of 0 means that the record gives none, and
    // the usual one applies.
    return IsBound() && record->BindSizeRatio != 0 ? record->BindSizeRatio : record->SizeRatio;
}

void Chip::PlayTween(TweenChannel channel, float delay, float duration, bool resetRoot, Vector3 from, Vector3 to,
                     const Curve& curve, const Action& finished) {
    // Without a tweener nothing moves, and the finished callback isn't called either.
    if (!tweener) return;
    if (resetRoot) ResetRootTransform();
    tweener->Add(channel, {from, to, delay, duration, curve, finished});
}

void Chip::StopTweens() {
    if (tweener) tweener->Reset();
    // A stopped tween leaves the root wherever it was, so it is put back to rest here.
    ResetRootTransform();
}

void Chip::OnTweenChannelDone(TweenChannel channel) {
    const bool isGathered = matchResultElement != ChipElement::Invalid; // It stays there until it breaks.
    if (isGathered && channel == TweenChannel::Position) return;
    const Vector3 place = GetRootLocalPosition();
    const ObjectAction* back = ObjectActionList::GetSelfNamedAction(ActionName::ReturnToRest);
    // A root 5 units away glides home, and one at 1.5 is simply reset. The glide ends at zero,
    // which is closer than the limit, so the next call resets it and doesn't start another.
    if (channel == TweenChannel::Position && back && place.Length() >= NearRest)
        return PlayTween(channel, 0, back->Duration, false, place, {}, back->AnimCurve);
    ResetRootTransform(channel);
}

void Chip::ApplyScaleTween(Vector3 value) {
    // The first value after the flag is raised starts again from the resting size; later ones
    // multiply onto it. Values of 1.2 and 0.5 together give 0.6 of that size.
    if (std::exchange(scaleResetPending_, false)) ResetRootTransform(TweenChannel::Scale);
    ScaleRoot(value);
}

// ---- Looks ----

std::string_view Chip::GetRestClip() const {
    return HasDirection() ? Directions::GetClipName(chipDirection, Board::GetGravityDirection()) : OB_idle;
}

void Chip::PlayBump() {
    if (tweener && tweener->IsRunning(TweenChannel::Position)) return; // It has just landed itself.
    // A bump under way isn't started over by another one. A chip that is inactive or has no life
    // left doesn't bump.
    if (!bumpRoutine_ && viewRoot && GetObject()->IsActive() && life > 0) StartSequence(bumpRoutine_, BumpMotion());
}

Sequence Chip::BumpMotion() {
    const ObjectAction* bump = ObjectActionList::GetSelfNamedAction(ActionName::Bump);
    const Vector3 start = GetRootLocalPosition();
    // The chip hops away from the ground: with gravity down, it moves up.
    const Vector3 against = Directions::ToVector(Board::GetGravityDirection()) * -1;
    const float from = bump ? bump->GetOptionFloat(0) : 0, to = bump ? bump->GetOptionFloat(1) : 0;
    // Without a described action the loop is skipped. A duration of 0 skips it too, so the
    // division inside is never by zero.
    for (float elapsed = 0; bump && elapsed < bump->Duration; elapsed += Time::Delta()) {
        const float part = Maths::Clamp01(bump->AnimCurve.Evaluate(elapsed / bump->Duration));
        SetRootLocalPosition(start + against * Maths::Lerp(from, to, part));
        co_await NextFrame();
    }
    SetRootLocalPosition({});
}

void Chip::StopBump() {
    if (!bumpRoutine_) return;
    StopSequence(bumpRoutine_);
    bumpRoutine_ = nullptr;
    // The stopped sequence doesn't reach its own last line, which would have put the root back.
    SetRootLocalPosition({});
}

// Squashes fruit and special chips against the ground; everything else stands firm. Of several chips that land
// together, only the lowest raises dust.
void Chip::PlayLanding(int cellsFallen) {
    // The bump and the landing both write the position of the root, so the bump has to end first.
    StopBump();
    if (!ChipTypeRule::IsColourOrSpecialChip(record->Element)) return;
    const ObjectAction* landing = ObjectActionList::GetSelfNamedAction(ActionName::Landing);
    if (!landing || !tweener) return;
    const Direction gravity = Board::GetGravityDirection();
    // The strength grows with the height of the fall, up to 1. If option 3 is 4, a fall of 2 cells
    // gives 0.5. The lower bound of 1 prevents a division by zero.
    const float weight = std::min(1.0f, float(cellsFallen) / float(std::max(1, landing->GetOptionInt(3))));
    const Vector3 rest = landing->GetOptionVector(0), pressed = landing->GetOptionVector(1);
    Vector3 size = Maths::Lerp(rest, pressed, weight);
    // The sizes are written for vertical gravity. Under sideways gravity, width and height change
    // places, so the chip is still pressed along its fall.
    if (gravity == Direction::Left || gravity == Direction::Right) std::swap(size.x, size.y);
    PlayTween(TweenChannel::Scale, 0, landing->Duration, false, rest, size, landing->AnimCurve);
    // Runs together with the scale and shifts the root along gravity by option 2, reduced by the
    // same weight.
    PlayTween(TweenChannel::Position, 0, landing->Duration, false, {},
              Directions::ToVector(gravity) * (landing->GetOptionFloat(2) * weight), landing->AnimCurve);

    const AreaInfo* cell = GetCell();
    const AreaInfo* next = cell ? cell->GetSideArea(gravity) : nullptr;
    const Chip* below = next ? next->chip.Get() : nullptr;
    // A neighbour towards the ground that still drops, or whose scale is moving, is taken as part
    // of the same landing, so this chip raises no dust.
    const bool isUponOthers = below && (below->IsActionRunning(ChipActionType::Drop) ||
                                        (below->tweener && below->tweener->IsRunning(TweenChannel::Scale)));
    if (isUponOthers || !cell || !Board::IsInBoard(cell->point)) return;
    constexpr std::pair<Direction, float> angles[] = {
        {Direction::Bottom, 0}, {Direction::Right, 90}, {Direction::Top, 180}, {Direction::Left, 270}};
    // The dust is turned to lie on the side that gravity points to. A direction outside the table
    // gets none.
    const auto angle = std::ranges::find(angles, gravity, &std::pair<Direction, float>::first);
    if (angle == std::end(angles)) return;
    FxManager::PlayFx("Chip_Land", {.parent = GetObject()->Parent(), .position = restPosition, .angle = angle->second});
}

void Chip::PlayAppear() {
    SetVisible(true);
    OnVisibilityChanged(true);
    const bool isLarge = GimmickManager::CoversSeveralCells(*this);
    // Chips that cover several cells have an action of their own.
    const ObjectAction* appear =
        ObjectActionList::GetAction(ActionName::ChipAppear, isLarge ? ActionName::LargeAppear : ActionName::Appear);
    if (appear) {
        const Vector3 from = appear->GetOptionVector(1);
        // Option 0 is the delay, options 1 and 2 are the scales at the start and at the end. The
        // root is reset first, so the factor applies to the resting size.
        PlayTween(TweenChannel::Scale, appear->GetOptionFloat(0), appear->Duration, true, from,
                  appear->GetOptionVector(2), appear->AnimCurve);
        // Otherwise the chip would be seen at full size during the delay.
        ScaleRoot(from); // Already while it waits.
    }
    for (const auto& unit : {viewUnit, bindUnit})
        if (unit) unit->SetActive(true);
    if (IsBound()) OnBindChanged(true);
    // A free chip with a direction goes straight to its resting clip and returns, so onSceneStart
    // isn't called for it.
    if (!IsBound() && HasDirection() && viewUnit && viewUnit->HasClip(GetRestClip()))
        return PlayAnimationSequence(GetRestClip(), {}, {});
    // The callback takes the place of the idle clip. A bound chip without a callback plays
    // neither.
    if (onSceneStart)
        onSceneStart();
    else if (!IsBound())
        PlayAnimationSequence(OB_idle, {}, {});
}

void Chip::HideViews() {
    // This has no effect while the visibility is locked, but the two units below are hidden even
    // then.
    SetVisible(false);
    if (bindUnit) bindUnit->SetActive(false);
    if (viewUnit) viewUnit->SetActive(false);
}

void Chip::PlayDamageFx() {
    const bool isLarge = cellSize.x == cellSize.y && cellSize.x > 2 && !record->DamageFx_33.empty();
    const std::string& name = isLarge ? record->DamageFx_33 : record->DamageFx;
    // The exchange stands first so that the flag is used up by this hit even if there is no effect
    // to play.
    if (std::exchange(suppressDamageFxOnce, false) || name.empty()) return;
    const Vector3 place = GetLocalPosition() + Vector3{0, 0, InFrontOfBoard};
    FxManager::PlayFx(
        name, {.parent = GetObject()->Parent(), .position = place, .layer = SortingLayer::IngameChipFx, .order = 9999});
}

void Chip::PlaySpecialCreateFx(float angle) {
    specialCreateFx = FxManager::PlayFx(FxNameDefine::Ingame_Block_Swap,
                                        {.parent = GetObject()->Parent(), .target = GetObject(), .angle = angle});
}

void Chip::SetDimmed(bool dim) {
    dimColors_->SetDimmed(*GetObject(), dim);
    isDarkened = dim;
}

void Chip::SetVisible(bool visible) {
    if (!visibilityLocked) GetObject()->SetActive(visible);
}

void Chip::HideAfter(float seconds) {
    StartSequence(HideLater(seconds));
}
Sequence Chip::HideLater(float seconds) {
    co_await Seconds(seconds);
    GetObject()->SetActive(false);
}

void Chip::LeanOver(Direction gravity, float delay) {
    if (!gravityAnimationComp) return;
    // The delays must be set before the change of gravity is passed on, or the motion could start
    // with the old ones.
    gravityAnimationComp->SetAllDelays(delay);
    gravityAnimationComp->OnGravityChanged(gravity);
}

void Chip::SetUnderCurtain(bool under) {
    if (viewUnit) viewUnit->SetAnimationEnabled(!under);
    const auto sized = std::dynamic_pointer_cast<const SizedLayerInfo>(layerInfo);
    // A square chip with a given size has half its width as its scale, under the curtain or not: 3
    // cells give 1.5. The others shrink to 0.5 while covered and return to 1.
    const float scale = sized && sized->width == sized->height ? float(sized->width) * 0.5f : under ? 0.5f : 1;
    GetObject()->SetLocalScale({scale, scale, 1});
}

bool Chip::CanPlayClips() const {
    return GetObject()->IsActive() && viewUnit && viewUnit->IsActive();
}

float Chip::GetClipLength(std::string_view clip) const {
    // A length of 0 also stands for a missing view; PlayBreakClip takes it to mean that there is
    // no clip to wait for.
    return viewUnit ? viewUnit->GetClipLength(clip) : 0;
}

void Chip::SetIdleClip(std::string_view clip) {
    if (viewUnit) viewUnit->SetDefaultClip(clip);
}

void Chip::PlayIdle() {
    if (viewUnit) viewUnit->PlayDefaultClip();
}

void Chip::PlayAnimationSequence(std::string_view first, std::string_view second, std::string_view last) {
    if (!CanPlayClips()) return;
    const auto known = [&](std::string_view clip) {
        // A clip that the view doesn't have becomes an empty name, which the steps below pass
        // over. Callers can therefore name clips that only some chips own.
        return viewUnit->HasClip(clip) ? std::string(clip) : std::string();
    };
    std::string clips[] = {known(first), known(second), known(last)};
    // If the first clip is missing, the second moves up, so a sequence with either of them still
    // has a start.
    if (clips[0].empty()) std::swap(clips[0], clips[1]);
    // With nothing to play, the method leaves before the stop below, and a running sequence goes
    // on.
    if (clips[0].empty() && clips[2].empty()) return;
    StopSequence(clipSequence_);
    StartSequence(clipSequence_, PlayClips(clips[0], clips[1], clips[2]));
}

// Takes its names by value, because the sequence outlives the call and the strings of the caller
// would be gone after the first wait.
Sequence Chip::PlayClips(std::string first, std::string second, std::string last) {
    for (const std::string& clip : {first, second})
        if (!clip.empty()) co_await IngameClock::Wait(viewUnit->PlayAnimation(clip));
    // The last clip is started without a wait, so the sequence ends while it plays on as the
    // resting state.
    if (!last.empty()) viewUnit->PlayAnimation(last);
}
