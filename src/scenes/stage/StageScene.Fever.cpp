// After a clear, each remaining turn becomes a special chip, and all of them go off. If the player skips this, the
// result is calculated at once.
#include "scenes/stage/StageScene.h"
#include "board/ActionNames.h"
#include "board/AreaInfoManager.h"
#include "board/BoardFx.h"
#include "board/ChipEventQueue.h"
#include "board/GenerateChipManager.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/GravityManager.h"
#include "board/IngameClock.h"
#include "board/ObjectActionList.h"
#include "board/ScoreManager.h"
#include "board/SharedRandom.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMainBoard.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/animation/Tween.h"
#include "engine/base/Random.h"
#include "engine/device/Application.h"
#include "engine/scene/Frame.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"

using enum ChipEventState;

namespace {
// Lengths in seconds.
constexpr float SlideSeconds = 0.5f, ChangeSeconds = 0.65f, GoldSeconds = 0.3f, PauseSeconds = 0.48f, QuietSeconds = 1,
                GoldFlightSeconds = 1.6f;
constexpr int ShotsOfVolley = 5, FramesOfShot = 2, Notes = 10; // The shots play a rising scale of this many notes.

// A special chip pays when it goes off, not when it breaks.
bool HasGoneOff(const Chip& chip) {
    // A chip whose break is still waiting in the queue has been asked to break but hasn't paid
    // yet, so CalculateFever must still count it.
    return chip.breakRequested && !Board::GetChipEventQueue().ContainsChipEvent(Waiting, ChipEventType::Break, &chip);
}
}

void StageScene::StartFever() {
    StartSequence(FeverFlow());
}

// Runs the bonus, either seen or calculated, then stores the clear and shows the result. A skip
// can come before the bonus or in the middle of it; CalculateFever then adds what PlayFever hadn't
// yet paid. Both change the score and gold, so they must finish before RecordStageClear.
Sequence StageScene::FeverFlow() {
    const bool hasFever = IngameState::HasClearBonus();
    if (hasFever) {
        SoundManager::PlayBgmNow("fever");
        if (remainTurns > 0) Board::GetScoreManager().lastBonusMoves = remainTurns;
        // Done for a skipped bonus too, since it comes before the choice between the two ways.
        ClearGimmicksForFever();
        const Vector3 middle = BoardSpace::CellToPosition(
            {(board->boardRect.xMin + board->boardRect.xMax) / 2, (board->boardRect.yMin + board->boardRect.yMax) / 2});
        FxPlace behind = FxOnBoard(middle);
        behind.layer = SortingLayer::Background;
        behind.order = 10;
        const FxRef glow = FxManager::PlayFx("Ingame_Bonus_BG_Glow", behind);
        const FxRef lights = FxManager::PlayFx("Ingame_Bonus_Dot", FxOnBoard(middle));
        if (!skipsBonus_) co_await PlayFever();
        FxManager::StopFx(glow);
        FxManager::StopFx(lights);
        // From here on special chips that still go off start no more gold flights, so they can't
        // add to the total beside the calculation.
        isFever_ = false;
        // PlayFever may have changed the speed, and it can end by a skip at several points, so the
        // speed is reset here for all of them.
        GameManager::SetTimeScale(1);
        if (skipsBonus_) co_await CalculateFever();
    }
    board->End();
    co_await NextFrame();
    const bool isStored = RecordStageClear();
    // The game closes only when the clear has been stored. Otherwise the flow goes on to the
    // result.
    if (isStored && isClosing_) {
        Application::Quit();
        co_return;
    }
    co_await NextFrame();
    // After a skip the board has already slid out in CalculateFever.
    if (hasFever && !skipsBonus_) {
        SlideBoardOut();
        co_await Seconds(SlideSeconds);
    }
    co_await WaitForOwnScreen();
    ShowResult(isStored);
}

void StageScene::AddShownTurns(int turns) {
    shownTurns = std::min(remainTurns, shownTurns + turns);
    if (auto* hud = StageSceneUI::GetInstance()) hud->SetTurnCount(shownTurns);
}

void StageScene::SlideBoardOut() {
    StageMainBoard::PlayBoardSlide(SlideSeconds);
    if (auto* hud = StageSceneUI::GetInstance()) hud->PlayHudTweens(SlideSeconds);
}

