#include "ui/UIButtonExtension.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Pictures.h"
#include "ui/AnimatedButton.h"

DESCRIBED(UIButtonExtension)

void UIButtonExtension::SetAtlas(AssetRef<Atlas> atlas) {
    if (m_buttonSprite) m_buttonSprite->SetAtlas(std::move(atlas));
}

void UIButtonExtension::SetSpriteName(std::string_view name) {
    if (m_buttonSprite) m_buttonSprite->SetSpriteName(name);
}

void UIButtonExtension::SetButtonEnabled(bool isEnabled) {
    if (m_button) m_button->SetEnabled(isEnabled);
    if (m_buttonAnimation) m_buttonAnimation->SetEnabled(isEnabled);
    if (m_autoChangeSpriteColor) Paint(isEnabled ? m_enableSpriteColor : m_disableSpriteColor);
}

void UIButtonExtension::SetColor(Color color) {
    if (!m_autoChangeSpriteColor) Paint(color);
}

void UIButtonExtension::Paint(Color color) {
    if (m_buttonSprite) m_buttonSprite->SetColor(color);
    if (m_buttonTexture) m_buttonTexture->SetColor(color);
}

void UIButtonExtension::AddClickHandler(const Action& onClick) {
    if (m_button) m_button->onClick.Add(onClick);
}
