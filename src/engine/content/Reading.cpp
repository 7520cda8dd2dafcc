/*
 * Queues file reads for a single detached thread, which runs them in the order they were added and
 * hands bytes or error to a shared future.
 */
#include "engine/content/Reading.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {
class Reader {
public:
    Reader() {
        std::thread([this] { Run(); }).detach();
    }
    void Add(std::packaged_task<Bytes()> task) {
        {
            const std::lock_guard lock(mutex_);
            tasks_.push_back(std::move(task));
        }
        added_.notify_one();
    }

private:
    void Run() {
        for (;;) {
            std::unique_lock lock(mutex_);
            added_.wait(lock, [this] { return !tasks_.empty(); });
            auto task = std::move(tasks_.front());
            tasks_.pop_front();
            // Unlocked before the task runs, so that Add never waits for a read.
            lock.unlock();
            task();
        }
    }

    std::mutex mutex_;
    std::condition_variable added_;
    std::deque<std::packaged_task<Bytes()>> tasks_;
};
}

std::shared_future<Bytes> ReadInBackground(std::filesystem::path file, void (*prepare)()) {
    std::packaged_task<Bytes()> task([file = std::move(file), prepare] {
        if (prepare) prepare();
        return Files::Read(file);
    });
    std::shared_future<Bytes> result = task.get_future().share();
    try {
        static Reader& reader = *new Reader; // Outlives everything, since its thread does.
        reader.Add(std::move(task));
    } catch (const std::system_error&) { // The system refuses another thread.
        // Starting the thread fails before the task is moved away, so it can still run here, on
        // the caller's thread. The next call tries to start one again.
        task();
    }
    return result;
}
