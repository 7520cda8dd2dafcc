/*
 * Keeps the record of the running build and of the installed content patch, and decides whether
 * that patch is used. The build record is loaded on first use, and its version picks the patch
 * file to read. A patch counts only if its files are whole and it was made for this very version;
 * the player's stored choice then tells whether it is offered or in use. The version texts are
 * composed from both records, so they must be composed again after either changes.
 */
#include "util/BuildPatchInfo.h"
#include "engine/base/Files.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Application.h"
#include "util/AssetManager.h"
#include "util/LocalPrefs.h"
#include "util/Parsing.h"

using std::filesystem::path;

namespace {
constexpr int NoPatch = 0; // Patches are counted from 1.

std::optional<BuildPatchInfo::Data> buildData;
std::optional<BuildPatchInfo::PatchVersion> patchVersion;
std::string versionText, versionWithBuildType;

// Reads "1.4.0" as 1, 4, 0. Empty parts are skipped, so "1..4" gives 1, 4 and an empty text gives
// an empty list rather than nullopt. One part that is no number spoils the whole version.
std::optional<std::vector<int>> VersionParts(std::string_view version) { // Nullopt: a part is no number.
    std::vector<int> parts;
    for (const std::string& part : Parsing::SplitOnChar(version, '.')) {
        if (part.empty()) continue;
        const auto number = Text::ParseInt(part);
        if (!number) return {};
        parts.push_back(*number);
    }
    return parts;
}

std::pair<int, int> MajorMinor(std::vector<int> parts) { // Missing parts are 0.
    // Resizing cuts as well as fills: 1, 4, 7 becomes 1.4, and a lone 2 becomes 2.0.
    parts.resize(2);
    return {parts[0], parts[1]};
}
}

