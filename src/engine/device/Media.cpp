/*
 * Opens film.so from the program's folder on the first call and keeps a reference to the decoder
 * it exports. After a throw, the next call tries again.
 */
#include "engine/device/Media.h"
#include "engine/base/Program.h"
#include <dlfcn.h>
#include <fmt/format.h>
#include <stdexcept>

const FilmDecoder& Films() {
    static const FilmDecoder& decoder = []() -> const FilmDecoder& {
        void* module = dlopen((ProgramFolder() / "film.so").c_str(), RTLD_NOW);
        const void* found = module ? dlsym(module, "filmDecoder") : nullptr;
        if (!found) throw std::runtime_error(fmt::format("expected a decoder of films: {}", dlerror()));
        return *static_cast<const FilmDecoder*>(found);
    }();
    return decoder;
}
