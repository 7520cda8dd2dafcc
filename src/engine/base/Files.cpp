/*
 * Reads, replaces and locks whole files through POSIX calls, and turns error numbers into
 * exceptions that name the file. Read takes the size first and fills one buffer; Replace writes a
 * draft and renames it over the target; HoldAlone keeps its descriptor open, as closing it would
 * give up the lock.
 */
#include "engine/base/Files.h"
#include <cerrno>
#include <cstring>
#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>

namespace {
[[noreturn]] void Fail(const std::filesystem::path& file, std::string_view expected, int error) {
    throw std::system_error(error, std::generic_category(),
                            fmt::format("{}: expected {}, found", file.string(), expected));
}

// Closes the descriptor on every way out of a scope, exceptions included.
struct OpenFile {
    int descriptor;
    ~OpenFile() { close(descriptor); }
};

bool WriteAll(int descriptor, std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(descriptor, bytes.data(), bytes.size());
        // A signal came before anything was written, so the same bytes are tried again.
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        // A call may write fewer bytes than it was given; the next round continues with the rest.
        bytes.remove_prefix(size_t(written));
    }
    return true;
}
}

Bytes Bytes::CopyOf(std::string_view text) {
    auto data = std::make_shared_for_overwrite<char[]>(text.size());
    std::memcpy(data.get(), text.data(), text.size());
    return {std::move(data), text.size()};
}

Bytes Files::Read(const std::filesystem::path& file) {
    const OpenFile open{::open(file.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK)}; // A pipe would wait for a writer.
    struct stat status;
    if (open.descriptor < 0 || fstat(open.descriptor, &status) != 0) Fail(file, "a file that can be read", errno);
    // A folder can be opened for reading too, so a successful open doesn't prove that this is a
    // file.
    if (!S_ISREG(status.st_mode)) Fail(file, "a file", EISDIR);
    auto data = std::make_shared_for_overwrite<char[]>(size_t(status.st_size));
    size_t size = 0;
    while (size < size_t(status.st_size)) {
        const ssize_t read = ::read(open.descriptor, data.get() + size, size_t(status.st_size) - size);
        if (read < 0 && errno == EINTR) continue;
        if (read < 0) Fail(file, "a file that can be read", errno);
        // The file has become shorter since its size was taken; the result holds what was there.
        if (read == 0) break;
        size += size_t(read);
    }
    return {std::move(data), size};
}

void Files::Replace(const std::filesystem::path& file, std::string_view bytes, bool flush) {
    std::error_code ignored; // Opening the draft reports failures.
    std::filesystem::create_directories(file.parent_path(), ignored);
    // In the target's own folder, since a rename can't cross file systems. The process number
    // keeps the drafts of two processes apart.
    const std::filesystem::path draft = fmt::format("{}.{}.new", file.string(), getpid());
    // The error number comes as an argument, so it is read before unlink can change it.
    const auto fail = [&](int error) {
        unlink(draft.c_str());
        Fail(file, "room to write it", error);
    };
    {
        const OpenFile open{::open(draft.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
        if (open.descriptor < 0 || !WriteAll(open.descriptor, bytes)) fail(errno);
        // Before the rename, so that the name never leads to content that a power cut could still
        // lose.
        if (flush && fdatasync(open.descriptor) != 0) fail(errno);
    }
    if (std::rename(draft.c_str(), file.c_str()) != 0) fail(errno);
}

bool Files::HoldAlone(const std::filesystem::path& file) {
    static std::map<std::filesystem::path, int> held; // Closed, and so given back, by the end of the process.
    // A second descriptor of the same file would conflict with the first one's lock, even within
    // this process.
    if (held.contains(file)) return true;
    const int descriptor = ::open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644);
    if (descriptor < 0) Fail(file, "a file to hold", errno);
    if (flock(descriptor, LOCK_EX | LOCK_NB) != 0) {
        close(descriptor);
        return false;
    }
    held[file] = descriptor;
    return true;
}
