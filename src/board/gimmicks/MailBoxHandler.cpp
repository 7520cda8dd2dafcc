#include "board/gimmicks/MailBoxHandler.h"
#include "board/Board.h"
#include "board/ChipContainer.h"
#include "board/ChipEventQueue.h"
#include "board/IngameClock.h"
#include "board/special/SpecialChipManager.h"
#include "tables/IngameObject.h"

namespace {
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
    if (mailBoxes_.empty() || !closed || closed->Grade != 0) return;
    Forget(mailBoxes_);
    IngameClock::StartRoutine(Close(std::exchange(mailBoxes_, {}), closed));
}

// Boxes that are still being hit close a little later, or the hit would break them.
Sequence MailBoxHandler::Close(std::vector<UseRef<ChipContainer>> boxes, const Table::tb_IngameObject* closed) {
    const Hold effect = Board::BeginPlayingEffect("letter boxes");
    while (!boxes.empty()) {
        std::erase_if(boxes, [&](const auto& box) {
            if (!box) return true;
            const bool isHit =
                box->IsActionRunning(ChipActionType::Damage) ||
                Board::GetChipEventQueue().ContainsChipEvent(ChipEventState::All, ChipEventType::Damage, box);
            if (isHit) return false;
            if (box->IsBound()) box->BreakBind();
            box->life = 0; // Its row follows its life.
            box->SetRecord(closed, false);
            return true;
        });
        co_await NextFrame();
    }
}

void OysterHandler::Register(ChipContainer* oyster) {
    oysters_.push_back(oyster);
}

void OysterHandler::BreakAll() {
    if (oysters_.empty()) return;
    Forget(oysters_);
    IngameClock::StartRoutine(Break(std::exchange(oysters_, {})));
}

Sequence OysterHandler::Break(std::vector<UseRef<ChipContainer>> oysters) {
    const Hold effect = Board::BeginPlayingEffect("oysters");
    co_await IngameClock::Wait(0.25f);
    for (const auto& oyster : oysters) {
        if (!oyster) continue;
        if (oyster->IsBound()) oyster->BreakBind();
        Board::GetChipEventQueue().AddChipEvent(ChipEventState::Waiting, ChipEventType::Break, oyster);
    }
    co_await NextFrame();
}
