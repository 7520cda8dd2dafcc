/*
 * Plays the end of a won stage and adds up its score and gold. Celebrate is the joy over the
 * reached goals; Play then clears the gimmicks and runs Show, where turns fly to fruits and
 * special chips are fired in rounds until a round brings nothing new. A skip is just the flag
 * isSkipped_, which the sequences test after their waits, so they wind down by themselves. What
 * they leave open stays in flights_, unpaidTurns_ and the stage's shownTurns, and CountRest pays
 * it from there while the board slides out. A change to when one of these counts moves therefore
 * changes what a skip pays.
 */
#include "scenes/stage/ClearBonus.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTweener.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/CoverContainer.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/GravityManager.h"
#include "board/ScoreManager.h"
#include "board/SharedRandom.h"
#include "board/special/PrismEffect.h"
#include "board/special/SpecialChipManager.h"
#include "board/views/ActionNames.h"
#include "board/views/BoardFx.h"
#include "board/views/ObjectActionList.h"
#include "board/views/StageMainBoard.h"
#include "core/GameManager.h"
#include "core/SoundManager.h"
#include "engine/animation/Movers.h"
#include "engine/animation/Tween.h"
#include "engine/base/Random.h"
#include "engine/scene/Frame.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"

using enum ChipEventState;

namespace {
constexpr float SlideSeconds = 0.5f, ChangeSeconds = 0.75f, GoldSeconds = 0.3f, PauseSeconds = 0.48f, QuietSeconds = 1,
                GoldFlightSeconds = 1.6f;
constexpr int ShotsOfVolley = 5, Notes = 10; // The shots play a rising scale of this many notes.
// Counted in rings round the middle cell. The burst comes after the second ring, with eight still
// to follow.
constexpr int WaveRings = 10, WaveBurstRing = 2;
// The special chips that turns become, each with the constant that says how often.
constexpr std::pair<ChipElement, std::string_view> Kinds[] = {
    {ChipElement::Horizontal, ConstKey::FeverWeightHorizontal},
    {ChipElement::Vertical, ConstKey::FeverWeightVertical},
    {ChipElement::SmallBomb, ConstKey::FeverWeightSmallBomb},
    {ChipElement::BigBomb, ConstKey::FeverWeightBigBomb}};

// A special chip pays when it goes off, not when it breaks.
bool HasGoneOff(const Chip& chip) {
    // A chip whose Break event is still waiting has been condemned but has not paid yet, so the
    // flag alone would make CountRest leave it out.
    return chip.breakRequested && !Board::GetChipEventQueue().ContainsChipEvent(Waiting, ChipEventType::Break, &chip);
}

Point2 MiddleCell() {
    // Whole cells, rounded down: a board from 0 to 8 has its middle at 4, one from 0 to 7 at 3.
    const Point4& board = Board::GetBoardRect();
    return {(board.xMin + board.xMax) / 2, (board.yMin + board.yMax) / 2};
}

// A wave from the middle of the board.
Sequence PlayWave(Point2 middle) {
    const ObjectActionGroup* group = ObjectActionList::GetGroup(ActionName::MissionWave);
    const auto find = [&](std::string_view name) { return group ? group->GetAction(name) : nullptr; };
    const ObjectAction *delay = find(ActionName::MissionWaveDelay), *pop = find(ActionName::MissionWavePop),
                       *step = find(ActionName::MissionWaveRing);
    // With no group, find returns null for all three, so this test also covers the use of *group
    // at the end.
    if (!delay || !pop || !step) co_return;
    co_await Seconds(delay->Duration);
    for (int ring = 1; ring <= WaveRings; ++ring) {
        SoundManager::PlaySound(fmt::format("combo-{}", ring));
        // Goes over the full square, not just its rim: ring 2 looks at 25 cells, 9 of which ring 1
        // has looked at already. A cell that AddGlowCell refuses gets neither the pop nor the
        // effect.
        for (int x = middle.x - ring; x <= middle.x + ring; ++x)
            for (int y = middle.y - ring; y <= middle.y + ring; ++y) {
                AreaInfo* cell = Board::IsInBoard({x, y}) ? AreaInfoManager::GetArea(x, y) : nullptr;
                if (!cell || !cell->slot || !AreaInfoManager::AddGlowCell(cell)) continue;
                if (cell->chip)
                    cell->chip->PlayTween(TweenChannel::Scale, pop->GetOptionFloat(0), pop->Duration, false,
                                          pop->GetOptionVector(1), pop->GetOptionVector(2), pop->AnimCurve);
                SceneObject* slot = cell->slot->GetObject();
                FxManager::PlayFx("Clear_Cell", {.parent = slot->Parent(), .target = slot});
            }
        co_await Seconds(step->Duration);
        if (ring != WaveBurstRing) continue;
        FxManager::PlayFx("Clear_Centre", FxOnBoard(BoardSpace::CellToPosition(middle)));
        SoundManager::PlaySound("reward");
    }
    AreaInfoManager::StartSlotGlow(*group);
}
}