namespace BuildPatchInfo {
// The files of a patch fit only the content of the release that it was made for.
static bool HasPatchForThisBuild() {
    // The order matters: HasAllPatchFiles reads the record, and only when it returns true is
    // patchVersion sure to be set for the tests behind it.
    return GetBuildData().UsePatch && HasAllPatchFiles() && patchVersion->Version > NoPatch &&
           patchVersion->AppVersion == GetBuildData().AppVersion;
}

const Data& GetBuildData() {
    if (!buildData) LoadBuildData();
    return *buildData;
}

void LoadBuildData() {
    // The defaults must be in place first. ComposeVersionText below asks GetBuildData, which would
    // call this function again if there were still no record. They also remain in use when the
    // table can't be read.
    if (!buildData) buildData = Data();
    const auto text = AssetManager::LoadAsset<TextAsset>(AssetCategory::Table, "BuildData");
    if (const auto read = text ? TryFromJson<Data>(text->Text()) : std::nullopt) {
        SetBuildData(*read);
        // A build type marks a build that is no release; a release leaves it empty.
        Log::IsRelease = read->BuildType.empty();
    }
    ComposeVersionText();
}

void SetBuildData(Data data) {
    buildData = std::move(data);
    // A version that can't be read leaves the list empty, and GetMajorMinor then answers "0.0".
    buildData->Array_AppVersion = VersionParts(buildData->AppVersion).value_or(std::vector<int>());
}
void SetBuildType(std::string type) {
    // Called for its effect only: it fills buildData, which the next line writes to.
    GetBuildData();
    buildData->BuildType = std::move(type);
    ComposeVersionText();
}

// ---- The patch ----

const PatchVersion* GetPatchVersion() {
    if (!patchVersion) LoadPatchVersion();
    return patchVersion ? &*patchVersion : nullptr;
}

// Replaces the record in memory only after the file has been read and parsed in full; on any
// failure the earlier one stays. The try spans the whole body, so errors of the file system also
// end as false.
bool LoadPatchVersion() try {
    const path file = Application::DataFolder() / GetPatchFileName();
    if (!std::filesystem::exists(file)) return false;
    const auto read = TryFromJson<PatchVersion>(Files::Read(file).Text());
    if (!read) return false;
    // Logged only when no record was held before, since HasAllPatchFiles reads the file again on
    // each call.
    if (!patchVersion) Log::Info("patch {} for {}", read->Version, read->AppVersion);
    patchVersion = read;
    return true;
} catch (const std::exception& error) { // Also that it is too large for the memory.
    Log::Error("no patch: {}", error.what());
    return false;
}

void SetPatchVersion(PatchVersion version) {
    patchVersion = std::move(version);
}
void Clear() {
    patchVersion.reset();
}

bool HasAllPatchFiles() {
    if (!LoadPatchVersion()) return false;
    for (const std::string& name : patchVersion->listFile) {
        // Normalizing first folds inner steps back, so "a/../../b" becomes "../b" and a look at
        // the first part is enough to see that a name leaves the folder. "a/../b" becomes "b" and
        // is accepted.
        const path relative = path(name).lexically_normal();
        const bool isOutside = relative.is_absolute() || relative.empty() || *relative.begin() == "..";
        std::error_code ignored; // Such as a name that is too long.
        if (!isOutside && std::filesystem::is_regular_file(Application::DataFolder() / relative, ignored)) continue;
        Log::Error("patch {}: {} {}", patchVersion->Version, name, isOutside ? "leaves the data folder" : "is missing");
        return false;
    }
    const int64_t size = GetPatchSize();
    // A record without a size passes on the presence of its files alone.
    if (patchVersion->Size == 0 || patchVersion->Size == size) return true;
    Log::Error("patch {}: expected {} bytes, found {}", patchVersion->Version, patchVersion->Size, size);
    return false;
}

std::vector<path> GetPatchFiles() {
    std::vector<path> files;
    if (const PatchVersion* patch = GetPatchVersion())
        for (const std::string& name : patch->listFile) files.push_back(Application::DataFolder() / name);
    return files;
}

int64_t GetPatchSize() {
    int64_t size = 0;
    for (const path& file : GetPatchFiles()) {
        std::error_code error;
        const auto bytes = std::filesystem::file_size(file, error);
        // A file whose size can't be read adds nothing, so the sum falls short and
        // HasAllPatchFiles notices it if the record tells a size. A name listed twice is counted
        // twice.
        if (!error) size += int64_t(bytes);
    }
    return size;
}

bool HasNewPatch() {
    // Tests the patch first, since the comparisons read patchVersion. A version that was left as
    // damaged isn't offered again, but one with another number is.
    return HasPatchForThisBuild() && patchVersion->Version != LocalPrefs::GetTakenPatch() &&
           patchVersion->Version != LocalPrefs::GetDamagedPatch();
}

void UseContentPatch() {
    const bool isTaken = HasPatchForThisBuild() && patchVersion->Version == LocalPrefs::GetTakenPatch();
    if (!isTaken) Clear(); // Players aren't shown the version of a patch that isn't in use.
    // stem drops only the last extension: "patch_1.4.json" gives the folder "patch_1.4". An empty
    // path stands for no patch.
    Content::SetPatchFolder(isTaken ? Application::DataFolder() / path(GetPatchFileName()).stem() : path());
}

bool LeavePatch() {
    const int taken = LocalPrefs::GetTakenPatch();
    if (taken == NoPatch) return false;
    Log::Error("patch {} is left, since content is damaged", taken);
    LocalPrefs::SetDamagedPatch(taken);
    // Must come before UseContentPatch, which compares the installed version with the taken one. A
    // usable patch has a version above 0, so it can't match NoPatch: the record is cleared and the
    // patch folder is reset. The text composed afterwards then no longer names the patch.
    LocalPrefs::SetTakenPatch(NoPatch);
    UseContentPatch();
    ComposeVersionText();
    return true;
}

std::string GetPatchFileName() {
    return fmt::format("patch_{}.json", GetMajorMinor());
}

// ---- Versions ----

std::string GetMajorMinor() {
    const auto [major, minor] = MajorMinor(GetBuildData().Array_AppVersion);
    return fmt::format("{}.{}", major, minor);
}
std::string GetAppVersionCode() {
    return GetBuildData().AppVersionCode;
}

void ComposeVersionText() {
    const Data& build = GetBuildData();
    const std::string patch = patchVersion ? fmt::format(" patch {}", patchVersion->Version) : "";
    const std::string time = build.BuildTime + build.BuildDayCount;
    // With version 1.4.0, patch 3, code 27 and no build time this gives "1.4.0 patch 3 (27)". The
    // space before the time appears only if there is a time.
    versionText =
        fmt::format("{}{} ({}){}{}", build.AppVersion, patch, build.AppVersionCode, time.empty() ? "" : " ", time);
}
std::string GetVersionText() {
    if (versionText.empty()) LoadBuildData();
    return versionText;
}
std::string GetVersionWithBuildType() {
    const std::string& type = GetBuildData().BuildType;
    // Composed once and kept, so a later SetBuildType doesn't change it, unlike the text of
    // GetVersionText.
    if (versionWithBuildType.empty())
        versionWithBuildType = fmt::format("{}_{}", GetBuildData().AppVersion, type.empty() ? "release" : type);
    return versionWithBuildType;
}

// Parts are compared as numbers from the left, so "1.10" is above "1.9" by 1. Only the shared
// parts count: "1.4" and "1.4.2" are equal. Callers should use just the sign, as the size is the
// difference of the first unequal parts. A text without any part ranks above one that has some.
int CompareVersions(std::string_view a, std::string_view b) {
    const auto left = VersionParts(a), right = VersionParts(b);
    if (!left || !right) return 0;
    if (left->empty() || right->empty()) return int(left->empty()) - int(right->empty());
    for (size_t i = 0; i < std::min(left->size(), right->size()); ++i)
        if ((*left)[i] != (*right)[i]) return (*left)[i] - (*right)[i];
    return 0;
}
int CompareWithAppVersion(std::string_view other) {
    return CompareVersions(GetBuildData().AppVersion, other);
}
bool IsSameMajorMinor(std::string_view version) {
    return MajorMinor(VersionParts(version).value_or(std::vector<int>())) ==
           MajorMinor(GetBuildData().Array_AppVersion);
}
}
