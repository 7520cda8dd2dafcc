// Charms for a friend of one's choice: all of them go to one.
#pragma once
#include "scenes/rewards/RewardPopups.h"
#include "util/PopupId.h"

class SpriteWidget;
class UICharacterZentilUnit;
namespace UserData {
class SavedChoice;
}

class PopupRewardSelectPiece : public RewardPopup {
public:
    // Closes at once if there is no friend to choose. Then, or if the player closes it, it opens again at the next
    // occasion.
    void SetupFromChoice(std::string_view titleKey, std::string_view subtitleKey, const UserData::SavedChoice& choice,
                         const Action& onDone);

    PopupId GetPopupId() const override { return PopupId::RewardSelectPiece; }
    void ShowState() override;
    void OnBackKey() override {}
    void CleanUp() override;

private:
    static std::vector<int> GetCandidates(int itemId);
    void AddUnit(int id);
    void ShowUnit(UICharacterZentilUnit& unit, int id);
    void RemoveUnits();
    void OnUnitClicked(int id);
    void OnSelectConfirmed();

    Ref<Label> labelPieceCount, labelAbility; // labelAbility describes the selected friend.
    Ref<SpriteWidget> spriteItemIcon;
    Ref<Grid> gridCharacter;
    Ref<SceneObject> stUnit;

    std::vector<Ref<UICharacterZentilUnit>> units_;
    Ref<UICharacterZentilUnit> selected_;
    std::string title_, subtitle_;
    int choiceId_ = 0;
    MorvLogType where_ = MorvLogType::None;
    Action onDone_;
    DESCRIBE(PopupRewardSelectPiece, RewardPopup, labelPieceCount, labelAbility, spriteItemIcon, gridCharacter, stUnit)
};
