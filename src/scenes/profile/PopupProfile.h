// The card of a player, and for the own one the ways to change it.
#pragma once
#include "protocol/Messages.h"
#include "rules/characters/CharacterLog.h"
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class FigureObject;
class Label;
class SpriteWidget;
class UIProfile;
class UISkinGrade;

// Declares a popup that serves two cases with one layout: the player's own card, and the card of
// somebody else. The case hangs on othersCard_ alone: while it is null IsOwn() is true, and once
// it holds a detail the card counts as another player's. ShowProfile takes such a detail, while
// SetupFor ignores the value of its argument.
class PopupProfile : public BasePopup {
public:
    void ShowProfile(const PMUserProfileDetail& detail);
    void SetupFor(int) override; // Shows the player's own card.

    PopupId GetPopupId() const override { return PopupId::Profile; }
    void LocalizeTexts() override;
    void ShowState() override;
    void CleanUp() override;

private:
    // Nothing else records whose card it is, so othersCard_ must be set or emptied before any code
    // asks this.
    bool IsOwn() const { return !othersCard_; }
    void ShowNickname(const std::string& nickname, bool hasPass);
    void ShowCharacter(int id, int level);
    void ReleaseFigure();
    // PopupProfileEquipment numbers its tabs 0 for images, 1 for frames and 2 for backgrounds, so
    // the default of 0 stands for images there.
    void Edit(PopupId popup, int tab = 0) const;
    static void OnReturnFromCharacters(bool wasStageChosen);

    void OnClicked_ChangeNickname();
    void OnClicked_EquipProfile();
    void OnClicked_EditBG();
    void OnClicked_EditZentil();
    void OnClicked_ZentilTooltip();

    std::vector<Ref<Label>> arrayLabelLocale;
    Ref<Label> labelNickname, labelPassName, labelUniqueId, labelLeagueLevel, labelLastPlayedZone, labelLastPlayedStage,
        labelTotalStar, labelHasCharacterCount, labelAchieveCount;
    Ref<UIProfile> profileCard;
    Ref<SpriteWidget> spriteBackInfo, spriteLeagueGrade;
    Ref<SceneObject> objLeague; // Shown if the player has a grade there.
    Ref<SceneObject> objPassName, transformCharacterPosition, transformTooltip;
    Ref<Label> labelCharacterName, labelCharacterLevel, labelCharacterGrade;
    Ref<SpriteWidget> spriteCharacterGradeBG;
    Ref<UISkinGrade> skinGrade;                     // The grade of a costume.
    std::vector<Ref<SceneObject>> textureGradeBody; // One for each grade.
    Ref<SceneObject> objEditNickname, objEditProfile, objEditCharacter;

    std::shared_ptr<const PMUserProfileDetail> othersCard_; // Null for the player's own.
    ClientLogManager::ShownProfile before_;                 // The player's looks when this opened.
    UseRef<FigureObject> figure_;
    int characterId_ = 0;
    // The click handlers are listed by name beside the widgets, so renaming one means changing it
    // here as well. The state kept while running, othersCard_, before_, figure_ and characterId_,
    // is left out.
    DESCRIBE(PopupProfile, BasePopup, arrayLabelLocale, labelNickname, labelPassName, objPassName, labelUniqueId,
             objLeague, labelLeagueLevel, spriteLeagueGrade, labelLastPlayedZone, labelLastPlayedStage, labelTotalStar,
             labelHasCharacterCount, labelAchieveCount, profileCard, spriteBackInfo, transformCharacterPosition,
             transformTooltip, labelCharacterName, labelCharacterLevel, labelCharacterGrade, spriteCharacterGradeBG,
             skinGrade, textureGradeBody, objEditNickname, objEditProfile, objEditCharacter, OnClicked_ChangeNickname,
             OnClicked_EquipProfile, OnClicked_EditBG, OnClicked_EditZentil, OnClicked_ZentilTooltip)
};
