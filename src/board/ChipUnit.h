// How something on the board looks: a chip, the ice on it, a cover. Plays its clips and takes it from layer to layer;
// lives and rules are its owner's.
#pragma once
#include "engine/base/Curve.h"
#include "engine/base/Delegate.h"
#include "engine/render/SortingLayer.h"
#include "engine/scene/Component.h"
#include "util/Elements.h"

class ChipUnitGroupEdge;
class ClipPlayer;
class SpriteRenderer;

class ChipUnit : public Component {
public:
    // ---- Of the template ----
    Ref<SpriteRenderer> spriteMain; // by whose order all the others are moved
    std::vector<Ref<SceneObject>> arrayFx;
    MaybeRef<SceneObject> particleRoot;
    bool fitParticleToUiScale = false; // for display among widgets
    MaybeRef<SceneObject> objBlur;     // hidden while the animation is off
    MaybeRef<SpriteRenderer> spriteGrade;
    Curve fxAnimCurve; // for flights of this object

    // All pictures and panels of it: the main one gets the order, the others keep their distance to it.
    void SetSortingOrder(int order, SortingLayer layer = SortingLayer::IngameChip);
    void SetLayer(int engineLayer) { GetObject()->SetLayerOfAll(engineLayer); }
    void SetActive(bool active) { GetObject()->SetActive(active); }
    bool IsActive() const { return GetObject()->IsActiveSelf(); }
    void SetFxActive(bool active);
    void SetMainAlpha(float alpha);
    void FadeMainSprite(float seconds, float alpha, float delay = 0, const Action& finished = {});
    void SetGradeSprite(int grade);
    ChipUnitGroupEdge* GetGroupEdge() const; // none: it is no member of a group
    void AddGroupEdgeFlags(Direction flags); // Invalid: takes all back

    // ---- Clips, by name. Without the clip nothing plays, and the length is 0 ----
    bool HasClip(std::string_view name) const;
    float GetClipLength(std::string_view name) const;
    float PlayAnimation(std::string_view name, float speed = 1); // its length
    void SetDefaultClip(std::string_view name);
    void PlayDefaultClip(); // unless one plays
    void StopAnimation();
    void RewindAnimation();
    void SetAnimationEnabled(bool enabled); // off: once the clip that plays has ended

    void OnCreated() override;

private:
    Sequence DisableAfterClip();

    Ref<ClipPlayer> anim_;
    SequenceRef endWait_;
    DESCRIBE(ChipUnit, Component, spriteMain, arrayFx, particleRoot, fitParticleToUiScale, objBlur, spriteGrade,
             fxAnimCurve)
};
