// Tells of each commit to the databases that are opened from now on, before anything of it is stored.
#pragma once
#include <functional>
#include <sqlite3.h>

namespace Commits {
inline std::function<void(sqlite3*)> heard;

inline bool areRefused = false; // As by a full device.

inline int Tell(void* database) {
    if (heard) heard(static_cast<sqlite3*>(database));
    return areRefused;
}
inline int OnOpen(sqlite3* database, const char**, const sqlite3_api_routines*) {
    sqlite3_commit_hook(database, Tell, database);
    return SQLITE_OK;
}
inline void Hear(std::function<void(sqlite3*)> onCommit) { // Empty if nobody listens any more.
    heard = std::move(onCommit);
    sqlite3_auto_extension(reinterpret_cast<void (*)()>(OnOpen));
}
}
