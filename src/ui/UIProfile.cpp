/*
 * Shows a player's picture, frame and medal from table rows, with stand-by rows for unknown ids.
 * The setters for a player's details or card all end in SetProfile, which stores the click action,
 * fills the sprites and puts them back in their first drawing order. SetProfileItem takes its own
 * path, as a reward is a single row that may be an image or a frame. The depths are read once,
 * before anything else can change them, and used at each later SetProfile.
 */
#include "ui/UIProfile.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetInput.h"
#include "protocol/PCommon.pb.h"
#include "rules/service/Conversions.h"
#include "tables/Profile.h"
#include "ui/BasePopup.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/PopupId.h"

DESCRIBED(UIProfile)

namespace {
constexpr int FallbackImageId = 1, FallbackFrameId = 10'001;

// Falls back to a default row when the id is unknown or inactive. The result is null only if the
// default has no active row either, so callers still check it.
const Table::tb_Profile* FindRow(int id, int fallbackId) {
    const auto* row = Table::Profile.TryGetActiveProfileById(id);
    return row ? row : Table::Profile.TryGetActiveProfileById(fallbackId);
}
}

void UIProfile::SetProfile(int imageId, int frameId, int medal, std::string_view /*accountId*/, bool hasReddot,
                           const Action& onClick) {
    onClick_ = onClick;
    // Also called here because a profile may be set up before OnCreated has run; when the depths
    // are already kept it does nothing.
    CaptureDepths();
    ShowMedal(medal);
    SetImage(imageId);
    SetFrame(frameId);
    RestoreDepths();
    // The name starts hidden, and SetNickname only changes its text without showing it.
    SetShown(labelNickname, false);
    SetReddot(hasReddot);
}

void UIProfile::SetUserProfile(const PMUserProfileDetail& detail) {
    // For the player's own account the picture and frame come from UserData, since the detail may
    // hold older values. The medal is taken from the detail in both cases.
    const bool isOwn = detail.accountid() == UserData::GetAccountId();
    SetProfile(isOwn ? UserData::GetProfileId() : detail.profileid(), isOwn ? UserData::GetFrameId() : detail.frameid(),
               Protocol::GetProfileLastWeekValue(detail), detail.accountid(), false, {});
}

void UIProfile::SetProfileCard(const PMUserProfile& card, const Action& onClick) {
    SetProfile(card.profileid(), card.frameid(), Protocol::GetProfileLastWeekValue(card), card.accountid(), false,
               onClick);
}

void UIProfile::SetProfileItem(int profileId, const Action& onClick) {
    onClick_ = onClick;
    SetShown(labelNickname, false);
    // Both sprites start hidden and the setters below show what is needed, so an unknown id leaves
    // neither visible.
    SetShown(spriteProfile, false);
    SetShown(spriteFrame, false);
    if (const auto* row = Table::Profile.TryGetActiveProfileById(profileId)) {
        // An image is shown inside the default frame. Any other type is itself drawn as the frame,
        // with no picture in it.
        const bool isImage = row->ProfileType == ProfileType::Image;
        if (isImage) SetImage(profileId);
        SetFrame(isImage ? Table::Profile.GetDefaultFrameId() : profileId);
    }
    ShowMedal(0);
    SetReddot(false);
}

void UIProfile::SetImage(int id) {
    SetShown(spriteProfile, true);
    if (const auto* row = FindRow(id, FallbackImageId)) Icons::Show(spriteProfile, row->Atlas, row->Icon);
}

void UIProfile::SetFrame(int id) {
    SetShown(spriteFrame, true);
    if (const auto* row = FindRow(id, FallbackFrameId)) ShowFrame(*row, spriteFrame, spriteDecorations);
}

void UIProfile::ShowFrame(const Table::tb_Profile& row, SpriteWidget* frame,
                          const std::vector<Ref<SpriteWidget>>& decorations) {
    Icons::Show(frame, row.Atlas, row.Icon);
    for (int i = 0; i < int(decorations.size()); ++i) {
        // DecoDirection is an index into the decorations: 1 shows the second and hides the rest,
        // and a value outside the list hides them all.
        const bool isShown = i == int(row.DecoDirection);
        SetShown(decorations[i], isShown);
        if (isShown) Icons::Show(decorations[i], row.DecoAtlas, row.DecoIcon);
    }
}

void UIProfile::ShowMedal(int index) {
    // Medals count from 0, so 0 shows the first; an index past the end shows none, like a negative
    // one.
    for (int i = 0; i < int(spriteMedals.size()); ++i) SetShown(spriteMedals[i], i == index);
}

// ---- Order of drawing: popups that lift single parts over others find them in their own order at the next set-up ----

void UIProfile::CaptureDepths() {
    // Only the first call reads the depths. A later one could pick up those that a popup has
    // raised, and the original order would be lost.
    if (std::exchange(areDepthsKept_, true)) return;
    const auto depthOf = [](const Widget* widget) { return widget ? widget->Depth() : 0; };
    depths_ = {depthOf(spriteBg), depthOf(spriteFrame), depthOf(spriteProfile),
               spriteDecorations.empty() ? 0 : depthOf(spriteDecorations[0]),
               spriteMedals.empty() ? 0 : depthOf(spriteMedals[0])};
}

void UIProfile::RestoreDepths() {
    const auto restore = [](Widget* widget, int depth) {
        if (widget) widget->SetDepth(depth);
    };
    restore(spriteBg, depths_.background);
    restore(spriteFrame, depths_.frame);
    restore(spriteProfile, depths_.image);
    for (const auto& decoration : spriteDecorations) restore(decoration, depths_.decorations);
    for (const auto& medal : spriteMedals) restore(medal, depths_.medals);
}

void UIProfile::SetNickname(std::string_view text) {
    if (labelNickname) labelNickname->SetText(text);
}

void UIProfile::SetReddot(bool isShown) {
    SetShown(objReddot, isShown);
}

void UIProfile::SetClickable(bool clickable) {
    if (boxCollider) boxCollider->SetEnabled(clickable);
}

void UIProfile::OnClicked_Profile() {
    SoundManager::PlayButtonSound();
    // An action that was set replaces the popup altogether.
    if (onClick_) return onClick_();
    if (BasePopup* popup = PopupScene::Open(PopupId::Profile)) popup->SetupFor(0); // Not again from the card itself.
}