// Pays one leftover turn. clearBonusGold_ holds the total, the HUD only displays it, so the gold
// counts without a HUD as well. Replays earn nothing.
void StageScene::AddLeftoverGold() {
    if (IngameState::IsReplay) return;
    const int gold = TableManager::GetConstInt(ConstKey::LeftoverTurnGold);
    clearBonusGold_ += gold;
    if (auto* hud = StageSceneUI::GetInstance()) hud->AddFeverCount(gold);
}

// ---- Seen ----

Sequence StageScene::PlayFever() {
    // First turns the remaining turns into special chips and settles the matches this makes, then
    // sets off the special chips in rounds until nothing more happens. After a skip it returns
    // early and leaves the counters as they are, because CalculateFever works from them.
    if (auto* hud = StageSceneUI::GetInstance()) hud->SetFeverSkipVisible(true);
    if (remainTurns > 0) co_await ConvertTurns();
    while (!skipsBonus_ && board->ProcessMatches(MatchScanMode::Fever)) co_await SettleFever();
    if (skipsBonus_) co_return;

    // OnSpecialFired pays gold only while this is set. Special chips that go off in the matches
    // above come before it.
    isFever_ = IngameState::IsNormalType() && !IngameState::IsReplay;
    if (isFever_) GameManager::SetTimeScale(TableManager::GetConstFloat(ConstKey::FeverSpeed, 1));
    Board::GetGenerateChipManager().FillStageColors();
    // Falling chips can make new matches and new special chips, so each round collects the special
    // chips afresh. The loop ends after a round in which no chip accepted its blow and no match
    // followed.
    while (!skipsBonus_) {
        QueueSpecialChips();
        feverHits_ = 0;
        co_await SettleFever();
        Board::GetPrismEffect().ResetTurn();
        if (!board->ProcessMatches(MatchScanMode::Fever) && feverHits_ == 0) break; // The rest refuses to go off.
        co_await NextFrame();
    }
    co_await PauseUnlessSkipped(QuietSeconds);
}

// Only queues the chips in random order. SettleFever fires them one by one through FireFeverChip.
void StageScene::QueueSpecialChips() {
    std::vector<Chip*> chips;
    for (const auto& cell : AreaInfoManager::AllCells())
        if (board->boardRect.Contains(cell->point) && IsSpecial(cell->chip)) chips.push_back(cell->chip);
    for (Chip* chip : SharedRandom::ShuffleList(chips))
        Board::GetChipEventQueue().AddChipEvent(Waiting, ChipEventType::FeverSequence, chip);
}

// Runs the board each frame until no damage, break, move, fall, effect or waiting special chip is
// left, and fires the waiting chips meanwhile. A skip ends it at once, even on a moving board.
Sequence StageScene::SettleFever() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    const auto isListed = [&](ChipEventType kind) { return events.CountChipEvents(ChipEventState::All, kind) > 0; };
    using enum ChipEventType;
    for (int shots = 0, frame = 0;; ++frame) {
        board->RunBoardPass(MatchScanMode::Fever);
        GravityManager::RunGravityUntilStable();
        const bool isBusy = isListed(Damage) || isListed(Break) || isListed(Move) || isListed(FeverSequence) ||
                            GravityManager::HasPendingDrop() || GravityManager::HasPendingSlide() ||
                            !board->IsDamageDispatchDone() || Board::GetSpecialChipManager().HasActiveFx();
        if (!isBusy || skipsBonus_) co_return;
        // Without pending damage the volley is refilled, so firing goes on. While damage is
        // pending, at most five more shots leave, one every second frame, and then the board has
        // to work off its damage before the next volley.
        if (!isListed(Damage)) shots = ShotsOfVolley;
        if (shots > 0 && frame % FramesOfShot == 0) {
            FireFeverChip();
            --shots;
        }
        co_await NextFrame();
    }
}

