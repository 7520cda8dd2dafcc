/*
 * Slides a sheet with a map of the open zones into view, lets the player choose one, and slides
 * the sheet out before the lobby or the wish lamp is sent there. Setup starts the slide, and its
 * end calls ShowZones, which has the grid fill its cells through FillZone. A cell reports a press
 * to OnZoneChosen, which notes the zone and starts to close; ProcessClose then passes the noted
 * zone to GoTo. The night mode lives in UserData and may change while the map is up, so wasNight_
 * holds the mode that CleanUp restores.
 */
#include "scenes/lobby/WorldMapPopups.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "scenes/lobby/UIModeChange.h"
#include "tables/Character.h"
#include "tables/Names.h"
#include "tables/Say.h"
#include "tables/TableManager.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/FigureObject.h"
#include "ui/Icons.h"
#include "ui/Names.h"
#include "ui/Parts.h"
#include "ui/ReuseScrollListGrid.h"
#include "ui/UISlotItemTooltip.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

DESCRIBED(PopupWorldmapZoneItem)
DESCRIBED(PopupWorldmap)

namespace {
constexpr float SlideSeconds = 0.3f, FigureScale = 0.3f;
// IsSliding compares the sheet's place with InView exactly, so the opening slide has to end on
// this very value.
constexpr Vector3 OutOfView{0, 2000, 0}, InView{0, 110, 0};
}

// ---- One zone ----

void PopupWorldmapZoneItem::Setup(const Table::tb_Zone& zone, bool isForWishLamp, Camera* camera,
                                  const Chosen& onChosen) {
    // Only the address of the row is kept, for the progress, the wish and the later click, so the
    // row has to outlive its use by the cell.
    zone_ = &zone;
    onChosen_ = onChosen;
    const bool isNight = UserData::IsNightMode() && !isForWishLamp;
    const bool isReached = PlayState::GetReachedZoneId() >= zone.Id;
    const int playersZone = isNight ? PlayState::GetNightZoneId() : PlayState::CurrentZoneId;
    const bool isSelected = zone.Id == (isForWishLamp ? UserData::GetWishLampZoneId() : playersZone);
    // The lamp asks for more than a visit does: the player's highest stage must have come to the
    // zone's last one. With a last stage of 20, a highest stage of 19 keeps the zone closed to the
    // lamp and 20 opens it.
    isAvailable_ = isForWishLamp ? UserData::GetMaxStageId() >= zone.LastStage : isReached;

    // Mist wins over night, so an unavailable zone looks the same in both modes.
    Icons::Show(spriteZone, zone.ImageAtlas, zone.Image + (!isAvailable_ ? "_Mist" : isNight ? "_Night" : ""));
    spriteZone->GetObject()->SetLocalScale(Vector3::One * (isSelected && !isForWishLamp ? 1.1f : 1));
    spriteName->SetSpriteName(!isAvailable_ ? "RibbonS_Grey"
                              : isSelected  ? "RibbonS_Coral"
                              : isNight     ? "RibbonS_Violet"
                                            : "RibbonS_Leaf");
    spriteStone->SetSpriteName(isReached ? "Stage_Old_Normal" : "Stage_Next_Normal");
    spriteFold->SetSpriteName(isNight ? "Fold_Night" : "Fold");
    spriteFold->GetObject()->SetActive(zone.OrderId > 1);
    labelName->SetText(Say(MapText::ZoneName, zone.OrderId, Say(zone.Locale)));
    // The lock follows isReached and not isAvailable_, so on the lamp's map a zone that is reached
    // but not completed has mist and no lock.
    objLock->SetActive(!isReached);
    objSelected->SetActive(isSelected);
    labelStageInfo->SetText(Say(MapText::Stages, zone.StartStage, zone.LastStage));
    // The bool serves as the index: 0 by day and for the selected zone, 1 for the other zones by
    // night. The list therefore needs two colours.
    labelStageInfo->SetColor(zoneColors[isNight && !isSelected]);
    gauge->GetObject()->SetActive(isReached);
    ShowProgress(isNight);
    objWishLampInfo->SetActive(isForWishLamp);
    if (isForWishLamp) ShowWish(camera);
}

void PopupWorldmapZoneItem::ShowProgress(bool isNight) { // Counts stars by day, and cleared stages by night.
    int done = 0;
    if (!isNight)
        done = UserData::SavedZone::GetZoneStarCount(zone_->Id);
    else
        for (int id = zone_->StartStage; id <= zone_->LastStage; ++id) done += UserData::SavedStage::IsNightCleared(id);
    const int all = isNight ? zone_->GetStageCount() : zone_->GetMaxStarCount();
    // 12 of 30 stars set the gauge to 0.4. A total of zero is divided as 1, which avoids a
    // division by zero.
    gauge->SetValue(float(done) / float(std::max(all, 1)));
    labelGauge->SetText(fmt::format("{}/{}", done, all));
    objDayIcon->SetActive(!isNight);
    objNightIcon->SetActive(isNight);
    objAllClearGauge->SetActive(done == all);
}

