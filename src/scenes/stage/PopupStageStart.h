// Before a play, or before another try: the stage's goals, what may be taken along, and who plays.
#pragma once
#include "protocol/Enums.h"
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class UIEventHUDBase;
class UIHeartCost;
class UIInGameStartItem;
class UIMissionInfo;
class UIPanelSelectCharacter;
class UIStageCharacter;
class UISlotItemTooltip;
class Widget;

class PopupStageStart : public BasePopup {
public:
    // Opens for the selected stage. If it is closed during a stage, the player returns to the lobby.
    static void OpenFor(IngameType type);
    void Setup(IngameType type, bool isClosedByBackground);

    // ---- Who plays ----
    void OnCharacterSelected(bool selected, int characterId);
    void ScrollPanelTo(int characterId, const Action& done);
    bool IsSelectPanelShown() const { return isSelectPanelShown_; }

    void OnClicked_Start();
    void OnClicked_CharacterChange();
    void OnClicked_ReleaseSelect();

    PopupId GetPopupId() const override { return PopupId::StageStart; }
    void ShowState() override;
    void CleanUp() override;

protected:
    void CloseStep(bool callBack) override; // Closes only the choice of animals while that is open.

private:
    void ShowStage();
    void ShowNightReward();
    void SetupItems();
    void ShowItemHint();
    void ShowSeason();
    void FitToFriend();
    void RaiseTutorialTriggers() const;
    bool HasWhoPlays(); // If no friend can play, a notice says so.
    bool HasTicket();   // Without a heart, the pocket opens.
    void Enter();

    void SetupCharacters();
    void ChooseFriend();
    void ShowFriend();
    int GetChosen() const;
    int FindCompanion() const;  // 0 if no friend can come.
    bool HasNewFriends() const; // The player hasn't seen them in the list yet.
    void SaveChoice(int characterId);
    void ShowSelectPanel(bool show);
    void OnSelectPanelArrived();
    void MoveFriendToPanel(bool isInPanel);

    std::vector<Ref<SceneObject>> arrayMode; // Normal, hard, very hard; night, league.
    Ref<Label> labelStage;
    Ref<Widget> frame;
    Ref<SceneObject> groupMain, groupFriend;
    Ref<UIEventHUDBase> eventBanner;
    std::vector<Ref<UIMissionInfo>> arrayMissionInfo;
    Ref<SceneObject> labelPlay, labelRestart;
    Ref<UIHeartCost> heartBuff;
    Ref<Label> labelItemMsg;
    std::vector<Ref<UIInGameStartItem>> startItem;

    Ref<SceneObject> objCharacter, buttonChange, objReddot, pickerDim;
    Ref<Label> labelSelectCharacter;                     // The text of the button below the friend.
    std::vector<Ref<UIStageCharacter>> objCharacterSlot; // One on the popup, one beside the list.
    Ref<UIPanelSelectCharacter> panelSelectCharacter;

    Ref<SceneObject> objReward, objCheck; // The reward of the first clear by night.
    std::vector<Ref<UISlotItemTooltip>> slotItemTooltip;

    IngameType ingameType_ = IngameType::None;
    int stageId_ = 0;      // The player's choice, which a full device doesn't keep.
    bool canPlay_ = false; // False if the stage has no map yet.
    bool isCharacterLocked_ = true, isSelectPanelShown_ = false, isChoiceStored_ = true;
    DESCRIBE(PopupStageStart, BasePopup, arrayMode, labelStage, frame, groupMain, groupFriend, eventBanner,
             arrayMissionInfo, labelPlay, labelRestart, heartBuff, labelItemMsg, startItem, objCharacter, buttonChange,
             objReddot, labelSelectCharacter, objCharacterSlot, pickerDim, panelSelectCharacter, objReward, objCheck,
             slotItemTooltip, OnClicked_Start, OnClicked_CharacterChange, OnClicked_ReleaseSelect)
};
