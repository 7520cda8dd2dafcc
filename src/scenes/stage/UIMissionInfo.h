// A goal of the stage, with what is left of it: on the HUD and in the popups around a stage.
#pragma once
#include "board/BoardHud.h"
#include "engine/scene/Component.h"
#include <deque>

class Label;
class SpriteWidget;

class UIMissionInfo : public Component {
public:
    void Setup(const MissionInfo& mission);
    void UpdateCount(const MissionInfo& mission, GoalCount count);
    int GetShownCount() const { return shownCount_; }
    bool IsTicked() const { return objCheck->IsActiveSelf(); }
    SceneObject* GetIcon() const;

private:
    void ShowCount(int count, bool isDone);
    Ref<SpriteWidget> icon;
    Ref<Label> labelCount;
    Ref<SceneObject> objCount, objCheck;
    int shownCount_ = 0;
    DESCRIBE(UIMissionInfo, Component, icon, labelCount, objCount, objCheck)
};

// Fills the places that a popup has for goals.
void ShowGoals(const std::vector<Ref<UIMissionInfo>>& places, const std::deque<MissionInfo>& goals);
