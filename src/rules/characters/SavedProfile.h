// The profile images, frames and backgrounds that the player owns.
#pragma once
#include "rules/log/LogContext.h"
#include "userdata/SavedBlock.h"
#include "userdata/SmallRecords.h"
#include <optional>

namespace UserData {
class SavedProfile : public SavedBlock {
public:
    static constexpr SyncDataType Kind = SyncDataType::Profile;
    static constexpr int FixedId = 1;

    std::string profiles, frames, backs; // Lists written as texts.
    std::vector<IdTime> times;           // The time at which each entry was got.

    SavedProfile();
    static SavedProfile* GetSavedProfile();
    static SavedProfile& GetSavedProfileData(); // Creates the block if it is missing.

    static bool HasProfile(int id);
    static bool HasFrame(int id);
    static bool HasBack(int id);
    static bool AddImage(int id, MorvLogType logType, const std::optional<LogCounterSet>& context);
    static bool AddFrame(int id, MorvLogType logType, const std::optional<LogCounterSet>& context);
    static bool AddBack(int id, MorvLogType logType, const std::optional<LogCounterSet>& context);
    static void RemoveProfile(int id);
    static void SetBackId(int backId); // Ignored unless the background is owned.

    bool HasProfile(ProfileType type, int id) const;
    const std::vector<int>* GetProfileList(ProfileType type) const;
    bool AddProfileData(ProfileType type, int id, MorvLogType logType, const std::optional<LogCounterSet>& context);
    void RemoveProfileData(int id);

    std::string GetJson() override;
    void AfterReading();
    void CheckValidation() override;
    void TakeDifference(SavedBlock& serverData) override;

    DESCRIBE(SavedProfile, SavedBlock, profiles, frames, backs, times)

private:
    std::vector<int>* ListOf(ProfileType type);

    std::vector<int> images_, frames_, backs_;
};
}
