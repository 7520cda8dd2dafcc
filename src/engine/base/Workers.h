// Work beside the game's thread, done by a few workers for all of it: Job<Bytes>([file] { return Files::Read(file); }).
// They begin with the first job, and end with the program.
#pragma once
#include <atomic>
#include <chrono>
#include <functional>
#include <future>
#include <memory>

namespace Workers {
void Add(std::function<void()> work); // Begun in the order of the calls.
}

// Copies stand for the same job. Once all are gone, it is left out, unless it has begun.
template <class Result> class Job {
public:
    Job() = default; // None.
    explicit Job(std::function<Result()> work) : task_(std::make_shared<Task>(std::move(work))) {
        Workers::Add([task = std::weak_ptr(task_)] {
            if (const auto wanted = task.lock()) wanted->Do();
        });
    }
    explicit operator bool() const { return task_ != nullptr; }

    bool IsDoneBy(std::chrono::steady_clock::time_point latest) const { // Waits until then at most.
        return task_->result.wait_until(latest) == std::future_status::ready;
    }
    // Throws what the work threw. If no worker has begun it, it is done here.
    const Result& Get() const {
        task_->Do();
        return task_->result.get();
    }

private:
    struct Task {
        explicit Task(std::function<Result()> wanted) : work(std::move(wanted)), result(work.get_future()) {}
        void Do() {
            if (!isBegun.test_and_set()) work();
        }

        std::packaged_task<Result()> work;
        std::shared_future<Result> result;
        std::atomic_flag isBegun;
    };
    std::shared_ptr<Task> task_;
};
