/*
 * Opens reward popups and character screens from buttons and fills them with made-up content.
 * OnShown first gives the player two friends; the handlers then open a popup by its id and, where
 * it needs content, pass it to one of its Setup methods. MakeGifts supplies lists of rewards of a
 * chosen length, and ShowEvent serves the handlers that differ only in the event's form and the
 * number of gifts. Between clicks only form_ is remembered here.
 */
#include "scenes/characters/GalleryRewardPopups.h"
#include "core/GameManager.h"
#include "engine/render/Camera.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/SavedChoice.h"
#include "scenes/characters/PopupBaseReward.h"
#include "scenes/characters/PopupCharacterInfo.h"
#include "scenes/characters/PopupRewardCharacter.h"
#include "scenes/characters/PopupRewardResultEvent.h"
#include "scenes/characters/PopupRewardSelectPiece.h"
#include "scenes/characters/PopupSkinPreview.h"
#include "scenes/characters/PopupTextureGuide.h"
#include "scenes/characters/UICharacterDetailView.h"
#include "ui/GalleryExamples.h"
#include "ui/Names.h"
#include "ui/PopupScene.h"
#include "ui/RewardResults.h"
#include "userdata/UserData.h"
#include "util/ItemKinds.h"

DESCRIBED(GalleryRewardPopups)

namespace {
constexpr int Clover = 100'100, Violet = 101'000, Maple = 101'100, CharmsForOne = 213, Present = 306;

// Repeats four fixed lines in turn until there are count of them, so a long list holds the same
// reward more than once: with 10, gold comes at indexes 0, 4 and 8. A count of 0 or less gives an
// empty list.
RewardLines MakeGifts(int count) {
    const RewardLines gifts{{DataGroupType::Item, FixedItemId::Gold, 500},
                            {DataGroupType::Characterpart, Clover, 5},
                            {DataGroupType::Item, FixedItemId::Diamond, 15},
                            {DataGroupType::Characterpart, Violet, 2}};
    RewardLines lines;
    for (int i = 0; i < count; ++i) lines.push_back(gifts[size_t(i) % gifts.size()]);
    return lines;
}

const GalleryExample guide("Guide", [] {
    if (auto* popup = PopupScene::Open<PopupTextureGuide>(PopupId::TextureGuide))
        popup->Setup(PopupTextureGuide::GuideType::StarAdventureAddPlay, StarText::GuideTitle, StarText::Guide,
                     nullptr);
});

void ShowEvent(RewardResultFormType form, int count) {
    if (auto* popup = PopupScene::Open<PopupRewardResultEvent>(PopupId::RewardResultEvent))
        popup->Setup(form, {}, "From Maple, for watering the tomatoes.", MakeGifts(count));
}
}

void GalleryRewardPopups::OnShown() {
    // Nothing is given before the data is loaded. After that, the friends are given anew each time
    // this is shown.
    if (!GameManager::IsDataLoaded()) return;
    // Maple is given before the next line makes it the main character. Violet, whom other examples
    // show, is not given here.
    for (const int id : {Clover, Maple}) RewardManager::GiveCharacter(id, MorvLogType::Cheat);
    UserData::SetMainCharacter(Maple);
}

