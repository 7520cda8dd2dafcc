/*
 * Hands work, first in, first out, to a small pool of threads that is built on the first call. The
 * mutex guards the queue, and the work itself runs without it.
 */
#include "engine/base/Workers.h"
#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <stop_token>
#include <thread>
#include <vector>

namespace {
class Pool {
public:
    Pool() {
        // Gives 1 to 8 threads: 16 cores make 9 - 1 = 8, and an unknown count, reported as 0,
        // makes 2 - 1 = 1.
        const unsigned besideTheGame = std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1;
        try {
            while (threads_.size() < besideTheGame)
                threads_.emplace_back([this](const std::stop_token& end) { Run(end); });
        } catch (const std::system_error&) {} // The system refuses another thread.
    }
    ~Pool() {
        // All are asked before the vector joins them one by one, so they wind up together.
        for (std::jthread& thread : threads_) thread.request_stop();
    }

    void Add(std::function<void()> work) {
        if (threads_.empty()) return work();
        {
            const std::lock_guard lock(mutex_);
            waiting_.push_back(std::move(work));
        }
        added_.notify_one();
    }

private:
    void Run(const std::stop_token& end) {
        const auto isAny = [this] { return !waiting_.empty(); };
        // A stop ends the loop even with work waiting, which is then dropped.
        for (std::unique_lock lock(mutex_); added_.wait(lock, end, isAny) && !end.stop_requested(); lock.lock()) {
            const auto work = std::move(waiting_.front());
            waiting_.pop_front();
            // Lets other workers take work meanwhile, and lets this work call Add without a
            // deadlock.
            lock.unlock();
            work();
        }
    }

    std::mutex mutex_;
    std::condition_variable_any added_;
    std::deque<std::function<void()>> waiting_;
    std::vector<std::jthread> threads_; // Last, since they use the others until they have ended.
};
}

void Workers::Add(std::function<void()> work) {
    static Pool pool;
    pool.Add(std::move(work));
}
