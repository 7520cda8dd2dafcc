/*
 * Plays a stage without a person and reports how it went. The constructor seeds the random
 * numbers, enters the stage and loads its scene. Run then waits for the board to rest, makes the
 * move that Players chooses and repeats this; RunToTheEnd goes on until the board is over. Waits
 * during the play go through Step, so the result counts the frames of the play but not those of
 * loading. Tell words the same result, so it belongs after a run.
 */
#include "tools/bot/Play.h"
#include "board/chips/Chip.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/moves/MatchManager.h"
#include "board/ScoreManager.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scene.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/FX.h"

namespace {
constexpr int FramesUntilRest = 30 * 60; // A board that moves longer is broken.
constexpr int FramesUntilEnd = 5 * FramesUntilRest;
constexpr int FirstTurns = 8; // The moves of these turns are counted.

// The millions of the number choose the type: 2'000'015 gives 2, a Tower, while 15 gives 0 and
// falls to Normal.
IngameType TypeOf(int stage) {
    switch (stage / 1'000'000) {
    case 1: return IngameType::Night;
    case 2: return IngameType::Tower;
    case 3: return IngameType::Occupy;
    default: return IngameType::Normal;
    }
}

// A special chip is one, wherever it may go.
bool IsChoice(const HintInfo& move) {
    // With a tap and four swaps in the list, a special chip adds 1 and not 5: only the move
    // without a target cell counts.
    return !move.targetCell || !IsSpecial(move.movingChip);
}
}

void Film::Step() {
    if (folder.empty()) return Frame::Run(false);
    // With a folder, every must not be 0, as it divides here. With 3, the pictures are 00003,
    // 00006 and so on. The one film is shared, so the numbers run on from play to play.
    const bool isShown = ++frame % every == 0;
    if (isShown) Application::DrawNextFrame();
    Application::Turn();
    if (isShown) WritePng(Graphics::ReadFrame(), fmt::format("{}/{:05}.png", folder, frame));
}

void Play::LeaveOutViews(const Template& screen) {
    // This changes the template itself, so it has to come before the plays that are to do without
    // the view.
    DestroyNow(screen.Root()->GetBelow<StageSceneUI>(true)->GetObject());
    // A tube's paint comes with its drop, a stone's beds with its splinters, and a kite strikes where its view lands.
    Table::FX.Load("NameID,ResourceName\nTube_Fly,Tube_Fly\nStone_Spread,Stone_Spread\nKite_Fly,Kite_Fly");
    SoundManager::isGoingBack = true;
}

Play::Play(const Template& screen, int stage, std::optional<int> turns, uint64_t seed) {
    // This comes before anything of the stage is made, so that whatever draws from Random, the
    // players included, follows from the seed.
    Random::SetSeed(seed);
    IngameState::EnterStage(TypeOf(stage), stage);
    // A constructor that throws gets no destructor call, so this is asked before the scene is
    // made. If both are missing, the message names the row.
    if (!IngameState::GetStageRecord() || !IngameState::GetStageMap())
        throw std::runtime_error(
            fmt::format("stage {} has no {}", stage,
                        IngameState::GetStageRecord() ? "map: content/Stages" : "row: content/rules/places.py"));
    Scenes::Make("play");
    stage_ = Instantiate(screen.Root())->GetBelow<StageScene>();
    const SequenceRef preload = stage_->StartSequence(stage_->Preload());
    while (preload) film.Step(); // Not counted, as it takes longer the first time.
    stage_->StartScene();
    if (turns) stage_->SetTurns(*turns);
}

Play::~Play() {
    DestroyNow(stage_->GetObject());
    Scenes::Unload("play");
    for (int i = 0; i < 5; ++i) film.Step();
}

// ---- Playing ----

void Play::Step() {
    film.Step();
    ++result_.frames;
    result_.shuffles = stage_->board->GetShuffleCount();
}

bool Play::IsAtRest() const {
    return stage_->moves.canSwipe && stage_->CanShowHint() && !stage_->board->isSwapping &&
           stage_->board->swapPair.IsEmpty() && stage_->board->IsDamageDispatchDone() && !GimmickManager::IsBusy();
}

