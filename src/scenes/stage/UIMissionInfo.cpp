/*
 * Shows one goal of a stage as an icon with either a count or a tick, and remembers the number
 * shown so that it can be counted down step by step.
 */
#include "scenes/stage/UIMissionInfo.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/MissionInfo.h"
#include "tables/IngameObject.h"

DESCRIBED(UIMissionInfo)

void UIMissionInfo::Setup(const MissionInfo& mission) {
    icon->SetSpriteName(mission.record ? mission.record->MissionIcon : "");
    ShowCount(mission.remaining, mission.remaining == 0);
}

// A goal that is done may still have to wait for another one.
void UIMissionInfo::UpdateCount(const MissionInfo& mission, GoalCount count) {
    // Without WhatIsLeft the shown number drops by one, as from 3 to 2, and stops at 0.
    const int left = count == GoalCount::WhatIsLeft ? mission.remaining : std::max(0, shownCount_ - 1);
    // A count of 0 stays visible as a number until the mission is complete.
    ShowCount(left, left == 0 && mission.IsComplete());
    auto* hop = TweenScale::Begin(icon->GetObject(), 0.24f, {1.22f, 1.22f, 1}, {1, 1, 1});
    hop->method = Easing::EaseOut;
}

SceneObject* UIMissionInfo::GetIcon() const {
    return icon->GetObject();
}

void UIMissionInfo::ShowCount(int count, bool isDone) {
    shownCount_ = count;
    labelCount->SetText(std::to_string(count));
    objCount->SetActive(!isDone);
    objCheck->SetActive(isDone);
}

// Places beyond the last goal are hidden; goals beyond the last place aren't shown.
void ShowGoals(const std::vector<Ref<UIMissionInfo>>& places, const std::deque<MissionInfo>& goals) {
    for (size_t i = 0; i < places.size(); ++i) {
        places[i]->GetObject()->SetActive(i < goals.size());
        if (i < goals.size()) places[i]->Setup(goals[i]);
    }
}