ClearBonus::Earnings ClearBonus::GetLeast() const {
    // Works out the result ahead of the bonus and changes nothing. With 200 gold so far, 3 turns
    // left and 50 coins for a turn, it gives 350 gold; in a replay the turns bring no gold, and
    // without a clear bonus they bring neither gold nor score.
    const ScoreManager& score = Board::GetScoreManager();
    const int turns = IngameState::HasClearBonus() ? stage_.remainTurns : 0;
    const int coins = IngameState::IsReplay() ? 0 : TableManager::GetConstInt(ConstKey::LeftoverTurnGold);
    return {score.GetScore() + turns * score.GetLastBonus(turns), gold + turns * coins};
}

Sequence ClearBonus::PauseUnlessSkipped(double seconds) {
    // The end is fixed at the first call and the flag is read again in every frame, so a skip ends
    // the pause at the next frame. If the skip came earlier, not even one frame is lost.
    for (const double end = Time::Now() + seconds - Time::Tolerance; !isSkipped_ && Time::Now() < end;)
        co_await NextFrame();
}

Sequence ClearBonus::SlideBoardOut() {
    StageMainBoard::PlayBoardSlide(SlideSeconds);
    if (auto* hud = StageSceneUI::GetInstance()) hud->PlayHudTweens(SlideSeconds);
    // Waits with plain Seconds, since Play also runs this after a skip, when PauseUnlessSkipped
    // would return at once and cut the slide short.
    co_await Seconds(SlideSeconds);
}

Sequence ClearBonus::Celebrate() {
    if (auto* hud = StageSceneUI::GetInstance()) hud->CheerGoals();
    co_await PauseUnlessSkipped(1.2);
    if (GimmickManager::ClearCoversAndCurtains()) co_await PauseUnlessSkipped(0.7);
    // The wave runs beside this sequence and is not awaited. The two pauses after it give it 1.75
    // seconds; unless the player skips, it may go on beyond them, and a skip has to stop it by
    // hand.
    const SequenceRef wave = stage_.StartSequence(PlayWave(MiddleCell()));
    co_await PauseUnlessSkipped(1);
    co_await PauseUnlessSkipped(0.75);
    if (isSkipped_) Component::StopSequence(wave);
}

// ---- The bonus ----

Sequence ClearBonus::Play() {
    // A skip may have come during Celebrate already. Then the music stays as it is and Show is
    // passed over, but the gimmicks are still cleared before the rest is counted.
    if (!isSkipped_) SoundManager::PlayBgmNow("fever");
    ClearGimmicks();
    const Vector3 middle = BoardSpace::CellToPosition(MiddleCell());
    FxPlace behind = FxOnBoard(middle);
    behind.layer = SortingLayer::Background;
    behind.order = 10;
    const FxRef glow = FxManager::PlayFx("Ingame_Bonus_BG_Glow", behind);
    const FxRef lights = FxManager::PlayFx("Ingame_Bonus_Dot", FxOnBoard(middle));
    if (!isSkipped_) co_await Show();
    FxManager::StopFx(glow);
    FxManager::StopFx(lights);
    // Reset here and not in Show, because Show has several ways out and a skip in the firing phase
    // would otherwise leave the game running at the fever speed.
    isFiring_ = false;
    GameManager::SetTimeScale(1);
    // Seen to its end, Show has paid for everything itself. Counting the rest as well is for the
    // skipped case.
    if (!isSkipped_) co_return;
    // Started before the count and awaited after it, so both run at the same time and Play ends
    // with the slower of the two.
    const SequenceRef slide = stage_.StartSequence(SlideBoardOut());
    co_await CountRest();
    co_await slide;
}

void ClearBonus::AddLeftoverGold() {
    if (IngameState::IsReplay()) return;
    const int coins = TableManager::GetConstInt(ConstKey::LeftoverTurnGold);
    // The sum and the counter on the HUD rise together here, unlike in FlyGold, where the counter
    // waits for the coin to land.
    gold += coins;
    if (auto* hud = StageSceneUI::GetInstance()) hud->AddFeverCount(coins);
}

