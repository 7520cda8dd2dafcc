/*
 * Passes changes on to the parts that a button has and skips the absent ones. The colour has one
 * source at a time: with autoChangeSpriteColor only SetButtonEnabled paints, and without it only
 * SetColor does.
 */
#include "ui/UIButtonExtension.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Pictures.h"
#include "ui/AnimatedButton.h"

DESCRIBED(UIButtonExtension)

void UIButtonExtension::SetAtlas(AssetRef<Atlas> atlas) {
    if (buttonSprite) buttonSprite->SetAtlas(std::move(atlas));
}

void UIButtonExtension::SetSpriteName(std::string_view name) {
    if (buttonSprite) buttonSprite->SetSpriteName(name);
}

void UIButtonExtension::SetButtonEnabled(bool isEnabled) {
    if (button) button->SetEnabled(isEnabled);
    if (buttonAnimation) buttonAnimation->SetEnabled(isEnabled);
    if (autoChangeSpriteColor) Paint(isEnabled ? enableSpriteColor : disableSpriteColor);
}

void UIButtonExtension::SetColor(Color color) {
    if (!autoChangeSpriteColor) Paint(color);
}

void UIButtonExtension::Paint(Color color) {
    if (buttonSprite) buttonSprite->SetColor(color);
    if (buttonTexture) buttonTexture->SetColor(color);
}

void UIButtonExtension::AddClickHandler(const Action& onClick) {
    // Added to the button's click handlers; without a button, the action is dropped and nothing is
    // reported.
    if (button) button->onClick.Add(onClick);
}
