// The device below all databases, which can be made to fail: the next writes succeed, those after them don't.
#pragma once
#include <cerrno>
#include <climits>
#include <sqlite3.h>
#include <unistd.h>

namespace Device {
inline int goodWrites = 0, badWrites = 0, reason = 0;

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

inline void Fail(int error, int good = 0, int bad = INT_MAX) {
    sqlite3_vfs* system = sqlite3_vfs_find(nullptr);
    system->xSetSystemCall(system, "pwrite64", reinterpret_cast<sqlite3_syscall_ptr>(Write));
    system->xSetSystemCall(system, "ftruncate", reinterpret_cast<sqlite3_syscall_ptr>(Resize));
    reason = error;
    goodWrites = good;
    badWrites = bad;
}
inline void Work() {
    badWrites = 0;
}
}
