#include "engine/base/Program.h"

using std::filesystem::path;

path FindBesideProgram(const path& name) {
    std::error_code error;
    const path program = std::filesystem::read_symlink("/proc/self/exe", error).parent_path();
    for (path folder = program; folder != folder.root_path(); folder = folder.parent_path())
        if (std::filesystem::exists(folder / name, error)) return folder / name;
    return program / name;
}
