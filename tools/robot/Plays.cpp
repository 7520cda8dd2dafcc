// Whole plays by a restless player, who taps whatever there is: from the popup before a stage until the lobby is back.
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/moves/MatchManager.h"
#include "board/StageMissionManager.h"
#include "core/Lessons.h"
#include "core/SceneLoadingManager.h"
#include "engine/base/Random.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/scene/Frame.h"
#include "rules/characters/CharacterLists.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "scenes/stage/PopupStageStart.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include "tables/Zone.h"
#include "tools/robot/Board.h"
#include "tools/robot/Commands.h"
#include "tools/robot/Sight.h"
#include "ui/PopupScene.h"
#include "userdata/UserData.h"
#include "util/GameIds.h"

namespace {
using UserData::SavedStage;
// A play has 120 rounds of acting and then up to 400 of going home. If the lobby isn't back after
// these 520, Play gives up with a fault.
constexpr int MostActions = 120; // After that the player goes home.
constexpr int MostWaysHome = 400;
// Normal stands here twice, so an even draw among the six gives it one play in three and the
// others one in six.
constexpr IngameType Modes[] = {IngameType::Normal, IngameType::Normal, IngameType::Night,
                                IngameType::League, IngameType::Tower,  IngameType::Occupy};

// ---- The books: what the log says is what the player has ----

std::map<int64_t, int64_t> balance; // Count of each item, by its id.
// The seq of the last record that was read; -1 lets a first record with seq 0 through. It outlives
// a run of plays, so the next run goes on behind it, although balance starts empty again.
int64_t lastRecord = -1;

// Checks twice. Each new record must lead from the known count to the count it states: after 500,
// an increase of 20 must state 520. Then the counts reached that way must be what the player
// really has.
void CheckBooks() {
    const auto& records = ClientLogManager::GetFinishedRecords();
    for (const LogD& record : records) {
        const bool isMoney = record.log_id == int(LogId::MoneyIncrease) || record.log_id == int(LogId::MoneyDecrease);
        const bool isItem = record.log_id == int(LogId::ItemIncrease) || record.log_id == int(LogId::ItemDecrease);
        // The list still holds records of earlier calls. Counting one again would add its amount a
        // second time.
        if (record.seq <= lastRecord || (!isMoney && !isItem)) continue;
        const bool isMore = record.log_id == int(LogId::MoneyIncrease) || record.log_id == int(LogId::ItemIncrease);
        // Money records carry the amount and the new count in the second pair of fields, item
        // records in the first.
        const int64_t amount = isMoney ? record.use_num2 : record.use_num1,
                      now = isMoney ? record.new_num2 : record.new_num1;
        const auto known = balance.find(record.entity_id);
        // The first record of an item has nothing to be compared with, so its own count is taken
        // as the start of the chain.
        const int64_t expected = known == balance.end() ? now : known->second + (isMore ? amount : -amount);
        if (expected != now)
            throw Fault(
                fmt::format("the books are wrong: expected {}, found {}", expected, ClientLogManager::ToText(record)));
        balance[record.entity_id] = now;
    }
    // Moves past records of other kinds too. It relies on the last record having the highest seq.
    if (!records.empty()) lastRecord = records.back().seq;
    // Finds changes that left no record. Items without a record since balance was cleared aren't
    // looked at.
    for (const auto& [item, count] : balance)
        if (RewardManager::GetCount(int(item)) != count)
            throw Fault(fmt::format("the log says {} of item {}, the player has {}", count, item,
                                    RewardManager::GetCount(int(item))));
}

// ---- The player ----

// Most goals are too far for somebody who moves by chance.
bool HelpAlong() {
    // False means that nothing was changed, which lets Play try again in a later round and makes
    // win fail.
    const StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) return false;
    for (MissionInfo& mission : StageMissionManager::GetMissions())
        if (mission.remaining > 3) mission.SetRemaining(3);
    // True also if no goal was above 3. A goal with 40 to go now has 3, one with 2 keeps its 2.
    return true;
}

// Popups may still lie over the lobby; EnterFromLobby closes them before it opens its own.
bool IsHome() {
    return SceneLoadingManager::GetMainSceneType() == SceneType::Lobby && !SceneLoadingManager::IsChangingScene();
}

// One object plays one stage. Its choices are all drawn from chance_, so the seed fixes the order
// of the draws. Play enters from the lobby, then calls Act and later GoHome round by round, and
// checks the books after each round.
class RestlessPlayer {
public:
    explicit RestlessPlayer(uint64_t seed) : chance_(seed) {}

