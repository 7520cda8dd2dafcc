// The parts of a button, switched together between its looks.
#pragma once
#include "engine/scene/Component.h"

class AnimatedButton;
class Atlas;
class Button;
class Label;
class SpriteWidget;
class TextureWidget;

class UIButtonExtension : public Component {
public:
    Button* GetButton() const { return button; }
    Color GetDisableColor() const { return disableSpriteColor; }
    void SetAtlas(AssetRef<Atlas> atlas);
    void SetSpriteName(std::string_view name);
    void SetButtonEnabled(bool isEnabled);
    void SetColor(Color color); // Does nothing when the colour follows the button.
    void AddClickHandler(const Action& onClick);

private:
    void Paint(Color color);

    Ref<Button> button;
    Ref<SpriteWidget> buttonSprite;
    Color enableSpriteColor, disableSpriteColor;
    bool autoChangeSpriteColor = false; // Changes the sprite's colour to the two above.
    MaybeRef<TextureWidget> buttonTexture;
    Ref<Label> labelText;
    MaybeRef<SpriteWidget> iconSprite;
    Ref<AnimatedButton> buttonAnimation;
    DESCRIBE(UIButtonExtension, Component, button, buttonSprite, enableSpriteColor, disableSpriteColor,
             autoChangeSpriteColor, buttonTexture, labelText, iconSprite, buttonAnimation)
};
