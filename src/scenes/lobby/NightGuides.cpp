/*
 * Fills the popups that lead the player on when the start button has no stage to open, and the one
 * that explains the workshop. For the move guide, BuildRows lists the zones still worth playing,
 * the grid asks for its cells through OnItemRefresh, and a tap on a cell switches the mode and
 * moves the lobby there. The popup for the end of all stages chooses its words and icon by mode,
 * while the workshop's popup only has texts to translate.
 */
#include "scenes/lobby/NightGuides.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/PlayState.h"
#include "scenes/lobby/LobbyScene.h"
#include "scenes/lobby/Names.h"
#include "tables/Say.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "ui/ReuseScrollListGrid.h"
#include "userdata/UserData.h"

DESCRIBED(PopupNightModeMoveGuideItem)
DESCRIBED(PopupNightModeMoveGuide)
DESCRIBED(PopupZoneUpdateReady)
DESCRIBED(PopupBlockEventInfo)

// ---- Where to play on by night ----

void PopupNightModeMoveGuideItem::Setup(const NightMoveGuideRow& row) {
    // Stored for the tap, which comes later. The grid reuses cells, so each Setup has to replace
    // all that the previous row left.
    row_ = row;
    objNormal->SetActive(!row.isNight);
    objNight->SetActive(row.isNight);
    const auto* zone = Table::Zone.TryGetZoneById(row.zoneId);
    if (!zone) return;
    labelTitle->SetText(Say(MapText::ZoneNumber, zone->OrderId));
    Texts::SetLocaleText(labelDesc, zone->Locale);
    // The bool serves as the index: false takes colour 0 and true colour 1, so labelColor needs
    // two entries.
    for (Label* label : {labelTitle.Get(), labelDesc.Get()}) label->SetColor(labelColor[row.isNight]);
}

void PopupNightModeMoveGuideItem::OnClicked_Guide() {
    // The mode is set before the move, so that whatever the move refreshes already reads the new
    // one.
    UserData::SetNightMode(row_.isNight);
    if (auto* lobby = LobbyScene::GetInstance()) lobby->MoveToZone(row_.zoneId); // The move closes this popup.
}

void PopupNightModeMoveGuide::LocalizeTexts() {
    Texts::LocalizeLabel(labelTitle);
    Texts::LocalizeLabel(labelDesc);
}

void PopupNightModeMoveGuide::Setup() {
    reuseGrid->Init(0, 0, {this, &PopupNightModeMoveGuide::OnItemRefresh});
    PlayOpenTween();
}

void PopupNightModeMoveGuide::ShowState() {
    // The rows must be in place before the count, because OnItemRefresh reads rows_ by the index
    // the grid hands it.
    rows_ = BuildRows();
    reuseGrid->SetCount(int(rows_.size()));
}

// A stage can be played by night once it is cleared by day.
std::vector<NightMoveGuideRow> PopupNightModeMoveGuide::BuildRows() {
    std::vector<NightMoveGuideRow> rows;
    // The day's row comes first and is left out once no day stage remains.
    if (!PlayState::IsPastLastOpenStage()) rows.push_back({PlayState::GetReachedZoneId(), false});
    for (const Table::tb_Zone* zone : Table::Zone.GetOpenZones()) {
        // Stopping here relies on zones sorted by rising Id. With zone 3 as the last cleared one,
        // zone 4 ends the loop; a zone before it without an open night is only skipped.
        if (zone->Id > PlayState::GetLastClearedZoneId()) break;
        if (Stages::FindOpenNight(*zone)) rows.push_back({zone->Id, true});
    }
    return rows;
}

void PopupNightModeMoveGuide::OnItemRefresh(ReuseScrollItem* item, int index) {
    if (auto* cell = item->Get<PopupNightModeMoveGuideItem>()) cell->Setup(rows_[size_t(index)]);
}

// ---- Nowhere ----

void PopupZoneUpdateReady::ShowState() {
    const bool isNight = UserData::IsNightMode();
    labelTitle->SetText(Say(isNight ? MapText::AllNights : MapText::AllDays));
    labelClear->SetText(Say(isNight ? MapText::AllNightsClear : MapText::AllDaysClear));
    const auto text = PlayState::IsAllNightStagesCleared() ? MapText::AllNightsDesc : MapText::AllDaysDesc;
    labelDesc->SetText(Say(text, UserData::GetNickname()));
    spriteMode->SetSpriteName(isNight ? "Icons/Night" : "Icons/Day");
    Texts::LocalizeLabel(labelConfirm);
}

void PopupZoneUpdateReady::CloseStep(bool callBack) {
    // Played here so that closing clicks whichever way leads to this step.
    SoundManager::PlayButtonSound();
    BasePopup::CloseStep(callBack);
}

// ---- The workshop ----

void PopupBlockEventInfo::LocalizeTexts() {
    for (Label* label : {labelTitle.Get(), labelDesc.Get(), labelSubDesc1.Get(), labelSubDesc2.Get(),
                         labelSubDesc3.Get(), labelHelp.Get(), labelContinue.Get()})
        Texts::LocalizeLabel(label);
}
