// The wish lamp: up to three friends are sent to a place in the garden, and bring back its gifts after a while.
#pragma once
#include "core/SceneSingleton.h"
#include "scenes/passes/WishLampCells.h"

class SpriteWidget;
class Tween;
class TweenAlpha;
class UIPanelSelectCharacter;
namespace Table {
struct tb_Zone;
}

class WishLampScene : public SceneSingleton<WishLampScene> {
public:
    void StartWith(const SceneParam* param) override;
    void ShowState() override;
    void CloseScene() override;
    bool OnBackKey() override;
    SceneType GetSceneType() const override { return SceneType::WishLamp; }

    void SetZone(int zoneId); // 0 shows the present one anew.
    void OnCharacterSelected(bool selected, int characterId);
    int GetSelectedCount() const;
    void OnClicked_CharacterSelect();
    void PlayCharacterSpecial(); // Friends rejoice when their gifts were received.

private:
    UIWishFriend* FindFriend(int groupId) const;      // groupId 0: the first free place. Null if there is none.
    void SetFriend(UIWishFriend* place, int groupId); // groupId 0: nobody.
    void ReleaseFriend(UIWishFriend* place);
    std::vector<CharacterAbilityInfo> GetAbilities() const;
    void ShowZone();
    void ShowCharacterPicker(bool show);
    Sequence ShowNobodyChosen();

    void OnClicked_Close() { CloseScene(); }
    void OnClicked_ZoneChange();
    void OnClicked_Start();
    void OnClicked_MoveZone();
    void OnClicked_Guide();

    std::vector<Ref<SceneObject>> arrayMainObj; // These hide while the player chooses friends.
    std::vector<Ref<UIWishFriend>> arrayCharacterSlot;
    std::vector<Ref<Tween>> twCharacters; // The cards move up while the player chooses friends.
    Ref<SpriteWidget> spriteZone;
    Ref<Label> labelZoneName, labelZoneLampTime;
    Ref<SceneObject> objZoneLampTimeReduce;
    Ref<SpriteWidget> spriteStarGauge;
    Ref<Label> labelStarGauge;
    std::vector<Ref<UIWishGift>> arrayReward;
    Ref<SceneObject> objStarFindBtn, objStart, activeStartSprite, labelStartCharacterNone, objReddot;
    Ref<TweenAlpha> panelDim;
    Ref<UIPanelSelectCharacter> stSelectCharacter;

    const Table::tb_Zone* zone_ = nullptr;
    bool isPickerOpen_ = false;
    SequenceRef notice_;
    DESCRIBE(WishLampScene, SceneSingleton<WishLampScene>, arrayMainObj, arrayCharacterSlot, twCharacters, spriteZone,
             labelZoneName, labelZoneLampTime, objZoneLampTimeReduce, spriteStarGauge, labelStarGauge, arrayReward,
             objStarFindBtn, objStart, activeStartSprite, labelStartCharacterNone, objReddot, panelDim,
             stSelectCharacter, SetZone, PlayCharacterSpecial, OnClicked_Close, OnClicked_CharacterSelect,
             OnClicked_ZoneChange, OnClicked_Start, OnClicked_MoveZone, OnClicked_Guide)
};
