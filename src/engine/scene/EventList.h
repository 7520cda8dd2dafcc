// The handlers that widgets, tweens and clips call when something happens: methods named in templates, and delegates
// added by code.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/base/Reflect.h"

class SceneObject;

// A handler of a template: a component's described method, with fixed arguments.
struct TemplateCall {
    Ref<class Component> target;
    std::string method;
    int number = 0;
    std::string text;
    Ref<SceneObject> object;

    bool operator==(const TemplateCall&) const = default;
    DESCRIBE_RECORD(TemplateCall, void, target, method, number, text, object)
};

// Runs in order. Emptying the list while it runs ends the run, a removed entry is not called any more, and entries
// added during the run wait for the next one.
class EventList {
public:
    void Add(Action action); // An equal one is not added twice.
    void Set(Action action); // Replaces all others, those of the template included.
    void Remove(const Action& action);
    void Clear();
    bool IsEmpty() const { return calls_.empty() && actions_.empty(); }

    // The arguments replace the fixed ones where the caller gives any.
    void operator()(const CallArgument* argument = nullptr);

private:
    std::vector<TemplateCall> calls_;
    std::vector<std::pair<int, Action>> actions_; // Each with the number of its adding.
    int added_ = 0, clears_ = 0;
    DESCRIBE_RECORD(EventList, void, calls_)
};
