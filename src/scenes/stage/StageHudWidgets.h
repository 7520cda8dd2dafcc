// Parts of the stage's HUD.
#pragma once
#include "engine/scene/Component.h"
#include "util/Elements.h"

class Label;
class SpriteWidget;
enum class FootholdType : int;

// A score that hops when it grows, and changes colour while a bonus is active.
class UIStageScore : public Component {
public:
    int score = 0;

    void Reset();
    virtual void AddScore(int points);
    void SetBoostColours(bool on);

protected:
    Ref<Label> labelScore;

private:
    std::optional<Color> plain_;
    DESCRIBE(UIStageScore, Component, labelScore)
};

// The score as an arc over the turns, with three stars on it.
class UIStageScoreInfo : public UIStageScore {
public:
    void Setup(int star1, int star2, int star3);
    void AddScore(int points) override;
    void FillUp(); // Shows all stars, whatever the score.

private:
    void ShowGauge(int reached);
    Sequence Fill();
    Ref<SpriteWidget> spriteGauge;
    std::vector<Ref<SceneObject>> pivotStar, objStar; // The pivots turn the stars to their places on the arc.
    float GetAngle(int score) const;
    std::array<int, 3> starScores_{1000, 20'000, 50'000}, starAngles_{}; // Angles are degrees along the arc.
    int filledScore_ = 0;                                                // The gauge never shows less.
    DESCRIBE(UIStageScoreInfo, UIStageScore, spriteGauge, pivotStar, objStar)
};

// The points for a field that guilds fight for.
class UIStageOccupyScoreInfo : public UIStageScore {
public:
    void Setup(FootholdType type, int bestScore);

private:
    Ref<Label> labelBestScore, labelFootHoldType;
    Ref<SceneObject> objFlag, objItem;
    DESCRIBE(UIStageOccupyScoreInfo, UIStageScore, labelBestScore, labelFootHoldType, objFlag, objItem)
};

enum class GravityButtonState { Normal, StandBy, Select }; // StandBy waits for the board to rest.
DESCRIBE_ENUM(GravityButtonState, Normal, StandBy, Select)

class UIStageGravityButton : public Component {
public:
    ::Direction Direction = ::Direction::Invalid;

    void Setup(::Direction direction);
    void Lock();
    void Unlock();
    bool IsLocked() const { return isLocked_; }
    void SetState(GravityButtonState state);
    void OnClicked_Arrow();

private:
    void Show();
    void ShowTooltip() const;
    Ref<SpriteWidget> sprite;
    Ref<SceneObject> transTooltip;
    GravityButtonState state_ = GravityButtonState::Normal;
    bool isLocked_ = false;
    DESCRIBE(UIStageGravityButton, Component, Direction, sprite, transTooltip, OnClicked_Arrow)
};