void PopupWorldmapZoneItem::ShowWish(Camera* camera) {
    using enum RemainTimeFormat;
    labelWishLampTime->SetText(
        Texts::FormatRemainTimeFromMinutes(zone_->ProbeTime, {DH, HM, MS}).value_or(Texts::DefaultText));
    slotTooltipItem->SetItemWithTooltip(zone_->DataGroupType3, zone_->RewardId3, zone_->RewardCount3,
                                        TooltipArrow::DownRight, camera);
}

// A closed zone is reported too, because the popup answers it with a notice.
void PopupWorldmapZoneItem::OnClicked_Zone() {
    onChosen_(*zone_, isAvailable_);
}

// ---- In and out ----

void PopupWorldmap::LocalizeTexts() {
    Texts::LocalizeLabel(labelTitle);
}

void PopupWorldmap::Setup(bool isForWishLamp) {
    isForWishLamp_ = isForWishLamp;
    // Read before the mode switch is set up, since CleanUp has to know the mode from before the
    // map was opened.
    wasNight_ = UserData::IsNightMode();
    chosenZoneId_ = 0;
    modeChange->GetObject()->SetActive(!isForWishLamp);
    modeChange->Setup({this, &PopupWorldmap::OnChange_Mode});

    const auto* row = Table::Character.TryGetActiveCharacterById(UserData::GetMainCharacterId());
    if (row) figure_ = Figures::Spawn(row->ChrPrefabs, transformMyCharacterPosition, {.scale = FigureScale});
    for (const auto& mark : spriteFocus)
        isForWishLamp ? Icons::Show(mark, "Icons", "WishLamp")
                      : Icons::ShowCharacter(UserData::GetMainCharacterId(), mark);
    worldmapZoneItemGrid->Clear();
    labelNoEntry->GetObject()->SetActive(false);
    PlayOpenTween();
    TweenAlpha::Begin(veil, SlideSeconds, 0, dimAlpha);
    TweenPosition* slide = TweenPosition::Begin(transMainBg, SlideSeconds, OutOfView, InView);
    slide->method = Easing::EaseIn;
    slide->onFinished.Set({this, &PopupWorldmap::ShowZones});
}

// Goes by the place and not by the tween, so a sheet that rests out of view counts as sliding too.
bool PopupWorldmap::IsSliding() const {
    return transMainBg->LocalPosition() != InView;
}

// While the sheet slides, a close that should call back is dropped, not postponed. One without a
// callback goes through at any time.
void PopupWorldmap::CloseStep(bool callBack) {
    if (!callBack || !IsSliding()) BasePopup::CloseStep(callBack);
}

void PopupWorldmap::ProcessClose(const Action& finish) {
    SoundManager::PlaySound(chosenZoneId_ != 0 ? LobbySound::ZoneChosen : PopupSound::Close);
    TweenAlpha::Begin(veil, SlideSeconds, 0);
    TweenPosition* slide = TweenPosition::Begin(transMainBg, SlideSeconds, OutOfView);
    slide->method = Easing::EaseIn;
    // After a choice, the mode picked on the map is the one to keep, so wasNight_ takes it over
    // before finish runs; otherwise CleanUp would switch it back. The zone is taken out of
    // chosenZoneId_ as it is read, so a choice is followed once. The popup is still used after
    // finish, which therefore must not destroy it.
    slide->onFinished.Set({this, [this, finish] {
                               if (chosenZoneId_ != 0) wasNight_ = UserData::IsNightMode();
                               finish();
                               if (const int zoneId = std::exchange(chosenZoneId_, 0)) GoTo(zoneId);
                           }});
}

// The lamp's scene is asked if the map was opened for the lamp or there is no lobby. Its method is
// called by name, so "SetZone" has to match the name there. A zone that the lamp already has
// changes nothing.
void PopupWorldmap::GoTo(int zoneId) const {
    if (LobbyScene* lobby = isForWishLamp_ ? nullptr : LobbyScene::GetInstance()) return lobby->MoveToZone(zoneId);
    SceneController* lamp = SceneLoadingManager::GetController(SceneType::WishLamp);
    if (lamp && zoneId != UserData::GetWishLampZoneId()) lamp->CallMethod("SetZone", {zoneId});
}

// Gives back the figure that Setup spawned. A mode that was switched on the map without going
// anywhere was only a preview, and ends here.
void PopupWorldmap::CleanUp() {
    Figures::Return(figure_);
    if (UserData::IsNightMode() != wasNight_) UserData::SetNightMode(wasNight_);
}

// ---- The map ----

bool PopupWorldmap::IsNight() const {
    return UserData::IsNightMode() && !isForWishLamp_;
}

// The index counts the open zones, as the grid does. By day both the current and the reached zone
// match, and the first in the list wins: with zone 3 current, zone 5 reached and the rows in that
// order, the result is the index of zone 3.
int PopupWorldmap::GetFocusIndex() const {
    const auto& zones = Table::Zone.GetOpenZones();
    const auto found = std::ranges::find_if(zones, [this](const Table::tb_Zone* zone) {
        if (isForWishLamp_) return zone->Id == UserData::GetWishLampZoneId();
        if (IsNight()) return zone->Id == PlayState::GetNightZoneId();
        return zone->Id == PlayState::CurrentZoneId || zone->Id == PlayState::GetReachedZoneId();
    });
    return found == zones.end() ? -1 : int(found - zones.begin());
}

