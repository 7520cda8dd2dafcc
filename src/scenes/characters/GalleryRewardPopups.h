// The gallery's examples of how rewards are shown.
#pragma once
#include "engine/scene/Component.h"

class UICharacterDetailView;

// The OnClicked methods and friendPage are declared here and named again in DESCRIBE, so keep both
// lists in step. form_ is not named there, as it is only a running count.
class GalleryRewardPopups : public Component {
public:
    void OnShown() override; // The examples need a player with some friends.

private:
    void OnClicked_Gifts();
    void OnClicked_Many();
    void OnClicked_Box();
    void OnClicked_Zone();
    void OnClicked_Friend();
    void OnClicked_Choice();
    void OnClicked_Lamp();
    void OnClicked_Attendance();
    void OnClicked_Coupon();
    void OnClicked_Server();
    void OnClicked_Costume();
    void OnClicked_Info();
    void OnClicked_Preview();
    void OnClicked_Collections();
    void OnClicked_Album();
    // Steps form_ on before showing it, so the first press shows form 1.
    void OnClicked_NextForm();
    // Raises Clover's saved level for a moment and puts it back before returning.
    void OnClicked_Surplus();
    void OnClicked_FriendPage();

    // May be empty; its button then does nothing.
    MaybeRef<UICharacterDetailView> friendPage;
    int form_ = 0; // The RewardResultFormType that was shown last.
    DESCRIBE(GalleryRewardPopups, Component, friendPage, OnClicked_NextForm, OnClicked_Surplus, OnClicked_FriendPage,
             OnClicked_Gifts, OnClicked_Many, OnClicked_Box, OnClicked_Zone, OnClicked_Friend, OnClicked_Choice,
             OnClicked_Lamp, OnClicked_Attendance, OnClicked_Coupon, OnClicked_Server, OnClicked_Costume,
             OnClicked_Info, OnClicked_Preview, OnClicked_Collections, OnClicked_Album)
};