void StageScene::FireFeverChip() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    ChipList& waiting = events.GetChipList(Waiting, ChipEventType::FeverSequence);
    std::erase_if(waiting, [](const auto& chip) { return !chip; }); // Another blow has hit it.
    if (waiting.empty()) return;
    const UseRef<Chip> chip = waiting.front();
    // Taken off the list before the blow, so a chip that refuses it isn't tried again in this
    // round and can't keep SettleFever busy for ever.
    waiting.erase(waiting.begin());
    // A prism needs its target colour before it is hit. The colour is then excluded for the prisms
    // that follow, until PlayFever resets this after the round.
    if (chip->record->Element == ChipElement::Prism)
        if (const ObjectRow colour = Board::GetPrismEffect().ChooseTargetColour()) {
            chip->targetRecord = colour;
            Board::GetPrismEffect().ExcludeColour(colour->Element);
        }
    // Only accepted blows count, which is how PlayFever learns that a round did nothing. The first
    // hit plays combo-1, the tenth combo-10 and the eleventh combo-1 again.
    if (events.ApplyDamage(chip, {.cause = DamageType::Fever}))
        SoundManager::PlaySound(fmt::format("combo-{}", feverHits_++ % Notes + 1));
}

// ---- Turns become special chips ----

// As many fruits as there are turns, or all of them.
std::vector<AreaInfo*> StageScene::PickFeverCells() const {
    std::vector<AreaInfo*> cells;
    for (const auto& cell : AreaInfoManager::AllCells())
        if (board->boardRect.Contains(cell->point) && cell->hasSlot && !cell->HasCoverLayer() && cell->chip &&
            cell->chip->record->Type == IngameObjectType::Normal)
            cells.push_back(cell.get());
    cells = SharedRandom::ShuffleList(cells);
    // For 12 turns and 9 fruits all 9 cells are kept; for 5 turns the first 5 of the shuffled
    // list. remainTurns must not be negative, as it is cast to an unsigned size.
    cells.resize(std::min(cells.size(), size_t(remainTurns)));
    return cells;
}

// Weighted choice. The draw must lie from 0 to below the total: with weights 3, 1 and 2, a draw of
// 3 leaves 0 after the first row and -1 after the second, so the second is chosen. An empty table
// gives null. The source of chance is passed in, as the seen and the calculated bonus use
// different ones.
StageScene::ObjectRow StageScene::DrawFeverKind(const std::function<int(int)>& draw) const {
    int total = 0;
    for (const auto& [row, weight] : feverSpecialWeights_) total += weight;
    int rest = draw(total);
    for (const auto& [row, weight] : feverSpecialWeights_)
        if ((rest -= weight) < 0) return row;
    return nullptr;
}

// Each turn passes from the shown count to a flight or, without a fruit, to unpaidTurns_. It is in
// one of these at a time, so a skip at any point lets CalculateFever pay for it.
Sequence StageScene::ConvertTurns() {
    const ObjectAction* flight = ObjectActionList::GetAction(ActionName::Fever, ActionName::FeverFlight);
    if (!flight) co_return;
    const std::vector<AreaInfo*> cells = PickFeverCells();
    float interval = flight->GetOptionFloat(1);
    // Gives the current wait and shortens the next one. Option 1 is the first wait, option 0 the
    // step and option 2 the least wait. With 0.3, 0.1 and 0.15 the waits are 0.3, 0.2, 0.15, 0.15.
    const auto nextInterval = [&] {
        return std::exchange(interval, std::max(flight->GetOptionFloat(2), interval - flight->GetOptionFloat(0)));
    };
    co_await PulseTurnCounter(ActionName::TurnCounterGrows);
    for (AreaInfo* cell : cells) {
        if (skipsBonus_) co_return;
        const ObjectRow row = DrawFeverKind([](int total) { return SharedRandom::BoardSource.Range(0, total); });
        // No turn has been taken off yet, so one that is passed over here stays in the shown count
        // and is handled by the loop below.
        if (!cell->chip || !row) continue;
        // Not awaited, so several flights overlap. feverFlights_ tells when all of them have
        // ended.
        StartSequence(FlyFeverChip(cell->chip, row));
        co_await IngameClock::Wait(nextInterval());
    }
    for (; !skipsBonus_ && shownTurns > 0; ++unpaidTurns_) { // No fruit is left for these turns.
        co_await IngameClock::Wait(nextInterval());
        AddShownTurns(-1);
        Board::GetScoreManager().AddLastBonus();
    }
    co_await PulseTurnCounter(ActionName::TurnCounterRests);
    while (!skipsBonus_ && feverFlights_ > 0) co_await NextFrame();
    // Gold is paid only after the last flight. The counter falls with each payment, so after a
    // skip just the rest is left for the calculation.
    for (; !skipsBonus_ && unpaidTurns_ > 0; --unpaidTurns_) {
        AddLeftoverGold();
        SoundManager::PlaySound("coin");
        co_await Seconds(GoldSeconds);
    }
    co_await PauseUnlessSkipped(PauseSeconds);
}

