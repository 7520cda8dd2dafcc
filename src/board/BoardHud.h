// The board's view of the HUD around it. It also works without one.
#pragma once

class SceneObject;
struct MissionInfo;

enum class GoalCount { WhatIsLeft, OneLess }; // The count that a goal shows next.

class BoardHud {
public:
    static BoardHud* Get() { return shown_; } // Null without a HUD.
    virtual SceneObject* GetFxPanelTransform() const = 0;
    virtual SceneObject* GetMissionSlotTransform(int index) const = 0; // Null for an unknown goal.
    virtual void UpdateMissionCount(const MissionInfo& mission, GoalCount count) = 0;
    virtual void AddScore(int points) = 0;

protected:
    BoardHud() { shown_ = this; }
    ~BoardHud() {
        if (shown_ == this) shown_ = nullptr;
    }

private:
    inline static BoardHud* shown_ = nullptr;
};
