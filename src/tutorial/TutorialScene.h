// The overlay on which tutorials dim the screen, point and speak.
#pragma once
#include "core/SceneSingleton.h"

class Label;
class SpriteWidget;
class UIIntroView;
class UITutorialDimView;
class UITutorialFocusMessageView;
class UITutorialGuideView;
class UITutorialMessageView;
class UITutorialTarget;
class UITutorialTouchAreaView;

class TutorialScene : public SceneSingleton<TutorialScene> {
public:
    static constexpr float DefaultScaleFigure = 0.7f; // of the animals that speak

    bool IsWaitingInput = false;     // a step waits for a tap
    bool IsScreenTapBlocked = false; // only a tap on the target counts, and presses it; else any tap goes on

    void ClearCopies(); // of what was drawn above the dim

    // A place of the world as this overlay's camera sees it. Without a camera it is the same place.
    static Vector3 ToOverlay(Vector3 place, const Camera* seenBy, const Camera& overlay);

    // Puts a label, whose pivot is its upper left corner, where its box and the speaker above it fit on the screen.
    void KeepMessageOnScreen(Vector3 position, Label* label, const SpriteWidget* box, int headRoom);

    SceneType GetSceneType() const override { return SceneType::Tutorial; }
    void SetSceneActive(bool active) override { GetObject()->SetActive(active); }
    bool ProcessEsc() override;

private:
    Ref<UIIntroView> _uiIntroView;
    Ref<UITutorialDimView> _dimView;
    Ref<UITutorialMessageView> _messageView;
    Ref<UITutorialFocusMessageView> _focusMessageView;
    Ref<UITutorialGuideView> _focusGuideView;
    Ref<UITutorialTouchAreaView> _touchAreaView;
    Ref<UITutorialTarget> _tutorialTarget; // what markers are copies of
    DESCRIBE(TutorialScene, SceneSingleton<TutorialScene>, _uiIntroView, _dimView, _messageView, _focusMessageView,
             _focusGuideView, _touchAreaView, _tutorialTarget)
};
