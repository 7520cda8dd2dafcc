// All about one of the animals.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class FigureObject;
class Label;

class PopupCharacterInfo : public BasePopup {
public:
    void SetupCharacter(int characterId, bool hasStarAdventurePicture);
    void SetupFor(int id) override { SetupCharacter(id, false); }

    PopupId GetPopupId() const override { return PopupId::CharacterInfo; }
    void CleanUp() override;

private:
    Ref<SceneObject> trCharPos, starAdventure; // starAdventure shows where the friend waits.
    Ref<Label> labelName, labelDesc, labelGrade;
    std::vector<Ref<SceneObject>> gradeBody; // One for each grade.
    UseRef<FigureObject> figure_;
    DESCRIBE(PopupCharacterInfo, BasePopup, trCharPos, starAdventure, labelName, labelDesc, labelGrade, gradeBody)
};
