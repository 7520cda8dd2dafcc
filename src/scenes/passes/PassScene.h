// The common part of the season passes' screens. Quests bring medals; what these are good for depends on the
// kind of pass.
#pragma once
#include "core/SceneSingleton.h"

class Label;
class ReuseScrollItem;
class ReuseScrollListGrid;
class SpriteWidget;
class UIPassLook;
class UIPassQuest;
class UITab;
class UITimer;
enum class RemainRewardType;
namespace Table {
struct tb_Quest;
}

class PassScene : public SceneController {
public:
    void StartWith(const SceneParam* param) override; // The parameter: the first tab.
    void ShowState() override;
    void OnCreated() override { Init(); }
    void Init() override;
    void OnHidden() override { Interrupt(); }
    bool OnBackKey() override;
    virtual bool IsBusy() const { return bool(receive_); } // True while an animation runs.

protected:
    enum Tab { Rewards, Quests };
    virtual Tab GetFirstTab() const = 0;
    virtual void OpenTab(int index) = 0;                // The player has chosen it.
    virtual void ShowTab(int index) = 0;                // Its part of ShowState.
    virtual RemainRewardType GetRemainType() const = 0; // Which rewards of past days this page pays.
    virtual void OnReceive(UIPassQuest* cell) = 0;
    virtual void OnClicked_Exit() { CloseScene(); }
    virtual void Interrupt(); // Undoes what a sequence has disabled when it is cut short.
    virtual bool HasReward() const { return false; }
    virtual bool HasQuestReward() const = 0;
    bool IsOver() const;
    void ListQuests(std::vector<const Table::tb_Quest*> rows);
    void GrantRemaining();
    bool ClaimQuest(const Table::tb_Quest& row);
    void OpenOffer();
    Sequence FlyCoin(Vector3 from, Vector3 to); // In world coordinates.
    void PlayLanding(Vector3 place);

    Ref<UITab> uiTab;
    Ref<ReuseScrollListGrid> quests;
    Ref<SceneObject> objRewards, objQuests;
    int group_ = 0;
    SequenceRef receive_; // Brings the medals of a quest.

private:
    void LeaveEnded();
    void BeginDay();
    void FillQuest(ReuseScrollItem* cell, int index);
    void OnChangedTab(int index);
    void OnClicked_Tab(int index);
    void OnClicked_Guide();
    void OnClicked_Purchase();

    Ref<UIPassLook> look;
    Ref<Label> labelTitle;
    MaybeRef<SpriteWidget> spriteGuest; // The friend whom the pass lends.
    Ref<UITimer> uITimer;
    Ref<SceneObject> objPurchaseNormal, objPurchaseComplete, effects;

    std::vector<const Table::tb_Quest*> questRows_;
    int dayEnd_ = 0; // When the day ends whose quests are shown.
    DESCRIBE(PassScene, SceneController, uiTab, quests, objRewards, objQuests, look, labelTitle, spriteGuest, uITimer,
             objPurchaseNormal, objPurchaseComplete, effects, OnChangedTab, OnClicked_Tab, OnClicked_Exit,
             OnClicked_Guide, OnClicked_Purchase)
};
