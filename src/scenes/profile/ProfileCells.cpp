/*
 * Draws the cells of the wardrobe's lists. SetProfileEntry and SetBackground put in the pictures
 * and then call TakeEntry for the dot and the id, while SetState is called separately and shows
 * one of the state objects. Cells are filled again for other rows, so each fill has to undo what
 * the last one left.
 */
#include "scenes/profile/ProfileCells.h"
#include "engine/widgets/Pictures.h"
#include "tables/Profile.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/UIProfile.h"
#include "userdata/Reddots.h"
#include "userdata/UserData.h"

DESCRIBED(ProfileCell)
DESCRIBED(UISlotProfileEquipment)
DESCRIBED(UISlotBackEquipment)

void ProfileCell::SetState(SlotState state) {
    const int index = int(state);
    // A state without an object of its own is refused before anything is hidden. With three
    // objects Max, which is 3, changes nothing.
    if (index < 0 || index >= int(objProfileStates.size())) return;
    for (const auto& object : objProfileStates) SetShown(object, false);
    this->state = state;
    SetShown(objProfileStates[index], true);
}

void ProfileCell::TakeEntry(const Table::tb_Profile& row) {
    SetShown(objReddot, UserData::HasReddot(ReddotType::Profile, row.Id));
    profileId = row.Id;
}

void UISlotProfileEquipment::SetProfileEntry(const Table::tb_Profile* row) {
    if (!row) return;
    const bool isFrame = row->ProfileType == ProfileType::Frame;
    // A frame is shown round the image the player wears now, an image inside the default frame.
    // Either lookup may find nothing, and then that sprite is hidden.
    const auto* image = isFrame ? Table::Profile.TryGetActiveProfileById(UserData::GetProfileId()) : row;
    const auto* frame = isFrame ? row : Table::Profile.TryGetActiveProfileById(Table::Profile.GetDefaultFrameId());

    SetShown(spriteProfile, image);
    if (image) Icons::Show(spriteProfile, image->Atlas, image->Icon);
    SetShown(spriteFrame, frame);
    // Decorations of the frame shown before would otherwise remain if the new one uses fewer.
    for (const auto& decoration : spriteDecoDirections) SetShown(decoration, false);
    if (frame) UIProfile::ShowFrame(*frame, spriteFrame, spriteDecoDirections);
    TakeEntry(*row);
}

void UISlotProfileEquipment::Clear() {
    ProfileCell::Clear();
    spriteProfile->SetAtlas(nullptr);
    spriteProfile->SetSpriteName("");
}

void UISlotBackEquipment::SetBackground(const Table::tb_Profile* row) {
    if (!row) return;
    Icons::Show(spriteBg, row->Atlas, row->Icon);
    TakeEntry(*row);
}

void UISlotBackEquipment::Clear() {
    ProfileCell::Clear();
    spriteBg->SetAtlas(nullptr);
    spriteBg->SetSpriteName("");
}