    // Returns the mode, the number of the stage and the last of three telling popups that was
    // seen. The play ends as soon as the lobby is back, whether the stage was won, lost or left.
    std::string Play() {
        mode_ = Modes[size_t(chance_.Range(0, int(std::size(Modes))))];
        // Range leaves out its upper end, as its use for indices shows. So this is 1 to 59, within
        // the 60 stages that plays clears beforehand.
        const int number = chance_.Range(1, 60);
        // Night stages have their numbers behind an offset. The report and the faults show the
        // number without it.
        EnterFromLobby(mode_ == IngameType::Night ? Stages::NightIdOffset + number : number);
        std::string result;
        // One play in three gets its goals cut. The flag stays up until HelpAlong has found a
        // playable stage, then falls, so the help comes once.
        bool isHelped = chance_.Range(0, 2) == 0;
        for (int action = 0; action < MostActions + MostWaysHome; ++action) {
            if (IsHome()) return fmt::format("{} {} {}", EnumText(mode_), number, result);
            // A later popup of this list overwrites an earlier one if both are open, and the
            // result stays when the popup has closed.
            for (const PopupId popup : {PopupId::TurnAdd, PopupId::StageExit, PopupId::StageClearReward})
                if (PopupScene::IsActive(popup)) result = EnumText(popup);
            if (isHelped && HelpAlong()) isHelped = false;
            action < MostActions ? Act() : GoHome();
            // After every round, so that a wrong count is reported close to the action that caused
            // it.
            CheckBooks();
        }
        throw Fault(fmt::format("{} {} does not end: {}", EnumText(mode_), number, DescribeStage()));
    }

private:
    // Used for the fault message alone. It lists only the states that hold, as in "started, in its
    // turns, 12 turns, 1 popups", followed by what holds up the board.
    static std::string DescribeStage() {
        const StageScene* stage = StageScene::GetInstance();
        if (!stage) return "no stage is there";
        const std::pair<std::string_view, bool> states[] = {{"started", stage->isStart},
                                                            {"in its turns", stage->isTurnLoopStarted},
                                                            {"decided", stage->board->IsDecided()},
                                                            {"ending", stage->board->IsOver()},
                                                            {"done", StageMissionManager::AreAllMissionsComplete()},
                                                            {"moving", Board::IsBoardLoopRunning()},
                                                            {"takes swipes", stage->moves.canSwipe},
                                                            {"below another screen", !stage->IsSceneActive()}};
        std::string text;
        for (const auto& [name, holds] : states)
            if (holds) text += fmt::format("{}, ", name);
        return text + fmt::format("{} turns, {} popups\n", stage->remainTurns, PopupScene::GetOpenPopupCount()) +
               stage->board->DescribeHolds();
    }

