/*
 * Reveals the board row by row and sends waves over it. For the intro, borders are registered
 * first, HideBoard prepares cells and borders, and Run then plays their appearance, so both walk
 * the same borders. Waves are started on the edge where chips enter; from there the cells carry
 * them on with the gravity and step delay they were given. The periodic routine uses the same
 * entry point, but waits until no other wave is running.
 */
#include "board/views/BoardSequences.h"
#include "board/Board.h"
#include "board/BoardHud.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/EmptySlot.h"
#include "board/cells/Slot.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/views/ActionNames.h"
#include "board/views/ObjectActionList.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "rules/stages/IngameState.h"
#include "ui/FxManager.h"
#include "util/GameEvents.h"

// ---- The intro ----

void BoardIntroSequence::RegisterBorderSlot(EmptySlot* border) {
    borders_.emplace(CellKey::MakeKey(border->GetPoint()), border);
}

EmptySlot* BoardIntroSequence::FindBorderSlot(Point2 place) const {
    const auto found = borders_.find(CellKey::MakeKey(place));
    return found == borders_.end() ? nullptr : found->second.Get();
}

void BoardIntroSequence::HideBoard() const {
    const Point4& board = Board::GetBoardRect();
    // The loop goes one cell beyond the board rectangle on each side, so places without a cell are
    // expected and skipped.
    for (int x = board.xMin - 1; x <= board.xMax + 1; ++x)
        for (int y = board.yMin - 1; y <= board.yMax + 1; ++y)
            if (AreaInfo* cell = AreaInfoManager::GetArea(x, y)) cell->PrepareAppear();
    // The map holds references that can become empty when a border is destroyed, hence the test
    // here and in Run.
    for (const auto& [key, border] : borders_)
        if (border) border->PrepareAppear();
}

// This reads the borders between waits, so the object has to outlive the last row.
Sequence BoardIntroSequence::Run(Action completed) const {
    co_await Seconds(ObjectActionList::GetDuration(ActionName::Intro, ActionName::IntroStart));
    SoundManager::PlaySound("board-slide");
    if (auto* hud = BoardHud::Get())
        FxManager::PlayFx("Stage_Start", {.parent = hud->GetFxPanelTransform(), .layer = SortingLayer::UIFx});
    const float wait = ObjectActionList::GetDuration(ActionName::Intro, ActionName::IntroRow);
    const int height = AreaInfoManager::Height();
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < AreaInfoManager::Width(); ++x) AreaInfoManager::GetArea(x, y)->PlayAppear();
        for (const auto& [key, border] : borders_) {
            if (!border || AreaInfoManager::GetArea(border->GetPoint())) continue; // Cells show their own.
            // Borders above or below the grid have no row of their own and join the nearest one.
            // With a height of 9, a border at y = -1 appears with row 0 and one at y = 9 with row
            // 8.
            if (std::clamp(border->GetPoint().y, 0, height - 1) == y) border->PlayAppear();
        }
        co_await Seconds(wait);
    }
    GimmickManager::ShowAfterIntro();
    EventBus::GetEvent<TutorialTriggerEvent>()
        .SetTrigger(TutorialTrigger::LevelStart)
        .SetTriggerValue(std::to_string(IngameState::GetStageId()))
        .Raise();
    // The caller may go on from here, while this sequence still has a second to run. Code after
    // this call must not count on the caller's state.
    completed();

    constexpr float untilAllIsSeen = 1; // Seconds.
    co_await Seconds(untilAllIsSeen);
    // The cells are looked up after the wait, and those without a slot have no shadow to hide.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->slot) cell->slot->HideCoveredShadow();
}

// ---- Waves ----

void BoardWaveEffect::StartWave(AreaWaveReason reason, bool nudgesChips) {
    // The old waves have to stop before the new one is added, or this call would end its own wave
    // too.
    AreaInfoManager::StopAllAreaWaves();
    AddWave(reason, nudgesChips);
}

void BoardWaveEffect::AddWave(AreaWaveReason reason, bool nudgesChips) {
    const Direction gravity = Board::GetGravityDirection();
    const Point4& board = Board::GetBoardRect();
    const bool isSideways = gravity == Direction::Left || gravity == Direction::Right;
    if (reason == AreaWaveReason::GravityBtn) {
        const bool isBackwards = gravity == Direction::Top || gravity == Direction::Left;
        FxManager::PlayFx(isSideways ? "Ingame_Gravity_Background_Way_Trail_RL"
                                     : "Ingame_Gravity_Background_Way_Trail_TD",
                          {.parent = StageMainBoard::GetLayerTransform(BoardLayer::FX),
                           .position = Board::GetCentre(),
                           .angle = isBackwards ? 180.0f : 0.0f});
    }
    const float delay = reason == AreaWaveReason::Periodic
                            ? ObjectActionList::GetDuration(ActionName::Periodic, ActionName::PeriodicWaveStep)
                            : ObjectActionList::GetDuration(ActionName::StageStart, ActionName::StartWaveStep);
    // Takes a position along the entry edge. For sideways gravity that is a row, otherwise a
    // column, and the other coordinate is fixed: gravity to the left starts at xMax, gravity to
    // the top at yMax. Gaps in the edge are skipped.
    const auto start = [&](int at) {
        const int x = gravity == Direction::Left ? board.xMax : board.xMin;
        const int y = gravity == Direction::Top ? board.yMax : board.yMin;
        if (AreaInfo* cell = isSideways ? AreaInfoManager::GetArea(x, at) : AreaInfoManager::GetArea(at, y))
            cell->StartWave({.reason = reason, .gravity = gravity, .delay = delay, .nudgesChips = nudgesChips});
    };
    const int min = isSideways ? board.yMin : board.xMin, max = isSideways ? board.yMax : board.xMax;
    // The wave starts in the middle and works outwards. With min 0 and max 8, the cells 4 to 8
    // start first, then 3 down to 0, so the middle is started once.
    const int middle = min + (max - min) / 2;
    for (int at = middle; at <= max; ++at) start(at);
    for (int at = middle - 1; at >= min; --at) start(at);
}

void BoardWaveEffect::StartPeriodic() {
    // A second call while a routine is held does nothing, so two routines can't run side by side.
    if (!periodic_) periodic_ = IngameClock::StartRoutine(Periodic());
}

void BoardWaveEffect::StopPeriodic() {
    IngameClock::StopRoutine(std::exchange(periodic_, nullptr));
}

Sequence BoardWaveEffect::Periodic() {
    // The interval is looked up anew for each round, and the routine ends if the action doesn't
    // exist.
    while (const ObjectAction* interval =
               ObjectActionList::GetAction(ActionName::Periodic, ActionName::PeriodicInterval)) {
        co_await Seconds(interval->Duration);
        // The board may have gone during the wait, and a wave needs its rectangle and gravity.
        if (!Board::GetInstance()) co_return;
        if (!AreaInfoManager::IsAnyAreaWaveRunning()) StartWave(AreaWaveReason::Periodic);
    }
}
