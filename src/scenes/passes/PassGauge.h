// How far the medals of a season pass are on their way to the next step, or beyond the last one to the next of the
// rewards that are given again and again.
#pragma once
#include "core/StateWatch.h"

class ClipPlayer;
class Label;
class ProgressBar;

class UIPassGauge : public StateWatch {
public:
    void ShowState() override; // Counts new medals once no popup covers it any more.
    bool IsAnimating() const { return bool(count_); }
    Vector3 CoinPlace() const { return transCoinPos->Position(); } // Medals fly there.

    void OnEachFrame() override;
    void OnHidden() override { shown_ = INT32_MAX; }

private:
    enum GaugeState { None, Number, Flag, Coin }; // None if the last step is out of reach without the pass.
    struct Reading {
        GaugeState state = None;
        int step = 0;
        int start = 0, end = 0;  // Medals of the step before, and of the next one.
        int value = 0, goal = 0; // What the gauge shows. goal 0: no step is left.
    };
    static Reading Read(int coins);
    void Show(const Reading& reading, int value);
    Sequence CountUp();
    Sequence Count(int from, int to);
    Sequence CountSample();
    Sequence Fill(int from, int to, int goal); // Moves the bar alone.
    Sequence Slide(Reading reading, int to);

    Ref<ProgressBar> gauge;
    Ref<Label> labelCurStep, labelProgress, labelGoldCount;
    Ref<SceneObject> objGoldReddot, transCoinPos;
    std::vector<Ref<SceneObject>> arrayObjState;
    Ref<ClipPlayer> reached;

    int shown_ = INT32_MAX; // Medals. Those that the player has at first aren't counted up.
    SequenceRef count_;
    DESCRIBE(UIPassGauge, StateWatch, gauge, labelCurStep, labelProgress, labelGoldCount, objGoldReddot, transCoinPos,
             arrayObjState, reached)
};