// ---- Seen ----

Sequence ClearBonus::Show() {
    if (stage_.remainTurns > 0) co_await ConvertTurns();
    do co_await Settle(); // What still lay on the board has burst before the special chips go off.
    while (!isSkipped_ && stage_.board->ProcessMatches(MatchScanMode::Fever));
    if (isSkipped_) co_return;

    // Set after the first settling, so a special chip that goes off in a chain before this point
    // brings no gold through OnSpecialFired.
    isFiring_ = IngameState::IsNormalType() && !IngameState::IsReplay();
    if (isFiring_) GameManager::SetTimeScale(TableManager::GetConstFloat(ConstKey::FeverSpeed, 1));
    Board::GetGenerateChipManager().FillStageColors();
    // One round for the special chips that lie on the board now. Those born from falling fruits
    // and matches in a round are queued by the next one.
    while (!isSkipped_) {
        Board::GetPrismEffect().ResetTurn();
        QueueSpecialChips();
        // Serves two ends: it places the sound on the scale, which starts anew with the round, and
        // at zero after settling it shows that no blow was accepted.
        hits_ = 0;
        co_await Settle();
        if (!stage_.board->ProcessMatches(MatchScanMode::Fever) && hits_ == 0) break; // The rest refuses to go off.
        co_await NextFrame();
    }
    co_await PauseUnlessSkipped(QuietSeconds);
}

void ClearBonus::QueueSpecialChips() {
    // Gathered first and queued in shuffled order. FireNextChip takes from the front of the list,
    // so this order is the order of firing.
    std::vector<Chip*> chips;
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Board::IsInBoard(cell->point) && IsSpecial(cell->chip)) chips.push_back(cell->chip);
    for (Chip* chip : SharedRandom::ShuffleList(chips))
        Board::GetChipEventQueue().AddChipEvent(Waiting, ChipEventType::FeverSequence, chip);
}

Sequence ClearBonus::Settle() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    const auto isListed = [&](ChipEventType kind) { return events.CountChipEvents(ChipEventState::All, kind) > 0; };
    using enum ChipEventType;
    // One pass of the board in each frame until nothing is pending. Without queued chips, as in
    // the first settling and while matches burst, FireNextChip finds an empty list and this is a
    // plain wait for rest.
    for (int shots = 0;;) {
        stage_.board->RunBoardPass(MatchScanMode::Fever);
        GravityManager::RunGravityUntilStable();
        // Chips still waiting for their shot count as busy too, otherwise the round would end
        // between two volleys.
        const bool isBusy = isListed(Damage) || isListed(Break) || isListed(Move) || isListed(FeverSequence) ||
                            GravityManager::HasPendingDrop() || GravityManager::HasPendingSlide() ||
                            !stage_.board->IsDamageDispatchDone() || Board::GetSpecialChipManager().HasActiveFx();
        if (!isBusy || isSkipped_) co_return;
        // A volley is up to five shots, one in a frame. Once they are spent, the next volley waits
        // until no Damage event is listed; if the list runs empty earlier, the count goes back to
        // five at once.
        if (!isListed(Damage)) shots = ShotsOfVolley;
        if (shots > 0) {
            FireNextChip();
            --shots;
        }
        co_await NextFrame();
    }
}

void ClearBonus::FireNextChip() {
    ChipEventQueue& events = Board::GetChipEventQueue();
    ChipList& waiting = events.GetChipList(Waiting, ChipEventType::FeverSequence);
    std::erase_if(waiting, [](const auto& chip) { return !chip; }); // Another blow has hit it.
    if (waiting.empty()) return;
    // Copied out before the erase, which moves the other entries and would leave a reference to
    // the front pointing at the wrong chip.
    const UseRef<Chip> chip = waiting.front();
    waiting.erase(waiting.begin());
    // The target has to be set before the blow. The colour is then passed to ExcludeColour with a
    // view to the next prism of the round; Show calls ResetTurn when a new round begins. If no
    // colour is found, the prism is hit all the same.
    if (chip->record->Element == ChipElement::Prism)
        if (const ObjectRow colour = Board::GetPrismEffect().ChooseTargetColour()) {
            chip->targetRecord = colour;
            Board::GetPrismEffect().ExcludeColour(colour->Element);
        }
    // Only an accepted blow counts and sounds. The first plays combo-1, the tenth combo-10, and
    // the eleventh starts again at combo-1.
    if (events.ApplyDamage(chip, {.cause = DamageType::Fever}))
        SoundManager::PlaySound(fmt::format("combo-{}", hits_++ % Notes + 1));
}

