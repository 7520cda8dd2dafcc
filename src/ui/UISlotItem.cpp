#include "ui/UISlotItem.h"
#include "engine/base/Log.h"

void UISlotItem::SetItem(DataGroupType, int, int, bool, bool, const Action&) {
    NOT_BUILT();
}
void UISlotItem::SetClickable(bool) {
    NOT_BUILT();
}
bool UISlotItem::IsPieceShown() const {
    NOT_BUILT();
    return false;
}
void UISlotItem::SetCountText(std::string_view) {
    NOT_BUILT();
}
