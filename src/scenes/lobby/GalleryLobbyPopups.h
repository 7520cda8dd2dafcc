// The gallery's examples of the lobby's popups.
#pragma once
#include "engine/scene/Component.h"

// Gathers click handlers in a component that has no fields of its own, so no handler can lean on
// state another has left here. They are private and are made known by name through DESCRIBE, so a
// handler that is added, renamed or removed must be changed in that list as well.
class GalleryLobbyPopups : public Component {
private:
    void OnClicked_Option();
    void OnClicked_Accessibility();
    void OnClicked_Language();
    void OnClicked_Credit();
    void OnClicked_Goods();
    void OnClicked_Profile();
    void OnClicked_Friend();
    void OnClicked_Name();
    void OnClicked_Wardrobe();
    void OnClicked_Epilogue();
    void OnClicked_NightCookie();
    void OnClicked_Hearts();
    void OnClicked_NightHearts();
    void OnClicked_Map();
    void OnClicked_NightGuide();
    void OnClicked_AllNights();
    void OnClicked_Workshop();
    DESCRIBE(GalleryLobbyPopups, Component, OnClicked_Option, OnClicked_Accessibility, OnClicked_Language,
             OnClicked_Credit, OnClicked_Goods, OnClicked_Profile, OnClicked_Friend, OnClicked_Name, OnClicked_Wardrobe,
             OnClicked_Epilogue, OnClicked_NightCookie, OnClicked_Hearts, OnClicked_NightHearts, OnClicked_Map,
             OnClicked_NightGuide, OnClicked_AllNights, OnClicked_Workshop)
};
