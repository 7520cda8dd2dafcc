// Which build of the game runs, and which content patch is installed.
#pragma once
#include "engine/base/Reflect.h"
#include <filesystem>

namespace BuildPatchInfo {
struct Data {
    std::string AppVersion, AppVersionCode = "0", BuildType, BuildTime, BuildDayCount;
    bool UsePatch = false;
    int BundleVersion = 1;
    std::vector<int> Array_AppVersion; // The numbers of AppVersion; SetBuildData fills it.
    DESCRIBE_RECORD(Data, void, AppVersion, AppVersionCode, BuildType, BuildTime, BuildDayCount, UsePatch,
                    BundleVersion)
};
struct PatchVersion { // The data folder holds its file.
    int Version = 1;
    std::string AppVersion;            // The version that the patch was made for.
    std::vector<std::string> listFile; // Below the data folder.
    int64_t Size = 0;                  // Bytes of all its files, or 0 if the record doesn't tell.
    DESCRIBE_RECORD(PatchVersion, void, Version, AppVersion, listFile, Size)
};

const Data& GetBuildData(); // Loaded on first use.
void LoadBuildData();
void SetBuildData(Data data);
void SetBuildType(std::string type);

const PatchVersion* GetPatchVersion(); // Null if no patch is installed.
bool LoadPatchVersion();
void SetPatchVersion(PatchVersion version);
bool HasAllPatchFiles(); // False also without a patch; a name that leaves the data folder counts as missing.
std::vector<std::filesystem::path> GetPatchFiles();
int64_t GetPatchSize(); // Bytes that are there.
bool HasNewPatch();     // This build takes it, and the player has neither agreed to it yet nor left it.
void UseContentPatch(); // Everything loaded from now on comes from the patch, if it is whole and was agreed to.
bool LeavePatch();      // Its content is damaged: the game uses its own. False: no patch was taken.
void Clear();           // Forgets the patch.

std::string GetPatchFileName(); // "patch_1.4.json"; its content is in "patch_1.4"
std::string GetMajorMinor();
std::string GetAppVersionCode();

void ComposeVersionText();
std::string GetVersionText();          // The options show it.
std::string GetVersionWithBuildType(); // "1.0.0_release", for the headers of client logs. The first answer holds.

// Above 0: a is newer. Compared as far as both go; a text that is no version is equal to all.
int CompareVersions(std::string_view a, std::string_view b);
int CompareWithAppVersion(std::string_view other);
bool IsSameMajorMinor(std::string_view version);
}
