// The season pass whose medals buy goods, as at a fair.
#pragma once
#include "scenes/passes/PassScene.h"

class TweenPosition;
class UIPassStall;

class BattlePassScene : public PassScene {
public:
    SceneType GetSceneType() const override { return SceneType::BattlePass; }
    std::optional<SceneParam> GetEscapeParam() const override;
    void CloseScene() override;

private:
    Tab GetFirstTab() const override { return Quests; }
    void OpenTab(int index) override;
    void ShowTab(int index) override;
    RemainRewardType GetRemainType() const override;
    void OnReceive(UIPassQuest* cell) override;
    void OnClicked_Exit() override;
    void Interrupt() override;
    bool HasQuestReward() const override;

    void OnChangedQuests(int index);
    void ShowQuests();
    void ShowBaseQuest();
    Sequence ShowReceived(Ref<UIPassQuest> cell);
    Sequence FlyMore(Vector3 from);
    Sequence Unlock();
    void ShowCounts(int coins, int waiting);

    void OnClicked_Get(); // Offers more medals.
    void OnClicked_Tooltip();

    Ref<UIPassStall> stall;
    Ref<UITab> questTab; // Quests of the day, the week and the season.
    Ref<UIPassQuest> baseQuest;
    Ref<Label> labelHelp, labelCoins, labelWaiting;
    Ref<TweenPosition> twPosStarIcon; // Moves the icon of the medals.
    Ref<SceneObject> objWaiting;      // The medals that the purchase would add.
    Ref<SceneObject> buttonGet;       // Gone once the pass is over, and where purchases can be returned.

    int shownCoins_ = 0, shownWaiting_ = 0; // Medals in flight aren't counted yet.
    SequenceRef unlock_;
    DESCRIBE(BattlePassScene, PassScene, stall, questTab, baseQuest, labelHelp, labelCoins, labelWaiting, twPosStarIcon,
             objWaiting, buttonGet, OnChangedQuests, OnClicked_Get, OnClicked_Tooltip)
};
