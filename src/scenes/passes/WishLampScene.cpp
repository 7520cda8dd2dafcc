/*
 * Runs the screen on which friends and a zone are chosen for a wish. The choices live in the
 * stored user data, not in the widgets: handlers such as SetFriend and SetZone write there first
 * and then call ShowNow, and ShowState reads everything back into the slots, the zone picture and
 * the gifts. The friend picker slides over the same screen, and isPickerOpen_ decides which of the
 * two is in front. OnClicked_Start gathers what the slots show and hands it to WishLamps.
 */
#include "scenes/passes/WishLampScene.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/passes/WishLamps.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedZone.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/WorldMapPopups.h"
#include "scenes/passes/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/UIPanelSelectCharacter.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"
#include "util/LocalPrefs.h"

DESCRIBED(WishLampScene)

namespace {
// Full length of the star gauge. The gifts are placed on the same scale, so the bar reaches a gift
// exactly when its stars are found.
constexpr int GaugeWidth = 320;

// The order is that of arrayCharacterSlot, whose index SetFriend also uses for storing. ShowState
// reads one entry for each slot, so there must not be more than three slots.
std::array<int, 3> ReadStoredFriends() {
    const auto& stored = UserData::GetWishLampDB();
    return {stored.CharacterId0, stored.CharacterId1, stored.CharacterId2};
}
// The lamp proposes the last place whose stages are all cleared: its stars are found by then. A place that the player
// has chosen stays.
void ProposeZone() {
    const auto* reached = Table::Zone.TryGetZoneById(PlayState::GetReachedZoneId());
    // With zone 5 reached and 4 as its PrevZoneId, this gives 4; past the last open stage it gives
    // 5 itself. Without a row for the reached zone it is 0, which stands for no zone.
    const int finished = !reached ? 0 : PlayState::IsPastLastOpenStage() ? reached->Id : reached->PrevZoneId;
    const int stored = UserData::GetWishLampZoneId(), proposed = LocalPrefs::GetProposedWishZoneId();
    // A stored zone that equals the last proposal was not picked by the player and may move on:
    // stored 4, proposed 4, finished 5 becomes 5. Stored 3 with proposed 4 stays 3. SetZone sets
    // the proposal to 0, so a zone chosen there never matches it.
    if (stored != 0 && (stored != proposed || proposed == finished)) return;
    LocalPrefs::SetProposedWishZoneId(finished);
    UserData::SetWishLampZoneId(finished);
}
}

void WishLampScene::StartWith(const SceneParam*) {
    SetSceneActive(true);
    // Comes before ShowNow, so that the zone drawn is already the new proposal.
    ProposeZone();
    isPickerOpen_ = false;
    // Everything that the picker hides, dims or moves goes back to its closed state, to agree with
    // isPickerOpen_ being false. Otherwise a screen left with the picker open would come back half
    // changed.
    for (const auto& object : arrayMainObj) object->SetActive(true);
    for (SceneObject* object : {panelDim->GetObject(), labelStartCharacterNone.Get()}) object->SetActive(false);
    for (const auto& tween : twCharacters) {
        tween->ResetToStart();
        tween->SetEnabled(false);
    }
    panelDim->ResetToStart(); // It fades in from there.

    for (const auto& place : arrayCharacterSlot) place->onRelease = {this, &WishLampScene::ReleaseFriend};
    stSelectCharacter->Setup(IngameType::None, AbilityTargetType::Lamp, {this, &WishLampScene::ShowCharacterPicker},
                             {this, &WishLampScene::OnCharacterSelected});
    // The slots have to be filled before the loop below asks them which friends to mark in the
    // picker.
    ShowNow();
    for (const auto& place : arrayCharacterSlot)
        if (!place->IsEmpty()) stSelectCharacter->SetSelected(place->CharacterId(), true);
    // The tutorial is not triggered while the popup with the wish's rewards is still open.
    if (!PopupScene::IsActive(PopupId::RewardResultWishLamp))
        EventBus::GetEvent<TutorialTriggerEvent>()
            .SetTrigger(TutorialTrigger::FirstOpenMenu)
            .SetTriggerValue(std::string(EnumText(TutorialMenuKind::WishOrb)))
            .Raise();
}

