// The trail of a season pass: a list of its steps, each with a free reward and one for buyers of the pass. Steps that
// were reached since the last visit light up one after the other; if this is interrupted, it continues at the next
// visit. Until the pass is bought, a light runs over its rewards.
#pragma once
#include "core/StateWatch.h"
#include "ui/ReuseScrollListTable.h"

class Label;
class SpriteWidget;
class TweenPosition;
class UIAnimationController;
class UIPassLook;
class UISlotItemTooltip;
enum class PassSide;
namespace Table {
struct tb_PassReward;
}

class UIPassStep : public ReuseTableItem { // The first step is the pass itself, the last one has no free reward.
public:
    void Show(const Table::tb_PassReward& row);
    void ShowState();
    bool IsLast() const;
    void PlayReached(float speed);
    void PlayGlint(); // The last part of the same clip.
    void PlayUnlock();
    void PlayShine(); // The light stays until EndShine.
    void EndShine();
    void StopShine();

private:
    enum Clip { Gauge, Idle, PurchaseIdle, Unlock };
    struct Side {
        MaybeRef<SpriteWidget> cell;
        MaybeRef<UISlotItemTooltip> slot;
        MaybeRef<SceneObject> claim, done;
        DESCRIBE_RECORD(Side, void, cell, slot, claim, done)
    };
    bool IsUnlocked() const; // A step is unlocked once its reveal was shown.
    void ShowSide(PassSide which);
    void Claim(PassSide which);
    void OnClicked_Pass();
    void OnClicked_GetFree();
    void OnClicked_GetPurchase();
    void OnRecvAnimationEv(std::string_view key);

    Side free, paid;
    MaybeRef<SceneObject> objLock;
    MaybeRef<SpriteWidget> stone;
    MaybeRef<Label> labelStep;
    MaybeRef<UIAnimationController> animation;
    Ref<UIPassLook> look;

    const Table::tb_PassReward* row_ = nullptr;
    DESCRIBE(UIPassStep, ReuseTableItem, free, paid, objLock, stone, labelStep, animation, look, OnClicked_Pass,
             OnClicked_GetFree, OnClicked_GetPurchase, OnRecvAnimationEv)
};

class UIPassTrack : public StateWatch {
public:
    void Setup(int group);
    void ShowState() override; // New steps light up once no popup covers them any more.
    bool IsBusy() const { return bool(reveal_); }

    void OnShown() override;
    void OnHidden() override;

private:
    void Fill(ReuseTableItem* cell, int index);
    int GetRowLength(int index, int type, ReuseTableItem* original);
    int GetRevealable() const; // Without the pass the last step stays dark.

    Sequence Reveal();
    Sequence RevealEnds(int reached, int last); // For a long way.
    Sequence MoveTo(int index, float seconds);  // 0: as fast as the list springs there.
    void RevealStep(int step, float speed);
    Sequence Shine();
    void StartShine();
    void StopShine();
    void OnDragMove(Vector3 move);
    template <class F> void ForEachInView(F act);

    Ref<ReuseScrollListTable> table;
    Ref<TweenPosition> tweenPos; // Moves the light.

    int group_ = 0;
    std::vector<const Table::tb_PassReward*> rows_;
    bool isMoving_ = false;
    SequenceRef reveal_, shine_;
    DESCRIBE(UIPassTrack, StateWatch, table, tweenPos)
};
