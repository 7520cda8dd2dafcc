/*
 * Counts what the board reports against the goals of the stage, and has the HUD show it. An event
 * is first offered, unit by unit, to the curtain and champagne handlers; the rest goes to the
 * first open goal that counts it. CountMission reduces that goal at once and sets off what its
 * completion brings, whereas the picture may follow later, as with a cover that must first arrive.
 * The goals themselves lie in IngameState, so the static questions and the counting work on the
 * same list.
 */
#include "board/StageMissionManager.h"
#include "board/Board.h"
#include "board/BoardHud.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/ChampagneHandler.h"
#include "board/gimmicks/CurtainHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/MailBoxHandler.h"
#include "board/moves/GenerateChipManager.h"
#include "board/special/SpecialChipManager.h"
#include "tables/IngameObject.h"

namespace {
// Finds the first goal that passes the test. Null if none does.
template <class Test> MissionInfo* FindFirst(Test test) {
    // The result points into the deque itself. Goals appended later leave such pointers valid, but
    // clearing the list doesn't.
    auto& missions = StageMissionManager::GetMissions();
    const auto found = std::ranges::find_if(missions, test);
    return found == missions.end() ? nullptr : &*found;
}
MissionInfo* FindNaming(ChipElement element) {
    return FindFirst([&](const MissionInfo& mission) { return mission.Names(element); });
}

void ShowCount(const MissionInfo& mission) {
    if (auto* hud = BoardHud::Get()) hud->UpdateMissionCount(mission, GoalCount::WhatIsLeft);
}

bool FliesToHud(const MissionInfo& mission) {
    const MissionPlyType type = mission.record->MissionPlyType;
    return type == MissionPlyType::Mission || type == MissionPlyType::Max;
}
}

// ---- Events ----

// Pieces of a block fly as they look. To a goal, each lamp of a colour bomb flies as the bomb that the HUD shows.
std::string StageMissionManager::Collected::TakeIcon(bool isForGoal) const {
    if (element == ChipElement::BigColor || (element == ChipElement::BigColorBomb && !isForGoal))
        if (const std::string icon = chip ? chip->TakePieceIcon() : std::string(); !icon.empty()) return icon;
    // The row is used without a test, so the element must have one. ReportMissionEvent checks this
    // before it makes a Collected.
    return Table::IngameObject.TryGetIngameObjectByElementAndGrade(element)->MissionPlyIcon;
}

bool StageMissionManager::ReportMissionEvent(MissionType kind, ChipElement element, Chip* chip, AreaInfo* cell,
                                             int count) {
    if (!Table::IngameObject.TryGetIngameObjectByElementAndGrade(element)) return false;
    Collected collected{kind, element, chip, {}};
    // The chip's place goes before the cell's. With neither, the place stays empty, and the event
    // is counted without anything flying.
    if (chip)
        collected.place = chip->GetObject()->Position();
    else if (cell)
        collected.place = cell->GetPosition();

    while (count > 0 && OfferToGimmicks(collected)) --count;
    // Of five units, two may go to the handlers, which leaves 3 for a goal. If they take all five,
    // the event still counts as reported, though no goal has changed.
    if (count < 1) return true;
    const MissionInfo* mission = CountMission(kind, element, count);
    if (!mission) return false;
    const bool isSeen = collected.place && FliesToHud(*mission) && !Board::GetInstance()->IsDecided();
    bool isFlying = false;
    for (int i = 0; isSeen && i < count; ++i) {
        const std::string icon = collected.TakeIcon(true);
        if (icon.empty()) continue;
        collectEffect_.FlyMissionTarget(*mission, *collected.place, icon);
        isFlying = true;
    }
    // Without an icon under way, because none was allowed or each came back empty, the new count
    // is shown right here.
    if (!isFlying) ShowCount(*mission);
    return true;
}

// Takes one unit per call, and asks the champagne handler only if no curtain wants it. The
// caller's loop can thus spread one event over several takers.
bool StageMissionManager::OfferToGimmicks(const Collected& collected) {
    auto unit = GimmickManager::GetCurtainHandler().TakeMissionEvent(collected.kind, collected.element);
    if (!unit) unit = GimmickManager::GetChampagneHandler().TakeMissionEvent(collected.kind, collected.element);
    if (!unit) return false;
    const std::string icon = collected.place ? collected.TakeIcon(false) : std::string();
    // A unit that is taken is counted as arrived in one of two ways: at once if there is no icon,
    // or when the icon lands. The callback holds its own copy of the unit for that.
    if (icon.empty())
        unit->CountArrived();
    else
        collectEffect_.FlyToPoint(*collected.place, unit->GetCounterPosition(), icon,
                                  std::string(unit->GetArrivalSound()), [unit] { unit->CountArrived(); });
    return true;
}

