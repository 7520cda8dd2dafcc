// The screens of the season pass. Quests bring medals; what these are good for depends on the kind of pass: they lead
// from step to step of a trail, where each step has rewards, or they buy goods.
#pragma once
#include "core/SceneSingleton.h"
#include "util/GameEvents.h"

class Label;
class ReuseScrollItem;
class ReuseScrollListGrid;
class TweenPosition;
class UIPassGauge;
class UIPassLook;
class UIPassQuest;
class UIPassStall;
class UIPassTrack;
class UITab;
class UITimer;
enum class RemainRewardType;
namespace Table {
struct tb_Quest;
}

class PassScene : public SceneController {
public:
    void StartWith(const SceneParam* param) override; // the tab
    void OnCreated() override { Init(); }
    void OnShown() override;
    void OnHidden() override;
    void OnEachFrame() override;
    bool ProcessEsc() override;
    virtual bool IsBusy() const = 0; // with what must be seen to its end

protected:
    enum Tab { Rewards, Quests };
    virtual Tab GetFirstTab() const = 0;
    virtual void ShowTab(int index) = 0; // -1: none
    virtual void ShowCoins() = 0;
    virtual void OnPassPurchased() = 0;
    virtual void OnTimeOver();
    virtual void Interrupt() {} // gives back what a sequence holds
    virtual bool HasReward() const { return false; }
    virtual bool HasQuestReward() const = 0;
    void Refresh(); // after goods, quests or the purchase have changed
    void RefreshBadges();
    void GrantRemaining(RemainRewardType type); // what was earned before, and never received
    bool ClaimQuest(const Table::tb_Quest& row);
    Sequence FlyCoin(Vector3 from, Vector3 to); // between places of the world

    Ref<UITab> uiTab;
    Ref<ReuseScrollListGrid> quests;
    Ref<SceneObject> objRewards, objQuests;
    int group_ = 0;
    std::vector<const Table::tb_Quest*> questRows_;

private:
    void OnChangedTab(int index);
    void OnClicked_Tab(int index);
    void OnPurchased(ShopPurchasedEvent& event);
    void OnClicked_Exit();
    void OnClicked_Guide();
    void OnClicked_Purchase();

    Ref<UIPassLook> look;
    Ref<Label> labelTitle;
    Ref<UITimer> uITimer;
    Ref<SceneObject> objPurchaseNormal, objPurchaseComplete, effects;

    int day_ = 0;
    DESCRIBE(PassScene, SceneController, uiTab, quests, objRewards, objQuests, look, labelTitle, uITimer,
             objPurchaseNormal, objPurchaseComplete, effects, OnChangedTab, OnClicked_Tab, OnClicked_Exit,
             OnClicked_Guide, OnClicked_Purchase)
};

class QelPassScene : public PassScene { // with a trail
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
    void OnClicked_Get(); // more medals, or what those beyond the last step pay for
    void ClaimRepeats();

    Ref<UIPassGauge> gauge;
    Ref<UIPassTrack> track;
    SequenceRef receive_;
    DESCRIBE(QelPassScene, PassScene, gauge, track, OnClicked_Get)
};

class BattlePassScene : public PassScene { // with a shop
public:
    SceneType GetSceneType() const override { return SceneType::BattlePass; }
    std::optional<SceneParam> GetEscapeParam() const override;
    void CloseScene() override;
    bool IsBusy() const override { return false; }

private:
    Tab GetFirstTab() const override { return Quests; }
    void ShowTab(int index) override;
    void ShowCoins() override;
    void OnPassPurchased() override;
    void OnTimeOver() override;
    void Interrupt() override;
    bool HasQuestReward() const override;

    void OnChangedQuests(int index);
    void ShowQuests();
    void FillQuest(ReuseScrollItem* cell, int index);
    void OnReceive(UIPassQuest* cell);
    Sequence ShowReceived(Ref<UIPassQuest> cell);
    Sequence CountUp();
    Sequence UnlockQuests();
    void ShowCounts(int coins, int waiting);

    void OnClicked_Get(); // more medals
    void OnClicked_Tooltip();

    Ref<UIPassStall> stall;
    Ref<UITab> questTab; // of the day, the week and the season
    Ref<UIPassQuest> baseQuest;
    Ref<Label> labelHelp, labelCoins, labelWaiting;
    Ref<TweenPosition> twPosStarIcon;        // on the icon of the medals
    Ref<SceneObject> button_Get, objWaiting; // what the purchase would add

    int shownCoins_ = 0, shownWaiting_ = 0; // behind the player's while medals fly
    SequenceRef receive_, unlock_;
    inline static bool isUnlockShown_ = false; // of the pass that is shown
    inline static int unlockGroup_ = 0;
    DESCRIBE(BattlePassScene, PassScene, stall, questTab, baseQuest, labelHelp, labelCoins, labelWaiting, twPosStarIcon,
             button_Get, objWaiting, OnChangedQuests, OnClicked_Get, OnClicked_Tooltip)
};
