// Messages between parts of the game that don't know each other. Each kind of event is both the channel and the
// message.
//
//     EventBus::AddListener<PlayResultEvent>({this, &Offers::Refresh});
//     EventBus::GetEvent<PlayResultEvent>().SetKind(PlayResultKind::BuyGoods).Raise();
//
// Subscribe when shown, unsubscribe when hidden. A change of the main scene removes all listeners.
#pragma once
#include "engine/scene/Guard.h"
#include "util/MonoSingleton.h"
#include <deque>
#include <typeindex>
#include <unordered_map>

template <class T> class GameEventListener {
public:
    using Typed = Delegate<void(T&)>;

    void Add(const Action& callback) { AddTo(plain_, callback); }
    void Add(const Typed& callback) { AddTo(typed_, callback); }
    void Remove(const Action& callback) { std::erase(plain_, callback); }
    void Remove(const Typed& callback) { std::erase(typed_, callback); }
    bool Holds(const Action& callback) const { return HoldsOnly(plain_, callback); }
    bool Holds(const Typed& callback) const { return HoldsOnly(typed_, callback); }
    void Reset() {
        plain_.clear();
        typed_.clear();
    }

    // A callback may remove itself, so each is held while it runs.
    void Invoke(T& event) const {
        RunAll(plain_);
        RunAll(typed_, event);
    }

private:
    template <class Callback> static bool HoldsOnly(const std::vector<Callback>& list, const Callback& callback) {
        return list.size() == 1 && list.front() == callback;
    }
    template <class Callback> static void AddTo(std::vector<Callback>& list, const Callback& callback) {
        if (!HoldsOnly(list, callback)) list.push_back(callback);
    }

    template <class Callback, class... Args> static void RunAll(const std::vector<Callback>& list, Args&... args) {
        for (size_t i = 0; i < list.size(); ++i) {
            const Callback callback = list[i];
            callback(args...);
        }
    }

    std::vector<Action> plain_;
    std::vector<Typed> typed_;
};

class IGameEventChannel {
public:
    virtual ~IGameEventChannel() = default;
    virtual void Clear() = 0;
};

// Fields that a raiser does not set keep the values of the last raise.
template <class T> class GameEvent : public IGameEventChannel {
public:
    using Listener = std::shared_ptr<GameEventListener<T>>;

    void AddListener(Listener listener) {
        if (std::ranges::find(listeners_, listener) == listeners_.end()) listeners_.push_back(std::move(listener));
    }
    void RemoveListener(const Listener& listener) {
        const auto found = std::ranges::find(listeners_, listener);
        if (found == listeners_.end()) return;
        found->reset(); // Keeps its place while a raise goes through the list.
        RemoveEmpty();
    }
    template <class Callback> Listener FindListener(const Callback& callback) const {
        const auto holds = [&](const Listener& listener) { return listener && listener->Holds(callback); };
        const auto found = std::ranges::find_if(listeners_, holds);
        return found == listeners_.end() ? nullptr : *found;
    }
    void Clear() override {
        for (const Listener& listener : listeners_)
            if (listener) ReturnListener(listener);
        listeners_.clear();
    }

    // Listeners that are added during this are called too; removed ones aren't.
    void Raise() {
        ++raises_;
        for (size_t i = 0; i < listeners_.size(); ++i)
            if (const Listener listener = listeners_[i])
                Guarded(nullptr, Reflection::NameOf<T>(), [&] { listener->Invoke(static_cast<T&>(*this)); });
        --raises_;
        RemoveEmpty();
    }

    // Listeners are used again, so that screens come and go without allocations; but not one that a raise still holds,
    // which would call its new callback too.
    Listener TakeListener() {
        if (idle_.empty() || idle_.front().use_count() > 1) return std::make_shared<GameEventListener<T>>();
        const Listener listener = idle_.front();
        idle_.pop_front();
        listener->Reset();
        return listener;
    }
    void ReturnListener(Listener listener) { idle_.push_back(std::move(listener)); }

private:
    friend class EventBus;
    virtual void IsOfTheBus() = 0; // Only the bus creates events: any other would have no listeners.
    void RemoveEmpty() {
        if (raises_ == 0) std::erase(listeners_, nullptr);
    }

    int raises_ = 0; // Under way.
    std::vector<Listener> listeners_;
    std::deque<Listener> idle_;
};

class EventBus : public MonoSingleton<EventBus> {
public:
    template <class T> static T& GetEvent() {
        auto& channel = GetInstance().channels_[typeid(T)];
        if (!channel) channel = std::make_unique<Channel<T>>();
        return static_cast<T&>(*channel);
    }

    // The same callback is subscribed once.
    template <class T> static void AddListener(const Action& callback) { Subscribe<T>(callback); }
    template <class T> static void AddListenerWithEvent(const Delegate<void(T&)>& callback) { Subscribe<T>(callback); }
    template <class T> static void RemoveListener(const Action& callback) { Unsubscribe<T>(callback); }
    template <class T> static void RemoveListenerWithEvent(const Delegate<void(T&)>& callback) {
        Unsubscribe<T>(callback);
    }
    static void ClearAllEvents();

    void Init() override { MakePersistent(); }
    void Release() override { channels_.clear(); }

private:
    template <class T> struct Channel final : T {
        void IsOfTheBus() override {}
    };
    template <class T, class Callback> static void Subscribe(const Callback& callback) {
        T& event = GetEvent<T>();
        if (event.FindListener(callback)) return;
        const auto listener = event.TakeListener();
        listener->Add(callback);
        event.AddListener(listener);
    }
    template <class T, class Callback> static void Unsubscribe(const Callback& callback) {
        if (HasNoInstance()) return;
        T& event = GetEvent<T>();
        const auto listener = event.FindListener(callback);
        if (!listener) return;
        listener->Remove(callback);
        event.RemoveListener(listener);
        event.ReturnListener(listener);
    }

    std::unordered_map<std::type_index, std::unique_ptr<IGameEventChannel>> channels_;
    DESCRIBE(EventBus, MonoSingleton<EventBus>)
};