void WishLampScene::ShowState() {
    zone_ = Table::Zone.TryGetZoneById(UserData::GetWishLampZoneId());
    // The slots are filled first, because GetSelectedCount and ShowZone read the friends from them
    // and not from the stored data. A stored friend for whom IsThere fails gives an empty slot,
    // and so neither counts nor adds an ability.
    const auto stored = ReadStoredFriends();
    for (size_t i = 0; i < arrayCharacterSlot.size(); ++i)
        arrayCharacterSlot[i]->Show(Characters::IsThere(stored[i]) ? Characters::GetShownId(stored[i]) : 0);
    stSelectCharacter->ShowState();
    ShowZone();
    // Needs both a zone and a friend. OnClicked_Start tests the two again for itself, as it also
    // has to answer a tap while something is missing.
    activeStartSprite->SetActive(zone_ && GetSelectedCount() > 0);
    // The dot has two causes: a trial character whose ability is meant for the lamp, or new badges
    // in the picker. Closing the picker clears both.
    const int trial = UserData::GetPassTrialCharacterReddot();
    const auto ability =
        trial ? Abilities::GetInfoForPlay(trial, IngameType::None) : std::optional<CharacterAbilityInfo>();
    const bool isTrialNew = ability && Abilities::GetTarget(ability->type) == AbilityTargetType::Lamp;
    objReddot->SetActive(isTrialNew || stSelectCharacter->CountNewBadges() > 0);
}

void WishLampScene::CloseScene() {
    if (!IsSceneActive()) return;
    SoundManager::PlaySound(PassSound::Close);
    SceneSingleton::CloseScene();
}

bool WishLampScene::OnBackKey() {
    // The first press only closes an open picker; the next one leaves the screen.
    isPickerOpen_ ? ShowCharacterPicker(false) : CloseScene();
    return true;
}

// ---- Who is sent ----

UIWishFriend* WishLampScene::FindFriend(int groupId) const {
    // Groups are compared rather than ids, because a slot holds the id from GetShownId, which need
    // not be the stored one. The search for 0 relies on the id of an empty slot giving group 0.
    for (const auto& place : arrayCharacterSlot)
        if (Characters::GetGroupId(place->CharacterId()) == groupId) return place;
    return nullptr;
}

int WishLampScene::GetSelectedCount() const {
    return int(std::ranges::count_if(arrayCharacterSlot, [](const auto& place) { return !place->IsEmpty(); }));
}

std::vector<CharacterAbilityInfo> WishLampScene::GetAbilities() const {
    std::vector<CharacterAbilityInfo> abilities;
    for (const auto& place : arrayCharacterSlot)
        if (!place->IsEmpty()) abilities.push_back(place->Ability());
    return abilities;
}

void WishLampScene::SetFriend(UIWishFriend* place, int groupId) {
    SoundManager::PlaySound(PassSound::Select);
    // Must come before ShowNow. When a friend is released, groupId is 0 and only the slot still
    // knows whose mark to remove; the redraw empties it.
    stSelectCharacter->SetSelected(groupId ? groupId : place->CharacterId(), groupId != 0);
    // The position in arrayCharacterSlot is the index under which the friend is stored: the third
    // slot gives 2. The place must therefore be one of these slots.
    const auto index = std::ranges::find(arrayCharacterSlot, place, [](const auto& slot) { return slot.Get(); });
    WishLamps::SetCharacter(int(index - arrayCharacterSlot.begin()), groupId);
    ShowNow();
}

void WishLampScene::OnCharacterSelected(bool selected, int characterId) {
    const int group = Characters::GetGroupId(characterId);
    UIWishFriend* chosen = FindFriend(group);
    if (!selected) {
        if (chosen) ReleaseFriend(chosen);
        return;
    }
    UIWishFriend* place = FindFriend(0);
    // Choosing a friend who is already in a slot, or one more when all slots are taken, changes
    // nothing.
    if (chosen || !place) return;
    SetFriend(place, group);
    // SetFriend has redrawn the slot from the stored data. If the friend did not get in, there is
    // nobody to animate or explain.
    if (place->IsEmpty()) return;
    place->Play(CharacterAniState::Front_Idle_1);
    place->ShowAbilityTooltip();
}

