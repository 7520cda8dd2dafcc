#include "core/StateWatch.h"
#include "core/SceneLoadingManager.h"
#include "engine/device/Settings.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

DESCRIBED(StateWatch)

namespace {
struct State {
    int stored = 0, set = 0, time = 0;
    static State Now() {
        return {UserData::Database().CountChanges(), Settings::CountChanges(), TimeStamp::GetServerNow()};
    }
    bool operator==(const State&) const = default;
};
State last;
int changes = 1;
}

void StateWatch::ShowAgain() {
    ++changes;
}

void StateWatch::ShowNow() {
    shown_ = changes;
    ShowState();
}

void StateWatch::ShowChanges() {
    // A main screen that is being prepared has nothing to show yet.
    if (!SceneLoadingManager::HasNoInstance() && !SceneLoadingManager::GetInstance().IsPrepared()) return;
    for (int round = 0; round < 2; ++round) { // The first may show others, or store something itself.
        if (std::exchange(last, State::Now()) != last) ++changes;
        std::vector<Ref<StateWatch>> outdated;
        for (Component* component : FindComponents(StaticType()))
            if (auto* watch = static_cast<StateWatch*>(component); watch->shown_ != changes) outdated.push_back(watch);
        if (outdated.empty()) return;
        for (const auto& watch : outdated)
            if (watch && watch->GetObject()->IsActive()) Guarded(watch, "ShowState", [&] { watch->ShowNow(); });
    }
}

const bool StateWatch::takesPart_ = (Frame::AddStep(FramePhase::Late, &StateWatch::ShowChanges, 1), true);
