/*
 * Puts together the text that credits the fonts, sounds and libraries, with the full licence of
 * each. Credits is the one list behind both public functions: CreditSources gives the licence
 * files, and WriteCredits reads the same files and writes their texts into the pack. A work added
 * to that list therefore appears in both.
 */
#include "tools/content/Credits.h"
#include "engine/base/Files.h"
#include <fmt/format.h>

using std::filesystem::path;

namespace {
struct Credit {
    std::string what;
    path licence;
};

// The licences come from two places: fonts from the art's node_modules below content, the rest
// from the system's package documentation. Both must be installed where this runs.
std::vector<Credit> Credits(const path& content) {
    const path fonts = content / "art/node_modules/@fontsource", packages = "/usr/share/doc";
    std::vector<Credit> credits{
        {"Titles and numbers are set in Caprasimo.", fonts / "caprasimo/LICENSE"},
        {"Texts are set in Nunito.", fonts / "nunito/LICENSE"},
        {"Hindi is set in Noto Sans.", packages / "fonts-noto-core/copyright"},
        {"Hindi titles are set in Baloo.", fonts / "baloo-2/LICENSE"},
        {"Chinese, Japanese and Korean are set in Noto Sans CJK.", packages / "fonts-noto-cjk/copyright"},
        {"Chinese titles are set in Noto Sans SC.", fonts / "noto-sans-sc/LICENSE"},
        {"Japanese is set in M PLUS Rounded.", fonts / "m-plus-rounded-1c/LICENSE"},
        {"Japanese titles are set in Mochiy Pop.", fonts / "mochiy-pop-one/LICENSE"},
        {"Korean titles are set in Jua.", fonts / "jua/LICENSE"},
        {"The band plays instruments of the Fluid sound font.", packages / "fluid-soundfont-gm/copyright"}};
    const std::pair<const char*, const char*> libraries[] = {{"SDL", "libsdl2-dev"},
                                                             {"FreeType", "libfreetype-dev"},
                                                             {"HarfBuzz", "libharfbuzz-dev"},
                                                             {"ICU", "libicu-dev"},
                                                             {"Vorbis", "libvorbis-dev"},
                                                             {"FFmpeg", "libavcodec-dev"},
                                                             {"SQLCipher", "libsqlcipher-dev"},
                                                             {"OpenSSL", "libssl-dev"},
                                                             {"PCRE2", "libpcre2-dev"},
                                                             {"libpng", "libpng-dev"},
                                                             {"LZ4", "liblz4-dev"},
                                                             {"zlib", "zlib1g-dev"},
                                                             {"simdjson", "libsimdjson-dev"},
                                                             {"Protocol Buffers", "libprotobuf-dev"},
                                                             {"fmt", "libfmt-dev"}};
    // The libraries follow the fonts and sounds, in the order above, which is also their order in
    // the written text.
    for (const auto& [name, package] : libraries)
        credits.push_back({fmt::format("The program uses {}.", name), packages / package / "copyright"});
    return credits;
}
}

// Only names the files and doesn't read them, so it also works while some are absent.
std::vector<path> CreditSources(const path& content) {
    std::vector<path> sources;
    for (const Credit& credit : Credits(content)) sources.push_back(credit.licence);
    return sources;
}

void WriteCredits(const path& content, const path& pack) {
    std::string text = "Petalkin was made with the help of the following works.\n";
    // Each work gets its sentence between two rules of 72 dashes, then its licence unchanged. {0}
    // stands twice in the format, so one argument draws both rules.
    for (const Credit& credit : Credits(content))
        text += fmt::format("\n{0}\n{1}\n{0}\n\n{2}\n", std::string(72, '-'), credit.what,
                            Files::Read(credit.licence).Text());
    // The text is complete by now, so the pack is written once and not piece by piece.
    Files::Replace(pack, text);
}
