// The counter on a curtain or champagne: what it waits for, and how many more.
#pragma once
#include "board/gimmicks/DigitView.h"
#include "board/views/DimColors.h"

class GimmickConditionTarget : public DigitView {
public:
    Ref<SpriteRenderer> spriteTarget;

    void Setup(std::string_view icon, int count);
    void UpdateCount(int count);
    float PlayComplete(bool withEffect); // Returns the seconds that it plays.
    void SetDim(bool dim) { colors_.SetDimmed(*GetObject(), dim); }

private:
    void SetCount(int count) { ShowNumber(count, "Covers/Digit_{}"); }
    float PlayClip(std::string_view name);
    void Play(std::string_view effect);

    DimColors colors_;
    DESCRIBE(GimmickConditionTarget, DigitView, spriteTarget)
};
