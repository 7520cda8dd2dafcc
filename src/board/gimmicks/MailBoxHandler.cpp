/*
 * Holds the registered letter boxes and oysters until their handler is told to finish them. Both
 * handlers first withdraw them as group targets, then empty the list while handing it on, so a
 * second call does nothing. Each box gets a routine of its own, as it waits for its own hits,
 * while the oysters share one.
 */
#include "board/gimmicks/MailBoxHandler.h"
#include "board/Board.h"
#include "board/chips/ChipContainer.h"
#include "board/chips/ChipEventQueue.h"
#include "board/IngameClock.h"
#include "board/special/SpecialChipManager.h"
#include "tables/IngameObject.h"
#include "util/Definitions.h"

namespace {
// Chips that are gone aren't taken out of the lists, so null entries are expected here and in the
// routines.
void Forget(const std::vector<UseRef<ChipContainer>>& boxes) {
    for (const auto& box : boxes)
        if (box) Board::GetSpecialChipManager().RemoveGroupTarget(box);
}
}

void MailBoxHandler::Register(ChipContainer* box) {
    mailBoxes_.push_back(box);
}

void MailBoxHandler::CloseAll() {
    const auto* closed = Table::IngameObject.TryGetIngameObjectByElementAndGrade(ChipElement::MailBox, 0);
    // Without a row of grade 0 the boxes stay registered and keep their look.
    if (mailBoxes_.empty() || !closed || closed->Grade != 0) return;
    Forget(mailBoxes_);
    for (const auto& box : std::exchange(mailBoxes_, {})) IngameClock::StartRoutine(Close(box, closed));
}

// Boxes that are still being hit close once their letter is in. The hit would break them otherwise.
Sequence MailBoxHandler::Close(UseRef<ChipContainer> box, const Table::tb_IngameObject* closed) {
    const Hold effect = Board::BeginPlayingEffect("letter box");
    const auto isHit = [&] {
        return box && (box->IsActionRunning(ChipActionType::Damage) ||
                       Board::GetChipEventQueue().ContainsChipEvent(ChipEventState::All, ChipEventType::Damage, box));
    };
    // After a hit its clip is waited out, and then the loop asks again, since another hit may have
    // come in during that time.
    while (isHit()) {
        co_await NextFrame();
        if (!isHit() && box) co_await IngameClock::Wait(box->GetClipLength(ObjectAnimDefine::OB_hit));
    }
    if (!box) co_return;
    if (box->IsBound()) box->BreakBind();
    box->life = 0; // Its row follows its life.
    box->SetRecord(closed, false);
}

void OysterHandler::Register(ChipContainer* oyster) {
    oysters_.push_back(oyster);
}

void OysterHandler::BreakAll() {
    if (oysters_.empty()) return;
    Forget(oysters_);
    IngameClock::StartRoutine(Break(std::exchange(oysters_, {})));
}

// Takes the list by value, because the routine outlives the call and the member is empty by then.
Sequence OysterHandler::Break(std::vector<UseRef<ChipContainer>> oysters) {
    const Hold effect = Board::BeginPlayingEffect("oysters");
    co_await IngameClock::Wait(0.25f);
    for (const auto& oyster : oysters) {
        if (!oyster) continue;
        if (oyster->IsBound()) oyster->BreakBind();
        Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::Break, oyster);
    }
    // Keeps the effect held for one more frame after the breaks are queued.
    co_await NextFrame();
}
