/*
 * Derives data paths from the executable that Linux reports, not from the working directory.
 */
#include "engine/base/Program.h"

using std::filesystem::path;

path ProgramFolder() {
    std::error_code error;
    return std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
}

path FindData(const path& name) {
    const path program = ProgramFolder(), own = program / name;
    // A program /usr/lib/game/run looks in /usr/share/game.
    const path installed = program.parent_path().parent_path() / "share" / program.filename() / name;
    std::error_code error;
    // With neither present, the path beside the program is returned.
    return std::filesystem::exists(own, error) || !std::filesystem::exists(installed, error) ? own : installed;
}
