// The cells of the lists in which players choose the looks of their card.
#pragma once
#include "ui/ReuseScrollList.h"

class SpriteWidget;
namespace Table {
struct tb_Profile;
}

class ProfileCell : public ReuseScrollItem {
public:
    enum class SlotState { Normal, Selected, Banned, Max };
    SlotState state = SlotState::Normal;
    int profileId = 0; // 0: none.

    void SetState(SlotState state);
    void SetNormal() { SetState(SlotState::Normal); }
    void SetSelected() { SetState(SlotState::Selected); }
    void SetBanned() { SetState(SlotState::Banned); }
    virtual void Clear() { profileId = 0; } // Lets go of its picture, too.

protected:
    void TakeEntry(const Table::tb_Profile& row);

private:
    Ref<SceneObject> objReddot;
    std::vector<Ref<SceneObject>> objProfileStates;
    DESCRIBE(ProfileCell, ReuseScrollItem, objReddot, objProfileStates)
};

// An image in the default frame, or a frame round the player's image.
class UISlotProfileEquipment : public ProfileCell {
public:
    void SetProfileEntry(const Table::tb_Profile* row);
    void Clear() override;

private:
    Ref<SpriteWidget> spriteProfile, spriteFrame;
    std::vector<Ref<SpriteWidget>> spriteDecoDirections;
    DESCRIBE(UISlotProfileEquipment, ProfileCell, spriteProfile, spriteFrame, spriteDecoDirections)
};

class UISlotBackEquipment : public ProfileCell {
public:
    void SetBackground(const Table::tb_Profile* row);
    void Clear() override;

private:
    Ref<SpriteWidget> spriteBg;
    DESCRIBE(UISlotBackEquipment, ProfileCell, spriteBg)
};
