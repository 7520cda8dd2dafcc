// FOR_EACH(MACRO, first, a, b, c): MACRO(first, a) MACRO(first, b) MACRO(first, c), for up to 342 arguments.
#pragma once

// Repeats a macro over a list of arguments by having the preprocessor scan the same text again and
// again. Each level multiplies the scans of the one below by four.
#define FOR_EACH_EXPAND(...) FOR_EACH_4(FOR_EACH_4(FOR_EACH_4(FOR_EACH_4(__VA_ARGS__))))
#define FOR_EACH_4(...) FOR_EACH_3(FOR_EACH_3(FOR_EACH_3(FOR_EACH_3(__VA_ARGS__))))
#define FOR_EACH_3(...) FOR_EACH_2(FOR_EACH_2(FOR_EACH_2(FOR_EACH_2(__VA_ARGS__))))
#define FOR_EACH_2(...) FOR_EACH_1(FOR_EACH_1(FOR_EACH_1(FOR_EACH_1(__VA_ARGS__))))
#define FOR_EACH_1(...) __VA_ARGS__

#define FOR_EACH_PARENTHESES ()
#define FOR_EACH(macro, first, ...) __VA_OPT__(FOR_EACH_EXPAND(FOR_EACH_STEP(macro, first, __VA_ARGS__)))
// A macro can't expand within itself. The name and its parentheses therefore stay apart here, and
// the next scan joins them for the remaining arguments.
#define FOR_EACH_STEP(macro, first, next, ...)                                                                         \
    macro(first, next) __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_PARENTHESES(macro, first, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_STEP
