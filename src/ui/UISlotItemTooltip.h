// A reward that explains itself when it is pressed.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"
#include "ui/UIBaseTooltip.h"

class Camera;
class UIProfile;
class UISlotItem;
enum class SlotLook;

class UISlotItemTooltip : public Component {
public:
    Ref<UISlotItem> itemInfo;
    Ref<UIProfile> profileInfo; // Shows images, frames and backgrounds of profiles.

    // The camera is the one that shows the slot.
    void SetItem(DataGroupType type, int id, int count, TooltipArrow arrow, Camera* camera, const Action& onClick,
                 SlotLook look = {});
    void SetItemWithTooltip(DataGroupType type, int id, int count, TooltipArrow arrow, Camera* camera,
                            SlotLook look = {});
    void ShowTooltip(); // Opens the popup of a friend, and a tooltip for anything else.

    void SetActive(bool isActive) { GetObject()->SetActive(isActive); }
    bool IsActive() const { return GetObject()->IsActive(); }

private:
    bool ShowCharacterPopup() const;

    UseRef<UIBaseTooltip> tooltip_; // Goes back to its pool by itself.
    DataGroupType type_ = DataGroupType::None;
    int id_ = 0;
    TooltipArrow arrow_ = TooltipArrow::Max;
    Ref<Camera> camera_;
    SlotLook look_{};
    DESCRIBE(UISlotItemTooltip, Component, itemInfo, profileInfo, ShowTooltip)
};
