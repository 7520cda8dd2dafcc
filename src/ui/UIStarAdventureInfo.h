// The stars that the player may spend on the star adventure, in the currency bar.
#pragma once
#include "engine/scene/Component.h"

class Label;
class SpriteWidget;
class TweenScale;

class UIStarAdventureInfo : public Component {
public:
    void Refresh();    // Leaves out stars of the last clear that are still to fly in.
    void AddOneStar(); // Call it when a flying star arrives.
    SceneObject* GetStarTarget() const { return objStar; }
    SpriteWidget* GetStarSprite() const;

private:
    void ShowCount();
    void PlayPulse();
    void EndPulse();
    void OnClicked_StarAdventure();

    Ref<SceneObject> objStar;
    Ref<SpriteWidget> spriteStar;
    Ref<Label> labelStarPoint;
    Ref<TweenScale> tweenScale;
    int shownCount_ = 0;
    DESCRIBE(UIStarAdventureInfo, Component, objStar, spriteStar, labelStarPoint, tweenScale, OnClicked_StarAdventure)
};
