// The ground of a cell that takes chips: its tile, the lawn on it, and a flash when it is hit.
#pragma once
#include "board/cells/RugGroupEdge.h"
#include "engine/scene/Component.h"

class AreaInfo;
class SpriteWidget;

class Slot : public Component {
public:
    static constexpr std::string_view Template = "Slot";

    void Init(AreaInfo* area, SceneObject* parent);
    AreaInfo* GetArea() const { return area_; }
    int GetX() const { return x_; }
    int GetY() const { return y_; }

    void SetPainted(bool isPainted) { isPainted_ = isPainted; }
    bool IsPainted() const { return isPainted_; }
    void ShowPaint(); // With an effect; the lawn and its points appear a moment later.
    void ShowRug();
    bool IsRugVisible() const;

    void PlayDamageFlash();
    void HideForAppear() { GetObject()->SetActive(false); }
    void PlayAppear();
    void HideCoveredShadow();                // Once the cells round it are in view.
    static void FadeIn(SceneObject& object); // Objects on the board can appear like slots.

private:
    static Sequence LayRug(UseRef<Slot> slot);
    void HideRug();
    std::vector<Ref<SpriteWidget>> spriteBg; // The two tiles of the pattern.
    Ref<RugGroupEdge> rugEdge;
    Ref<SceneObject> objFlash, objShadow;
    Ref<AreaInfo> area_;
    int x_ = -1, y_ = -1;
    bool isPainted_ = false;
    DESCRIBE(Slot, Component, spriteBg, rugEdge, objFlash, objShadow)
};
