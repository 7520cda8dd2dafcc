// The common part of the lessons' steps.
#pragma once
#include "tutorial/TutorialScene.h"
#include "tutorial/UITutorialDimView.h"

class Button;

namespace TutorialSteps {
inline TutorialScene& Overlay() {
    return *TutorialScene::GetInstance();
}

UIFindableObject* FindTarget(TutorialTarget target); // Null if it is missing or hidden: the step then does nothing.
// An object without a target's name, like the cell of a list: as large as all of it, and pressed by this or its first
// button.
UIFindableObject* MakeTarget(const SceneObject* cell, Button* button = nullptr);

// Waits for the tap that the overlay asks for.
Sequence WaitForTap();

Sequence PlayEffectAt(TutorialTarget target, std::string effect, float seconds = 0); // 0: as long as it takes.

// Dims everything except one object, and explains it until that is pressed, or until any tap.
struct Words {
    std::string messageKey, characterName;
    TutorialMessagePosition position = TutorialMessagePosition::Center;
    int offsetX = 0, offsetY = 0;
};
// Words that have texts are given a name before the co_await, as conditions are.
Sequence PointAt(UIFindableObject* target, Words words, TutorialScene::Pointer pointer, bool onTargetOnly = true,
                 DimHoleShape shape = DimHoleShape::Rect);
// Marks all of them until the player has pressed one, or until any tap, which presses none.
Sequence LetChoose(std::vector<UIFindableObject*> targets, bool onTargetOnly = true);
}
