// How a stage looks: by its mode, or by how hard it is.
#pragma once
#include "engine/scene/Component.h"

class ParticleSystem;
class SpriteWidget;
class TextureWidget;

// Parts of the names of pictures.
std::string GetDifficultyName(); // "Normal", "Hard" or "VeryHard".
std::string GetModeName();       // One of these for stages by day, else "Night", "League" …
// The text of a button that leaves the stage: tower and field have words of their own.
std::string GetLeaveText(std::string_view usualKey);
// Shows one of the marks for normal, hard, very hard, night and league.
void ShowModeMark(const std::vector<Ref<SceneObject>>& marks);

class StageBackground : public Component { // The place behind the board, and the plants before it.
public:
    void OnCreated() override;

private:
    Ref<TextureWidget> background;
    Ref<SpriteWidget> plantsLeft, plantsRight;
    Ref<ParticleSystem> weather;
    DESCRIBE(StageBackground, Component, background, plantsLeft, plantsRight, weather)
};