void PopupWorldmap::ShowState() {
    objDayBG->SetActive(!IsNight());
    objNightBG->SetActive(IsNight());
    ShowPlayer();
    worldmapZoneItemGrid->RefreshAll();
}

void PopupWorldmap::ShowZones() {
    // FillZone looks its index up in the same list of open zones, so the count given here has to
    // come from that list.
    worldmapZoneItemGrid->Init(int(Table::Zone.GetOpenZones().size()), 0, {this, &PopupWorldmap::FillZone});
    if (const int focus = GetFocusIndex(); focus >= 0) worldmapZoneItemGrid->MoveToIndex(focus);
}

void PopupWorldmap::ShowPlayer() { // The animal's place on the path shows how many stages are cleared.
    const auto* zone = Table::Zone.TryGetZoneById(PlayState::GetReachedZoneId());
    if (!zone) return;
    const float zoneLength = worldmapZoneItemGrid->GetGrid().cellWidth;
    const float length = zoneLength * float(Table::Zone.GetOpenZones().size());
    // For cells 400 wide, five open zones and a highest stage of 25 in the third zone, with stages
    // 21 to 30: inZone is 4 / 10, x is 400 * 2.4 = 960, and the bar stands at 960 / 2000 = 0.48.
    // This needs OrderId to count from 1 without gaps.
    const float inZone = float(UserData::GetMaxStageId() - zone->StartStage) / float(zone->GetStageCount());
    const float x = zoneLength * (float(zone->OrderId - 1) + inZone);
    auto* path = spriteProcessBar->Get<SpriteWidget>();
    path->SetSpriteName(IsNight() ? "Path_Night" : "Path");
    path->SetWidth(int(length));
    spriteProcessBar->SetValue(x / length);
    Vector3 place = transMyPos->LocalPosition();
    place.x = x;
    transMyPos->SetLocalPosition(place);
}

void PopupWorldmap::FillZone(ReuseScrollItem* item, int index) {
    if (auto* cell = item->Get<PopupWorldmapZoneItem>())
        cell->Setup(*Table::Zone.GetOpenZones()[size_t(index)], isForWishLamp_, GetParentCamera(),
                    {this, &PopupWorldmap::OnZoneChosen});
}

PopupWorldmapZoneItem* PopupWorldmap::GetZoneItem(int zoneId) const {
    const auto& zones = Table::Zone.GetOpenZones();
    const auto found = std::ranges::find(zones, zoneId, &Table::tb_Zone::Id);
    const ReuseScrollItem* cell =
        found == zones.end() ? nullptr : worldmapZoneItemGrid->GetItemByIndex(int(found - zones.begin()));
    return cell ? cell->Get<PopupWorldmapZoneItem>() : nullptr;
}

void PopupWorldmap::OnZoneChosen(const Table::tb_Zone& zone, bool isAvailable) {
    if (!isAvailable) {
        SoundManager::PlayButtonSound();
        return ShowNoEntry(Say(isForWishLamp_ ? MapText::NoWish : MapText::Locked));
    }
    // The first choice stands until the sheet is gone; further presses, and those during a slide,
    // are ignored.
    if (chosenZoneId_ != 0 || IsSliding()) return;
    chosenZoneId_ = zone.Id;
    // The choice has to be noted before this, because ProcessClose picks its sound and its next
    // step by it.
    OnClose();
}

// While the night is closed, the notice names the stage after the constant: a value of 30 gives
// 31. Otherwise the grid is filled anew, because the other mode may have its focus on another
// zone.
void PopupWorldmap::OnChange_Mode() {
    if (!modeChange->IsOpen())
        return ShowNoEntry(Say(LobbyText::NightOpens, TableManager::GetConstInt(ConstKey::NightPlayStage, 0) + 1));
    ShowZones();
}

void PopupWorldmap::ShowNoEntry(std::string_view text) {
    labelNoEntry->SetText(text);
    // While a notice is still running, a new one only replaces its text.
    if (!noEntry_) StartSequence(noEntry_, ShowNotice(labelNoEntry->GetObject()));
}

// ---- The way back to the player's zone ----

void PopupWorldmap::OnFixedStep() {
    using enum ReuseScrollListGrid::ItemVisibility;
    const int focus = GetFocusIndex();
    // An unknown focus counts as visible, which hides both arrows. OnClicked_Focus relies on this,
    // as it passes the index on unchecked.
    const auto place = focus < 0 ? Show : worldmapZoneItemGrid->GetIndexVisibility(focus);
    objLeftMove->SetActive(place == Left);
    objRightMove->SetActive(place == Right);
}

void PopupWorldmap::OnClicked_Focus() {
    worldmapZoneItemGrid->MoveToIndex(GetFocusIndex());
}