// The turn is taken off the counter as the flight starts, and the chip changes when the star
// arrives. The chip may disappear on the way; then nothing is changed, but the turn is used.
Sequence StageScene::FlyFeverChip(UseRef<Chip> chip, ObjectRow row) {
    const ObjectAction* flight = ObjectActionList::GetAction(ActionName::Fever, ActionName::FeverFlight);
    ++feverFlights_;
    AddShownTurns(-1);
    Board::GetScoreManager().AddLastBonus();
    SoundManager::PlaySound("turn-bonus");
    FxRef star;
    if (auto* hud = StageSceneUI::GetInstance()) {
        SceneObject* panel = hud->GetFxPanelTransform();
        star =
            FxManager::PlayFx("Ingame_Bonus_Remain_Moves_Fly",
                              {.parent = panel, .target = hud->GetTurnCountTransform(), .layer = SortingLayer::UIFx});
        if (star) {
            const Vector3 from = star->GetObject()->LocalPosition();
            const Vector3 to = panel->ToLocal(chip->GetObject()->Position());
            BezierMover::BeginWithControlPoints(star->GetObject(), flight->Duration, from, from + Vector3{200, 100, 0},
                                                to, flight->AnimCurve);
        }
    }
    co_await PauseUnlessSkipped(flight->Duration);
    FxManager::StopFx(star);
    if (chip && !skipsBonus_) {
        if (!row->FeverChangeFx.empty())
            FxManager::PlayFx(row->FeverChangeFx, {.parent = chip->GetObject()->Parent(), .target = chip->GetObject()});
        SoundManager::PlaySound("special-born");
        board->ChangeChipObject(chip, row);
    }
    // The flight still counts during the change, so ConvertTurns doesn't go on before the new chip
    // has been seen.
    co_await PauseUnlessSkipped(ChangeSeconds);
    // After a skip the count is left as it is, because CalculateFever adds its coins from it.
    if (!skipsBonus_) --feverFlights_;
}

// The gold of a special chip flies to where the bonus is counted.
void StageScene::OnSpecialFired(const Chip& chip) {
    if (isFever_) StartSequence(FlyFeverGold(chip.GetObject()->Position()));
}

// The gold enters the total at once, and the HUD follows when the coin lands. A skip during the
// flight therefore loses no gold, and HasGoneOff keeps the calculation from paying for the same
// chip again.
Sequence StageScene::FlyFeverGold(Vector3 from) {
    const int gold = TableManager::GetConstInt(ConstKey::LeftoverTurnGold);
    clearBonusGold_ += gold;
    auto* hud = StageSceneUI::GetInstance();
    if (!hud) co_return;
    SceneObject *panel = hud->GetFxPanelTransform(), *counter = hud->GetFeverTransform();
    const FxRef coin = FxManager::PlayFx(
        "Ingame_Bonus_Coin_Fly", {.parent = panel, .position = panel->ToLocal(from), .layer = SortingLayer::UIFx});
    if (coin) {
        BezierQuadratic::BeginRandom(coin->GetObject(), GoldFlightSeconds, panel->ToLocal(counter->Position()));
        TweenScale::Begin(coin->GetObject(), GoldFlightSeconds, {1, 1, 1}, {0.6f, 0.6f, 1});
    }
    co_await PauseUnlessSkipped(GoldFlightSeconds);
    FxManager::StopFx(coin);
    if (skipsBonus_) co_return;
    FxManager::PlayFx("Ingame_Bonus_Coin_FlyEnd", {.parent = panel, .target = counter, .layer = SortingLayer::UIFx});
    SoundManager::PlaySound("coin");
    hud->AddFeverCount(gold);
}

