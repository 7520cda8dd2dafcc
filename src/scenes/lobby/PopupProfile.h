// The card of a player, and for the own one the ways to change it.
#pragma once
#include "protocol/Messages.h"
#include "rules/log/ClientLogManager.h"
#include "ui/BasePopup.h"

class FigureObject;
class Label;
class SpriteWidget;
class UIProfile;
class UISkinGrade;

// One popup for both kinds of card. ShowProfile decides from the account id which kind it is, and
// the own one gains edit buttons, a red dot and a log entry on closing if something changed.
class PopupProfile : public BasePopup {
public:
    // May be called again while the popup is open: the first snapshot of the own card stays, and
    // the figure is replaced only when the character differs.
    void ShowProfile(const PMUserProfileDetail& detail);

    PopupId GetPopupId() const override { return PopupId::Profile; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    void CleanUp() override;

private:
    // True from the first ShowProfile with the own account until CleanUp, or until another
    // player's card is shown.
    bool IsOwn() const { return before_.has_value(); }
    void ShowNickname(const std::string& nickname, bool hasPass);
    // The level counts only where no saved character of the own account supplies one.
    void ShowCharacter(int id, int level);
    // Resets figure_ and characterId_ together; clearing just one would make ShowCharacter keep a
    // figure that is gone or spawn one needlessly.
    void ReleaseFigure();
    void RefreshReddot();
    void OnChangeProfile();
    template <class T, class F> void Edit(PopupId popup, F setUp); // of the own card alone
    // Static, because it runs after a scene change that this popup need not outlive.
    static void OnReturnFromCharacters(bool wasStageChosen);

    void OnClicked_ChangeNickname();
    void OnClicked_EquipProfile();
    void OnClicked_EditBG();
    void OnClicked_EditZentil();
    void OnClicked_ZentilTooltip();

    std::vector<Ref<Label>> _arrayLabelLocale;
    Ref<Label> _labelNickname, _labelPassName, _labelUniqueId, _labelGuild, labelLeagueLevel, _labelLastPlayedZone,
        _labelLastPlayedStage, _labelTotalStar, _labelHasCharacterCount, _labelAchieveCount;
    Ref<UIProfile> _profile;
    Ref<SpriteWidget> _spriteBackInfo, sprLeagueGrade;
    Ref<SceneObject> _objPassName, _transformCharacterPosition, _transformTooltip;
    Ref<Label> _labelCharacterName, _labelCharacterLevel, _labelCharacterGrade;
    Ref<SpriteWidget> _spriteCharacterGradeBG;
    Ref<UISkinGrade> _skinGrade;                   // of a costume
    std::vector<Ref<SceneObject>> textureGradeBod; // one for each grade
    Ref<SceneObject> _objEditNickname, _objEditProfile, _objEditCharacter;

    std::optional<ClientLogManager::ShownProfile> before_; // the own card as it was when this opened
    // Spawned by ShowCharacter and given back by ReleaseFigure; it may be null when spawning
    // failed.
    UseRef<FigureObject> figure_;
    // The character last shown, or 0 after a release, which matches no shown character.
    int characterId_ = 0;
    DESCRIBE(PopupProfile, BasePopup, _arrayLabelLocale, _labelNickname, _labelPassName, _objPassName, _labelUniqueId,
             _labelGuild, labelLeagueLevel, sprLeagueGrade, _labelLastPlayedZone, _labelLastPlayedStage,
             _labelTotalStar, _labelHasCharacterCount, _labelAchieveCount, _profile, _spriteBackInfo,
             _transformCharacterPosition, _transformTooltip, _labelCharacterName, _labelCharacterLevel,
             _labelCharacterGrade, _spriteCharacterGradeBG, _skinGrade, textureGradeBod, _objEditNickname,
             _objEditProfile, _objEditCharacter, OnClicked_ChangeNickname, OnClicked_EquipProfile, OnClicked_EditBG,
             OnClicked_EditZentil, OnClicked_ZentilTooltip)
};
