/*
 * Shows one animal with its name, grade, description and moving figure. SetupCharacter fills the
 * labels before it spawns the figure, and CleanUp gives that figure back.
 */
#include "scenes/characters/PopupCharacterInfo.h"
#include "engine/widgets/Label.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"

DESCRIBED(PopupCharacterInfo)

void PopupCharacterInfo::SetupCharacter(int characterId, bool hasStarAdventurePicture) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* grade = row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
    // A missing character leaves grade null too, so this one check covers both rows before they
    // are read.
    if (!grade) return OnClose();
    // Grades count from 1 and the list from 0: grade 3 shows gradeBody[2] and hides the others.
    for (int i = 0; i < int(gradeBody.size()); ++i) SetShown(gradeBody[size_t(i)], i == row->Grade - 1);
    Texts::SetLocaleText(labelGrade, grade->Locale);
    Texts::SetLocaleText(labelName, row->Locale);
    Texts::SetLocaleText(labelDesc, row->Desc);
    SetShown(starAdventure, hasStarAdventurePicture);

    figure_ =
        Figures::Spawn(row->ChrPrefabs, trCharPos,
                       {.scale = TableManager::GetConstFloat(ConstKey::ProfileFigureScale, 1), .hasSounds = true});
    if (figure_) {
        figure_->SetSortingLayer(EnumText(SortingLayer::UIFigure));
        figure_->PlayLooping(CharacterAniState::Front_Idle);
    }
    PlayOpenTween();
}

void PopupCharacterInfo::CleanUp() {
    Figures::Return(figure_);
}
