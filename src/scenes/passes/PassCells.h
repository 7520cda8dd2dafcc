// Pieces that the screens and popups of the season passes share: the look of a pass, and its quests.
#pragma once
#include "ui/ReuseScrollList.h"

class Label;
class ProgressBar;
class SpriteWidget;
class UITimer;
namespace Table {
struct tb_Quest;
}

// Draws sprites in the look of a pass: the atlases of all looks have the same names in them.
class UIPassLook : public Component {
public:
    void ShowGroup(int passGroup);

private:
    std::vector<Ref<SpriteWidget>> sprites;
    std::vector<Ref<Label>> captions; // Texts on the sprites, whose edge has the look's colour.
    MaybeRef<Label> buttonCaption;
    DESCRIBE(UIPassLook, Component, sprites, captions, buttonCaption)
};

class UIPassQuest : public ReuseScrollItem {
public:
    using Chosen = Delegate<void(UIPassQuest*)>;
    // The row is null if no quest is left for today.
    void Show(const Table::tb_Quest* row, int passGroup, const Chosen& onReceive);
    const Table::tb_Quest* Row() const { return row_; }
    Vector3 RewardPlace() const;
    Vector3 MorePlace() const { return objMore->Position(); }
    void PlayReceived();
    void HideButton() { buttonGet->SetActive(false); }
    void PlayUnlock(); // The reward that the pass adds loses its lock.

private:
    void ShowProgress(int passGroup);
    void ShowButton();
    bool IsReceived() const;
    int GetDoubledUntil() const; // 0: the reward is not doubled.
    void ShowReward();
    void ShowMore(int passGroup);
    void OnClicked_Reward();
    void OnClicked_Medal(); // A tooltip explains what medals are for.

    Ref<UIPassLook> look;
    Ref<SpriteWidget> spriteIcon, spriteReward;
    Ref<Label> labelQuest, labelProgress, labelRewardCount, labelRepeatCount;
    Ref<ProgressBar> gauge;
    Ref<SceneObject> buttonGet, objReceived, objNoRace;
    Ref<Label> labelGet;
    Ref<UITimer> timer;                    // Shown while the reward is doubled.
    Ref<SceneObject> objMore, objMoreLock; // The extra amount of a pass that multiplies rewards.
    Ref<Label> labelMore;

    const Table::tb_Quest* row_ = nullptr;
    Chosen onReceive_;
    DESCRIBE(UIPassQuest, ReuseScrollItem, look, spriteIcon, spriteReward, labelQuest, labelProgress, labelRewardCount,
             labelRepeatCount, gauge, buttonGet, objReceived, objNoRace, labelGet, timer, objMore, objMoreLock,
             labelMore, OnClicked_Reward, OnClicked_Medal)
};

namespace Passes {
bool IsUnlockDue();                 // The pass is bought, but its locks haven't been seen to open.
void PlayStamp(SceneObject* stamp); // Lets it fall onto a reward that was claimed.
std::string GetSpriteName(int passGroup, std::string_view sprite);
}
