// Before a play, or before another try: the stage's goals, what may be taken along, and who plays.
#pragma once
#include "protocol/Enums.h"
#include "ui/BasePopup.h"

class FigureObject;
class Label;
class UIInGameStartItem;
class UIMissionInfo;
class UIPanelSelectCharacter;
class UISlotItemTooltip;

class PopupStageStart : public BasePopup {
public:
    void Setup(IngameType type, bool isClosedByBackground); // for the stage that is selected
    void RefreshStartItems();

    // ---- Who plays ----
    void OnCharacterSelected(bool selected, int characterId);
    void ScrollPanelTo(int characterId, const Action& done);

    void OnClicked_Start();
    void OnClicked_CharacterChange();
    void OnClicked_ReleaseSelect();
    void OnClicked_AbilityInfo();

    PopupId GetPopupId() const override { return PopupId::StageStart; }
    void LocalizeTexts() override;
    void Open(Camera* ParentCamera, const Action& _CallBackClose) override;
    void CleanUp() override;

protected:
    void CloseStep(bool IsCallBackPlay) override; // of the open choice of animals alone, if there is one

private:
    void ShowStage();
    void ShowNightReward();
    void OnShopPurchased(); // what was chosen stays chosen
    void OnHeartBuffTick(int64_t seconds);
    void ListenToHeartBuff(bool on);
    void RaiseTutorialTriggers() const;
    bool HasWhoPlays() const; // else a notice tells so
    bool HasTicket();         // else the heart pocket opens
    void Enter();

    void SetupCharacters();
    void SaveChoice(int characterId);
    void ShowChosen();
    std::string GetAbilityText() const;
    std::string GetLockText() const;
    void ShowSelectPanel(bool show);
    void ReleaseFigure();

    std::vector<Ref<Label>> labels_;          // with fixed texts
    std::vector<Ref<SceneObject>> Array_Mode; // normal, hard, very hard; night, league
    Ref<Label> label_Stage;
    std::vector<Ref<UIMissionInfo>> Array_MissionInfo;
    Ref<SceneObject> label_Play, label_Restart, obj_HeartBuff;
    std::vector<Ref<UIInGameStartItem>> startItem;

    Ref<SceneObject> objCharacter, objEmptySlot, objCharacterPos, objCharacterLock, objReddot, tfAbilityDesc;
    Ref<Label> labelCharName, labelCharGrade, labelCharAbility;
    std::vector<Ref<SceneObject>> objMainSlotGrade; // as many as its grade
    Ref<UIPanelSelectCharacter> panelSelectCharacter;

    Ref<SceneObject> objReward, objCheck; // what the first clear by night brings
    std::vector<Ref<UISlotItemTooltip>> slotItemTooltip;

    IngameType ingameType_ = IngameType::None;
    bool canPlay_ = false; // there is a board to be played
    int selectedCharacterId_ = 0, characterUnlockStage_ = 0;
    bool isCharacterLocked_ = true, isSelectPanelShown_ = false;
    UseRef<FigureObject> figure_;
    DESCRIBE(PopupStageStart, BasePopup, labels_, Array_Mode, label_Stage, Array_MissionInfo, label_Play, label_Restart,
             obj_HeartBuff, startItem, objCharacter, objEmptySlot, objCharacterPos, objCharacterLock, objReddot,
             tfAbilityDesc, labelCharName, labelCharGrade, labelCharAbility, objMainSlotGrade, panelSelectCharacter,
             objReward, objCheck, slotItemTooltip, OnClicked_Start, OnClicked_CharacterChange, OnClicked_ReleaseSelect,
             OnClicked_AbilityInfo)
};
