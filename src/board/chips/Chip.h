// Whatever is on a cell of the board: plain and special chips, blocks, boxes and gimmicks.
//
// A chip is pooled. From its set-up at a cell to its release it is alive; code that keeps it beyond a frame needs a
// UseRef. Three counts belong to its hits: pendingDamage was accepted and waits for the board's next pass,
// damageInFlight runs in the Damage action, and life is what is left once it has landed. Ice and leaves on a chip have
// a level of their own and take the hits first.
#pragma once
#include "board/chips/ChipActions.h"
#include "board/chips/ChipTweener.h"
#include "board/chips/FallMotionSettings.h"
#include "engine/scene/Component.h"
#include "util/ChipElement.h"
#include "util/Elements.h"

class AreaInfo;
class ChipUnit;
class ClipPlayer;
class DimColors;
class FxInstance;
class GravityAnimationComp;
struct CellLayerInfo;
namespace Table {
struct tb_IngameObject;
}
using LayerInfoRef = std::shared_ptr<const CellLayerInfo>;
using ObjectRow = const Table::tb_IngameObject*;

// A hit on its way to a chip.
struct PendingDamage {
    int amount = 1;
    float delay = 0; // Seconds.
    DamageType cause = DamageType::Invalid;
    ChipElement sourceElement = ChipElement::Invalid; // The kind of chip that hits.
    int hitId = 0;                                    // 0 if the hit belongs to no blow.
};

class Chip : public Component {
public:
    static constexpr int SuppressedAction = INT_MIN; // A specialActionId: the partner in a swap does nothing itself.

    // ---- What it is ----
    ObjectRow record = nullptr;
    ObjectRow previousRecord = nullptr;    // The row before a prism changed it.
    ObjectRow replacementRecord = nullptr; // The special chip that replaces this one when it breaks.
    ObjectRow targetRecord = nullptr;      // The chip that a prism turns others into, or the colour that it takes.
    LayerInfoRef layerInfo;                // The map's details beyond element and level.
    Point2 cellSize{1, 1};
    Direction chipDirection = Direction::All;
    ChipElement matchResultElement = ChipElement::Invalid; // The special chip that its match makes.
    int specialActionId = 0;                               // A row of the combinations, or 0.
    UseRef<Chip> partnerChip;                              // The other chip of a combination.
    bool isCombinePlay = false;
    bool fromGenerator = false;
    bool carriesPaint = false; // It paints its cell when it breaks.

    // ---- Where it is, in cells; (-1, -1): nowhere ----
    static constexpr Point2 NoPoint{-1, -1};
    Point2 cellPoint = NoPoint;         // The cell that it belongs to.
    Point2 movePoint = NoPoint;         // The cell over which it is now.
    Point2 lastDamagePoint = NoPoint;   // The cell on which its last damage began.
    int cellGroupId = -1;               // All cells of a big block, in AreaInfoManager. -1: it has one cell.
    Vector3 restPosition;               // The end of its way.
    std::vector<Vector3> movePoints;    // The way of a swap.
    std::vector<Vector3> dropWaypoints; // The way of a fall.
    FallMotionSettings fallMotion;
    float dropDelay = 0; // Seconds before its next fall.
    int dropDelayTicks = 0;

    // ---- Life and hits ----
    int life = 0, maxLife = 0;
    int pendingDamage = 0, damageInFlight = 0;
    std::vector<PendingDamage> damageEntries;
    DamageType lastDamageCause = DamageType::Invalid;
    int damageNo = 0;       // If 0, each hit that it deals gets a new number.
    int immuneTicks = 0;    // Frames in which only matches and forced hits land.
    int damageTargeted = 0; // Scheduled hits that aim at it.
    bool damageable = true, isDamage = false, breakRequested = false;
    bool suppressDamageFxOnce = false;

    // ---- Ice and leaves ----
    ChipElement bindElement = ChipElement::Invalid;
    ObjectRow bindRecord = nullptr;
    int bindLevel = 0;
    bool isBindDamaged = false;

    // ---- How it looks ----
    Ref<ChipUnit> viewUnit; // May be null.
    bool isDarkened = false;
    bool visibilityLocked = false; // It stays hidden, or shown, whatever SetVisible is told.

    Delegate<void()> onSceneStart; // Replaces the idle clip when the chip appears.
    Delegate<void()> onBreakStart, onBreakEnd, onDamaged, onBindBreak;

