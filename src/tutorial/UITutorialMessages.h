// What a tutorial says, and who says it.
#pragma once
#include "engine/scene/Component.h"
#include "tutorial/TutorialData.h"

class Camera;
class FigureObject;
class Label;
class SpriteWidget;

class TutorialSpeaker { // the animal above a box
public:
    void Show(std::string_view name, SceneObject* place); // an empty name, or an unknown one: nobody
    void Hide();
    int HeadRoom() const; // what it needs above the box

private:
    UseRef<FigureObject> figure_;
};

class UITutorialMessageView : public Component { // somewhere on the screen
public:
    void Show(const TutorialMessageData& message);
    void Relayout(); // after the screen has changed
    void Hide();
    bool IsShown() const;

private:
    void PlaceMessage(const TutorialMessageData& message);

    Ref<SceneObject> transCharacter;
    Ref<Label> labelMessage; // its pivot is its upper left corner
    Ref<SpriteWidget> spriteMessageBox;
    TutorialSpeaker speaker_;
    std::optional<TutorialMessageData> message_;
    DESCRIBE(UITutorialMessageView, Component, transCharacter, labelMessage, spriteMessageBox)
};

class UITutorialFocusMessageView : public Component { // beside a widget
public:
    void SetMessage(std::string_view key, std::string_view characterName); // without a key there is no box
    void ShowAt(TutorialMessagePosition position, SceneObject* target, Camera* camera, int offsetX, int offsetY);
    void PlaceMessage(TutorialMessagePosition position, Vector2 targetSize, Vector2 targetCenter, Vector3 place,
                      int offsetX, int offsetY);
    void Relayout(const Camera& overlay);
    void Hide() { ResetView(); }
    void ResetView();
    SceneObject* GetMessageTransform() const;

private:
    Ref<SceneObject> transFocusCharacter;
    Ref<Label> labelFocusMessage; // its pivot is its upper left corner
    Ref<SpriteWidget> spriteFocusMessageBox;

    Ref<SceneObject> focusTarget_;
    Ref<Camera> focusCamera_;
    Vector2 offset_;
    TutorialMessagePosition position_ = TutorialMessagePosition::Max;
    TutorialSpeaker speaker_;
    DESCRIBE(UITutorialFocusMessageView, Component, transFocusCharacter, labelFocusMessage, spriteFocusMessageBox)
};
