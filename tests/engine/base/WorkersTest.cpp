/*
 * Checks when background jobs run, who runs them and what becomes of results, errors and unwanted
 * work. Jam blocks the workers, so a test can decide what happens before a job begins.
 */
#include "engine/base/Workers.h"
#include <gtest/gtest.h>
#include <thread>

namespace {
// Holds up all workers until it goes.
class Jam {
public:
    Jam() {
        for (unsigned i = 0; i <= std::thread::hardware_concurrency(); ++i)
            jobs_.emplace_back([isOver = isOver_] { return isOver.wait(), true; });
    }
    // jobs_ is declared last and destroyed first, so the waiting jobs must be released before
    // that, here in the body.
    ~Jam() { end_.set_value(); }

private:
    std::promise<void> end_;
    std::shared_future<void> isOver_ = end_.get_future().share();
    std::vector<Job<bool>> jobs_;
};

constexpr auto Ever = std::chrono::steady_clock::time_point::max();
auto Soon() {
    return std::chrono::steady_clock::now() + std::chrono::milliseconds(20);
}
}

TEST(Workers, LeaveOutWhatNobodyWantsAnyLonger) {
    std::atomic<int> done = 0;
    const auto count = [&] { return ++done; };
    auto jam = std::make_unique<Jam>();
    Job<int> dropped(count), wanted(count);
    // copy becomes the only holder of this job, which must be enough to keep it wanted.
    const Job<int> copy = std::exchange(wanted, {});
    dropped = {};
    EXPECT_FALSE(copy.IsDoneBy(Soon()));
    jam.reset();
    EXPECT_TRUE(copy.IsDoneBy(Ever));
    EXPECT_EQ(done, 1);
}

TEST(Workers, NobodyWaitsForWorkThatHasNotBegun) {
    const Jam jam;
    // All workers are held until the end of the scope, so Get has to run the job on the calling
    // thread or it would never return.
    EXPECT_EQ(Job<int>([] { return 7; }).Get(), 7);
}

TEST(Workers, ErrorsReachWhoeverAsks) {
    const Job<int> job([]() -> int { throw std::runtime_error("no disk"); });
    EXPECT_TRUE(job.IsDoneBy(Ever));
    EXPECT_THROW(job.Get(), std::runtime_error);
    // The error stays with the job and can be asked for again, unlike with std::future.
    EXPECT_THROW(job.Get(), std::runtime_error);
}

TEST(WorkersDeathTest, TheProgramEndsInTheMidstOfWork) {
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // Or the child would have no workers to end.
    const auto endSoon = [] {
        std::vector<Job<int>> jobs;
        for (int i = 0; i < 10'000; ++i)
            jobs.emplace_back([] { return std::this_thread::sleep_for(std::chrono::milliseconds(5)), 1; });
        // Once the first job is done the workers are running, and most of the 10,000 jobs are
        // still open at the exit.
        jobs[0].IsDoneBy(Ever);
        std::exit(0);
    };
    EXPECT_EXIT(endSoon(), testing::ExitedWithCode(0), "");
}
