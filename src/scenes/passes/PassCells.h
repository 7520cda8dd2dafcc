// What the screen of the season pass lists: the steps of its trail, and the quests of the day.
#pragma once
#include "ui/ReuseScrollList.h"

class Camera;
class Label;
class ProgressBar;
class SpriteWidget;
class UISlotItemTooltip;
class UITimer;
namespace Table {
struct tb_PassReward;
struct tb_Quest;
}

// Draws sprites in the look of a pass: the atlases of all looks have the same names in them.
class UIPassLook : public Component {
public:
    void ShowGroup(int passGroup);

private:
    std::vector<Ref<SpriteWidget>> sprites;
    std::vector<Ref<Label>> captions; // on them: their edge goes with the look
    DESCRIBE(UIPassLook, Component, sprites, captions)
};

class UIPassStep : public ReuseScrollItem {
public:
    // A step that was reached shows so once the player has seen it.
    void Show(const Table::tb_PassReward& row, int coins, bool isSeen, Camera* camera, const Action& onClaimed);
    void PlayReached();

private:
    struct Side { // what everybody gets, and what comes with the pass
        Ref<SpriteWidget> cell;
        Ref<UISlotItemTooltip> slot;
        Ref<SceneObject> claim, done;
        DESCRIBE_RECORD(Side, void, cell, slot, claim, done)
    };
    void ShowSide(bool isPaid, Camera* camera);
    void Claim(bool isPaid);
    void OnClicked_GetFree() { Claim(false); }
    void OnClicked_GetPurchase() { Claim(true); }

    Side free, paid;
    Ref<SceneObject> objLock, objWay; // the way from the step before
    Ref<SpriteWidget> stone;
    Ref<Label> labelStep;
    Ref<UIPassLook> look;

    const Table::tb_PassReward* row_ = nullptr;
    bool isReached_ = false;
    Action onClaimed_;
    DESCRIBE(UIPassStep, ReuseScrollItem, free, paid, objLock, objWay, stone, labelStep, look, OnClicked_GetFree,
             OnClicked_GetPurchase)
};

class UIPassQuest : public ReuseScrollItem {
public:
    void Show(const Table::tb_Quest& row, int passGroup, const Action& onClaimed);

private:
    void ShowReward();
    void OnClicked_Reward();

    Ref<UIPassLook> look;
    Ref<SpriteWidget> spriteIcon, spriteReward;
    Ref<Label> labelQuest, labelProgress, labelRewardCount, labelRepeatCount;
    Ref<ProgressBar> gauge;
    Ref<SceneObject> button_Get, objReceived;
    Ref<UITimer> timer; // while the reward is doubled

    const Table::tb_Quest* row_ = nullptr;
    Action onClaimed_;
    DESCRIBE(UIPassQuest, ReuseScrollItem, look, spriteIcon, spriteReward, labelQuest, labelProgress, labelRewardCount,
             labelRepeatCount, gauge, button_Get, objReceived, timer, OnClicked_Reward)
};

namespace GameUtil {
int GetPassQuestRewardCount(const Table::tb_Quest& row); // for all rounds that were completed, without doubling
std::string GetPassSpriteName(int passGroup, std::string_view sprite);
}
