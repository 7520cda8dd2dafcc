/*
 * Books a won stage: it pays the rewards, raises stars, streaks and progress, counts quests and
 * closes the play in the log. RecordClear builds one StageClear, whose Record runs the part for
 * the mode; these parts leave gold_, end_ and quests_ for the shared steps that follow. The order
 * matters: the character bonus needs the final gold_, and the log needs the outcome of that bonus.
 * Tower and occupy wins have no part of their own and take the shared steps alone. ClaimOf stands
 * apart and describes the gift for a finished zone.
 */
#include "rules/plays/StageClear.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/Collections.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/Stars.h"
#include "rules/log/AnalyticsEvents.h"
#include "rules/log/ClientLogManager.h"
#include "rules/plays/StageLog.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngamePlayStats.h"
#include "rules/stages/IngameState.h"
#include "rules/stages/PlayState.h"
#include "rules/stages/SavedStage.h"
#include "rules/stages/SavedZone.h"
#include "rules/stages/StagePlayRecords.h"
#include "tables/IngameStage.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "tables/Zone.h"
#include "userdata/BlankBlocks.h"
#include "userdata/UserData.h"
#include "util/GameEvents.h"
#include "util/TimeStamp.h"

using enum QuestConditionType;
using ClientLogManager::NewKey;
using UserData::SavedStage;

namespace {
class StageClear {
public:
    explicit StageClear(const WonPlay& play) : play_(play), gold_(play.gold) {}
    void Record();

    StageClearResult result;

private:
    void RecordLeagueClear();
    void RecordNightClear(int stage);
    void RecordNormalClear(int stage);
    void GiveResult(DataGroupType type, int id, int count, MorvLogType cause);
    void GrantCharacterBonus(IngameType mode);

