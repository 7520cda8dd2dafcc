// The player's side of server events: one block a content, which each new run of the content takes over. Rankings, the
// pass and its like, and guild contents each have a class.
#pragma once
#include "protocol/Messages.h"
#include "userdata/SavedBlock.h"
#include "userdata/SmallRecords.h"
#include "util/ServerEventKind.h"

namespace UserData {
class SavedEvent : public SavedBlock {
public:
    int id = 0;      // The id of the run.
    int eventId = 0; // The content.
    int64_t startTime = 0, endTime = 0;
    int eventGroup = 0;
    int64_t closeTime = 0;

    virtual void UpdateEventInfo(const ServerEventDB& /*event*/) {} // A new run, within the transaction of EventRuns.h.
    virtual void AddScore(int /*score*/, int /*stage*/, const ServerEventDB& /*event*/) {}

    static std::string GetRankKey(int rankFactor, const std::string& country, int64_t time);

    DESCRIBE(SavedEvent, SavedBlock, id, eventId, startTime, endTime, eventGroup, closeTime)

protected:
    void SetEventInfo(const ServerEventDB& event);
    // Rewards that were received, and when.
    static bool AddMark(int index, std::vector<int>& indexes, std::vector<IdTime>& times);
    static bool RemoveMark(int index, std::vector<int>& indexes, std::vector<IdTime>& times);
};

// A run that was finished, kept as JSON text.
struct BlockEventInfo {
    int eventId = 0;
    std::string rankKey;
    int rank = 0, score = 0, joinTime = 0, rewardTime = 0;
    DESCRIBE_RECORD(BlockEventInfo, void, eventId, rankKey, rank, score, joinTime, rewardTime)
};

class SavedRankEvent : public SavedEvent {
public:
    static constexpr SyncDataType Kind = SyncDataType::Rankevent;

    std::string redisKey; // The key of the ranking; empty: not joined.
    int score1 = 0, score2 = 0, rank = 0;
    int lastTime = 0; // The end of the ranking.
    EventProgressType step = EventProgressType::None;
    int joinTime = 0, playTime = 0;
    int grade = 0;
    std::vector<int> rewards; // Steps received.
    std::vector<IdTime> rewardRecords;
    std::vector<std::string> records;

    SavedRankEvent() = default;
    explicit SavedRankEvent(const ServerEventDB& event);
    static SavedRankEvent* GetSavedRankEvent(int eventId);

    void UpdateEventInfo(const ServerEventDB& event) override;
    void AddScore(int score, int stage, const ServerEventDB& event) override;
    void Join(const std::string& rankKey, int endTime);
    int AddGrade();

    bool CanReceiveReward(int contentId) const;
    bool CanReceiveRewardWithoutPlay() const;
    void SetRewarded();
    void ResetRewarded();
    EventProgressType GetRewardState() const { return step; }
    bool CheckIndexed(int index) const;
    bool SetIndexed(int index);
    void ResetIndexed(int index);
    void SetRankKeyIndexed(); // Today's ranking.
    bool CheckRankKeyIndexed() const;

    static std::string MakeLeagueKey(int grade, int number);
    int GetLeagueGrade() const; // 99: none.
    QuestConditionType GetLeagueGradeQuestConditionType() const;
    PMRankEvent GetRankPacketData() const;

    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedRankEvent, SavedEvent, redisKey, score1, score2, rank, lastTime, step, joinTime, playTime, grade,
             rewards, rewardRecords, records)

private:
    bool HasEnded() const;
    void AnnounceRun(ServerEventKind content);
};

// The contents of a season pass when it was settled. If the clock was ahead at the time, the run starts again with all
// this.
struct SettledPassRun {
    int id = 0;
    int medals = 0, waitingMedals = 0; // The waiting ones come with a purchase.
    int boughtUntil = 0;               // 0: it wasn't bought.
    std::vector<int> rewards;
    std::vector<IdTime> rewardRecords;
    DESCRIBE_RECORD(SettledPassRun, void, id, medals, waitingMedals, boughtUntil, rewards, rewardRecords)
};

class SavedPassEvent : public SavedEvent {
public:
    static constexpr SyncDataType Kind = SyncDataType::Passevent;

    int score = 0, shopId = 0;
    int join = 0;
    int rewarded = 0; // 1: the run was settled.
    std::vector<int> rewards;
    std::vector<IdTime> rewardRecords;
    std::vector<std::string> records;
    int goldenMedals = 0; // Medals of this run that were paid in gold already.
    std::vector<SettledPassRun> settledRuns;

    SavedPassEvent() = default;
    explicit SavedPassEvent(const ServerEventDB& event);
    static SavedPassEvent* GetSavedPassEvent(int eventId);

    void UpdateEventInfo(const ServerEventDB& event) override;

    bool CheckJoin() const { return join != 0; }
    void SetJoin();
    bool CheckRewarded() const { return rewarded != 0; }
    void SetRewarded();
    bool CheckIndexed(int index) const;
    bool SetIndexed(int index);
    void ResetIndexed(int index);
    void ResetNewPassRewards();

    DESCRIBE(SavedPassEvent, SavedEvent, score, shopId, join, rewarded, rewards, rewardRecords, records, goldenMedals,
             settledRuns)
};

class SavedGuildEvent : public SavedEvent {
public:
    static constexpr SyncDataType Kind = SyncDataType::CompanyPoint;

    // Their meaning depends on the content.
    int totalScore = 0, subId = 0, score = 0, lastSubId = 0, heartScore = 0, disableEventId = 0;

    SavedGuildEvent() = default;
    explicit SavedGuildEvent(const ServerEventDB& event);
    static SavedGuildEvent* GetSavedCompanyEvent(int eventId);

    void UpdateEventInfo(const ServerEventDB& event) override;
    void AddScore(int score, int stage, const ServerEventDB& event) override;
    void SetScore(int score);
    void ResetScoreAfterLeaveGuild();
    void AddHeartScore();

    void SetJoinedEvent();
    bool CheckJoinedEvent() const;
    void ResetJoinedEvent();
    void SetPlayedEvent();
    bool CheckPlayedEvent() const;
    void SetEventPlayDisableState(int eventId);
    int GetDisablePlayEventId() const { return disableEventId; }

    DESCRIBE(SavedGuildEvent, SavedEvent, totalScore, subId, score, lastSubId, heartScore, disableEventId)

private:
    void AddContribution(int addScore, int stage);
};
}