    Chip();
    ~Chip() override;

    // ---- Set-up and end ----
    virtual void InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer);
    virtual void Release();                                // Afterwards the board gives the object back to its pool.
    void AddReleaseCallback(const ChipCallback& callback); // Equal ones are called once.

    // ---- Row ----
    virtual void RefreshRecord();
    virtual void RefreshView() {}
    virtual void SetRecord(ObjectRow, bool /*immediate*/) {}
    virtual void PlayChangeAnimation() {}

    // ---- Place ----
    int GetCellX() const { return cellPoint.x; }
    int GetCellY() const { return cellPoint.y; }
    AreaInfo* GetCell() const; // The cell that it belongs to.
    void RegisterAtCell(int x, int y);
    void SyncPoints();
    Vector3 GetLocalPosition() const { return GetObject()->LocalPosition(); }
    void SetLocalPosition(Vector3 position) {
        GetObject()->SetLocalPosition(position);
        mustTrack_ = true;
    }
    virtual void OnCellChanged() {}
    virtual void OnGravityChanged(Direction) {}
    void NotifyMoved(bool isMoving);

    // ---- Motion ----
    void MoveToCell(int x, int y, ChipActionType kind, const ChipCallback& finished);
    void DropAlongPath(const std::vector<Vector3>& points);
    void DropTo(Vector3 point);
    void ClearWaypoints();
    void SnapToPosition(Vector3 position);
    void SetDropDelay(float seconds);
    virtual void PaintAround(AreaInfo* /*cell*/) {} // Only sprinklers do.
    void WakeBrushNeighbours();                     // They paint again, now that the chip has gone.

    // ---- Actions ----
    ChipActionController& GetActionController() { return actions_; }
    const ChipActionController& GetActionController() const { return actions_; }
    bool IsActionRunning(ChipActionType kind) const { return actions_.IsActionPlaying(kind); }
    void ClearActions() { actions_.Clear(); }
    // Most chips rest, and are not stepped.
    bool HasToStep() const { return actions_.IsPlaying() || immuneTicks > 0; }
    void StepFrame();
    bool HasToTrack() const { return mustTrack_ || storedPoint == NoPoint; }
    void RefreshGridPoint(); // Runs late in the frame.
    bool IsInView() const;   // Its middle is over a cell that is seen.

    // ---- Hits ----
    // False if the hit is refused. The queue of chip events decides before whether a hit comes here at all.
    virtual bool TryDamage(PendingDamage hit);
    void Damage(const ChipCallback& finished);
    virtual void OnDamageApplied(const PendingDamage&) {}
    virtual void OnDamageFinished(AreaInfo* /*cell*/) {} // Called once all its hits have landed.
    virtual void OnLifeDepleted() {}
    bool CanTakeMoreDamage() const;
    int GetTotalLife() const { return life + (HasBind() ? bindLevel : 0); }
    void AddLife(int change) { life = std::max(0, life + change); }
    bool IsDamageImmune() const { return immuneTicks > 0; }
    bool IsBrokenByBoosterItem() const; // Ice and leaves on it always are.
    bool AcceptsSplashFrom(ChipElement element) const;
    // Whether a prism that clears this colour also hits it from nearby.
    virtual bool TakesPrismSplash(ChipElement colour) const { return AcceptsSplashFrom(colour); }
    virtual bool HasLid() const { return false; }      // A lid takes the first hit.
    virtual std::string TakePieceIcon() { return {}; } // The picture of a piece that is counted now, or nothing.
    bool BindAcceptsSplashFrom(ChipElement element) const;
    int GetDamageNo() const;

    // ---- Ice and leaves ----
    bool HasBind() const { return bindElement != ChipElement::Invalid; }
    bool IsBound() const { return HasBind() && pendingDamage < bindLevel; } // False once the last level is hit.
    bool IsBoundByIce() const { return bindElement == ChipElement::BindIce; }
    int DamageBind(int amount); // Returns the hits that go through to the chip.
    void SetBind(ChipElement element, int level);
    virtual void RemoveBind();
    void BreakBind();

    // ---- The end ----
    void Break(const ChipCallback& finished);
    virtual void OnBreakBegin();
    void SetBreakDelay(float seconds) { breakDelay = seconds; }
    Sequence RunBreakSequence(); // Run by the board. At its end the chip goes back to its pool.

    // ---- The root of its view. Moves add up, scales multiply ----
    Vector3 GetRootLocalPosition() const;
    Vector3 GetRootLocalEulerAngles() const;
    Vector3 GetRootLocalScale() const;
    void PlayTween(TweenChannel channel, float delay, float duration, bool resetRoot, Vector3 from, Vector3 to,
                   const Curve& curve, const Action& finished = {});
    void StopTweens();

    // ---- Looks ----
    void PlayBump();
    void StopBump();
    void PlayLanding(int cellsFallen);
    void PlayAppear();
    void HideViews();
    void PlayDamageFx();
    void PlaySpecialCreateFx(float angle);
    void SetDimmed(bool dim);
    void SetVisible(bool visible);
    virtual void OnVisibilityChanged(bool /*visible*/) {} // The chip came onto the seen part of the board, or left it.
    virtual void SetUnderCurtain(bool under);
    virtual void ShiftSortingOrder(int) {}
    virtual void SetOverlayAlpha(float) {}
    void LeanOver(Direction gravity, float delay); // Shown before the chip falls that way.
    void PlayAnimationSequence(std::string_view first, std::string_view second, std::string_view last);
    void SetIdleClip(std::string_view clip);
    void PlayIdle();
    float GetClipLength(std::string_view clip) const; // 0 without such a clip.
    bool HasDirection() const { return chipDirection != Direction::All; }
    std::string_view GetRestClip() const;
    void SetSpecialMatchFx(const UseRef<FxInstance>& fx) { specialMatchFx_ = fx; }

    void OnHidden() override;