void WishLampScene::ReleaseFriend(UIWishFriend* place) {
    if (place->IsEmpty()) return;
    PopupScene::ClearTooltip(); // The tooltip may be about this friend.
    SetFriend(place, 0);
}

void WishLampScene::PlayCharacterSpecial() {
    for (const auto& place : arrayCharacterSlot) place->Play(CharacterAniState::Front_Special);
}

void WishLampScene::OnClicked_CharacterSelect() {
    if (!isPickerOpen_) ShowCharacterPicker(true);
}

void WishLampScene::ShowCharacterPicker(bool show) {
    // Asking for the present state does nothing, so the sounds and tweens don't start again and
    // the badges are not cleared twice.
    if (show == isPickerOpen_) return;
    isPickerOpen_ = show;
    StopSequence(notice_); // It would peep out behind the choice of friends.
    labelStartCharacterNone->SetActive(false);
    SoundManager::PlaySound(show ? PassSound::Select : PassSound::Close);
    if (!show) {
        UserData::SetPassTrialCharacterReddot(0);
        stSelectCharacter->ClearNewBadges();
    }
    // Has to be active in both directions, or the fade would not be seen. After closing, the
    // callback below switches it off.
    panelDim->GetObject()->SetActive(true);
    show ? panelDim->PlayForward() : panelDim->PlayBackward();
    for (const auto& tween : twCharacters) show ? tween->PlayForward() : tween->PlayBackward();
    // Reads isPickerOpen_ when it runs, not the value of show at the time of the call. If the
    // picker is closed again before the callback of its opening has come, that callback finds
    // false and leaves the main objects visible.
    const auto showOthers = [this] {
        for (const auto& object : arrayMainObj) object->SetActive(!isPickerOpen_);
    };
    // On closing, the main objects return at once and are seen while the panel leaves. On opening,
    // they stay until the callback, so that no gap shows behind the moving panel.
    if (!show) showOthers();
    stSelectCharacter->ShowPanel(show, {this, [this, showOthers] {
                                            showOthers();
                                            panelDim->GetObject()->SetActive(isPickerOpen_);
                                        }});
}

// ---- Where to ----

void WishLampScene::SetZone(int zoneId) {
    // An id without a row is not stored, but the redraw below happens all the same.
    if (Table::Zone.TryGetZoneById(zoneId)) {
        LocalPrefs::SetProposedWishZoneId(0); // From now on it is the player's choice.
        UserData::SetWishLampZoneId(zoneId);
    }
    ShowNow();
}

void WishLampScene::ShowZone() {
    for (const auto& gift : arrayReward) gift->GetObject()->SetActive(zone_);
    // Without a zone, the misted picture of the first open zone stands in, and the texts and the
    // gauge are emptied so that nothing of an earlier zone remains. The list of open zones must
    // not be empty here.
    if (!zone_) {
        for (const auto& part : {objStarFindBtn, objZoneLampTimeReduce}) part->SetActive(false);
        const auto* first = Table::Zone.GetOpenZones().front();
        Icons::Show(spriteZone, first->ImageAtlas, first->Image + "_Mist");
        for (const auto& label : {labelZoneName, labelZoneLampTime, labelStarGauge}) label->SetText("");
        return spriteStarGauge->SetWidth(0);
    }
    const int stars = UserData::SavedZone::GetZoneStarCount(zone_->Id), most = zone_->GetMaxStarCount();
    Icons::Show(spriteZone, zone_->ImageAtlas, zone_->Image);
    labelZoneName->SetText(TableManager::GetLocaleText(zone_->Locale));
    labelStarGauge->SetText(fmt::format("{}/{}", stars, most));
    // Multiplying first matters with whole numbers: 15 of 60 stars gives 320 * 15 / 60 = 80, while
    // 15 / 60 alone would be 0. A gift for 15 stars is placed at the same 80 below. The zone's
    // star maximum must not be 0.
    spriteStarGauge->SetWidth(stars * GaugeWidth / most);
    objStarFindBtn->SetActive(stars < most);

    const auto abilities = GetAbilities();
    const auto gifts = zone_->GetGifts();
    // Gift i goes into arrayReward[i], so a zone may not have more gifts than there are cells.
    for (size_t i = 0; i < gifts.size(); ++i) {
        UIWishGift& gift = *arrayReward[i];
        gift.GetObject()->SetLocalPosition({float(GaugeWidth * gifts[i].stars) / float(most), 0, 0});
        gift.Show(gifts[i].type, gifts[i].id, gifts[i].count, abilities, MainCamera);
        gift.ShowStars(gifts[i].stars, stars >= gifts[i].stars);
    }

    // The reductions of the friends add up: 10 and 5 give 15 percent. A sum above 0 also colours
    // the time and shows the reduction mark.
    float percent = 0;
    for (const CharacterAbilityInfo& ability : abilities)
        if (ability.type == AbilityType::LampReduceTimePercent) percent += ability.value;
    const int seconds = WishLamps::GetReducedSeconds(zone_->ProbeTime, percent);
    using enum RemainTimeFormat;
    labelZoneLampTime->SetText(Texts::FormatRemainTime(seconds, {DH, HM, MS}).value_or(Texts::DefaultText));
    labelZoneLampTime->SetColor(percent > 0 ? WishColor::Raised : Color::White);
    objZoneLampTimeReduce->SetActive(percent > 0);
}

