// The gallery's popups, each with an example of what it says. The first look at them loads the game's data.
#pragma once
#include "engine/scene/Component.h"

class Camera;

class GalleryPopups : public Component {
public:
    void OnFirstFrame() override;
    void OnHidden() override;

private:
    void OnClicked_Message();
    void OnClicked_Question();
    void OnClicked_Cost();
    void OnClicked_Reward();
    void OnClicked_Exit();
    void OnClicked_Connecting();
    void OnClicked_Authority();
    void OnClicked_Notices();
    void OnClicked_NoNotices();
    void OnClicked_Notice();
    void OnClicked_LongText();
    void OnClicked_Toast();
    void OnClicked_Tooltip();
    void OnClicked_Package();

    void MakePlayer(); // One who has a friend and some money.
    Sequence Connect();
    void ShowTooltip(SceneObject* target, int itemId);

    MaybeRef<Camera> camera; // The camera that shows the page.
    Ref<SceneObject> buttonTooltip, buttonPackage;
    DESCRIBE(GalleryPopups, Component, camera, buttonTooltip, buttonPackage, OnClicked_Message, OnClicked_Question,
             OnClicked_Cost, OnClicked_Reward, OnClicked_Exit, OnClicked_Connecting, OnClicked_Authority,
             OnClicked_Notices, OnClicked_NoNotices, OnClicked_Notice, OnClicked_LongText, OnClicked_Toast,
             OnClicked_Tooltip, OnClicked_Package)
};
