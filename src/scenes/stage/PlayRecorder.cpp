/*
 * Records a play in the player's data, from its start to its win or loss. RecordStart spends the
 * heart and stores a start note in one transaction, and marks the play as running only if that was
 * stored. KeepWin can note a win before RecordClear stores it, and LeaveWin tries once more if
 * that failed. RecordGiveUp and RecordNoMoves close a play without a win, and both finish with
 * ForgetPlay. Quest progress is drawn from counters of the board and the logs, so these may be
 * cleared only after the play has been described.
 */
#include "scenes/stage/PlayRecorder.h"
#include "board/ScoreManager.h"
#include "engine/scene/Frame.h"
#include "rules/characters/Characters.h"
#include "rules/events/NoticeSeenTracker.h"
#include "rules/goods/BoosterSlots.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/LogKeys.h"
#include "rules/plays/PlayNote.h"
#include "rules/plays/StageLog.h"
#include "rules/plays/StageRules.h"
#include "rules/quests/QuestProgress.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/StageScene.h"
#include "tables/IngameObject.h"
#include "tables/ItemIngame.h"
#include "tables/Texts.h"
#include "tables/Zone.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"
#include "util/Values.h"

using enum QuestConditionType;
using UserData::SavedStage;

namespace {
constexpr ChipElement Colours[] = {ChipElement::Red, ChipElement::Green, ChipElement::Blue, ChipElement::Yellow,
                                   ChipElement::Purple};
constexpr ChipElement Specials[] = {ChipElement::Horizontal, ChipElement::Vertical, ChipElement::SmallBomb,
                                    ChipElement::BigBomb, ChipElement::Prism};

struct PlayConditions { // The quests that count plays of one mode.
    IngameType mode;
    QuestConditionType keepGoing, block, create, merge;
};
constexpr PlayConditions ByMode[] = {
    {IngameType::Normal, KeepGoingNormalSum, BlockNormal, CreateSpecialchipNormal, MergeSpecialchipNormal},
    {IngameType::Tower, KeepGoingTowerSum, BlockTower, CreateSpecialchipTower, MergeSpecialchipTower},
    {IngameType::Occupy, KeepGoingOccupySum, BlockOccupy, CreateSpecialchipOccupy, MergeSpecialchipOccupy},
    {IngameType::Night, KeepGoingNightSum, BlockNight, CreateSpecialchipNight, MergeSpecialchipNight},
    {IngameType::League, KeepGoingLeagueSum, BlockLeague, CreateSpecialchipLeague, MergeSpecialchipLeague}};

// Elements without a row in the table are left out of the text.
std::string Describe(const std::map<ChipElement, int>& brokenChips) {
    std::vector<std::string> pieces;
    for (const auto& [element, count] : brokenChips)
        if (const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(element))
            pieces.push_back(Texts::FormatCount(row->Ikey, count));
    return Text::Join(pieces, Values::ListSeparator);
}

void SpendHeart() {
    const bool isNight = IngameState::CurrentType == IngameType::Night;
    const int heart = isNight ? FixedItemId::NHeart : FixedItemId::Heart;
    // Stored rather than only tested, so the rest of the game can tell that this play cost
    // nothing.
    IngameState::IsFree = Stages::CostsNoHeart(IngameState::CurrentType);
    if (!IngameState::IsFree)
        RewardManager::AddItem(heart, -1, MorvLogType::IngameStart, ClientLogManager::NewKey(MorvLogType::IngameStart));
    QuestProgressUpdater::ApplyQuestUpdates(
        {{isNight ? QuestConditionType::PassUseNheart : QuestConditionType::PassUseHeart, 1}});
}

void CountTry() {
    const IngameType mode = IngameState::CurrentType;
    const int stage = IngameState::GetStageId();
    // Plays of other modes get neither a start log nor a higher try count here.
    if (mode != IngameType::Normal && mode != IngameType::Night) return;
    StageStartLogRecord record;
    record.stageId = stage;
    record.playKey = IngameState::PlayKey;
    record.difficulty = int(IngameState::GetDifficulty());
    record.zoneId = Table::Zone.GetZoneIdByStage(stage);
    record.ticketCount = Stages::GetPlayTicketCount(mode);
    // Read before the count is raised below, so it leaves out the present play. The same order
    // holds for the other values in the record.
    record.tryCount = Stages::GetModeTryCount(mode, stage);
    record.startItems = Stages::GetActiveBoosterText();
    record.clearedBefore = Stages::IsClearedInMode(mode, stage);
    record.modeCharacterId = IngameState::GetModeSkinId(mode);
    record.modeCharacterLevel = Characters::GetLevelOrNone(record.modeCharacterId);
    // From the second repeat on, the record keeps its default star count.
    if (SavedStage::GetRepeatCount(stage) <= 1) record.starCount = Stages::GetStarCount(mode, stage);
    mode == IngameType::Night ? SavedStage::AddNightTryCount(stage) : SavedStage::AddTryCount(stage);
    ClientLogManager::WriteStageStartLog(mode, record);
}

// Test stages that are played by day leave nothing.
bool CountsForPlayer() {
    // Modes other than the normal one always count. If the last open stage is 200, a normal play
    // of stage 200 counts and one of 201 doesn't.
    return IngameState::CurrentType != IngameType::Normal ||
           UserData::GetCurrentStageId() <= Table::Zone.GetLastOpenStage();
}

// AddPlayQuestProgress reads the count of gravity turns and the combinations from here, so call
// this only once the play has been described.
void ForgetCounts() {
    ClientLogManager::Clear();
    IngamePlayStats::Reset();
}
}

