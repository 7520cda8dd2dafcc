/*
 * Runs named countdowns against the server clock. SetTimer creates or restarts one, and
 * OnFixedStep lets each tick: it works out the remaining time afresh from its end, so skipped
 * steps cause no drift, and calls its callbacks when an interval has gone by. Stopped and finished
 * countdowns leave the map only in that step.
 */
#include "util/TimerManager.h"
#include "engine/scene/Guard.h"
#include "util/TimeStamp.h"

DESCRIBED(TimerManager)

void CountdownTimer::Reset(int64_t endTime) {
    endTime_ = endTime;
    lastTick_ = TimeStamp::GetServerNow();
    remaining_ = endTime - lastTick_;
}

void CountdownTimer::RegisterTickCallback(const Delegate<void(int64_t)>& callback) {
    // Registering a callback twice adds nothing, and runs nothing either.
    if (std::ranges::find(callbacks_, callback) != callbacks_.end()) return;
    callbacks_.push_back(callback);
    RunCallbacks();
}

void CountdownTimer::RunCallbacks() const {
    const auto callbacks = callbacks_; // They may remove themselves.
    for (const auto& callback : callbacks) Guarded(callback.Target(), key_, [&] { callback(remaining_); });
}

bool CountdownTimer::Tick() {
    const int now = TimeStamp::GetServerNow();
    remaining_ = endTime_ - now;
    // At 0 the countdown still lives; callbacks see a negative number once the end has passed.
    if (remaining_ < 0) {
        RunCallbacks();
        return endTime_ >= now; // A callback may have set it again.
    }
    // With coarse ticks, 7,200 seconds left means a call each minute and 90,000 a call each hour.
    // In the last hour it is every second again.
    const int interval = !isCoarse_ || remaining_ < TimeStamp::SecondsPerHour ? 1
                         : remaining_ < TimeStamp::SecondsPerDay              ? TimeStamp::SecondsPerMinute
                                                                              : TimeStamp::SecondsPerHour;
    if (now >= lastTick_ && now - lastTick_ < interval) return true; // A clock that was set back counts as a tick.
    lastTick_ = now;
    RunCallbacks();
    return true;
}

CountdownTimer& TimerManager::SetTimer(std::string_view key, int64_t endTime) {
    auto& timer = GetInstance().timers_[key];
    if (!timer) timer = std::make_shared<CountdownTimer>(key);
    // Revives a countdown that was stopped but not yet removed, along with its callbacks.
    timer->isStopped_ = false;
    timer->Reset(endTime);
    return *timer;
}

CountdownTimer* TimerManager::GetTimer(std::string_view key) {
    const auto* found = HasNoInstance() ? nullptr : GetInstance().timers_.Find(key);
    return found ? found->get() : nullptr;
}

bool TimerManager::StopTimer(std::string_view key) {
    CountdownTimer* timer = GetTimer(key);
    // Only marks it, so GetTimer still finds it until the next step.
    if (timer) timer->isStopped_ = true;
    return timer;
}

void TimerManager::Clear() {
    if (!HasNoInstance()) GetInstance().timers_.Clear();
}

void TimerManager::OnFixedStep() {
    std::vector<std::shared_ptr<CountdownTimer>> timers; // Callbacks set and stop others.
    // The shared pointers keep a countdown alive through its own tick, even if a callback clears
    // the map.
    for (const auto& [key, timer] : timers_) timers.push_back(timer);
    for (const auto& timer : timers)
        if (timer->isStopped_ || !timer->Tick()) Remove(*timer);
}

void TimerManager::Remove(const CountdownTimer& timer) {
    const auto* current = timers_.Find(timer.key_);
    // A callback may have cleared the map and set the same key anew; that new countdown has to
    // stay.
    if (current && current->get() == &timer) timers_.Remove(timer.key_);
}
