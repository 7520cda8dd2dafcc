// The score of the play. Within a turn, each removal is worth more than the previous one.
#pragma once
#include "util/Elements.h"

class SceneObject;

class ScoreManager {
public:
    // All of these return the points that they add.
    int AddBlockScore(ChipElement element, int factor); // Special chips bring nothing.
    int AddNormalBlocks(int count);                     // All fruits of one match.
    int AddLastBonus(int turns);                        // For one of the turns that are left at the end.

    void ResetBlockCounts();                        // Called at the end of each turn.
    void BeginBonusCount() { countsBonus_ = true; } // Chips that break from now on also count as bonus.
    void RememberScore() { scoreBeforeBonus_ = totalScore_; }
    int GetScoreBeforeBonus() const { return scoreBeforeBonus_; }
    int GetBonusScore() const { return bonusScore_; }
    void AddScoreRate(float delta) { scoreRate_ += delta; }
    int GetLastBonus(int turns) const; // The more turns are left, the more each brings.
    int GetScore() const { return totalScore_; }
    void SetScore(int total) { totalScore_ = total; } // The HUD keeps what it shows.

    static void ShowCombo(SceneObject* target, int count);

private:
    int ApplyRate(int64_t points) const;
    int Award(int64_t points);
    int AwardBlocks(int64_t points);

    int totalScore_ = 0, normalCount_ = 0, gimmickCount_ = 0;
    int scoreBeforeBonus_ = 0, bonusScore_ = 0;
    bool countsBonus_ = false;
    float scoreRate_ = 1;
};
