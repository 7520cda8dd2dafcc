// A player's picture in its frame, with a medal, a name and a red dot.
#pragma once
#include "engine/scene/Component.h"
#include "protocol/Messages.h"

class BoxCollider;
class Label;
class SpriteWidget;
class Widget;
namespace Table {
struct tb_Profile;
}

class UIProfile : public Component {
public:
    void SetProfile(int imageId, int frameId, int medal, std::string_view accountId, bool hasReddot,
                    const Action& onClick);
    void SetProfileValues(int imageId, int frameId, std::string_view accountId, int medal, const Action& onClick) {
        SetProfile(imageId, frameId, medal, accountId, false, onClick);
    }
    void SetUserProfile(const PMUserProfileDetail& detail); // The player's own is always shown as it is now.
    void SetProfileCard(const PMUserProfile& card, const Action& onClick);
    void SetProfileItem(int profileId, const Action& onClick); // Shows one image, frame or background that is a reward.

    void SetNickname(std::string_view text);
    void SetReddot(bool isShown);
    void SetClickable(bool clickable);
    void OnClicked_Profile(); // Opens the player's own card when no action is set.

    // Puts a frame and its decoration into sprites.
    static void ShowFrame(const Table::tb_Profile& row, SpriteWidget* frame,
                          const std::vector<Ref<SpriteWidget>>& decorations);

    void OnCreated() override { CaptureDepths(); }

private:
    void CaptureDepths();
    void RestoreDepths();
    void ShowMedal(int index); // A negative index shows none.
    void SetImage(int id);
    void SetFrame(int id);

    Ref<SpriteWidget> spriteBg, spriteProfile, spriteFrame;
    Ref<Label> labelNickname;
    Ref<SceneObject> objReddot;
    std::vector<Ref<SpriteWidget>> spriteDecorations; // Left, right and above.
    std::vector<Ref<Widget>> spriteMedals;
    Ref<BoxCollider> boxCollider;

    struct {
        int background = 0, frame = 0, image = 0, decorations = 0, medals = 0;
    } depths_;
    bool areDepthsKept_ = false;
    Action onClick_;
    DESCRIBE(UIProfile, Component, spriteBg, spriteProfile, spriteFrame, labelNickname, objReddot, spriteDecorations,
             spriteMedals, boxCollider, OnClicked_Profile)
};
