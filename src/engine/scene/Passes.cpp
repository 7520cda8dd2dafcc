// Finds components by type, and calls the frame's hooks in a fixed order.
#include "engine/scene/Guard.h"
#include "engine/scene/SceneAccess.h"
#include <bit>

namespace {
using Stage = SceneAccess::Stage;

// Shown components whose class overrides one hook, and some that were hidden of late. New ones wait aside, so that a
// pass can show some.
class HookList {
public:
    void Add(Component& component) { fresh_.push_back(MakeEntry(component)); }
    // A component that was handed out again since it was listed takes its new place.
    void Renew(Component& component) {
        const Entry entry = MakeEntry(component);
        const auto place = std::lower_bound(all_.begin(), all_.end(), entry);
        if (place != all_.end() && *place == entry) return;
        for (auto* entries : {&all_, &fresh_})
            for (Entry& old : *entries)
                if (old.component == &component) old.component = nullptr;
        fresh_.push_back(entry);
    }
    template <class F> void Each(const F& call) {
        for (const Entry& entry : fresh_) all_.insert(std::upper_bound(all_.begin(), all_.end(), entry), entry);
        fresh_.clear();
        for (size_t i = 0; i < all_.size(); ++i)
            if (Component* component = all_[i].component) call(*component);
    }
    template <class F> void RemoveIf(const F& test) {
        for (auto* entries : {&all_, &fresh_})
            std::erase_if(*entries, [&](const Entry& entry) { return !entry.component || test(*entry.component); });
    }

private:
    // In the order of creation. What comes from a pool follows, in the order in which it was handed out: that it was
    // made for an earlier play makes no difference, so that one seed gives one game.
    struct Entry {
        int order, use, id;
        Component* component; // Null if it has moved to another place.
        auto operator<=>(const Entry& other) const {
            return std::tie(order, use, id) <=> std::tie(other.order, other.use, other.id);
        }
        bool operator==(const Entry& other) const { return component == other.component && use == other.use; }
    };
    static Entry MakeEntry(Component& component) {
        return {component.GetType().order, component.UseNumber(), component.Id(), &component};
    }
    std::vector<Entry> all_, fresh_;
};

using OneType = std::pair<const TypeInfo* const, std::vector<Component*>>;

struct Registry {
    std::unordered_map<const TypeInfo*, std::vector<Component*>> byType;
    std::unordered_map<const TypeInfo*, std::vector<OneType*>> withSubtypes; // Made when asked for.
    std::array<HookList, 8> hooks;                                           // Indexed by the hook's bit.
    std::vector<Ref<Component>> awaitingFrame;
    uint32_t pass = 0;

    const std::vector<OneType*>& Family(const TypeInfo& type) {
        const auto [found, isNew] = withSubtypes.try_emplace(&type);
        if (isNew)
            for (OneType& one : byType)
                if (one.first->Is(type)) found->second.push_back(&one);
        return found->second;
    }
};
Registry& all = *new Registry;
}

void SceneAccess::Register(Component& component) {
    if (component.stage_ & Known) return;
    component.stage_ |= Known;
    const auto [found, isNewType] = all.byType.try_emplace(&component.GetType());
    if (isNewType) all.withSubtypes.clear();
    found->second.push_back(&component);
}

void SceneAccess::Forget(std::span<Component* const> destroyed) {
    std::unordered_set<std::vector<Component*>*> lists;
    bool isInPasses = false;
    for (Component* component : destroyed) {
        if (component->stage_ & Known) lists.insert(&all.byType[&component->GetType()]);
        isInPasses |= component->stage_ & InPasses;
    }
    if (isInPasses) LeavePasses();
    for (auto* list : lists) std::erase_if(*list, [](Component* component) { return component->stage_ & Destroyed; });
}

void SceneAccess::JoinPasses(Component& component) {
    constexpr unsigned passes = Component::FixedStep | Component::EachFrame | Component::LateFrame |
                                Component::BeforeDrawing | Component::Application;
    unsigned hooks = component.hooks_ & passes;
    if (!hooks) return;
    const bool isListed = component.stage_ & InPasses;
    component.stage_ |= InPasses;
    for (; hooks; hooks &= hooks - 1) {
        HookList& list = all.hooks[std::countr_zero(hooks)];
        isListed ? list.Renew(component) : list.Add(component);
    }
}

void SceneAccess::LeavePasses() {
    for (HookList& hook : all.hooks)
        hook.RemoveIf([](Component& component) {
            if (component.stage_ & Shown) return false;
            component.stage_ &= ~InPasses;
            return true;
        });
}

void SceneAccess::AwaitFirstFrame(Component& component) {
    component.shownIn_ = all.pass;
    if (!(component.hooks_ & Component::FirstFrame) || component.stage_ & (AwaitsFrame | HadFirstFrame)) return;
    component.stage_ |= AwaitsFrame;
    all.awaitingFrame.push_back(&component);
}

void SceneAccess::RunFirstFrames() {
    while (!all.awaitingFrame.empty())
        for (Component* component : std::exchange(all.awaitingFrame, {})) {
            if (!component) continue;
            component->stage_ &= ~AwaitsFrame;
            if (!(component->stage_ & Shown)) continue; // Waits again when it is shown.
            component->stage_ |= HadFirstFrame;
            component->isInOnlyHook_ = true;
            Guarded(component, "OnFirstFrame", [&] { component->OnFirstFrame(); });
            component->isInOnlyHook_ = false;
        }
}

// Objects that are shown during the pass, new or pooled, wait for the next one.
void SceneAccess::RunPass(Component::Hook hook, std::string_view name, const std::function<void(Component&)>& call) {
    const uint32_t pass = ++all.pass;
    all.hooks[std::countr_zero(unsigned(hook))].Each([&](Component& component) {
        if (component.stage_ & Shown && component.shownIn_ < pass) Guarded(&component, name, [&] { call(component); });
    });
}

std::vector<Component*> FindComponents(const TypeInfo& type) {
    std::vector<Component*> found;
    for (const OneType* one : all.Family(type))
        for (Component* component : one->second)
            if (component->IsAlive() && component->GetObject()->IsActive()) found.push_back(component);
    std::ranges::sort(found, {}, &Component::Id);
    return found;
}

Component* FindComponent(const TypeInfo& type) {
    Component* first = nullptr;
    for (const OneType* one : all.Family(type))
        for (Component* component : one->second)
            if ((!first || component->Id() < first->Id()) && component->IsAlive() && component->GetObject()->IsActive())
                first = component;
    return first;
}
