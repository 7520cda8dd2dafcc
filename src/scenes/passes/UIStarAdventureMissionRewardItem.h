// The reward of a mission on the way to a step of the star adventure.
#pragma once
#include "engine/scene/Component.h"

class ClipPlayer;
class Label;
class SpriteWidget;
class TableLayout;
class UISlotItemTooltip;
namespace Table {
struct tb_StarAdventure;
}

class UIStarAdventureMissionRewardItem : public Component {
public:
    enum class AniState { None, InNormal, InComplete, RewardNormal, RewardCharacterPart, Out };
    DESCRIBE_NESTED_ENUM(AniState, None, InNormal, InComplete, RewardNormal, RewardCharacterPart, Out)

    void Setup(const Table::tb_StarAdventure* row);
    void ResetLook();
    void ShowState();
    void RefreshNeedPoint();
    void SkipToEnd(AniState state);
    void PlayState(AniState state, const Action& onDone = {});
    const Table::tb_StarAdventure* Row() const { return row_; }

private:
    bool IsReceived() const;
    Sequence PlayClip(AniState state, Action onDone);
    void OnClicked_Item();

    Ref<UISlotItemTooltip> slotTooltipItem;
    Ref<Label> labelStarNeedPoint;
    Ref<TableLayout> tableNeedPoint;
    Ref<Label> labelRewardCount;
    Ref<ClipPlayer> aniReward;                  // Its clips have the names of AniState.
    std::vector<Ref<SpriteWidget>> arraySprite; // The price, which is grey while stars are missing.
    Ref<SceneObject> objNormal, objReceived;

    const Table::tb_StarAdventure* row_ = nullptr;
    AniState state_ = AniState::None;
    DESCRIBE(UIStarAdventureMissionRewardItem, Component, slotTooltipItem, labelStarNeedPoint, tableNeedPoint,
             labelRewardCount, aniReward, arraySprite, objNormal, objReceived, OnClicked_Item)
};
