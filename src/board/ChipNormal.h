// A chip that has a view: it moves, takes hits, can be bound, and plays clips. Also alone, as a chip that is only
// reckoned with.
#pragma once
#include "board/ChipAbstract.h"

// Fills in the motion, damage and view steps that ChipAbstract calls through virtual methods.
class ChipNormal : public ChipAbstract {
public:
    void MoveToCell(int x, int y, ChipActionType kind, const ChipCallback& finished) override;
    void DropAlongPath(const std::vector<Vector3>& points) override;
    void DropTo(Vector3 point) override;

    void Damage(const ChipCallback& finished) override;
    void Break(const ChipCallback& finished) override;
    int DamageBind(int amount) override;
    void SetBind(ChipElement element, int level) override;
    void RemoveBind() override;

    void RefreshRecord() override;
    void ResetState() override;
    // ChipAbstract's version takes the chip off the board and runs the release callbacks; an
    // override that left it out would leave the chip registered at its cell.
    void Release() override;
    void OnEnterCell() override;

    Vector3 GetRootLocalPosition() const override;
    Vector3 GetRootLocalEulerAngles() const override;
    Vector3 GetRootLocalScale() const override;
    void SetRootLocalPosition(Vector3 position) override;
    // A factor, not an absolute scale: ChipAbstract resets the scale before the first frame of a
    // tween where that is pending.
    void ScaleRoot(Vector3 factor) override;
    void ResetRootTransform(TweenChannel channels) override;
    // Does nothing here; a derived class may override it.
    virtual void SetViewScale(float) {}

    void PlayAppear() override;
    void HideViews() override;
    void SetUnderCurtain(bool under) override;
    void PlayAnimationSequence(std::string_view first, std::string_view second, std::string_view last) override;
    void SetIdleClip(std::string_view clip) override;
    void PlayIdle();
    virtual bool CanPlayClips() const;
    float GetClipLength(std::string_view clip) const; // 0: it has none
    UseRef<FxInstance> GetSpecialMatchFx() const override { return specialMatchFx_; }
    void SetSpecialMatchFx(const UseRef<FxInstance>& fx) override { specialMatchFx_ = fx; }

private:
    // The names are copied into strings because the coroutine outlives the call, while the views
    // given to PlayAnimationSequence may not.
    Sequence PlayClips(std::string first, std::string second, std::string last);
    // Static, with a UseRef to the chip, so that it can check after the wait whether the chip
    // still exists.
    static Sequence ShowBindLater(UseRef<ChipNormal> chip, float seconds);

    UseRef<FxInstance> specialMatchFx_;
    SequenceRef clipSequence_, bindSequence_;

    DESCRIBE(ChipNormal, ChipAbstract)
};