// ---- Turns become special chips ----

// As many fruits as there are turns, or all of them.
std::vector<AreaInfo*> ClearBonus::PickCells() const {
    // Takes plain fruits in open cells. With 12 of them and 5 turns it gives 5 cells, with 3
    // fruits and 5 turns just 3, and ConvertTurns turns the other two into gold. Show has made
    // sure that remainTurns is above zero, which the cast to size_t relies on.
    std::vector<AreaInfo*> cells;
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Board::IsInBoard(cell->point) && cell->hasSlot && !cell->HasCoverLayer() && cell->chip &&
            cell->chip->record->Type == IngameObjectType::Normal)
            cells.push_back(cell.get());
    cells = SharedRandom::ShuffleList(cells);
    cells.resize(std::min(cells.size(), size_t(stage_.remainTurns)));
    return cells;
}

ClearBonus::ObjectRow ClearBonus::DrawKind(const std::function<int(int)>& draw) const {
    // A weighted draw: the weights are taken off the drawn number one by one, and the kind that
    // brings it below zero wins. With weights 40, 30, 20 and 10 a draw of 75 leaves 35, then 5,
    // then -15, so it is SmallBomb. The draw must lie from 0 up to, but not including, the total.
    int total = 0;
    for (const auto& [element, weight] : Kinds) total += TableManager::GetConstInt(weight);
    int rest = draw(total);
    for (const auto& [element, weight] : Kinds)
        if ((rest -= TableManager::GetConstInt(weight)) < 0)
            return Table::IngameObject.TryGetIngameObjectByElementAndGrade(element);
    // Reached when the draw was not below the total, for instance when all weights are zero. Both
    // callers test for null.
    return nullptr;
}

Sequence ClearBonus::ConvertTurns() {
    const ObjectAction* flight = ObjectActionList::GetAction(ActionName::Fever, ActionName::FeverFlight);
    if (!flight) co_return;
    const std::vector<AreaInfo*> cells = PickCells();
    float interval = flight->GetOptionFloat(1);
    const auto nextInterval = [&] {
        // Gives the present interval and shortens the next one, down to a floor. With a step of
        // 0.05, a start of 0.2 and a floor of 0.1 the waits are 0.2, 0.15, 0.1, 0.1 and so on.
        return std::exchange(interval, std::max(flight->GetOptionFloat(2), interval - flight->GetOptionFloat(0)));
    };
    co_await PulseTurnCounter(ActionName::TurnCounterGrows);
    for (AreaInfo* cell : cells) {
        if (isSkipped_) co_return;
        const ObjectRow row = DrawKind([](int total) { return SharedRandom::BoardSource.Range(0, total); });
        // The chip may have gone since the cells were picked. The turn then stays in shownTurns,
        // and the loop below treats it like one that found no fruit.
        if (!cell->chip || !row) continue;
        // Not awaited, so several turns are in the air at once; flights_ tells when the last has
        // landed.
        stage_.StartSequence(FlyTurn(cell->chip, row));
        co_await IngameClock::Wait(nextInterval());
    }
    // The score is added right away, as for a turn that flies. The gold is put off in
    // unpaidTurns_, where CountRest finds it after a skip.
    for (; !isSkipped_ && stage_.shownTurns > 0; ++unpaidTurns_) { // No fruit is left for these turns.
        co_await IngameClock::Wait(nextInterval());
        stage_.AddShownTurns(-1);
        Board::GetScoreManager().AddLastBonus(stage_.remainTurns);
    }
    co_await PulseTurnCounter(ActionName::TurnCounterRests);
    // Noted now, because the count is back at zero when the last line asks for it.
    const bool isGoldPaid = unpaidTurns_ > 0;
    if (!isGoldPaid) co_await PauseUnlessSkipped(PauseSeconds); // While the last turns still fly.
    while (!isSkipped_ && flights_ > 0) co_await NextFrame();
    // A replay pays no gold, so the coins would sound for nothing.
    if (IngameState::IsReplay()) unpaidTurns_ = 0;
    // The count falls after the wait but before the skip is tested, so a turn that has been paid
    // here is not paid again by CountRest.
    for (; !isSkipped_ && unpaidTurns_ > 0; --unpaidTurns_) {
        AddLeftoverGold();
        SoundManager::PlaySound("coin");
        co_await Seconds(GoldSeconds);
    }
    if (isGoldPaid) co_await PauseUnlessSkipped(PauseSeconds);
}

