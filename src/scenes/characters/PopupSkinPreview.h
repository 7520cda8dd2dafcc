// An animal in one of its costumes, and how to get it.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class FigureObject;
class Label;
namespace Table {
struct tb_Character;
}

class PopupSkinPreview : public BasePopup {
public:
    void SetupFor(int skinId) override;
    void ShowState() override;

    PopupId GetPopupId() const override { return PopupId::SkinPreview; }
    void CleanUp() override;

private:
    Sequence ShowFigure(std::string name); // Once the popup stands still.
    Ref<SceneObject> transformCharacterPos;
    Ref<Label> labelHeader;
    Ref<Label> labelCharacterLock, labelExpired, labelGetType; // At most one of them is shown.
    const Table::tb_Character* row_ = nullptr;
    UseRef<FigureObject> figure_;
    DESCRIBE(PopupSkinPreview, BasePopup, transformCharacterPos, labelHeader, labelCharacterLock, labelExpired,
             labelGetType)
};
