/*
 * Shows one reward in either its profile widget or its item widget, and explains it when it is
 * pressed. SetItem stores what ShowTooltip needs later, so it has to run before a press is
 * handled. A press first tries the popup for characters and falls back to a pooled tooltip.
 */
#include "ui/UISlotItemTooltip.h"
#include "engine/render/Camera.h"
#include "tables/Character.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "ui/Tooltips.h"
#include "ui/UIProfile.h"
#include "ui/UISlotItem.h"
#include "util/PopupId.h"

DESCRIBED(UISlotItemTooltip)

void UISlotItemTooltip::SetItem(DataGroupType type, int id, int count, TooltipArrow arrow, Camera* camera,
                                const Action& onClick, SlotLook look) {
    SetActive(true);
    // Has to compare before type_ and id_ are overwritten below. Setting the same reward again,
    // perhaps with another count, leaves its tooltip open.
    if (tooltip_ && (type != type_ || id != id_)) tooltip_->Clear(); // The tooltip explains the reward before.
    type_ = type;
    id_ = id;
    arrow_ = arrow;
    camera_ = camera;
    look_ = look;
    const bool isProfile = type == DataGroupType::Profile;
    SetShown(profileInfo, isProfile);
    SetShown(itemInfo, !isProfile);
    if (isProfile && profileInfo) profileInfo->SetProfileItem(id, onClick);
    if (!isProfile && itemInfo) itemInfo->SetItem(type, id, count, onClick, look);
}

void UISlotItemTooltip::SetItemWithTooltip(DataGroupType type, int id, int count, TooltipArrow arrow, Camera* camera,
                                           SlotLook look) {
    SetItem(type, id, count, arrow, camera, {this, &UISlotItemTooltip::ShowTooltip}, look);
}

void UISlotItemTooltip::ShowTooltip() {
    if (ShowCharacterPopup()) return;
    const bool greyWhenNotOwned = look_ == SlotLook::GreyWhenNotOwned;
    tooltip_ = Tooltips::ShowReward(arrow_, type_, id_, GetObject(), camera_, greyWhenNotOwned);
}

// Returns false for other types and for ids without an active character, so that ShowTooltip goes
// on to the tooltip.
bool UISlotItemTooltip::ShowCharacterPopup() const {
    const auto* character =
        type_ == DataGroupType::Character ? Table::Character.TryGetActiveCharacterById(id_) : nullptr;
    if (!character) return false;
    PopupScene::Show(character->IsBase() ? PopupId::CharacterInfo : PopupId::SkinPreview, id_);
    return true;
}
