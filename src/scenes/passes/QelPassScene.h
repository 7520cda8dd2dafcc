// The season pass whose medals advance the player along a trail, where each step has rewards.
#pragma once
#include "scenes/passes/PassScene.h"

class ReuseScrollItem;
class UIPassGauge;
class UIPassQuest;
class UIPassTrack;

class QelPassScene : public PassScene {
public:
    SceneType GetSceneType() const override { return SceneType::QelPass; }
    bool IsBusy() const override;

private:
    Tab GetFirstTab() const override { return Rewards; }
    void ShowTab(int index) override;
    void ShowCoins() override;
    void OnPassPurchased() override;
    void Interrupt() override;
    bool HasReward() const override;
    bool HasQuestReward() const override;
    void ShowQuests();
    void FillQuest(ReuseScrollItem* cell, int index);
    void OnReceive(UIPassQuest* cell);
    Sequence Receive(Ref<UIPassQuest> cell);
    void OnClicked_Get(); // Offers more medals, or claims what those beyond the last step pay for.
    void ClaimRepeats();

    Ref<UIPassGauge> gauge;
    Ref<UIPassTrack> track;
    SequenceRef receive_;
    DESCRIBE(QelPassScene, PassScene, gauge, track, OnClicked_Get)
};
