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
    Button* GetButton() const { return m_button; }
    Color GetDisableColor() const { return m_disableSpriteColor; }
    void SetAtlas(AssetRef<Atlas> atlas);
    void SetSpriteName(std::string_view name);
    void SetButtonEnabled(bool isEnabled);
    void SetColor(Color color); // unless the colour follows the button
    void AddClickHandler(const Action& onClick);

private:
    void Paint(Color color);

    Ref<Button> m_button;
    Ref<SpriteWidget> m_buttonSprite;
    Color m_enableSpriteColor, m_disableSpriteColor;
    bool m_autoChangeSpriteColor = false; // to the two above
    MaybeRef<TextureWidget> m_buttonTexture;
    Ref<Label> m_label;
    MaybeRef<SpriteWidget> m_iconSprite;
    Ref<AnimatedButton> m_buttonAnimation;
    DESCRIBE(UIButtonExtension, Component, m_button, m_buttonSprite, m_enableSpriteColor, m_disableSpriteColor,
             m_autoChangeSpriteColor, m_buttonTexture, m_label, m_iconSprite, m_buttonAnimation)
};
