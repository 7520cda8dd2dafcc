// One reward: icon, count and badges.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Enums.h"

class UISlotItem : public Component {
public:
    void SetItem(DataGroupType type, int id, int count, bool boxForPackages, bool greyWhenNotOwned,
                 const Action& onClick);
    void SetClickable(bool clickable);
    bool IsPieceShown() const;
    void SetCountText(std::string_view text);
    DESCRIBE(UISlotItem, Component)
};
