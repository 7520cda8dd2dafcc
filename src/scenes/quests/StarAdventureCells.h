// The cells of the star adventure: its steps, and the missions that lead to the next one.
#pragma once
#include "protocol/Enums.h"
#include "ui/ReuseScrollList.h"

class Button;
class ClipPlayer;
class FigureObject;
class Label;
class SpriteWidget;
class TableLayout;
class TweenScale;
class UISlotItemTooltip;
namespace Table {
struct tb_StarAdventure;
}

class UIStarAdventureAchieveItem : public ReuseScrollItem { // A step: its reward, and the stars that it takes.
public:
    void Setup(int stepId, int index); // stepId 0: "More soon".
    const Table::tb_StarAdventure* Row() const { return row_; }

private:
    bool IsCharacterReward() const;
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
    Ref<SpriteWidget> spriteStar; // On the way below.
    Ref<Label> labelStarPoint;
    Ref<TweenScale> tsUnit;
    Ref<SceneObject> objActive, objComingSoon;
    Ref<Label> labelComingSoon;

    UseRef<FigureObject> figure_;
    const Table::tb_StarAdventure* row_ = nullptr;
    DESCRIBE(UIStarAdventureAchieveItem, ReuseScrollItem, buttonUnit, buttonGetReward, labelGetReward, slotTooltipItem,
             trCharPos, labelRewardInfo, objReceived, objLock, spriteStar, labelStarPoint, tsUnit, objActive,
             objComingSoon, labelComingSoon, OnClicked_Clicked, OnClicked_GetReward)
};

class UIStarAdventureMissionRewardItem : public Component { // The reward of a mission.
public:
    enum class AniState { None, InNormal, InComplete, RewardNormal, RewardCharacterPart, Out };
    DESCRIBE_NESTED_ENUM(AniState, None, InNormal, InComplete, RewardNormal, RewardCharacterPart, Out)

    void Setup(const Table::tb_StarAdventure* row);
    void ResetLook();
    void ShowState();
    void RefreshNeedPoint();
    void SkipToEnd(AniState state);
    void PlayState(AniState state, const Action& onDone = {});
    const Table::tb_StarAdventure* Row() const { return row_; }

private:
    bool IsReceived() const;
    Sequence PlayClip(AniState state, Action onDone);
    void OnClicked_Item();

    Ref<UISlotItemTooltip> slotTooltipItem;
    Ref<Label> labelStarNeedPoint;
    Ref<TableLayout> tableNeedPoint;
    Ref<Label> labelRewardCount;
    Ref<ClipPlayer> aniReward;                  // Its clips have the names of AniState.
    std::vector<Ref<SpriteWidget>> arraySprite; // The price, which is grey while stars are missing.
    Ref<SceneObject> objNormal, objReceived;

    const Table::tb_StarAdventure* row_ = nullptr;
    AniState state_ = AniState::None;
    DESCRIBE(UIStarAdventureMissionRewardItem, Component, slotTooltipItem, labelStarNeedPoint, tableNeedPoint,
             labelRewardCount, aniReward, arraySprite, objNormal, objReceived, OnClicked_Item)
};
