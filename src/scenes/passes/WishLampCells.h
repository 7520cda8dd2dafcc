// The cards of the wish lamp: the friends that are sent, and what they will bring.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"
#include "rules/characters/Abilities.h"

class Camera;
class FigureObject;
class Label;
class SpriteWidget;
class UISlotItemTooltip;
enum class CharacterAniState;

class UIWishFriend : public Component {
public:
    Delegate<void(UIWishFriend*)> onRelease;

    void Show(int characterId); // 0 empties the card.
    int CharacterId() const { return characterId_; }
    int Level() const { return level_; }
    bool IsEmpty() const { return characterId_ == 0; }
    const CharacterAbilityInfo& Ability() const { return ability_; }
    void Play(CharacterAniState state);
    void ShowAbilityTooltip();

    void OnHidden() override;

private:
    void OnClicked_Card(); // Opens the choice of friends.
    void OnClicked_Release() { onRelease(this); }
    void OnClicked_AbilityInfo();

    Ref<SceneObject> transPos, objEmpty, objFilled, trAbilityDesc;
    Ref<Label> labelGrade, labelAbility;
    Ref<SpriteWidget> spriteGrade; // The ground behind the friend.
    int characterId_ = 0, level_ = 0;
    CharacterAbilityInfo ability_;
    UseRef<FigureObject> figure_;
    DESCRIBE(UIWishFriend, Component, transPos, objEmpty, objFilled, trAbilityDesc, labelGrade, labelAbility,
             spriteGrade, OnClicked_Card, OnClicked_Release, OnClicked_AbilityInfo)
};

class UIWishGift : public Component {
public:
    void Show(DataGroupType type, int id, int count, const std::vector<CharacterAbilityInfo>& abilities,
              Camera* camera);
    void ShowChance(int itemId, Camera* camera); // The item is one that a friend's ability may bring.
    void ShowStars(int stars, bool isReached);

private:
    Ref<UISlotItemTooltip> slotTooltipItem;
    Ref<Label> labelCount;
    Ref<SceneObject> objAbilityUp, objChance, objStar, objDim;
    Ref<Label> labelStarPoint;
    DESCRIBE(UIWishGift, Component, slotTooltipItem, labelCount, objAbilityUp, objChance, objStar, objDim,
             labelStarPoint)
};