Sequence StageScene::PulseTurnCounter(std::string_view name) {
    const ObjectAction* pulse = ObjectActionList::GetAction(ActionName::Fever, name);
    auto* hud = StageSceneUI::GetInstance();
    const Ref<SceneObject> counter = hud ? hud->GetTurnCountTransform() : nullptr;
    // Without the action or the counter there is no pulse, and the conversion goes on at once.
    if (!pulse || !counter) co_return;
    const Vector3 from = pulse->GetOptionVector(0), to = pulse->GetOptionVector(1);
    for (float elapsed = 0; elapsed < pulse->Duration; elapsed += Time::Delta()) {
        counter->SetLocalScale(
            Maths::Lerp(from, to, Maths::Clamp01(pulse->AnimCurve.Evaluate(elapsed / pulse->Duration))));
        co_await NextFrame();
    }
    // The last frame seldom falls exactly on the end of the curve, so the final scale is set here.
    // This also covers a duration of zero.
    counter->SetLocalScale(to);
}

// ---- Skipped ----

Sequence StageScene::CalculateFever() {
    SlideBoardOut();
    ScoreManager& score = Board::GetScoreManager();
    // With two flights under way and three unpaid turns this adds 5.
    if (!IngameState::IsReplay) clearBonusGold_ += feverFlights_ + unpaidTurns_; // One coin for each, not the full pay.
    const auto draw = [](int total) { return Random::Range(0, total); };
    for (; shownTurns > 0; AddShownTurns(-1)) {
        // The chip is only drawn, not placed; its score is added directly. If no kind can be
        // drawn, the turn still brings its bonus and gold.
        if (const ObjectRow row = DrawFeverKind(draw)) AddSpecialChipScore(row->Element);
        score.AddLastBonus();
        AddLeftoverGold();
    }
    for (const auto& cell : AreaInfoManager::AllCells())
        if (board->boardRect.Contains(cell->point) && IsSpecial(cell->chip) && !HasGoneOff(*cell->chip)) {
            AddSpecialChipScore(cell->chip->record->Element);
            AddLeftoverGold();
        }
    co_await Seconds(SlideSeconds);
}

// The score is that of about as many fruits as the chip would break.
void StageScene::AddSpecialChipScore(ChipElement element) {
    using enum ChipElement;
    // Each kind of special chip scores as blocks of one fixed colour, with a random number of
    // them. For line chips the range follows the board: with a yMax of 9, a vertical one draws
    // between the bounds 7 and 10. Other elements add nothing.
    const auto add = [](ChipElement colour, int low, int high) {
        Board::GetScoreManager().AddBlockScore(colour, Random::Range(low, high));
    };
    switch (element) {
    case Vertical: return add(Blue, board->boardRect.yMax - 2, board->boardRect.yMax + 1);
    case Horizontal: return add(Red, board->boardRect.xMax - 2, board->boardRect.xMax + 1);
    case BigBomb: return add(Yellow, 10, 15);
    case SmallBomb: return add(Green, 2, 5);
    case Prism: return add(Purple, 16, 25);
    default: return;
    }
}

// Frees the board before the turns are converted, as PickFeverCells takes only normal chips
// without a cover layer. Cells without a chip are passed over and keep their covers.
void StageScene::ClearGimmicksForFever() {
    GimmickManager::GetBreakDropHandler().Clear();
    for (const auto& cell : AreaInfoManager::AllCells()) {
        // Held as a reference that empties itself, because damage to the covers may remove the
        // chip. That is why it is checked again before its bind is broken.
        const UseRef<Chip> chip = cell->chip;
        if (!chip || !board->boardRect.Contains(cell->point)) continue;
        GimmickManager::GetCoverLayerHandler().Damage(cell.get());
        if (cell->HasSlotCover())
            GimmickManager::GetCoverBlockHandler().Damage(cell.get(), cell->slotCover->life, false);
        if (!chip) continue;
        chip->BreakBind();
        // Fruits and special chips stay for the bonus; every other kind of chip gets a blow.
        if (chip->record->Type != IngameObjectType::Normal && chip->record->Type != IngameObjectType::SpecialChip)
            Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Fever, .at = cell->point});
    }
}