void GalleryRewardPopups::OnClicked_Gifts() {
    if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
        popup->SetupWithDesc({}, "From Maple, for watering the tomatoes.", MakeGifts(4), 0, true);
}
void GalleryRewardPopups::OnClicked_Many() {
    if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
        popup->Setup({}, MakeGifts(10), 0, true);
}
void GalleryRewardPopups::OnClicked_Box() {
    // The argument after the gifts is Present here, where the other calls of this popup's setup
    // pass 0.
    if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
        popup->Setup({}, MakeGifts(3), Present, true);
}
void GalleryRewardPopups::OnClicked_Zone() {
    if (auto* popup = PopupScene::Open<PopupBaseReward>(PopupId::BaseReward))
        popup->SetupWithRewards(PopupBaseReward::RewardKind::ZoneClear, Present, MakeGifts(4), "Lily Lake");
}
void GalleryRewardPopups::OnClicked_Friend() {
    if (auto* popup = PopupScene::Open<PopupRewardCharacter>(PopupId::RewardCharacter)) popup->Setup(Violet, true);
}
void GalleryRewardPopups::OnClicked_Choice() {
    // Built from constants rather than taken from what the player has, and gone when this handler
    // returns.
    const UserData::SavedChoice choice(CharmsForOne, 5, MorvLogType::Cheat);
    if (auto* popup = PopupScene::Open<PopupRewardSelectPiece>(PopupId::RewardSelectPiece))
        popup->SetupFromChoice({}, {}, choice, {});
}
void GalleryRewardPopups::OnClicked_Lamp() {
    // Both lists start from the first gift, so gold is in each: twice among the five, once among
    // the two.
    if (auto* popup = PopupScene::Open<PopupRewardResultWishLamp>(PopupId::RewardResultWishLamp))
        popup->Setup({}, MakeGifts(5), MakeGifts(2));
}
void GalleryRewardPopups::OnClicked_Attendance() {
    ShowEvent(RewardResultFormType::Event_AttendBonus, 3);
}
void GalleryRewardPopups::OnClicked_Coupon() {
    ShowEvent(RewardResultFormType::Event_CouponReward, 2);
}
void GalleryRewardPopups::OnClicked_Server() {
    // Seven gifts are one full round and three more, so all but Violet's charms come twice.
    ShowEvent(RewardResultFormType::Event_ServerReward, 7);
}

void GalleryRewardPopups::OnClicked_NextForm() {
    // Runs from 1 up to Event_DiceEvent and then starts again: 0 gives 1, and the last value
    // leaves no remainder and so gives 1 too. Form 0 is never shown this way.
    form_ = form_ % int(RewardResultFormType::Event_DiceEvent) + 1;
    ShowEvent(RewardResultFormType(form_), 3);
}
void GalleryRewardPopups::OnClicked_Surplus() { // Shows that charms turn into gold at the top level.
    auto* clover = UserData::SavedCharacter::GetSavedCharacter(Clover);
    // The top level is set only while the popup is being filled, and the old one is kept to be put
    // back. Whatever reads the level after Setup has returned finds the old one again.
    const int level = std::exchange(clover->level, Characters::GetMaxLevel(Clover));
    if (auto* popup = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult))
        popup->Setup({}, {{DataGroupType::Characterpart, Clover, 5}}, 0, true);
    // Runs even if the popup did not open, so the raised level does not stay in the saved data.
    clover->level = level;
}

// ---- Tooltips and details ----

void GalleryRewardPopups::OnClicked_FriendPage() {
    if (!friendPage) return; // The scene binds it.
    friendPage->Open();
    friendPage->ShowCharacter(Maple);
}

void GalleryRewardPopups::OnClicked_Costume() {
    // Takes the id of a costume, 101'101, and not that of the friend.
    if (auto* popup = PopupScene::Open<PopupPurchaseSkinInfo>(PopupId::PurchaseSkinInfo)) popup->Setup(Maple + 1, true);
}
void GalleryRewardPopups::OnClicked_Info() {
    if (auto* popup = PopupScene::Open<PopupCharacterInfo>(PopupId::CharacterInfo)) popup->SetupCharacter(Violet, true);
}
void GalleryRewardPopups::OnClicked_Preview() {
    if (auto* popup = PopupScene::Open<PopupSkinPreview>(PopupId::SkinPreview))
        popup->SetupSkin(Maple + 1, false, false);
}
void GalleryRewardPopups::OnClicked_Collections() {
    PopupScene::Open(PopupId::CollectionGuide);
}
void GalleryRewardPopups::OnClicked_Album() {
    PopupScene::Open(PopupId::CharacterAlbumGuide);
}
