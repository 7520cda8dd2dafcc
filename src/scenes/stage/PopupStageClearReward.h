// The end of a cleared stage: its stars, its score and what it brought. From here the player returns to the lobby.
#pragma once
#include "ui/BasePopup.h"
#include "userdata/RewardInfo.h"

class FigureObject;
class Label;
class PopupResultUnit;
class SpriteWidget;

struct StageClearResult {
    int GoldBefore = 0;
    std::vector<RewardInfo> Rewards; // that the player has got already
    int Stars = 0;
    int Score = 0;
    int AlbumId = 0; // whose piece was found; 0: none
    bool IsSkipped = false;
};

class PopupStageClearReward : public BasePopup {
public:
    void Setup(const StageClearResult& result);

    PopupId GetPopupId() const override { return PopupId::StageClearReward; }
    void CleanUp() override;

private:
    void ShowStars(int count, bool isSkipped);
    Sequence PlayFriendSound();
    Sequence PopStar(int number, float delay);
    void ShowRewards();
    Sequence ShowContinue(float delay);
    Sequence CountGold();
    void OnClicked_Continue();

    std::vector<Ref<SceneObject>> Array_Star;
    Ref<SceneObject> objResultScore, objRewardStar, trans_CharacterPos, objBtnContinue;
    Ref<SpriteWidget> sprite_Mode;
    Ref<Label> label_ScoreValue;
    std::vector<Ref<PopupResultUnit>> rewardItem;
    std::vector<Ref<SpriteWidget>> friendMark; // on what a friend has added

    std::vector<RewardInfo> rewardLines_;
    int goldBefore_ = 0;
    UseRef<FigureObject> figure_;
    bool isClosing_ = false;

    DESCRIBE(PopupStageClearReward, BasePopup, Array_Star, objResultScore, objRewardStar, trans_CharacterPos,
             objBtnContinue, sprite_Mode, label_ScoreValue, rewardItem, friendMark, OnClicked_Continue)
};