// ---- The start ----

bool PlayRecorder::RecordStart() {
    // DescribeCourse measures playSeconds from this moment on the real clock.
    startTime_ = Time::RealNow();
    // Needed before anything is recorded, since CountTry copies the key into its log and KeepWin
    // files its note under it.
    IngameState::PlayKey = Stages::MakePlayKey();
    Stages::EnqueuePlayRecord(IngamePlayStateType::Init);
    const bool isStored = UserData::Transaction([] { // A heart is only spent for a play that counts.
        // The result goes to this stage, so its choice must be stored, too.
        if (UserData::GetCurrentStageId() != IngameState::GetStageId())
            UserData::SetCurrentStageId(IngameState::GetStageId());
        SpendHeart();
        // The note marks a play that has begun; ForgetPlay clears it when the play ends without a
        // win.
        UserData::SaveIngameStartNote(IngameState::GetStageId(), TimeStamp::GetServerNow(), IngameState::CurrentType);
        CountTry();
    });
    // Without a stored start the play isn't marked as running, and the caller learns that it must
    // not go on as a recorded one.
    if (!isStored) return false;
    isRunning_ = true;
    IngameState::ResetResult();
    // A normal play keeps the counts that are there already. The items are counted after this, or
    // the reset would wipe them.
    if (IngameState::CurrentType != IngameType::Normal) IngamePlayStats::Reset();
    for (const IngameItemSlot* slot : Boosters::GetActiveSlots()) IngamePlayStats::CountItemUsed(slot->ingameRow->Id);
    return true;
}

// ---- Quests ----

void PlayRecorder::AddPlayQuestProgress(IngameType mode, std::vector<QuestUpdateData>& updates) const {
    // An element that was never broken has no entry in the map and counts as 0.
    const auto broken = [&](ChipElement element) {
        const auto found = stage_.board->GetBrokenChipCounts().find(element);
        return found == stage_.board->GetBrokenChipCounts().end() ? 0 : found->second;
    };
    // Appends to the caller's list, and leaves out quests without progress.
    const auto add = [&](QuestConditionType type, std::string_view what, int count) {
        if (count > 0) updates.emplace_back(type, std::string(what), count);
    };
    // A mode without a row in ByMode skips this block but still gets the sums below.
    const auto found = std::ranges::find(ByMode, mode, &PlayConditions::mode);
    if (found != std::end(ByMode)) {
        add(found->keepGoing, {}, boughtTurns);
        for (const ChipElement colour : Colours) add(found->block, EnumText(colour), broken(colour));
        // The board keeps its counts of special chips by the name of the element, so the same text
        // serves as key and as the quest's detail.
        for (const ChipElement kind : Specials)
            add(found->create, EnumText(kind), stage_.board->GetSpecialMakeCount(std::string(EnumText(kind))));
        add(found->merge, {}, IngamePlayStats::CombinationCount);
    }
    // Reports one sum over all kinds, then the first few kinds by name. With 10 red, 5 green and 3
    // purple fruits and four named, the sum is 18, red gets 10 and green 5, while purple gets no
    // entry of its own.
    const auto addSum = [&](QuestConditionType type, std::span<const ChipElement> kinds, size_t named) {
        int sum = 0;
        for (const ChipElement kind : kinds) sum += broken(kind);
        add(type, {}, sum);
        for (const ChipElement kind : kinds.first(named)) add(type, EnumText(kind), broken(kind));
    };
    addSum(PassNormalBlock, Colours, 4); // Purple fruits count in the sum alone.
    addSum(PassSpecialBlock, Specials, 5);
    add(DirectionKey, {}, ClientLogManager::GetCounter(StageLogKeys::GravityCount));
}

// ---- A clear ----

void PlayRecorder::KeepWin() {
    // The note takes score and gold from GetLeast, while RecordClear reads the current score and
    // the gold of the bonus.
    const auto [score, gold] = stage_.bonus.GetLeast();
    if (CountsForPlayer()) UserData::SaveIngameWinNote(IngameState::PlayKey, DescribeWin(score, gold));
}

bool PlayRecorder::RecordClear() {
    // Only the first call describes the win. A repeated call stores the same win_, so a second try
    // doesn't lengthen the play time or pick up other counts.
    if (std::exchange(isRunning_, false)) win_ = DescribeWin(Board::GetScoreManager().GetScore(), stage_.bonus.gold);
    // For a stage that doesn't count, the transaction is never started and the win is treated as
    // not stored.
    const bool isStored = CountsForPlayer() && UserData::Transaction([&] { result_ = Stages::RecordClear(win_); });
    isWinOpen_ = !isStored;
    if (!isStored) IngameState::ResetResult();
    return isStored;
}

