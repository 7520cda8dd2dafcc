// Ways of an object through its parent's space: along a curve, or to a place and a size at once. A mover is enabled
// while it moves, shows the end in its last frame and finishes one frame later. Starting it again replaces the move
// without its callback.
//
//     BezierMover::BeginFigure(icon, BezierFigure::FigureN, 0.6f, slot, {}, {this, &Hud::OnArrived});
#pragma once
#include "engine/animation/Tween.h"

class CurveMover : public Component {
public:
    Curve curve; // Maps the part of the time that has passed; without keys: as it is.
    float duration = 0;

    void OnEachFrame() override;

protected:
    void Start(float seconds, const Curve& easing);
    virtual void BeforeStep() {}
    virtual void MoveTo(float part) = 0;
    virtual void Finish() = 0;

private:
    float elapsed_ = -1; // Negative: no move has begun.
    int use_ = 0;        // A pooled object moves no further in its next use.
    bool isAtEnd_ = false;
    DESCRIBE(CurveMover, Component)
};

enum class BezierFigure { FigureN, FigureS, RANDOM }; // An arch, an S, any way.

class BezierMover : public CurveMover { // Cubic.
public:
    Vector3 posStart, pos0{500, 100, 0}, pos1{100, -500, 0}, posEnd; // The end may be moved on the way.
    bool IsRotate = false;                                           // Points its upper side along its way.

    static BezierMover* BeginWithControlPoints(SceneObject* object, float duration, Vector3 control0, Vector3 control1,
                                               Vector3 end, const Curve& curve = {}, Action onFinish = {});
    static BezierMover* BeginFigure(SceneObject* object, BezierFigure figure, float duration, Vector3 end,
                                    const Curve& curve = {}, Action onFinish = {});
    static BezierMover* BeginRandom(SceneObject* object, float duration, Vector3 end, const Curve& curve = {},
                                    Action onFinish = {});

    void StartWithControlPoints(float duration, Vector3 control0, Vector3 control1, Vector3 end, const Curve& curve,
                                Action onFinish);
    void StartFigure(BezierFigure figure, float duration, Vector3 end, const Curve& curve, Action onFinish);
    void StartRandom(float duration, Vector3 end, const Curve& curve, Action onFinish);

    Vector3 Evaluate(float part) const { return EvaluateCubic(part, posStart, pos0, pos1, posEnd); }
    static Vector3 EvaluateCubic(float part, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3);

protected:
    void MoveTo(float part) override;
    void Finish() override;

private:
    void Begin(float seconds, Vector3 end, const Curve& easing, Action finished);
    void TakeFigure(BezierFigure figure);
    Vector3 lastPosition_;
    Action onFinish_;
    DESCRIBE(BezierMover, CurveMover, pos0, pos1, IsRotate)
};

class BezierQuadratic : public CurveMover {
public:
    Action onStep; // Runs before each step and sees the place of the frame before.

    static BezierQuadratic* Begin(SceneObject* object, float duration, Vector3 end, Action onStep, Action onFinish) {
        return BeginRandom(object, duration, end, {}, std::move(onStep), std::move(onFinish));
    }
    static BezierQuadratic* BeginRandom(SceneObject* object, float duration, Vector3 end, const Curve& curve = {},
                                        Action onStep = {}, Action onFinish = {}, bool inWorld = false);
    static BezierQuadratic* BeginWithControlPoint(SceneObject* object, float duration, Vector3 middle, Vector3 end,
                                                  const Curve& curve = {}, Action onStep = {}, Action onFinish = {},
                                                  bool inWorld = false);

    Vector3 GetEndPosition() const { return end_; }
    void SetEndPosition(Vector3 end) { end_ = end; } // Works during the move, too.
    Vector3 Evaluate(float part) const { return EvaluateQuadratic(part, start_, middle_, end_); }
    static Vector3 EvaluateQuadratic(float part, Vector3 p0, Vector3 p1, Vector3 p2);

protected:
    void BeforeStep() override { onStep(); }
    void MoveTo(float part) override;
    void Finish() override;

private:
    void TakeRandomMiddle();
    Vector3 start_, middle_, end_;
    Action onFinish_;
    bool inWorld_ = false;
    DESCRIBE(BezierQuadratic, CurveMover)
};

// Both in one, so that an object grows round its middle rather than round its corner.
class TweenPositionScale : public Tween {
public:
    struct Place {
        Vector3 position, scale{1, 1, 1};
    };
    Place from, to;
    static TweenPositionScale* Begin(SceneObject* object, float duration, Place to);
    void TakeCurrentAsStart() override;
    void TakeCurrentAsEnd() override;

protected:
    void Apply(float factor, bool isFinished) override;
    DESCRIBE(TweenPositionScale, Tween)
};
