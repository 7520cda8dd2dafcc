// Precompiled for every test.
#pragma once
#include "Prelude.h"
#include <gmock/gmock.h>
#include <gtest/gtest.h>

// Failed tests name the members of described enumerations.
template <class E>
    requires requires(E value) { EnumTableOf(value); }
void PrintTo(const E& value, std::ostream* out) {
    *out << EnumTableOf(value).Write(int(value));
}
