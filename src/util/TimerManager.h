// Countdowns to a moment of server time, by name.
#pragma once
#include "engine/base/OrderedMap.h"
#include "util/MonoSingleton.h"

class CountdownTimer {
public:
    explicit CountdownTimer(std::string_view key) : key_(key) {}

    void Reset(int64_t endTime); // Callbacks stay.
    // Calls with the remaining seconds, once a second; below 0 it is over, and the countdown gone. A new callback makes
    // all of them run at once.
    void RegisterTickCallback(const Delegate<void(int64_t)>& callback);
    void UnregisterTickCallback(const Delegate<void(int64_t)>& callback) { std::erase(callbacks_, callback); }
    int64_t GetRemaining() const { return remaining_; }
    void SetRemaining(int64_t seconds) { remaining_ = seconds; }
    void SetCoarseTicks(bool coarse) { isCoarse_ = coarse; } // Every minute above an hour, every hour above a day.

private:
    friend class TimerManager;
    bool Tick(); // False once it is over.
    void RunCallbacks() const;

    std::string key_;
    std::vector<Delegate<void(int64_t)>> callbacks_;
    int64_t endTime_ = 0, remaining_ = 0;
    int lastTick_ = 0;
    bool isStopped_ = false, isCoarse_ = false;
};

class TimerManager : public MonoSingleton<TimerManager> {
public:
    static constexpr std::string_view KeyWishLamp = "Wishlamp", KeyRequestHeart = "RequestHeart",
                                      KeyGuildRefreshCoolTime = "GuildRefreshCoolTime", KeySchedule = "LocalSchedule";

    // The countdown of this key, from now on to this moment in server time. Keep the key, not the countdown.
    static CountdownTimer& SetTimer(std::string_view key, int64_t endTime);
    static CountdownTimer* GetTimer(std::string_view key); // Null if it is over or was never set.
    static bool StopTimer(std::string_view key);
    static void Clear();

    void Init() override { MakePersistent(); }
    void OnFixedStep() override;

private:
    void Remove(const CountdownTimer& timer);

    OrderedMap<std::string, std::shared_ptr<CountdownTimer>> timers_;
    DESCRIBE(TimerManager, MonoSingleton<TimerManager>)
};