Sequence ClearBonus::FlyTurn(UseRef<Chip> chip, ObjectRow row) {
    const ObjectAction* flight = ObjectActionList::GetAction(ActionName::Fever, ActionName::FeverFlight);
    // The turn leaves the counter and gives its score at take-off, while the chip changes on
    // landing. After a skip in mid-air CountRest therefore owes it gold but no score.
    ++flights_;
    stage_.AddShownTurns(-1);
    Board::GetScoreManager().AddLastBonus(stage_.remainTurns);
    SoundManager::PlaySound("turn-bonus");
    FxRef star;
    if (auto* hud = StageSceneUI::GetInstance()) {
        SceneObject* panel = hud->GetFxPanelTransform();
        star =
            FxManager::PlayFx("Ingame_Bonus_Remain_Moves_Fly",
                              {.parent = panel, .target = hud->GetTurnCountTransform(), .layer = SortingLayer::UIFx});
        if (star) {
            const Vector3 from = star->GetObject()->LocalPosition();
            // The star hangs under the panel, so the chip's place on the board is turned into the
            // panel's own coordinates.
            const Vector3 to = panel->ToLocal(chip->GetObject()->Position());
            BezierMover::BeginWithControlPoints(star->GetObject(), flight->Duration, from, from + Vector3{200, 100, 0},
                                                to, flight->AnimCurve);
        }
    }
    co_await PauseUnlessSkipped(flight->Duration);
    FxManager::StopFx(star);
    SoundManager::PlaySound("special-born");
    // The chip may have been destroyed during the flight, which empties the reference. After a
    // skip it stays a fruit, or CountRest would find one more special chip to pay.
    if (chip && !isSkipped_) {
        if (!row->FeverChangeFx.empty())
            FxManager::PlayFx(row->FeverChangeFx, {.parent = chip->GetObject()->Parent(), .target = chip->GetObject()});
        stage_.board->ChangeChipObject(chip, row);
    }
    co_await PauseUnlessSkipped(ChangeSeconds);
    // Left standing after a skip, so that CountRest can see how many flights were cut off.
    if (!isSkipped_) --flights_;
}

void ClearBonus::OnSpecialFired(const Chip& chip) {
    // Passes the position and not the chip, which may be gone long before the coin lands.
    if (isFiring_) stage_.StartSequence(FlyGold(chip.GetObject()->Position()));
}

// The gold of a special chip flies to where the bonus is counted.
Sequence ClearBonus::FlyGold(Vector3 from) {
    const int coins = TableManager::GetConstInt(ConstKey::LeftoverTurnGold);
    // Paid at the start of the flight, so a skip or a missing HUD loses no gold. There is no test
    // for a replay because isFiring_ is not set in one.
    gold += coins;
    auto* hud = StageSceneUI::GetInstance();
    if (!hud) co_return;
    SceneObject *panel = hud->GetFxPanelTransform(), *counter = hud->GetFeverTransform();
    const FxRef coin = FxManager::PlayFx(
        "Ingame_Bonus_Coin_Fly",
        {.parent = panel, .position = panel->ToLocal(from), .layer = SortingLayer::UIFx, .order = 200});
    if (coin) {
        BezierQuadratic::BeginRandom(coin->GetObject(), GoldFlightSeconds, panel->ToLocal(counter->Position()));
        TweenScale::Begin(coin->GetObject(), GoldFlightSeconds, {1, 1, 1}, {0.6f, 0.6f, 1})->usesGameTime = true;
    }
    co_await PauseUnlessSkipped(GoldFlightSeconds);
    FxManager::StopFx(coin);
    if (isSkipped_) co_return;
    FxManager::PlayFx("Ingame_Bonus_Coin_FlyEnd", {.parent = panel, .target = counter, .layer = SortingLayer::UIFx});
    SoundManager::PlaySound("coin");
    hud->AddFeverCount(coins);
}