// The goal is reduced before the cover sets off, so the rules are ahead of the HUD during the
// flight. Each early return calls arrived itself, because the caller may be waiting for it.
void StageMissionManager::CollectMissionCover(MissionType kind, ChipElement element, CoverContainer* cover,
                                              const Action& arrived) {
    const MissionInfo* mission = CountMission(kind, element, 1);
    if (!mission || Board::GetInstance()->IsDecided()) return arrived();
    if (!FliesToHud(*mission)) {
        ShowCount(*mission);
        return arrived();
    }
    // The callback keeps the goal's address and this manager, so both must still exist when the
    // cover lands.
    collectEffect_.FlyCoverToMission(*mission, cover, [this, mission, arrived] {
        ShowCount(*mission);
        collectEffect_.PlayTick(*mission);
        arrived();
    });
}

void StageMissionManager::CountBrushPaint() {
    if (const MissionInfo* mission = CountMission(MissionType::SlotPaint, ChipElement::BlockBrush, 1))
        ShowCount(*mission);
}

// Changes all goals with exactly this element, of whatever kind. The completion steps run if a
// goal is complete afterwards, even if it was so before the call.
void StageMissionManager::SetMissionCount(ChipElement element, int count) {
    for (MissionInfo& mission : GetMissions()) {
        if (mission.element != element) continue;
        mission.SetRemaining(count);
        if (mission.IsComplete()) OnMissionCompleted(mission);
        ShowCount(mission);
    }
}

MissionInfo* StageMissionManager::CountMission(MissionType kind, ChipElement element, int count) {
    MissionInfo* mission = FindOpenMission(kind, element);
    if (!mission) return nullptr;
    // The goal was still open here, so the completion steps below run just when this count closes
    // it.
    mission->Reduce(count);
    if (mission->IsComplete()) OnMissionCompleted(*mission);
    return mission;
}

void StageMissionManager::OnMissionCompleted(const MissionInfo& mission) {
    Board::GetGenerateChipManager().RemoveMissionSupply(mission.element);
    switch (mission.element) {
    case ChipElement::Oyster: GimmickManager::GetOysterHandler().BreakAll(); break;
    case ChipElement::MailBox: GimmickManager::GetMailBoxHandler().CloseAll(); break;
    default: Board::GetSpecialChipManager().RebuildTargets();
    }
    // A goal that waited for this one may be complete now without a count of its own, so its
    // display is renewed. The comparison is by address and needs the goal from the list, not a
    // copy.
    for (const MissionInfo& waiting : GetMissions())
        if (waiting.prerequisite == &mission && waiting.IsComplete()) ShowCount(waiting);
    if (IsWinFinal()) GimmickManager::OnStageCleared();
}

// ---- What is still to be done ----

bool StageMissionManager::AreAllMissionsComplete() {
    return !FindFirst([](const MissionInfo& mission) { return !mission.IsComplete(); });
}
bool StageMissionManager::IsWinFinal() {
    // A goal with its prerequisite set keeps this false, even if it is complete itself.
    return AreAllMissionsComplete() && !FindFirst([](const MissionInfo& mission) { return mission.prerequisite; });
}

MissionInfo* StageMissionManager::FindOpenMission(MissionType kind, ChipElement element) {
    return FindFirst(
        [&](const MissionInfo& mission) { return mission.Counts(kind, element) && !mission.IsComplete(); });
}

MissionInfo* StageMissionManager::FindMission(MissionType kind, ChipElement element) {
    return FindFirst(
        [&](const MissionInfo& mission) { return mission.missionType == kind && mission.element == element; });
}

bool StageMissionManager::HasMissionFor(ChipElement element) {
    return FindNaming(element);
}
bool StageMissionManager::IsMissionForComplete(ChipElement element) {
    const MissionInfo* mission = FindNaming(element);
    return mission && mission->IsComplete();
}
bool StageMissionManager::HasOpenMissionFor(ChipElement element) {
    // Both calls look at the first goal that names the element. If that one is complete and a
    // second is open, the answer is false; HasOpenTargetMission looks further, but needs the exact
    // element.
    return HasMissionFor(element) && !IsMissionForComplete(element);
}
bool StageMissionManager::HasOpenTargetMission(ChipElement element) {
    return FindFirst([&](const MissionInfo& mission) { return mission.element == element && !mission.IsComplete(); });
}
bool StageMissionManager::HasOpenBrushPaintMission() {
    const MissionInfo* mission = FindMission(MissionType::SlotPaint, ChipElement::BlockBrush);
    return mission && !mission->IsComplete();
}
bool StageMissionManager::IsOnlyOpenMissionBrush() {
    // The lists must be equal in length too: two open brush goals give two entries, and so false.
    return GetOpenMissionElements() == std::vector{ChipElement::BlockBrush};
}

std::vector<ChipElement> StageMissionManager::GetOpenMissionElements() {
    std::vector<ChipElement> elements;
    for (const MissionInfo& mission : GetMissions())
        if (!mission.IsComplete()) elements.push_back(mission.element);
    return elements;
}
