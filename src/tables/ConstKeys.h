// Names rows of the Const table. Each theme does it beside the code that reads them, so that nobody else compiles anew:
//
//     CONST_KEYS(WalkSeconds, SpeechSeconds)     TableManager::GetConstFloat(ConstKey::WalkSeconds)
//
// Their values stand in a module of the same theme below content/rules: constants(WalkSeconds=1.2, SpeechSeconds=2).
#pragma once
#include "engine/base/ForEach.h"
#include <string_view>

#define CONST_KEY_OF_THEME(_, name) constexpr std::string_view name = #name;
#define CONST_KEYS(...)                                                                                                \
    namespace ConstKey {                                                                                               \
    FOR_EACH(CONST_KEY_OF_THEME, _, __VA_ARGS__)                                                                       \
    }
