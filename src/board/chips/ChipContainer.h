// A chip whose look is a pooled object of its own, replaced at each new level. Also the rules of the gimmicks that are
// built so: what points somewhere, magnets, keys and doors, things with an order, and what regrows.
#pragma once
#include "board/chips/Chip.h"

class ChipContainer : public Chip {
public:
    void InitFromRecord(int x, int y, ObjectRow row, const LayerInfoRef& layer) override;
    void SetupView(bool keepsState, int grade) override;
    void SetRecord(ObjectRow row, bool immediate) override;
    void RefreshRecord() override;
    void RefreshView() override;
    void Release() override;

    bool TryDamage(PendingDamage hit) override;
    void OnDamageApplied(const PendingDamage& damage) override;
    void OnLifeDepleted() override;
    void RemoveBind() override;
    void OnBindChanged(bool isBound) override;
    void OnBreakBegin() override;

    void PlayChangeAnimation() override;
    void OnGravityChanged(Direction gravity) override;
    void OnVisibilityChanged(bool visible) override;
    void OnCellChanged() override { ShiftSortingOrder(30); }
    void ShiftSortingOrder(int order) override;
    void SetOverlayAlpha(float alpha) override;
    void SetUnderCurtain(bool under) override;
    void SetViewScale(float scale) override;
    void ApplyViewScale();

private:
    void ReplaceViewObject();
    void RespawnView();
    bool RespawnViewAfterClip(std::string_view clip); // False without such a clip.
    static Sequence RespawnLater(UseRef<ChipContainer> chip, float seconds);
    static Sequence Regenerate(UseRef<ChipContainer> chip);
    void StopViewAnimation();
    void SetFxShown(bool shown);
    void PlayPoleFx();

    UseRef<FxInstance> poleFx_; // The glow round a magnet.
    SequenceRef viewRespawnWait_, regenerateWait_;
    DESCRIBE(ChipContainer, Chip)
};
