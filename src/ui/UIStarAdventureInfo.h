// The stars that the player may spend on the star adventure, in the currency bar.
#pragma once
#include "core/StateWatch.h"

class Label;
class SpriteWidget;
class TweenScale;

class UIStarAdventureInfo : public StateWatch {
public:
    void ShowState() override; // Leaves out stars of the last clear that are still to fly in.
    void AwaitStars(int count) { awaited_ = count; }
    void AddOneStar(); // Call it when a flying star arrives.
    SceneObject* GetStarTarget() const { return objStar; }
    SpriteWidget* GetStarSprite() const;

    void OnHidden() override { awaited_ = 0; }

private:
    void PlayPulse();
    void EndPulse();
    void OnClicked_StarAdventure();

    Ref<SceneObject> objStar;
    Ref<SpriteWidget> spriteStar;
    Ref<Label> labelStarPoint;
    Ref<TweenScale> tweenScale;
    int awaited_ = 0; // Stars that fly here.
    DESCRIBE(UIStarAdventureInfo, StateWatch, objStar, spriteStar, labelStarPoint, tweenScale, OnClicked_StarAdventure)
};
