/*
 * Collects jobs and, in Finish, runs those whose state differs from the one noted in made.txt at
 * the last build. A state is the hash of the makers followed by the hash of the job's sources.
 * Threads take jobs from a shared counter; when all have ended, files without a job are deleted
 * and the new states are written. A failed job isn't noted, so the next build tries it again.
 */
#include "tools/content/Workshop.h"
#include "engine/base/Files.h"
#include <atomic>
#include <fmt/format.h>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

using std::filesystem::path;

namespace {
// Size and time tell a change without reading 100 MB of pictures at every build.
std::string StateOf(const Workshop::Paths& sources) {
    std::string state;
    for (const path& source : sources)
        state += fmt::format("{} {} {} ", source.filename().string(), std::filesystem::file_size(source),
                             std::filesystem::last_write_time(source).time_since_epoch().count());
    // One word without spaces, which ReadRecord relies on to tell the state from the address.
    return fmt::format("{:x}", std::hash<std::string>()(state));
}

std::string WithoutExtension(const std::string& address) {
    return address.substr(0, address.rfind('.'));
}
}

Workshop::Workshop(path packs, Paths makers) : packs_(std::move(packs)), makers_(StateOf(makers)) {
    std::filesystem::create_directories(packs_);
}

void Workshop::Add(std::string address, Paths sources, Work work) {
    jobs_.push_back({std::move(address), std::move(sources), std::move(work)});
}

void Workshop::AddCopy(std::string address, path source) {
    Add(std::move(address), {source}, [source](const path& pack) { Files::Replace(pack, Files::Read(source).Text()); });
}

bool Workshop::Finish() {
    const Record before = ReadRecord();
    Record made;
    std::mutex mutex;
    std::atomic<size_t> next = 0;
    std::atomic<int> done = 0, failed = 0;
    const auto work = [&] {
        // The atomic counter gives each index to one thread only, so no job runs twice. The order
        // in which jobs end is open.
        for (size_t i = next++; i < jobs_.size(); i = next++) {
            const Job& job = jobs_[i];
            try {
                const std::string state = makers_ + StateOf(job.sources);
                const auto old = before.find(job.address);
                // Made if it is new, if its state differs, or if the pack itself was deleted.
                if (old == before.end() || old->second != state || !std::filesystem::exists(packs_ / job.address)) {
                    job.work(packs_ / job.address);
                    ++done;
                }
                // Locked only for the map, after the slow work. Unchanged packs are noted too, or
                // the next build would make them again.
                const std::lock_guard lock(mutex);
                made[job.address] = state;
            } catch (const std::exception& error) {
                fmt::print(stderr, "{}: {}\n", job.address, error.what());
                ++failed;
            }
        }
    };
    {
        // The threads are joined at the end of this block, so what follows reads made without the
        // lock. The number of cores may be given as 0, hence at least one thread.
        std::vector<std::jthread> hands;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); i++) hands.emplace_back(work);
    }
    RemoveLeftovers();
    WriteRecord(made);
    if (done) fmt::print("{} of {} packs made\n", done.load(), jobs_.size());
    return failed == 0;
}

Workshop::Record Workshop::ReadRecord() const {
    Record record;
    if (!std::filesystem::exists(packs_ / "made.txt")) return record;
    std::istringstream lines{std::string(Files::Read(packs_ / "made.txt").Text())};
    // The address takes the rest of the line, so it may hold spaces.
    for (std::string state, address; lines >> state && std::getline(lines >> std::ws, address);)
        record[address] = state;
    return record;
}

void Workshop::WriteRecord(const Record& record) const {
    std::string text;
    for (const auto& [address, state] : record) text += fmt::format("{} {}\n", state, address);
    Files::Replace(packs_ / "made.txt", text);
}

void Workshop::RemoveLeftovers() const {
    // Keeps made.txt. Failed jobs count as wanted as well, so their packs from earlier builds
    // stay.
    std::set<std::string> wanted{"made"};
    for (const Job& job : jobs_) wanted.insert(WithoutExtension(job.address));
    // Gathered first and deleted later, so that the folder doesn't change while it is walked.
    Paths leftovers;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(packs_)) {
        if (!entry.is_regular_file()) continue;
        const std::string address = WithoutExtension(entry.path().lexically_relative(packs_).string());
        // An atlas writes its pages beside it: Atlas/Ui_0.pixels is cut to Atlas/Ui, the address
        // of Atlas/Ui.atlas without its extension, and stays as long as that job exists.
        const std::string owner =
            entry.path().extension() == ".pixels" ? address.substr(0, address.rfind('_')) : address;
        if (!wanted.contains(address) && !wanted.contains(owner)) leftovers.push_back(entry.path());
    }
    for (const path& file : leftovers) std::filesystem::remove(file);
}
