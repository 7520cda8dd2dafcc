// Achievements: chains of steps under six tabs. Each row shows the step that a chain has come to.
#pragma once
#include "core/SceneSingleton.h"
#include "ui/ReuseScrollListGrid.h"

class Label;
class ClipPlayer;
class ProgressBar;
class SpriteWidget;
class UIReward;
class UISlotItemTooltip;
class UIStampAnimation;
class UITab;
namespace Table {
struct tb_Quest;
}

class UISlotAchieve : public ReuseScrollItem {
public:
    enum class SlotState { Normal, Achieve, Complete, Received };
    Delegate<void(UISlotAchieve*)> onReceive;

    void Setup(int questId, Camera* camera);
    const Table::tb_Quest* Row() const { return row_; }
    SceneObject* GetRewardIconTransform() const;
    Sequence PlayReceived(bool isLastStep);

private:
    void ShowState(SlotState state);
    void ShowDone();
    void OnClicked_Reward() { onReceive(this); }

    Ref<SpriteWidget> spriteIcon;
    Ref<Label> labelTitle;
    Ref<ProgressBar> sliderProgress;
    Ref<Label> labelProgress;
    std::vector<Ref<SceneObject>> objState; // Indexed by SlotState, without Normal.
    Ref<UIStampAnimation> stampAnimation;
    Ref<ClipPlayer> animationSlot;
    Ref<UISlotItemTooltip> slotItem;
    const Table::tb_Quest* row_ = nullptr;
    DESCRIBE(UISlotAchieve, ReuseScrollItem, spriteIcon, labelTitle, sliderProgress, labelProgress, objState,
             stampAnimation, animationSlot, slotItem, OnClicked_Reward)
};

class AchieveScene : public SceneSingleton<AchieveScene> {
public:
    void StartWith(const SceneParam* param) override; // The parameter names the first quest to show.
    void CloseScene() override;
    SceneType GetSceneType() const override { return SceneType::Achieve; }
    void ShowState() override;
    void OnHidden() override;

private:
    void OnChangedTab(int index);
    void ShowCounts();
    void ShowQuests();
    void FillSlot(ReuseScrollItem* item, int index);
    void OnReceive(UISlotAchieve* slot);
    Sequence ShowReceived(UseRef<UISlotAchieve> slot, const Table::tb_Quest& row);
    void OnClicked_Close() { CloseScene(); }

    Ref<Label> labelTotalAchieveCount;
    Ref<ReuseScrollListGrid> reuseScrollGrid;
    Ref<UITab> tabAchieves;
    std::vector<Ref<Label>> labelTabCount;
    Ref<UIReward> uIReward;

    std::vector<int> questIds_; // Quests of the open tab.
    SequenceRef receive_;       // Until it ends the list stays as it is.
    DESCRIBE(AchieveScene, SceneSingleton<AchieveScene>, labelTotalAchieveCount, reuseScrollGrid, tabAchieves,
             labelTabCount, uIReward, OnChangedTab, OnClicked_Close)
};
