/*
 * Shows the friend for a stage in one of three states: chosen, none chosen, or locked. Show and
 * ShowLocked both go through ShowSign, which makes just one of the three objects visible and
 * writes the text below it. The figure is kept as long as the same friend is shown, and
 * characterId_ tells whether it has to be replaced. The tooltips reuse what was shown last.
 */
#include "scenes/stage/UIStageCharacter.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/widgets/Label.h"
#include "rules/characters/Abilities.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Grade.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "ui/BasePopup.h"
#include "ui/FigureObject.h"
#include "ui/Parts.h"
#include "ui/UIBaseTooltip.h"

DESCRIBED(UIStageCharacter)

std::string GetPlayAbilityText(int characterId, IngameType mode, std::string_view stronger) {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    // The ability belongs to the row that ReferenceId names, while the bonus below is read from
    // the friend's own row.
    const auto* base = row ? Table::Character.TryGetActiveCharacterById(row->ReferenceId) : nullptr;
    const auto* ability = base ? Table::CharacterAbility.TryGetCharacterAbilityById(base->Ability) : nullptr;
    // A missing row at any of the three steps gives an empty text.
    if (!ability) return {};
    const auto info = Abilities::GetInfoForPlay(base->Id, mode);
    const bool isStronger = row->GetBonusIngameValue(mode) > 0;
    const std::string value = info ? Abilities::FormatAbilityValue(info->value) : "";
    return Abilities::FormatAbilityText(Say(ability->Locale), *ability,
                                        isStronger ? fmt::format("<c={}>{}</c>", stronger, value) : value);
}

void UIStageCharacter::Show(int characterId, IngameType mode, bool isLively) {
    const bool isAnother = characterId != characterId_;
    // Must come before the new id is stored, because ReleaseFigure sets characterId_ to 0.
    if (isAnother) ReleaseFigure();
    characterId_ = characterId;
    mode_ = mode;
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId);
    const auto* grade = row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
    // Logged only when the friend changes, not on each redraw.
    if (row && !grade && isAnother) Log::Error("the friend {} has grade {}, which has no row", characterId, row->Grade);
    if (!grade) return ShowSign(objEmptySlot, Say("START_FRIEND_HELPS"));
    ShowSign(objCharacterPos, GetPlayAbilityText(characterId, mode));
    labelCharName->SetText(SayInOneLine(row->Locale));
    labelCharGrade->SetText(Say(grade->Locale));
    if (const auto color = Color::Parse("#" + grade->ReferenceColor)) labelCharGrade->SetColor(*color);
    // Grade 3 lights the entries 0, 1 and 2.
    for (size_t i = 0; i < objGrade.size(); ++i) SetShown(objGrade[i], int(i) < row->Grade);
    // The texts are written anew each time, since the mode may differ, but the figure of the same
    // friend stays.
    if (!isAnother) return;
    figure_ = Figures::Spawn(row->ChrPrefabs, objCharacterPos,
                             {.scale = TableManager::GetConstFloat(ConstKey::StartFigureScale, 1), .hasSounds = true});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(figureLayer));
    if (isLively) figure_->Play(CharacterAniState::Front_Idle_1);
}

void UIStageCharacter::ShowLocked(int unlockStage) {
    ReleaseFigure();
    ShowSign(objCharacterLock, Say("START_FRIEND_LOCKED", unlockStage));
}

void UIStageCharacter::ShowSign(SceneObject* sign, const std::string& text) {
    for (SceneObject* other : {objEmptySlot.Get(), objCharacterPos.Get(), objCharacterLock.Get()})
        SetShown(other, other == sign);
    SetShown(labelCharName, sign == objCharacterPos);
    SetShown(labelCharGrade, sign == objCharacterPos);
    labelCharAbility->SetText(text);
    constexpr float belowName = -145, alone = -116;
    // Without name and grade above it, the text moves up from -145 to -116.
    labelCharAbility->GetObject()->SetLocalPosition({0, sign == objCharacterPos ? belowName : alone, 0});
}

void UIStageCharacter::ReleaseFigure() {
    // Forgetting the id makes the next Show spawn a figure even for the same friend.
    characterId_ = 0;
    Figures::Return(figure_);
}

void UIStageCharacter::ShowLockTooltip() const {
    // Repeats the text that ShowLocked has put on the label, so it fits only while that state is
    // shown.
    UIBaseTooltip::ShowText(objCharacterLock, GetObject()->GetAbove<BasePopup>()->GetParentCamera(),
                            TooltipArrow::DownLeft, labelCharAbility->Text());
}

void UIStageCharacter::OnClicked_AbilityInfo() {
    SoundManager::PlayButtonSound();
    ShowAbilityTooltip();
}
void UIStageCharacter::ShowAbilityTooltip() const {
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId_);
    // Does nothing while no friend is shown, as after ReleaseFigure.
    if (row)
        UIBaseTooltip::ShowAbility(tfAbilityDesc, GetObject()->GetAbove<BasePopup>()->GetParentCamera(),
                                   TooltipArrow::DownLeft, GetPlayAbilityText(characterId_, mode_, StrongerOnColor),
                                   *row, mode_);
}
