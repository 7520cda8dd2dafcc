/*
 * Calls the template's methods first, then the delegates in the order of their adding. Handlers
 * may change the list while it runs: delegates are found by ascending numbers instead of
 * positions, and a count of the clears tells a run that the list was emptied under it.
 */
#include "engine/scene/EventList.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"

void EventList::Add(Action action) {
    std::erase_if(actions_, [](const auto& entry) { return !entry.second; }); // Drops those whose target is gone.
    const auto isSame = [&](const auto& entry) { return entry.second == action; };
    if (std::ranges::none_of(actions_, isSame)) actions_.emplace_back(++added_, std::move(action));
}

void EventList::Set(Action action) {
    // Counts as emptying the list, so a run in progress ends even if a new action follows; an
    // empty action only clears.
    Clear();
    if (action) Add(std::move(action));
}

void EventList::Remove(const Action& action) {
    std::erase_if(actions_, [&](const auto& entry) { return entry.second == action; });
}

void EventList::Clear() {
    calls_.clear();
    actions_.clear();
    ++clears_;
}

void EventList::operator()(const CallArgument* argument) {
    const int clears = clears_, last = added_;
    // Goes over a copy, since a handler may clear `calls_` during the loop.
    for (const TemplateCall& call : std::vector(calls_)) {
        if (clears != clears_) return;
        if (!call.target) continue;
        const CallArgument fixed{call.number, call.text, call.object};
        if (!call.target->CallMethod(call.method, argument ? *argument : fixed))
            Log::Error("{}: {} has no method {}", call.target->GetObject()->Path(), call.target->GetType().name,
                       call.method);
    }
    // The list may change with every call, so each next one is found by its number.
    for (int number = 0; clears == clears_;) {
        // If, of the entries 1, 2 and 3, the first removes 2 and adds 4, the search goes on to 3
        // and then stops at 4, which is above `last`.
        const auto next = std::ranges::find_if(actions_, [&](const auto& entry) { return entry.first > number; });
        if (next == actions_.end() || next->first > last) return;
        number = next->first;
        // Copied, because the handler may remove its own entry while it runs.
        const Action action = next->second;
        action();
    }
}
