// Callbacks that can be compared, and that do nothing once their target is destroyed, or went back to its pool.
#pragma once
#include "engine/base/Recycled.h"
#include "engine/base/Ref.h"
#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

template <class Signature> class Delegate;

// An operation of an object, a free function, or any callable. Two are equal when object and operation agree; a
// callable equals only its own copies.
template <class R, class... Args> class Delegate<R(Args...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}

    template <class T, class C> Delegate(T* target, R (C::*method)(Args...))
        : Delegate(static_cast<const Object*>(target)) {
        operation_ = Make<Method<C, R (C::*)(Args...)>>(method);
    }
    template <class T, class C> Delegate(T* target, R (C::*method)(Args...) const)
        : Delegate(static_cast<const Object*>(target)) {
        operation_ = Make<Method<C, R (C::*)(Args...) const>>(method);
    }
    // A callable that lives no longer than its owner.
    template <class T, class F>
    requires std::is_invocable_r_v<R, F, Args...> Delegate(T* owner, F function)
        : Delegate(static_cast<const Object*>(owner)) {
        operation_ = Make<Callable<F>>(std::move(function));
    }
    template <class F>
    requires(std::is_invocable_r_v<R, F, Args...> && !std::is_same_v<std::remove_cvref_t<F>, Delegate>)
        Delegate(F&& function) {
        operation_ = Make<Callable<std::decay_t<F>>>(std::forward<F>(function));
    }

    R operator()(Args... args) const {
        const auto operation = operation_; // Stays while it runs, even if this delegate is replaced.
        Object* target = Target();
        if (!operation || (bound_ && !target)) return R();
        return operation->Call(target, std::forward<Args>(args)...);
    }
    // False also once the target is destroyed, or went back to its pool.
    explicit operator bool() const { return operation_ && (!bound_ || Target()); }
    Object* Target() const {
        Object* target = target_.Get();
        return target && (use_ == 0 || target->UseNumber() == use_) ? target : nullptr;
    }

    // A delegate that was bound to an earlier use of a pooled target is not equal.
    friend bool operator==(const Delegate& a, const Delegate& b) {
        if (a.target_ != b.target_ || bool(a) != bool(b)) return false;
        return a.operation_ == b.operation_ || (a.operation_ && b.operation_ && a.operation_->Equals(*b.operation_));
    }
    friend bool operator==(const Delegate& a, std::nullptr_t) { return !a; }

private:
    struct Operation {
        virtual ~Operation() = default;
        virtual R Call(Object* target, Args... args) const = 0;
        virtual bool Equals(const Operation&) const { return false; }
    };
    template <class C, class M> struct Method final : Operation {
        explicit Method(M method) : method(method) {}
        R Call(Object* target, Args... args) const override {
            return (static_cast<C*>(target)->*method)(std::forward<Args>(args)...);
        }
        bool Equals(const Operation& other) const override {
            const auto* same = dynamic_cast<const Method*>(&other);
            return same && same->method == method;
        }
        M method;
    };
    template <class F> struct Callable final : Operation {
        explicit Callable(F function) : function(std::move(function)) {}
        R Call(Object*, Args... args) const override { return function(std::forward<Args>(args)...); }
        bool Equals(const Operation& other) const override {
            if constexpr (std::is_pointer_v<F>) {
                const auto* same = dynamic_cast<const Callable*>(&other);
                return same && same->function == function;
            }
            return false;
        }
        mutable F function;
    };

    template <class T, class F> static std::shared_ptr<const Operation> Make(F&& function) {
        return std::allocate_shared<T>(Recycled::Allocator<T>(), std::forward<F>(function));
    }

    explicit Delegate(const Object* target) : target_(target), use_(target ? target->UseToBind() : 0), bound_(true) {}

    Ref<Object> target_;
    int use_ = 0; // The use of a pooled target that it is bound to; 0: every use.
    bool bound_ = false;
    std::shared_ptr<const Operation> operation_;
};

using Action = Delegate<void()>;

// Callbacks in the order they were added. A call runs the entries that the list held when it began.
template <class... Args> class CallbackList {
public:
    using Entry = Delegate<void(Args...)>;

    void Add(Entry entry) {
        std::erase_if(entries_, [](const Entry& one) { return !one; }); // Drops those whose target is gone.
        entries_.push_back(std::move(entry));
    }
    bool Contains(const Entry& entry) const {
        return std::find(entries_.begin(), entries_.end(), entry) != entries_.end();
    }
    void Remove(const Entry& entry) {
        const auto found = std::find(entries_.begin(), entries_.end(), entry);
        if (found != entries_.end()) entries_.erase(found);
    }
    void Set(Entry entry) {
        entries_.clear();
        if (entry) Add(std::move(entry));
    }
    void Clear() { entries_.clear(); }
    bool IsEmpty() const { return entries_.empty(); }
    size_t Count() const { return entries_.size(); }

    void operator()(Args... args) const {
        const auto entries = entries_;
        for (const Entry& entry : entries) entry(args...);
    }
    friend bool operator==(const CallbackList&, const CallbackList&) = default;

private:
    std::vector<Entry> entries_;
};