// Only at rest is it won: a stone may still bring a goal back.
bool Play::WaitForTurn() {
    for (int i = 0, quiet = 0; i < FramesUntilRest; ++i) {
        if (stage_->board->IsDecided()) return false;
        // Rest must be seen four times in a row, with a frame between each: one busy frame sets
        // the count back to 0. So a short pause while things still fall isn't taken for the end.
        quiet = IsAtRest() ? quiet + 1 : 0;
        if (quiet > 3) return !StageMissionManager::AreAllMissionsComplete();
        Step();
    }
    // Only a board that has used up its 1800 frames, half a minute at 60 a second, gets here. A
    // decided or won one returns false without a fault.
    result_.fault = fmt::format(
        "never rests: {}{}{}{}", stage_->board->DescribeHolds(), stage_->moves.canSwipe ? "" : " no input",
        Board::IsBoardLoopRunning() ? " the loop runs" : "", stage_->board->isSwapping ? " a swap runs" : "");
    return false;
}

Result Play::Run(PlayerKind player) {
    double offered = 0;
    // The turns are looked at after the wait, when what the last move set off has settled.
    while (WaitForTurn() && stage_->remainTurns > 0) {
        if (const auto way = Players::ChooseGravity(player, Board::GetMatchManager().FindMoves())) {
            stage_->gravity.Request(*way);
            if (!WaitForTurn()) break;
        }
        // The moves are looked for again, since those found before a turn of gravity may be gone.
        const auto moves = Board::GetMatchManager().FindMoves();
        const auto move = Players::Choose(player, moves);
        if (!move) { // The board will shuffle itself.
            Step();
            continue;
        }
        Players::Make(*move);
        if (++result_.turns <= FirstTurns) offered += double(std::ranges::count_if(moves, IsChoice));
    }
    // The sum is divided by the turns that were counted: 5 after 5 turns, 8 after 20, and 1 after
    // none, which avoids a division by zero.
    result_.moves = offered / std::clamp(result_.turns, 1, FirstTurns);
    result_.score = Board::GetScoreManager().GetScore();
    if (StageMissionManager::AreAllMissionsComplete()) return result_;
    // From here on the play counts as lost, and 0 turns tells RunToTheEnd and Tell so.
    result_.turns = 0;
    if (!result_.fault.empty()) return result_;
    // A plain loss gets a fault too, the goals that are left, so a fault alone doesn't mean a
    // broken board.
    if (stage_->remainTurns > 0) result_.fault = "dead board: ";
    for (const MissionInfo& mission : StageMissionManager::GetMissions())
        if (!mission.IsComplete())
            result_.fault += fmt::format("{} {} left. ", mission.remaining, EnumText(mission.element));
    return result_;
}

Result Play::RunToTheEnd(PlayerKind player) {
    Run(player);
    if (result_.turns == 0) return result_;
    for (int i = 0; !stage_->board->IsOver(); ++i) {
        // The turns stay as they are, so Tell still calls this play won and adds the fault.
        if (i > FramesUntilEnd) {
            result_.fault = "never ends: what the turns left bring";
            break;
        }
        Step();
    }
    result_.score = Board::GetScoreManager().GetScore();
    return result_;
}

std::string Play::Tell() const {
    const Board& board = *stage_->board;
    std::string text = result_.turns > 0 ? fmt::format("won in {} turns.", result_.turns) : "lost:";
    if (!result_.fault.empty()) text += fmt::format(" {}", Text::Trim(result_.fault));
    text += fmt::format(" {} points, {:.2f} seconds, {} shuffles, longest combo {}. Broken:", result_.score,
                        result_.frames / 60.0, result_.shuffles, board.GetMaxCombo());
    for (const auto& [element, count] : board.GetBrokenChipCounts())
        text += fmt::format(" {} {}", count, EnumText(element));
    text += ". Made:";
    for (const EnumEntry& element : EnumTableOf(ChipElement{}).Entries())
        if (const int count = board.GetSpecialMakeCount(std::string(element.name)))
            text += fmt::format(" {} {}", count, element.name);
    return text;
}