Sequence ClearBonus::PulseTurnCounter(std::string_view name) {
    const ObjectAction* pulse = ObjectActionList::GetAction(ActionName::Fever, name);
    auto* hud = StageSceneUI::GetInstance();
    const Ref<SceneObject> counter = hud ? hud->GetTurnCountTransform() : nullptr;
    if (!pulse || !counter) co_return;
    const Vector3 from = pulse->GetOptionVector(0), to = pulse->GetOptionVector(1);
    // Runs to its end even if the player skips. A duration of zero passes the loop by, so there is
    // no division by zero.
    for (float elapsed = 0; elapsed < pulse->Duration; elapsed += Time::Delta()) {
        counter->SetLocalScale(
            Maths::Lerp(from, to, Maths::Clamp01(pulse->AnimCurve.Evaluate(elapsed / pulse->Duration))));
        co_await NextFrame();
    }
    // The loop stops short of the end: with 0.1 seconds and frames of 0.04 its last step is at 80
    // percent, and without this line the counter would keep a size in between.
    counter->SetLocalScale(to);
}

// ---- Skipped ----

// Each coin is counted in a frame of its own, while the board slides out.
Sequence ClearBonus::CountRest() {
    const bool isPaid = !IngameState::IsReplay();
    // Noted before the first wait, and as elements instead of chips, so the list holds even if the
    // chips are destroyed.
    std::vector<ChipElement> specials; // Blows under way may still hit them meanwhile.
    for (const auto& cell : AreaInfoManager::AllCells())
        if (Board::IsInBoard(cell->point) && IsSpecial(cell->chip) && !HasGoneOff(*cell->chip))
            specials.push_back(cell->chip->record->Element);
    // Turns whose score is already counted but whose gold or chip is still due. With 2 in flight
    // and 3 unpaid, 5 gold are added in a single frame.
    if (const int waiting = flights_ + unpaidTurns_; isPaid && waiting > 0) {
        gold += waiting; // One coin for each, not the full pay.
        co_await NextFrame();
    }
    const auto draw = [](int total) { return Random::Range(0, total); };
    // Turns that have not left the counter. Their chip is drawn as in ConvertTurns, but it is not
    // made; just its score is added.
    for (; stage_.shownTurns > 0; stage_.AddShownTurns(-1)) {
        if (const ObjectRow row = DrawKind(draw)) AddSpecialChipScore(row->Element);
        Board::GetScoreManager().AddLastBonus(stage_.remainTurns);
        AddLeftoverGold();
        // Without coins to count up there is nothing to see, so a replay does the whole rest
        // without these waits.
        if (isPaid) co_await NextFrame();
    }
    for (const ChipElement element : specials) {
        AddSpecialChipScore(element);
        AddLeftoverGold();
        if (isPaid) co_await NextFrame();
    }
}

// The score is that of about as many fruits as the chip would break.
void ClearBonus::AddSpecialChipScore(ChipElement element) {
    using enum ChipElement;
    const auto add = [](ChipElement colour, int low, int high) {
        Board::GetScoreManager().AddBlockScore(colour, Random::Range(low, high));
    };
    switch (element) {
    // A line chip is worth about one column or row, so its bounds follow the board: with yMax 8
    // they are 6 and 9. The bounds of the bombs and the prism are fixed.
    case Vertical: return add(Blue, stage_.board->boardRect.yMax - 2, stage_.board->boardRect.yMax + 1);
    case Horizontal: return add(Red, stage_.board->boardRect.xMax - 2, stage_.board->boardRect.xMax + 1);
    case BigBomb: return add(Yellow, 10, 15);
    case SmallBomb: return add(Green, 2, 5);
    case Prism: return add(Purple, 16, 25);
    default: return;
    }
}

void ClearBonus::ClearGimmicks() {
    GimmickManager::GetBreakDropHandler().Clear();
    for (const auto& cell : AreaInfoManager::AllCells()) {
        // Held by a reference that empties when the chip is destroyed, because the blows to the
        // covers may take the chip with them. That is why it is tested again further down.
        const UseRef<Chip> chip = cell->chip;
        if (!chip || !Board::IsInBoard(cell->point)) continue;
        GimmickManager::GetCoverLayerHandler().Damage(cell.get());
        // The blow is as strong as the life that is left, so a cover of several layers does not
        // need several blows.
        if (cell->HasSlotCover())
            GimmickManager::GetCoverBlockHandler().Damage(cell.get(), cell->slotCover->life, false);
        if (!chip) continue;
        chip->BreakBind();
        // Fruits and special chips are spared, since the bonus needs them; other chips are hit
        // here, and the settling in Show carries out what follows.
        if (chip->record->Type != IngameObjectType::Normal && chip->record->Type != IngameObjectType::SpecialChip)
            Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Fever, .at = cell->point});
    }
}
