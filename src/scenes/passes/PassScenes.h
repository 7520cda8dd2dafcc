// The screens of the season pass. Quests bring medals; what these are good for depends on the kind of pass: they lead
// from step to step of a trail, where each step has rewards, or they buy goods.
#pragma once
#include "core/SceneSingleton.h"
#include "util/GameEvents.h"

class Label;
class ProgressBar;
class ReuseScrollItem;
class ReuseScrollListGrid;
class UIPassLook;
class UITab;
class UITimer;
namespace Table {
struct tb_PassReward;
struct tb_Quest;
struct tb_Shop;
}

class PassScene : public SceneController {
public:
    void StartWith(const SceneParam*) override;
    void OnCreated() override { Init(); }
    void OnShown() override;
    void OnHidden() override;
    void OnEachFrame() override;
    void Refresh(); // after goods, quests or the purchase have changed

protected:
    enum Tab { Rewards, Quests };
    virtual void ShowRewards() = 0;
    virtual void ShowCoins(int coins) = 0;
    virtual bool HasReward() const { return false; }
    virtual void OnNewCoins() {}
    void OnCoinsBrought();

    Ref<UITab> uiTab;
    Ref<Label> labelProgress;
    int group_ = 0, shownCoins_ = 0;

private:
    void OnChangedTab(int index);
    void ShowQuests();
    void FillQuest(ReuseScrollItem* cell, int index);
    void GrantQuestsOfYesterday();
    Sequence CountCoins(int from, int to);

    void OnPurchased(ShopPurchasedEvent& event);
    void OnTimeOver();
    void OnClicked_Exit() { CloseScene(); }
    void OnClicked_Guide();
    void OnClicked_Purchase();

    Ref<UIPassLook> look;
    Ref<Label> labelTitle;
    Ref<UITimer> uITimer;
    Ref<SceneObject> objRewards, objQuests, objPurchaseNormal, objPurchaseComplete;
    Ref<ReuseScrollListGrid> quests;

    int day_ = 0;
    std::vector<const Table::tb_Quest*> questRows_;
    SequenceRef count_;
    DESCRIBE(PassScene, SceneController, uiTab, look, labelTitle, labelProgress, uITimer, objRewards, objQuests,
             objPurchaseNormal, objPurchaseComplete, quests, OnChangedTab, OnClicked_Exit, OnClicked_Guide,
             OnClicked_Purchase)
};

class QelPassScene : public PassScene { // with a trail
public:
    SceneType GetSceneType() const override { return SceneType::QelPass; }
    void OnHidden() override;

private:
    void ShowRewards() override;
    void ShowCoins(int coins) override;
    bool HasReward() const override;
    void FillStep(ReuseScrollItem* cell, int index);
    void OnClicked_Get(); // more medals, or what those beyond the last step pay for

    // The steps that were reached since the last visit light up one after the other; what is cut short goes on then.
    void OnNewCoins() override;
    Sequence RevealEach();

    Ref<Label> labelCurStep;
    Ref<ProgressBar> gauge;
    Ref<SceneObject> objGoldReddot;
    Ref<ReuseScrollListGrid> steps;

    std::vector<const Table::tb_PassReward*> stepRows_; // without the first, which comes with the purchase
    SequenceRef reveal_;
    DESCRIBE(QelPassScene, PassScene, labelCurStep, gauge, objGoldReddot, steps, OnClicked_Get)
};

class BattlePassScene : public PassScene { // with a shop
public:
    SceneType GetSceneType() const override { return SceneType::BattlePass; }

private:
    void ShowRewards() override;
    void ShowCoins(int coins) override;
    void FillProduct(ReuseScrollItem* cell, int index);

    Ref<ReuseScrollListGrid> products;
    std::vector<const Table::tb_Shop*> productRows_;
    DESCRIBE(BattlePassScene, PassScene, products)
};
