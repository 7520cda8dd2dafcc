// A condition that a coroutine may wait for: anything that can be called and returns true or false.
#pragma once
#include <functional>

// GCC 12 destroys the captures of a lambda twice when it is written inside a co_await expression. Numbers and handles
// don't mind; a lambda that captures texts, lists or shared pointers is given a name on the line before:
//     const auto isLoaded = [load] { return load->isDone; };
//     co_await Until(isLoaded);
class Condition {
public:
    template <class F>
    requires(std::is_invocable_r_v<bool, F&> && !std::is_same_v<std::remove_cvref_t<F>, Condition>) Condition(F&& test)
        : test_(std::forward<F>(test)) {
        static_assert(std::is_lvalue_reference_v<F> || std::is_trivially_destructible_v<F> ||
                          std::is_same_v<F, std::function<bool()>>,
                      "name this condition on the line before the co_await");
    }
    bool operator()() const { return test_(); }

private:
    std::function<bool()> test_;
};
