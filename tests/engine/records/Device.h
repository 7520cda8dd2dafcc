// The device below all databases, which can be made to fail: the next writes succeed, those after them don't. Or each
// file can be read up to some place only.
#pragma once
#include <cerrno>
#include <climits>
#include <fcntl.h>
#include <sqlite3.h>
#include <unistd.h>

namespace Device {
inline int goodWrites = 0, badWrites = 0, badReads = 0, reason = 0;
inline off_t firstBadPlace = 0;

inline bool Refuses() {
    if (badWrites == 0 || goodWrites-- > 0) return false;
    goodWrites = 0;
    --badWrites;
    errno = reason;
    return true;
}
inline ssize_t Write(int file, const void* bytes, size_t size, off_t place) {
    return Refuses() ? -1 : pwrite(file, bytes, size, place);
}
inline int Resize(int file, off_t size) {
    return Refuses() ? -1 : ftruncate(file, size);
}
inline int Open(const char* file, int flags, int mode) { // Some devices that are full take not even an empty file.
    const bool isNew = (flags & O_CREAT) && access(file, F_OK) != 0;
    return isNew && Refuses() ? -1 : open(file, flags, mode);
}
inline ssize_t Read(int file, void* bytes, size_t size, off_t place) {
    if (badReads == 0 || place < firstBadPlace) return pread(file, bytes, size, place);
    --badReads;
    errno = reason;
    return -1;
}

inline void Replace(const char* call, auto function) {
    sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
    system->xSetSystemCall(system, call, reinterpret_cast<sqlite3_syscall_ptr>(function));
}
inline void Fail(int error, int good = 0, int bad = INT_MAX) {
    Replace("pwrite64", Write);
    Replace("ftruncate", Resize);
    Replace("open", Open);
    reason = error;
    goodWrites = good;
    badWrites = bad;
}
inline void FailToRead(int error, off_t from = 0, int times = INT_MAX) {
    Replace("pread64", Read);
    reason = error;
    firstBadPlace = from;
    badReads = times;
}
inline void Work() {
    badWrites = badReads = 0;
}
}
