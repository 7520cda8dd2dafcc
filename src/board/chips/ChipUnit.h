// How something on the board looks: a chip, the ice on it, a cover. Plays its clips and changes its sorting layer;
// lives and rules belong to its owner.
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
    // ---- Set by the template ----
    Ref<SpriteRenderer> spriteMain; // All other pictures keep their distance to its order.
    std::vector<Ref<SceneObject>> arrayFx;
    MaybeRef<SceneObject> particleRoot;
    bool fitParticleToUiScale = false; // Set where it is shown among widgets.
    MaybeRef<SceneObject> objBlur;     // Hidden while the animation is off.
    MaybeRef<SpriteRenderer> spriteGrade;
    Curve fxAnimCurve; // The curve of this object's flights.

    // The main picture gets the order, all others keep their distance to it.
    void SetSortingOrder(int order, SortingLayer layer = SortingLayer::IngameChip);
    void SetLayer(int engineLayer) { GetObject()->SetLayerOfAll(engineLayer); }
    void SetActive(bool active) { GetObject()->SetActive(active); }
    bool IsActive() const { return GetObject()->IsActiveSelf(); }
    void SetFxActive(bool active);
    void SetMainAlpha(float alpha);
    void FadeMainSprite(float seconds, float alpha, float delay = 0, const Action& finished = {});
    void SetGradeSprite(int grade);
    ChipUnitGroupEdge* GetGroupEdge() const; // Null if it belongs to no group.
    void AddGroupEdgeFlags(Direction flags); // Invalid takes all flags back.

    // ---- Clips, by name. Without the clip nothing plays, and the length is 0 ----
    bool HasClip(std::string_view name) const;
    float GetClipLength(std::string_view name) const;
    float PlayAnimation(std::string_view name, float speed = 1); // Returns the clip's length in seconds.
    void SetDefaultClip(std::string_view name);
    void PlayDefaultClip(); // Does nothing while another clip plays.
    void StopAnimation();
    void RewindAnimation();
    void SetAnimationEnabled(bool enabled); // Switched off, the clip that plays still ends.

    void OnCreated() override;

private:
    Sequence DisableAfterClip();

    Ref<ClipPlayer> anim_;
    SequenceRef endWait_;
    DESCRIBE(ChipUnit, Component, spriteMain, arrayFx, particleRoot, fitParticleToUiScale, objBlur, spriteGrade,
             fxAnimCurve)
};
