// The player's wardrobe for the own card: images, frames and backgrounds. A tap puts on what the player owns, or says
// how to get it.
#pragma once
#include "protocol/Enums.h"
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class Label;
class ReuseScrollItem;
class ReuseScrollListGrid;
class UITab;
namespace Table {
struct tb_Profile;
}

class PopupProfileEquipment : public BasePopup {
public:
    enum class ProfileEquipmentTab { Image, Frame, Background };
    void ShowTab(ProfileEquipmentTab tab);
    void SetupFor(int tab) override { ShowTab(ProfileEquipmentTab(tab)); }
    void ShowState() override;

    PopupId GetPopupId() const override { return PopupId::ProfileEquipment; }
    void CleanUp() override;
    void OnCreated() override;

private:
    ProfileType GetShownType() const;
    int GetWorn() const;
    std::vector<const Table::tb_Profile*> CollectItems() const;
    void RefreshTabReddots();
    void ShowTabContent();
    void ForgetNews();
    void Equip(int id);
    static std::string GetLockReason(const Table::tb_Profile& row);

    void OnRefreshSlot(ReuseScrollItem* cell, int index);
    void OnClicked_Slot(int id);
    void OnDragMove(Vector3 way);
    void OnChange_Tab(int index);

    Ref<Label> labelHeaderText;
    Ref<SceneObject> uiSlotBackEquipment, uiSlotProfileEquipment; // Originals of the lists' cells.
    Ref<ReuseScrollListGrid> reuseScrollList;
    Ref<UITab> uiButtonTab;
    std::vector<const Table::tb_Profile*> shown_;
    DESCRIBE(PopupProfileEquipment, BasePopup, labelHeaderText, uiSlotBackEquipment, uiSlotProfileEquipment,
             reuseScrollList, uiButtonTab, OnChange_Tab)
};
