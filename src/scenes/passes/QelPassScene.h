// The season pass whose medals advance the player along a trail, where each step has rewards.
#pragma once
#include "scenes/passes/PassScene.h"

class UIPassGauge;
class UIPassTrack;

class QelPassScene : public PassScene {
public:
    SceneType GetSceneType() const override { return SceneType::QelPass; }
    bool IsBusy() const override;

private:
    Tab GetFirstTab() const override { return Rewards; }
    void OpenTab(int index) override;
    void ShowTab(int index) override;
    RemainRewardType GetRemainType() const override;
    void OnReceive(UIPassQuest* cell) override;
    bool HasReward() const override;
    bool HasQuestReward() const override;
    Sequence Receive(Ref<UIPassQuest> cell);
    void OnClicked_Get(); // Offers more medals, or claims what those beyond the last step pay for.
    void ClaimRepeats();

    Ref<UIPassGauge> gauge;
    Ref<UIPassTrack> track;
    DESCRIBE(QelPassScene, PassScene, gauge, track, OnClicked_Get)
};
