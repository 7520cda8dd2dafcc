// An animal in one of its costumes, and how to get it.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class FigureObject;
class Label;

class PopupSkinPreview : public BasePopup {
public:
    enum class Note { HowToGet, NeedsAnimal, Expired };

    void SetupSkin(int skinId, Note note);
    void SetupFor(int id) override { SetupSkin(id, Note::HowToGet); }

    PopupId GetPopupId() const override { return PopupId::SkinPreview; }
    void CleanUp() override;

private:
    Sequence ShowFigure(std::string name); // Once the popup stands still.
    Ref<SceneObject> transformCharacterPos;
    Ref<Label> labelHeader, labelCharacterLock, labelExpired, labelGetType;
    UseRef<FigureObject> figure_;
    DESCRIBE(PopupSkinPreview, BasePopup, transformCharacterPos, labelHeader, labelCharacterLock, labelExpired,
             labelGetType)
};