void PlayRecorder::LeaveWin() {
    // Returns if no win is open or if the new try succeeds. Otherwise the win is given up here, so
    // a second call does nothing.
    if (!isWinOpen_ || RecordClear()) return; // By now there may be room.
    isWinOpen_ = false;
    ForgetCounts(); // If there is a note of the win, it stays: the next start tries again to record it.
}

WonPlay PlayRecorder::DescribeWin(int score, int gold) const {
    WonPlay play{.stars = IngameState::GetStarCount(score), .gold = gold, .course = DescribeCourse()};
    // DescribeCourse fills in the current score; the one passed in replaces it, so that score and
    // stars agree even for the least result.
    play.course.score = score;
    AddPlayQuestProgress(IngameState::CurrentType, play.quests);
    return play;
}

StageCourse PlayRecorder::DescribeCourse() const {
    return {.remainingTurns = stage_.remainTurns,
            .usedTurns = stage_.usedTurns,
            .score = Board::GetScoreManager().GetScore(),
            .scoreBeforeBonus = Board::GetScoreManager().GetScoreBeforeBonus(),
            .bonusScore = Board::GetScoreManager().GetBonusScore(),
            .playSeconds = Maths::Round(Time::RealNow() - startTime_),
            .shuffleCount = stage_.board->GetShuffleCount(),
            .minCombo = stage_.board->GetMinCombo(),
            .maxCombo = stage_.board->GetMaxCombo(),
            .brokenChips = Describe(stage_.board->GetBrokenChipCounts())};
}

// ---- A loss ----

void PlayRecorder::RecordGiveUp(IngameFailureType failure) {
    // A play that is already won or lost can't be given up, so one play never counts as two
    // losses.
    if (!std::exchange(isRunning_, false)) return;
    const IngameType mode = IngameState::CurrentType;
    Board::GetScoreManager().RememberScore();
    UserData::Transaction([&] {
        ClientLogManager::StageEnd end{
            .stageId = IngameState::GetStageId(), .course = DescribeCourse(), .failure = failure};
        // Progress is collected before ForgetPlay empties the counters. Each mode then adds its
        // own entries for the loss.
        std::vector<QuestUpdateData> quests;
        AddPlayQuestProgress(mode, quests);
        // Tower and Occupy only add a failure, while the other three modes also reset their run of
        // clears.
        switch (mode) {
        case IngameType::Normal:
            PlayState::AddContinueFailure();
            PlayState::ResetContinueClear();
            // Only a normal play fills in the earlier stars.
            end.prevStarCount = Stages::GetStarCount(mode, UserData::GetCurrentStageId());
            quests.emplace_back(HeartFailure, 1);
            break;
        case IngameType::League:
            PlayState::AddContinueFailureLeague();
            PlayState::ResetLeagueContinueClear();
            PlayState::AddPlayCountLeague();
            quests.emplace_back(HeartFailure, 1);
            break;
        case IngameType::Night:
            PlayState::AddContinueFailureNight();
            PlayState::ResetNightContinueClear();
            quests.emplace_back(NheartFailure, 1);
            break;
        case IngameType::Tower:
            PlayState::AddContinueFailureTower();
            quests.emplace_back(TowerticketUseSum, 1);
            break;
        case IngameType::Occupy: PlayState::AddContinueFailureOccupy(); break;
        default: break;
        }
        // A lost tower play reports its ticket instead. Occupy has no entry of its own and reports
        // just this one.
        if (mode != IngameType::Tower) quests.emplace_back(PassFailure, 1);
        QuestProgressUpdater::ApplyQuestUpdates(quests);
        if (NoticeSeenTracker::StageLogEnabled) ClientLogManager::WriteStageEnd(end);
        // Must come last: the log and the quests above still need the counters and the state of
        // the play.
        ForgetPlay();
    });
}

void PlayRecorder::RecordNoMoves() {
    const IngameType mode = IngameState::CurrentType;
    // Gives a heart back because the board allowed no further move: a night heart by night, an
    // ordinary one for normal and league plays, and nothing for the other modes. No failure, quest
    // progress or end of stage is recorded.
    UserData::Transaction([&] {
        const auto context = ClientLogManager::NewKey(MorvLogType::DisablePlayIngame);
        if (mode == IngameType::Night) RewardManager::AddNHeart(1, MorvLogType::DisablePlayIngame, context);
        if (mode == IngameType::Normal || mode == IngameType::League)
            RewardManager::AddHeart(1, MorvLogType::DisablePlayIngame, context);
        ForgetPlay();
    });
}

// Runs inside the transactions of both callers, so the start note is cleared together with what
// they store.
void PlayRecorder::ForgetPlay() {
    isRunning_ = false;
    UserData::ClearIngameStartNote();
    ForgetCounts();
}