    // Held by reference, so the WonPlay must outlive this object. It stands before end_ because
    // members are initialised in the order of declaration and end_ copies its course.
    const WonPlay& play_;
    int gold_; // What the clear pays.
    ClientLogManager::StageEnd end_{.stageId = IngameState::GetStageId(), .course = play_.course, .isCleared = true};
    std::vector<QuestUpdateData> quests_;
};

void StageClear::Record() {
    const IngameType mode = IngameState::CurrentType;
    if (mode == IngameType::League || mode == IngameType::Occupy) // They lead back to where the player was.
        UserData::SetCurrentStageId(UserData::IsNightMode() ? UserData::GetLastClearedStageId()
                                                            : UserData::GetMaxStageId());
    const int stage = UserData::GetCurrentStageId();
    // Compared before RecordNormalClear, which may advance the max stage; afterwards the newest
    // stage would no longer match.
    IngameState::SetClearResult(StageResult::Success, stage == UserData::GetMaxStageId());
    Stages::EnqueuePlayRecord(IngamePlayStateType::Finish);
    Stages::ClosePlayRecord();
    // Read before the first reward is given, so this clear's gold isn't in it.
    result.goldBefore = RewardManager::GetGold();
    result.score = play_.course.score;
    switch (mode) {
    case IngameType::League: RecordLeagueClear(); break;
    case IngameType::Night: RecordNightClear(stage); break;
    case IngameType::Normal: RecordNormalClear(stage); break;
    default: break;
    }
    quests_.insert(quests_.end(), play_.quests.begin(), play_.quests.end());
    // One PassClear at most, even if both hold. A league win counts each time, as
    // RecordLeagueClear sets isFirstClear without a check.
    if (end_.newStars > 0 || end_.isFirstClear) quests_.emplace_back(PassClear, 1);
    QuestProgressUpdater::ApplyQuestUpdates(quests_);
    result.albumId = IngameState::Outcome.albumPieceId = Collections::GrantPhotoAlbumPiece(mode, stage);
    UserData::WhenStored(&Collections::SavePhotoAlbumState);
    // After the mode's part, which may replace gold_, and before the log, which reads
    // abilityApplied.
    GrantCharacterBonus(mode);
    end_.clearGold = gold_;
    ClientLogManager::WriteStageEnd(end_);
    // The log line above takes its texts from these stats, so they must last until then.
    UserData::WhenStored(&IngamePlayStats::Reset);
}

void StageClear::RecordLeagueClear() {
    PlayState::ResetContinueFailureLeague();
    PlayState::AddPlayCountLeague();
    // A fixed sum takes the place of the gold from the play.
    gold_ = TableManager::GetConstInt(ConstKey::LeagueClearGold);
    GiveResult(DataGroupType::Item, FixedItemId::Gold, gold_, MorvLogType::IngameClear);
    RewardManager::AddHeart(1, MorvLogType::IngameClear, NewKey(MorvLogType::IngameClear));
    ServerEvents::AddClearScores(IngameType::League, 1);
    PlayState::AddLeagueClear();
    end_.clearStreak = UserData::GetLeagueContinueClear();
    end_.isFirstClear = true;
    quests_.emplace_back(StageClearLeague, 1);
    // The streak is read after this win was added: a streak of 1 adds nothing, 2 and more add 1
    // for each win.
    if (end_.clearStreak > 1) quests_.emplace_back(ContinueClearLeagueSum, 1);
    UserData::SavedBaseData::ResetLeagueRepeatCount();
}

void StageClear::RecordNightClear(int stage) {
    PlayState::ResetContinueFailureNight();
    constexpr MorvLogType cause = MorvLogType::IngameClearNightBonus;
    if (SavedStage::CheckNightReward(stage)) { // Repeats pay gold.
        gold_ = TableManager::GetConstInt(ConstKey::NightClearGold);
        GiveResult(DataGroupType::Item, FixedItemId::Gold, gold_, cause);
    } else {
        const auto& row = *IngameState::GetStageRecord();
        // Until the stage's reward is marked as taken, its own two gifts are paid, so the bonus
        // and the log line reckon with no gold.
        gold_ = 0;
        GiveResult(row.Dgt1, row.Rid1, row.Rc1, cause);
        GiveResult(row.Dgt2, row.Rid2, row.Rc2, cause);
        SavedStage::SetNightReward(stage);
    }
    SavedStage::AddNightRepeatCount(stage, IngameState::PlayKey);
    RewardManager::AddNHeart(1, MorvLogType::IngameClear, NewKey(MorvLogType::IngameClear));
    end_.zoneFlag = Stages::IsZoneNightCleared(stage);
    if (!SavedStage::IsNightCleared(stage)) {
        SavedStage::SetNightClear(stage);
        IngameState::Outcome.nightClearedStageId = stage;
        ServerEvents::AddClearScores(IngameType::Night, stage);
        end_.isFirstClear = true;
        quests_.emplace_back(StageClearNight, 1);
        // Asked again after SetNightClear, so the win that clears the last dark stage counts.
        // Inside this branch, later repeats don't.
        if (Stages::IsZoneNightCleared(stage)) quests_.emplace_back(NightclearZone, 1);
    }
    PlayState::AddNightContinueClear();
    end_.clearStreak = UserData::GetNightContinueClear();
}

void StageClear::RecordNormalClear(int stage) {
    end_.prevStarCount = Stages::GetStarCount(IngameType::Normal, stage);
    PlayState::ResetContinueFailure();
    RewardManager::AddHeart(1, MorvLogType::IngameClear, NewKey(MorvLogType::IngameClear));
    result.stars = Stages::GetEarnedStars(stage, play_.stars);
    IngameState::SetAddedStars(result.stars);
    end_.newStars = SavedStage::UpdateStageRecord(stage, play_.course.score, result.stars, IngameState::PlayKey);
    if (end_.newStars > 0) {
        RewardManager::AddStars(end_.newStars, MorvLogType::IngameClear, NewKey(MorvLogType::IngameClear));
        UserData::SavedZone::AddZoneStarCount(stage, end_.newStars);
        // Within this branch, so a repeat that gains no star doesn't count again.
        if (result.stars == 3) quests_.emplace_back(Normal3StarClear, 1);
    }
    end_.isFirstClear = SavedStage::AddRepeatCount(stage) == 1;
    // A first clear keeps the gold from the play; a repeat gets the fixed sum instead.
    if (end_.isFirstClear)
        end_.zoneFlag = UserData::SavedZone::CheckCreateNewZone(stage);
    else
        gold_ = TableManager::GetConstInt(ConstKey::RepeatClearGold);
    // Progress moves when the newest stage is won. AdvanceMaxStage comes first, so the event
    // reports the max stage after the move, while the scores and analytics get the stage just won.
    if (stage == UserData::GetMaxStageId()) {
        PlayState::AdvanceMaxStage();
        ServerEvents::AddClearScores(IngameType::Normal, stage);
        AnalyticsEvents::RaiseStageClear(stage);
        EventBus::GetEvent<PlayResultEvent>()
            .SetKind(PlayResultKind::StageLevel)
            .SetValue(UserData::GetMaxStageId())
            .SetTimeStamp(TimeStamp::GetServerNow())
            .Raise();
    }
    PlayState::KeepUnderThreeStars(stage, result.stars);
    PlayState::AddContinueClear();
    end_.clearStreak = UserData::GetContinueClear();
    if (end_.isFirstClear) quests_.emplace_back(StageClearNormal, 1);
    if (end_.newStars > 0) quests_.emplace_back(GetStar, end_.newStars);
    if (end_.zoneFlag) quests_.emplace_back(ZoneClear, 1);
    if (end_.clearStreak > 1) quests_.emplace_back(ContinueClearNormalSum, 1);
    GiveResult(DataGroupType::Item, FixedItemId::Gold, gold_, MorvLogType::IngameClear);
}

void StageClear::GiveResult(DataGroupType type, int id, int count, MorvLogType cause) {
    // An empty gift or gold of 0 ends here, before a log key is made for it.
    if (id == 0 || count <= 0) return;
    Append(result.rewards, RewardManager::GiveReward(type, id, count, cause, NewKey(cause)));
}

void StageClear::GrantCharacterBonus(IngameType mode) {
    const std::map<IngameType, MorvLogType> logTypes{{IngameType::Normal, MorvLogType::IngameClearNormalBonus},
                                                     {IngameType::Tower, MorvLogType::IngameClearTowerBonus},
                                                     {IngameType::Night, MorvLogType::IngameClearNightBonus},
                                                     {IngameType::League, MorvLogType::IngameClearLeagueBonus}};
    const auto logType = logTypes.find(mode);
    if (logType == logTypes.end()) return;
    auto rewards = Abilities::GrantReward(IngameState::GetModeSkinId(), logType->second, mode, gold_);
    // Tested before the move below. The flag keeps a true value that was set earlier, and these
    // rewards go to Outcome, not to result.
    IngameState::Outcome.abilityApplied |= rewards.has_value();
    IngameState::Outcome.abilityRewards = std::move(rewards).value_or(RewardLines());
}
}

StageClearResult Stages::RecordClear(const WonPlay& play) {
    StageClear clear(play);
    clear.Record();
    return clear.result;
}

Rewards::Claim Rewards::ClaimOf(const Table::tb_Zone& zone) {
    // Captures the id alone, so the claim doesn't depend on the zone reference. The block is
    // looked up anew at each call.
    const auto block = [id = zone.Id]() -> UserData::SavedZone& {
        return UserData::FindOrBlank<UserData::SavedZone>(id, id);
    };
    return {.logType = MorvLogType::ZoneClearReward,
            .isOpen = [=] { return block().HasUnclaimedReward(); },
            .mark = [=](const RewardLines&) { block().SetClearRewarded(RewardStateType::Received); },
            .table = RewardTableType::Zone,
            .tableId = zone.Id};
}