protected:
    // ---- Set by the template ----
    MaybeRef<SceneObject> rootObject;
    MaybeRef<ClipPlayer> clipPlayer;
    MaybeRef<GravityAnimationComp> gravityAnimationComp;

    // ---- Set-up ----
    void SetupAtCell(int x, int y, bool isDamageable);
    virtual void SetupView(bool keepsState, int grade);
    void ResetState();

    // ---- Place, motion and hits ----
    virtual void OnEnterCell();
    void AddDropWaypoint(Vector3 point);
    void StartAction(ChipActionType kind, const ChipCallback& finished = {});
    void StopAction(ChipActionType kind) { actions_.RequestStop(kind); }
    virtual void OnBindChanged(bool /*isBound*/) {}
    virtual void OnBindRemoved() {}
    Point2 storedPoint = NoPoint; // The cell in whose list of visible chips it is.
    int lastHitId = 0;
    float breakDelay = 0;

    // ---- Its view. All of these may be null ----
    void SetRootLocalPosition(Vector3 position);
    void ScaleRoot(Vector3 factor);
    void ResetRootTransform(TweenChannel channels = AllChannels);
    float GetViewScale() const;
    virtual void SetViewScale(float) {}
    void HideAfter(float seconds);
    UseRef<FxInstance> GetSpecialMatchFx() const { return specialMatchFx_; }
    UseRef<SceneObject> viewRoot;
    Ref<ChipUnit> bindUnit; // The view of ice and leaves.
    Ref<ChipTweener> tweener;
    UseRef<FxInstance> specialCreateFx;

private:
    bool CanPlayClips() const;
    Sequence PlayClips(std::string first, std::string second, std::string last);
    Sequence HideLater(float seconds);
    static Sequence ShowBindLater(UseRef<Chip> chip, float seconds);
    void OnTweenChannelDone(TweenChannel channel);
    void OnScaleFrameStart() { scaleResetPending_ = true; }
    void ApplyScaleTween(Vector3 value);
    bool AcceptHitId(int hitId);
    bool IsSendSplashDamage(const AreaInfo& cell, Direction side) const;
    Sequence BumpMotion();
    float PlayBreakClip(); // Returns the clip's length in seconds.
    void PlayBreakFx(const AreaInfo* cell);
    void CreateReplacement();

    ChipActionController actions_;
    std::vector<ChipCallback> releaseCallbacks_;
    std::vector<int> receivedHitIds_;
    std::unique_ptr<DimColors> dimColors_;
    UseRef<FxInstance> specialMatchFx_;
    SequenceRef bumpRoutine_, clipSequence_, bindSequence_;
    bool scaleResetPending_ = false;
    bool mustTrack_ = true; // True after each move.

    DESCRIBE(Chip, Component, rootObject, clipPlayer, gravityAnimationComp)
};

bool IsSpecial(const Chip* chip); // True for chips that clear more than themselves; false for null.
