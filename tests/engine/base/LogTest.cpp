/*
 * Redirects the log to a string, logs one formatted warning and restores the previous sink.
 */
#include "engine/base/Log.h"
#include <gtest/gtest.h>

TEST(Log, GoesToItsSinkAndBack) {
    std::string seen;
    auto before = Log::Redirect([&](Log::Level, std::string_view text) { seen = text; });
    Log::Warning("expected {} rows, found {}", 3, 2);
    Log::Redirect(before);
    EXPECT_EQ(seen, "expected 3 rows, found 2");
}
