/*
 * Keeps the list of rockets that point along gravity, picks their clips by its current direction
 * and fires them. A rocket stays listed until it is fired or released. Fire starts a routine that
 * hits the cells of the path one after the other while the remove clip plays.
 */
#include "board/gimmicks/DirectionRocketHandler.h"
#include "board/Board.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/PathShot.h"
#include "board/IngameClock.h"
#include "util/Definitions.h"

using namespace ObjectAnimDefine;

namespace {
std::string_view ClipOf(std::array<std::string_view, 4> leftRightUpDown) {
    switch (Board::GetGravityDirection()) {
    case Direction::Left: return leftRightUpDown[0];
    case Direction::Right: return leftRightUpDown[1];
    case Direction::Top: return leftRightUpDown[2];
    // Down is also the fallback for any other direction.
    default: return leftRightUpDown[3];
    }
}

void PlayThenIdle(Chip* rocket, std::string_view clip) { // Rockets under ice don't move.
    const std::string_view idle = ClipOf({OB_idle_left, OB_idle_right, OB_idle_up, OB_idle_down});
    rocket->PlayAnimationSequence(clip, {}, rocket->IsBound() ? std::string_view() : idle);
}

void OnHit(Chip* rocket) {
    // A rocket without life left gets no hit clip, so it doesn't fall back to idle.
    if (rocket->life > 0) PlayThenIdle(rocket, ClipOf({OB_hit_left, OB_hit_right, OB_hit_up, OB_hit_down}));
}

Sequence HitPath(PathShot shot) {
    const Hold token = GimmickManager::AcquireBusyToken("rocket");
    // Walks a copy of the path, so a hit may change the shot's own list. Eight cells take 0.4
    // seconds at 0.05 each.
    for (const Point2 cell : std::vector(shot.GetCells())) {
        shot.Hit(cell);
        co_await IngameClock::Wait(0.05f);
    }
}
}

void DirectionRocketHandler::Register(Chip* chip) {
    rockets_.push_back(chip);
    Board* board = Board::GetInstance();
    chip->onDamaged = chip->onBindBreak = {board, [chip] { OnHit(chip); }};
    chip->AddReleaseCallback({board, [this](Chip* gone) { Forget(gone); }});
}

bool DirectionRocketHandler::Forget(const Chip* chip) {
    // The number of erased entries becomes the result: true only if the rocket was listed.
    return std::erase_if(rockets_, [=](const auto& rocket) { return rocket == chip; });
}

void DirectionRocketHandler::RefreshDirection() {
    for (const auto& rocket : rockets_)
        if (rocket) PlayThenIdle(rocket, ClipOf({OB_change_left, OB_change_right, OB_change_up, OB_change_down}));
}

float DirectionRocketHandler::Fire(Chip* chip) {
    // Taking the rocket off the list first makes a second call return 0 without another shot.
    if (!Forget(chip)) return 0;
    IngameClock::StartRoutine(HitPath(PathShot(chip, Board::GetGravityDirection())));
    const std::string_view clip = ClipOf({OB_remove_left, OB_remove_right, OB_remove_up, OB_remove_down});
    chip->PlayAnimationSequence(clip, {}, {});
    return chip->GetClipLength(clip) + 0.5f;
}
