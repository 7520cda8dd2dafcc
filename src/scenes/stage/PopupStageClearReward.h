// The end of a cleared stage: its stars, its score and what it brought. From here the player returns to the lobby.
#pragma once
#include "ui/BasePopup.h"
#include "userdata/RewardInfo.h"
#include "util/PopupId.h"

class FigureObject;
class Label;
class PopupResultUnit;
class SpriteWidget;
struct StageClearResult;

class PopupStageClearReward : public BasePopup {
public:
    void Setup(const StageClearResult& result);

    PopupId GetPopupId() const override { return PopupId::StageClearReward; }
    void CleanUp() override;

private:
    void ShowStars(int count, bool isSkipped);
    Sequence MarkFriendsRewards(size_t first);
    Sequence PopStar(int number, float delay);
    void ShowRewards();
    Sequence ShowContinue(float delay);
    Sequence CountGold();
    void OnClicked_Continue();

    std::vector<Ref<SceneObject>> arrayStar;
    Ref<SceneObject> objResultScore, objRewardStar, transCharacterPos, objBtnContinue;
    Ref<SpriteWidget> spriteMode;
    Ref<Label> labelScoreValue;
    std::vector<Ref<PopupResultUnit>> rewardItem;
    std::vector<Ref<SpriteWidget>> friendMark; // Marks the rewards that a friend has added.

    RewardLines rewardLines_;
    int goldBefore_ = 0;
    UseRef<FigureObject> figure_;
    bool isClosing_ = false;

    DESCRIBE(PopupStageClearReward, BasePopup, arrayStar, objResultScore, objRewardStar, transCharacterPos,
             objBtnContinue, spriteMode, labelScoreValue, rewardItem, friendMark, OnClicked_Continue)
};