void WishLampScene::OnClicked_ZoneChange() {
    SoundManager::PlayButtonSound();
    if (auto* map = PopupScene::Open<PopupWorldmap>(PopupId::Worldmap)) map->Setup(true);
}

void WishLampScene::OnClicked_MoveZone() {
    const int zoneId = UserData::GetWishLampZoneId();
    // The lamp closes first, then night mode is left, and only then does the lobby move to the
    // zone. Without a lobby instance, the move is left out.
    CloseScene();
    if (UserData::IsNightMode()) UserData::SetNightMode(false);
    if (auto* lobby = LobbyScene::GetInstance()) lobby->MoveToZone(zoneId, {}, {});
}

// ---- The wish ----

void WishLampScene::OnClicked_Start() {
    if (!IsSceneActive()) return; // The first of two quick taps has closed the screen.
    // A missing friend is reported before a missing zone. While the notice is still running, more
    // taps only make the sound and don't restart it.
    if (GetSelectedCount() == 0) {
        SoundManager::PlayButtonSound();
        if (!notice_) StartSequence(notice_, ShowNobodyChosen());
        return;
    }
    if (!zone_) return SoundManager::PlayButtonSound();
    std::vector<WishLampCharacter> characters;
    // The slot index travels with each friend, so gaps survive: friends in the first and third
    // slots are sent with 0 and 2.
    for (size_t i = 0; i < arrayCharacterSlot.size(); ++i) {
        const UIWishFriend& place = *arrayCharacterSlot[i];
        if (!place.IsEmpty())
            characters.push_back({place.CharacterId(), place.Level(), int(i),
                                  UserData::SavedCharacter::GetCharacterSkins(place.CharacterId())});
    }
    WishLamps::Start(WishLamps::PlayersTeam, UserData::SavedZone::GetZoneStarCount(zone_->Id), characters, zone_->Id);
}

// Grows for 0.3 seconds, stays for 2 and shrinks for 0.3. ShowCharacterPicker may stop it at
// either wait, so the last line is not certain to run; that is why the picker hides the label
// itself.
Sequence WishLampScene::ShowNobodyChosen() {
    constexpr float growSeconds = 0.3f, showSeconds = 2;
    SceneObject* notice = labelStartCharacterNone;
    notice->SetActive(true);
    TweenScale::Begin(notice, growSeconds, {0, 0, 1}, {1, 1, 1})->method = Easing::BounceIn;
    co_await Seconds(growSeconds + showSeconds);
    TweenScale::Begin(notice, growSeconds, {0, 0, 1})->method = Easing::BounceIn;
    co_await Seconds(growSeconds);
    notice->SetActive(false);
}

void WishLampScene::OnClicked_Guide() {
    PopupScene::Show(PopupId::WishLampGuide);
}
