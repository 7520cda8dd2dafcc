// The overlay on which lessons dim the screen, point and speak. What is pointed at shows through a hole in the dim.
// While a lesson runs, the overlay takes all touches.
#pragma once
#include "core/SceneSingleton.h"
#include "engine/base/Format.h"
#include "tutorial/TutorialData.h"
#include "util/Points.h"

class BasePopup;
class Label;
class PopupNotify;
enum class DimHoleEnd;
enum class DimHoleShape;
class SpriteWidget;
class UIFindableObject;
class UIIntroView;
class UITutorialDimView;
class UITutorialFocusMessageView;
class UITutorialGuideView;
class UITutorialMessageView;
class UITutorialTarget;
enum class TutorialTargetMarkType;
class UITutorialTouchAreaView;

class TutorialScene : public SceneSingleton<TutorialScene> {
public:
    static constexpr float DefaultScaleFigure = 0.7f; // Scale of the animals that speak.

    bool isWaitingInput = false;     // True while a step waits for a tap.
    bool isScreenTapBlocked = false; // If true, only a tap on the target counts. Otherwise any tap continues.

    void ShowForTutorial(bool canSkip);
    void PlayIntro(const Action& onFinished);
    void Clear();

    // ---- The dim ----
    void SetDimActive(bool active);
    bool IsDimShown() const;
    void ClearDimHoles();
    void CloseDimHoles(DimHoleEnd end);
    void CutTargetHole(UIFindableObject* target, DimHoleShape shape, DimHoleEnd end);
    // The cells are to the right of the first one, and above it.
    void CutChipHole(int x, int y, int width, int height, DimHoleEnd end);
    void CutBarrierHole(int x, int y, int size, TutorialBarrierSide side);

    // ---- Speaking and pointing ----
    struct Pointer {
        TutorialGuideKind kind = TutorialGuideKind::None;
        TutorialArrowDirection direction = TutorialArrowDirection::Max;
        int offsetX = 0, offsetY = 0;
        float scale = 1;
    };
    void ShowMessage(const TutorialMessageData& message);
    void HideMessage();
    void ShowFocusMessage(UIFindableObject* target, std::string_view key, std::string_view characterName,
                          TutorialMessagePosition position, int offsetX, int offsetY);
    // Waits for a tap: on the target, which presses it, or anywhere.
    void WaitForTap(UIFindableObject* target, const Pointer& pointer, bool onTargetOnly);
    void WaitForTapAnywhere();
    // One of several things to tap. Its mark takes the tap for it, and grows with it from this scale on.
    void AddTargetMarker(SceneObject* target, Camera* camera, Rect focus, TutorialTargetMarkType mark,
                         const Action& onTap, float scale = 1);
    void ClearFocus(); // Also takes the marks away, and closes the holes that stay until a tap.

    // ---- On the board ----
    void ShowDragGuide(int x, int y, int dx, int dy); // Up is positive.
    UITutorialTouchAreaView& GetTouchArea() const;
    Point2 GetAskedSwipe() const { return swipe_ ? Point2{swipe_->dx, swipe_->dy} : Point2(); } // Up is positive.

    // A place of the world as this overlay's camera sees it. Without a camera it is the same place.
    static Vector3 ToOverlay(Vector3 place, const Camera* seenBy, const Camera& overlay);
    static Camera* GetCameraOf(const SceneObject* target); // The camera that shows the target's popup or screen.

    // Words are larger in upright windows, where the layout is small. This is the safe area as their view sees it.
    Rect FitWords(SceneObject& view, float largest = 1.6f) const;
    // Puts a label, whose pivot is its upper left corner, where its box and the speaker above it fit on the screen.
    void KeepMessageOnScreen(Vector3 position, Label* label, const SpriteWidget* box, int headRoom);

    // A notice that doesn't end the lesson, unlike PopupScene's. The lesson waits below it.
    PopupNotify* OpenNotify(bool viewCancel, std::string_view messageKey, std::string_view titleKey,
                            const Action& confirm = {}, const Action& close = {},
                            const std::vector<FormatValue>& args = {});
    static bool IsPopupOpen(); // That notice, or the question whether to leave.

    SceneType GetSceneType() const override { return SceneType::Tutorial; }
    void SetSceneActive(bool active) override { GetObject()->SetActive(active); }
    bool OnBackKey() override;
    void OnScreenChanged() override;
    void OnEachFrame() override;
    void OnDestroyed() override;

private:
    void OnClicked_Next();
    void OnClicked_Skip();
    void ShowAbove(const BasePopup* popup) const;
    void UpdateSkipButtons();
    bool HasLostTarget() const;
    bool IsOverAll() const;
    Sequence RepositionAfterScreenChange();

    Ref<UIIntroView> uiIntroView;
    Ref<UITutorialDimView> dimView;
    Ref<UITutorialMessageView> messageView;
    Ref<UITutorialFocusMessageView> focusMessageView;
    Ref<UITutorialGuideView> focusGuideView;
    Ref<UITutorialTouchAreaView> touchAreaView;
    Ref<UITutorialTarget> tutorialTarget;    // All marks are copies of it.
    Ref<SceneObject> screenTouch;            // Takes taps that miss the target.
    std::vector<Ref<SceneObject>> nextMarks; // Shown on messages that any tap continues.
    // The lower one, and the upper one for steps that need the lower one's place.
    std::vector<Ref<SceneObject>> arraySkipButton;

    struct SwipeGuide {
        int x, y, dx, dy;
    };
    struct Marker {
        Ref<SceneObject> target;
        Ref<Camera> camera;
        Vector2 center;
        float plainScale; // Of the target where the mark has its plain size.
        Ref<UITutorialTarget> view;
    };
    void Place(const Marker& marker);

    std::optional<SwipeGuide> swipe_;
    std::vector<Marker> markers_;
    bool canSkip_ = false;
    SequenceRef reposition_;
    DESCRIBE(TutorialScene, SceneSingleton<TutorialScene>, uiIntroView, dimView, messageView, focusMessageView,
             focusGuideView, touchAreaView, tutorialTarget, screenTouch, nextMarks, arraySkipButton, OnClicked_Next,
             OnClicked_Skip)
};