    // Returns once the lobby is no longer at rest as the main scene, which is taken as the sign
    // that the stage is loading.
    void EnterFromLobby(int stage) {
        RunUntil(IsHome, "the lobby");
        // Sets the gold instead of adding to it, so what GiveAll gave is replaced. The plays begin
        // with anything from no gold to plenty.
        constexpr int amounts[] = {0, 300, 700, 50'000};
        constexpr MorvLogType cause = MorvLogType::Cheat;
        RewardManager::ApplyItem(ItemApplyMode::Set, FixedItemId::Gold, amounts[chance_.Range(0, 4)], cause,
                                 ClientLogManager::NewKey(cause));
        // Each attempt closes what lies over the lobby and starts again from the popup. After
        // twenty in vain the play fails.
        for (int attempt = 0; IsHome(); ++attempt) { // Gifts and stories may come first.
            if (attempt == 20) throw Fault(fmt::format("{} {} does not begin", EnumText(mode_), stage));
            Run(60);
            PopupScene::CloseAllPopups();
            // Must come before the popup: Setup receives the mode but not the stage, which is set
            // here.
            IngameState::EnterStage(mode_, stage);
            if (auto* popup = PopupScene::Open<PopupStageStart>(PopupId::StageStart)) popup->Setup(mode_, true);
            Run(30);
            // Items are tapped in the first attempt only, so a repeated attempt doesn't tap them
            // again. A draw of 3 taps item_3, item_2 and item_1; a draw of 0 taps none.
            for (int i = attempt == 0 ? chance_.Range(0, 4) : 0; i > 0; --i) TapIfSeen(fmt::format("item_{}", i));
            TapIfSeen("labelPlay");
            Run(30);
        }
    }

    // One roll from 0 to 99 chooses: 60 in 100 are moves, 18 taps, 2 each for the back key,
    // closing popups, a pause and a new window size, and the last 14 just wait.
    void Act() {
        const int roll = chance_.Range(0, 100);
        // The 20 rolls that get past this are 80 or more, so with the exit popup open neither a
        // move nor a tap follows. The comma with void() lets the line return from a void function,
        // whatever Do returns.
        if (PopupScene::IsActive(PopupId::StageExit) && roll < 80) return Do("key back"), void(); // The player stays.
        if (roll < 60) return Move();
        if (roll < 78) return TapSomething();
        if (roll < 80) return Do("key back"), void();
        if (roll < 82) return PopupScene::CloseAllPopups();
        if (roll < 84) { // The phone rings.
            // Frames run while the game is paused, from 1 to 99 of them, and the pause is taken
            // back before the round ends.
            Application::SetPaused(true);
            Run(chance_.Range(1, 100));
            return Application::SetPaused(false);
        }
        // Wide and tall shapes. Nothing in this class sets the old size again, so later rounds go
        // on in the new one.
        if (roll < 86) { // The window changes its shape.
            constexpr std::pair<int, int> sizes[] = {{1280, 720}, {960, 720}, {1600, 720}, {720, 1280}, {800, 1000}};
            const auto [width, height] = sizes[chance_.Range(0, int(std::size(sizes)))];
            return Screen::Resize(width, height);
        }
        // Rolls 86 to 96 wait for at most 59 frames, the last three for up to 599, long enough for
        // things that start when nobody touches the screen.
        Run(chance_.Range(1, roll < 97 ? 60 : 600));
    }
    // A move that can't be made is no fault here. A runtime_error is swallowed and ten frames
    // pass, so the next round may find another state.
    void Move() {
        try {
            Do("play 1");
        } catch (const std::runtime_error&) { // Another thing lies over the board, or there is none.
            Run(10);
        }
    }
    // Looks anew each time, since the last action may have changed the screen. With nothing to
    // touch, some frames pass instead.
    void TapSomething() {
        const std::vector<Seen> all = Sight::Touchable();
        if (all.empty()) return Run(10);
        const Vector2 place = all[size_t(chance_.Range(0, int(all.size())))].place.Center();
        Do(fmt::format("tap {},{}", place.x, place.y));
    }
    // Tells whether the target was seen, not whether the tap had any effect. GoHome chooses its
    // next step by this.
    bool TapIfSeen(std::string_view target) {
        const auto seen = Sight::Find(target);
        if (seen) Do(fmt::format("tap {},{}", seen->place.Center().x, seen->place.Center().y));
        return bool(seen);
    }
    // One round in eight taps at random. The others look for the exit button, then for a button to
    // continue, and press the back key if neither is there.
    void GoHome() {
        if (chance_.Range(0, 8) == 0) return TapSomething(); // Some questions stay until they are answered.
        if (TapIfSeen("PopupStageExit/frame/content/buttonExit") || TapIfSeen("buttonContinue")) return Run(30);
        Do("key back");
        Run(60);
    }

    RandomGenerator chance_;
    // Drawn in Play before EnterFromLobby, which reads it.
    IngameType mode_ = {};
};

// Adds to what is there, and is called again when either kind of heart has run out.
void GiveAll() { // Enough for many plays.
    for (const int item :
         {FixedItemId::Heart, FixedItemId::NHeart, FixedItemId::Gold, FixedItemId::TowerTicket, FixedItemId::Oheart})
        Do(fmt::format("give {} {}", item, item == FixedItemId::Gold ? 20'000 : 5));
    for (int item = 11; item <= 14; ++item) Do(fmt::format("give {} 5", item));
    for (int item = 21; item <= 23; ++item) Do(fmt::format("give {} 5", item));
}

// Takes the number of plays and the first seed, each 1 if left out. "plays 3 7" plays with the
// seeds 7, 8 and 9, and "plays 1 8" repeats the draws of the second.
const Command plays("plays", [](std::string_view words) {
    int count = 1, seed = 1;
    std::sscanf(std::string(words).c_str(), "%d %d", &count, &seed);
    balance.clear(); // The log holds only the latest of what other commands did.
    // Enters the game as well, which the counts and gifts below need.
    Do("cleared 60 1");
    GiveAll();
    for (int i = 0; i < count; ++i) {
        if (RewardManager::GetCount(FixedItemId::Heart) < 1 || RewardManager::GetCount(FixedItemId::NHeart) < 1)
            GiveAll();
        // Sets the friends anew, whatever the taps of the play before have chosen.
        ChooseFriends();
        const int frame = Time::FrameNumber();
        const auto start = std::chrono::steady_clock::now();
        const std::string play = RestlessPlayer(uint64_t(seed + i)).Play();
        const auto took = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        fmt::print("play {}: {}, {} gold, {} frames, {:.1f} s\n", seed + i, play, RewardManager::GetGold(),
                   Time::FrameNumber() - frame, took);
        // Keeps the lines of finished plays if a later one throws or hangs.
        std::fflush(stdout);
    }
});

// Cuts the goals first and then makes real moves until they are met, so the stage ends by its own
// rules.
const Command win("win", [](std::string_view) {
    if (!HelpAlong()) throw Fault("no stage is being played");
    // The wait ends when the board is at rest, or earlier if the goals are met while it still
    // moves.
    const auto isOver = [] { return StageMissionManager::AreAllMissionsComplete() || RobotBoard::IsAtRest(); };
    while (!StageMissionManager::AreAllMissionsComplete()) {
        if (!StageScene::GetInstance()->IsPlayable()) throw Fault("the stage is lost");
        if (Lessons::isPlaying) throw Fault("a lesson is on, which takes no other moves");
        Do("move");
        // Gives the move a frame to begin. A board still at rest would end the wait below at once.
        Run(1);
        RunUntil(isOver, "the end of the move");
    }
});

// Puts the same kind of chip on every cell that has one; empty cells stay empty. The hints belong
// to the chips that were there before, so they are dropped and their timer starts again.
const Command dead("dead", [](std::string_view) {
    Board& board = *Board::GetInstance();
    for (const auto& cell : AreaInfoManager::AllCells())
        if (cell->chip)
            board.ChangeChipObject(cell->chip,
                                   Table::IngameObject.TryGetIngameObjectByElementAndGrade(ChipElement::BlockCommon));
    Board::GetMatchManager().ClearHints();
    StageScene::GetInstance()->StartHintTimer();
});

// Without a playable stage this does nothing, where win would throw.
const Command easy("easy", [](std::string_view) { HelpAlong(); });
const Command goals("goals", [](std::string_view) {
    fmt::print("done: {}, finished: {}\n", StageMissionManager::AreAllMissionsComplete(),
               StageScene::GetInstance()->board->IsDecided());
});

const Command lose("lose", [](std::string_view) {
    StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) throw Fault("no stage is being played");
    stage->ForceFailStage();
});

// Sets the turns by adding the difference: with 12 left, "turns 5" adds -7. A word that is no
// number counts as 1.
const Command turns("turns", [](std::string_view count) {
    StageScene* stage = StageScene::GetInstance();
    if (!stage || !stage->IsPlayable()) throw Fault("no stage is being played");
    stage->AddTurns(Text::ParseInt(count).value_or(1) - stage->remainTurns);
});

// A cleared stage has its stars everywhere, and opens the next.
const Command progress("progress", [](std::string_view) {
    Do("scene Lobby");
    int stars = 0;
    for (const auto& [id, zone] : Table::Zone.GetRows()) {
        // Added up from the single stages, to be compared with what the zone has saved. Stages
        // without a record add nothing.
        int inZone = 0;
        for (int stage = zone.StartStage; stage <= zone.LastStage; ++stage) {
            const auto* record = SavedStage::GetSavedStage(stage);
            if (!record) continue;
            inZone += record->starCount;
            // A cleared stage must have opened the next: if stage 12 has been cleared, the highest
            // must be at least 13.
            if (record->repeat > 0 && stage >= UserData::GetMaxStageId())
                throw Fault(
                    fmt::format("stage {} is cleared, but {} is the highest", stage, UserData::GetMaxStageId()));
        }
        // A zone without a record is right only if its stages have no stars.
        const auto* found = UserData::SavedZone::GetSavedZone(id);
        if (inZone != (found ? found->starCount : 0))
            throw Fault(fmt::format("zone {} has {} stars, its stages {}", id, found ? found->starCount : 0, inZone));
        stars += inZone;
    }
    // The zones may each be right and the player's total still wrong, so it is compared as well.
    if (stars != UserData::GetStarCount())
        throw Fault(fmt::format("the player has {} stars, the stages {}", UserData::GetStarCount(), stars));
});
}

// Gives the first owned friend to each of the four settings. The player must own somebody, because
// front() needs a list that isn't empty.
void ChooseFriends() {
    for (const auto choose : {UserData::SetNormalCharacterSkinId, UserData::SetNightCharacterSkinId,
                              UserData::SetLeagueCharacterSkinId, UserData::SetOccupyCharacterSkinId})
        choose(Characters::GetOwnedIds().front());
}
