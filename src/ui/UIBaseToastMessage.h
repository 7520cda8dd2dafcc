// A short text over everything, for some seconds. Opened by PopupScene::ShowToast.
#pragma once
#include "engine/scene/Component.h"

class Label;

class UIBaseToastMessage : public Component {
public:
    void Show(std::string_view text, float seconds);
    void OnHidden() override;

private:
    Sequence HideRoutine(float seconds);
    Ref<Label> labelToastMsg;
    SequenceRef hide_;
    DESCRIBE(UIBaseToastMessage, Component, labelToastMsg)
};
