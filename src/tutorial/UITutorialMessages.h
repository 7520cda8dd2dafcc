// The words of a lesson, and the friend who says them.
#pragma once
#include "engine/scene/Component.h"
#include "tutorial/TutorialData.h"

class Camera;
class FigureObject;
class Label;
class SpriteWidget;

class TutorialSpeaker { // The animal on a message's box.
public:
    void Show(std::string_view name, SceneObject* place); // Shows no animal for an empty or unknown name.
    void Hide();
    int HeadRoom() const; // Height that the animal needs above the box.

private:
    UseRef<FigureObject> figure_;
};

class UITutorialMessageView : public Component { // A message that belongs to no widget.
public:
    void Show(const TutorialMessageData& message);
    void Relayout(); // Call it when the screen has changed.
    void Hide();
    bool IsShown() const;

private:
    void PlaceMessage(const TutorialMessageData& message);

    Ref<SceneObject> transCharacter;
    Ref<Label> labelMessage; // Placed by its upper left corner.
    Ref<SpriteWidget> spriteMessageBox;
    TutorialSpeaker speaker_;
    std::optional<TutorialMessageData> message_;
    DESCRIBE(UITutorialMessageView, Component, transCharacter, labelMessage, spriteMessageBox)
};

class UITutorialFocusMessageView : public Component { // A message beside a widget.
public:
    void SetMessage(std::string_view key, std::string_view characterName); // An empty key hides the box.
    void ShowAt(TutorialMessagePosition position, SceneObject* target, Camera* camera, int offsetX, int offsetY);
    void PlaceMessage(TutorialMessagePosition position, Vector2 targetSize, Vector2 targetCenter, Vector3 place,
                      int offsetX, int offsetY);
    void Relayout(const Camera& overlay);
    void Hide() { ResetView(); }
    void ResetView();
    SceneObject* GetMessageTransform() const;

private:
    Ref<SceneObject> transFocusCharacter;
    Ref<Label> labelFocusMessage; // Placed by its upper left corner.
    Ref<SpriteWidget> spriteFocusMessageBox;

    Ref<SceneObject> focusTarget_;
    Ref<Camera> focusCamera_;
    Vector2 offset_;
    TutorialMessagePosition position_ = TutorialMessagePosition::Max;
    TutorialSpeaker speaker_;
    DESCRIBE(UITutorialFocusMessageView, Component, transFocusCharacter, labelFocusMessage, spriteFocusMessageBox)
};
