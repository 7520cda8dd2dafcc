// A step of the star adventure: its reward, and the stars that it takes.
#pragma once
#include "protocol/Enums.h"
#include "ui/ReuseScrollList.h"

// Declares a list cell that is set up with a step's id and its index, and that shows the step's
// reward as an item or as a character figure. The list can reuse the cell, so what it shows
// belongs to the latest Setup.
class Button;
class FigureObject;
class Label;
class TweenScale;
class UISlotItemTooltip;
namespace Table {
struct tb_StarAdventure;
}

class UIStarAdventureAchieveItem : public ReuseScrollItem {
public:
    void Setup(int stepId, int index); // stepId 0: "More soon".
    // Null until a row has been stored, so callers must check it.
    const Table::tb_StarAdventure* Row() const { return row_; }

private:
    bool IsCharacterReward() const;
    void ReturnFigure();
    void ShowCharacter();
    void ShowReward();
    void ShowState(RewardStateType state);
    void OnClicked_Clicked();
    void OnClicked_GetReward();

    Ref<Button> buttonUnit, buttonGetReward;
    Ref<Label> labelGetReward;
    Ref<UISlotItemTooltip> slotTooltipItem;
    Ref<SceneObject> trCharPos;
    Ref<Label> labelRewardInfo;
    Ref<SceneObject> objReceived, objLock;
    Ref<Label> labelStarPoint;
    Ref<TweenScale> tsUnit;
    Ref<SceneObject> objActive, objComingSoon;
    Ref<Label> labelComingSoon;

    UseRef<FigureObject> figure_;
    const Table::tb_StarAdventure* row_ = nullptr;
    // Lists the widgets and click handlers by name; figure_ and row_ are left out, being state
    // that arises at run time.
    DESCRIBE(UIStarAdventureAchieveItem, ReuseScrollItem, buttonUnit, buttonGetReward, labelGetReward, slotTooltipItem,
             trCharPos, labelRewardInfo, objReceived, objLock, labelStarPoint, tsUnit, objActive, objComingSoon,
             labelComingSoon, OnClicked_Clicked, OnClicked_GetReward)
};
