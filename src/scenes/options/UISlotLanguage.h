// A row of the list of languages.
#pragma once
#include "engine/scene/Component.h"
#include "util/Language.h"

class Label;
class Toggle;

class UISlotLanguage : public Component {
public:
    LanguageType Language = LanguageType::Max;

    void SetLanguage(LanguageType language); // Each name is written in its own language.
    void SetToggle(bool isOn);

private:
    Ref<Label> labelLanguage;
    Ref<Toggle> toggle;
    DESCRIBE(UISlotLanguage, Component, Language, labelLanguage, toggle)
};
