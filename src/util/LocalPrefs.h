// The player's settings on this device: language, sound, accessibility, and what has been seen already.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/render/Graphics.h"

struct TitleEventData {
    int GroupId = 0;
    int64_t StartTime = 0, EndTime = 0; // Server time in seconds.
    DESCRIBE_RECORD(TitleEventData, void, GroupId, StartTime, EndTime)
};
struct PhotoAlbumData { // What the player has been told last.
    std::vector<int> listUpdateAlbum, listCompleteAlbum;
    DESCRIBE_RECORD(PhotoAlbumData, void, listUpdateAlbum, listCompleteAlbum)
};
struct CompletePhotoAlbumData {
    std::vector<int> listCompleteAlbum;
    DESCRIBE_RECORD(CompletePhotoAlbumData, void, listCompleteAlbum)
};
struct GuildEmblemData {
    std::vector<int> listEmblem;
    DESCRIBE_RECORD(GuildEmblemData, void, listEmblem)
};

namespace LocalPrefs {
// Called after the setting has changed.
inline constinit CallbackList<> LanguageChanged, ColorFilterChanged, MatchHintChanged;

std::string GetLanguageCode();
void SetLanguageCode(std::string_view code); // An unknown one becomes English; all texts change.

// ---- Sound: levels from 0 to 5 ----
bool IsBGMuted();
void SetBGMuted(bool muted);
bool IsEffectMuted();
void SetEffectMuted(bool muted);
int GetMusicLevel();
void SetMusicLevel(int level);
int GetEffectLevel();
void SetEffectLevel(int level);

// ---- Help for eyes and nerves: applied at once ----
ColorBlindMode GetColorFilterMode();
void SetColorFilterMode(ColorBlindMode mode);
bool IsLightEffectReduced();
void SetLightEffectReduced(bool reduced);
bool IsCameraShakingEnabled();
void SetCameraShakingEnabled(bool enabled);
bool IsMatchHintEnabled();
void SetMatchHintEnabled(bool enabled);

// ---- What was agreed to and seen ----
bool IsPermissionConfirmed();
void SetPermissionConfirmed(bool confirmed);
bool IsTermsAgreed();
void SetTermsAgreed(bool agreed);
int GetTakenPatch(); // The number of the last patch that the player has agreed to, or 0.
void SetTakenPatch(int number);
int GetDamagedPatch(); // The last one that was left; it isn't offered again.
void SetDamagedPatch(int number);
int GetInstallEventSent();
void SetInstallEventSent(int sent);
bool IsPlatformEventSent();
void SetPlatformEventSent(bool sent);
bool IsEpilogueShown();
void SetEpilogueShown(bool shown);
bool IsNightCookieShown();
void SetNightCookieShown(bool shown);
bool IsNoticeOption1On();
void SetNoticeOption1(bool on);
bool IsNoticeOption2On();
void SetNoticeOption2(bool on);

// ---- Events and the pass ----
int GetEventShopSeenId();
void SetEventShopSeenId(int uniqueId);
int GetStepRewardSeenId();
void SetStepRewardSeenId(int uniqueId);
void SetStepRewardFlag(bool flag);
bool IsQelPassPaidRevealShown();
void SetQelPassPaidRevealShown(bool shown);
int GetQelPassSeenRewardLevel();
void SetQelPassSeenRewardLevel(int level);

int GetProposedWishZoneId(); // The zone that the wish lamp proposes.
void SetProposedWishZoneId(int zoneId);

int GetLastZoneId(); // The last zone by night.
void SetLastZoneId(int zoneId);
void SetLastAccountId(std::string_view accountId);

// ---- Photo albums ----
int GetSelectedPhotoAlbum();
void SetSelectedPhotoAlbum(int index);
void SavePhotoAlbumNews(const std::vector<int>& updated, const std::vector<int>& completed);
std::optional<PhotoAlbumData> GetPhotoAlbumNews();
void SetPhotoAlbumChecked(bool checked);
bool IsPhotoAlbumNewsCheckOn(); // Off: there is always news.
void AddCompletedPhotoAlbum(int id);
std::optional<CompletePhotoAlbumData> GetCompletedPhotoAlbums();

void SaveTitleEvent(int groupId, int64_t start, int64_t end);
std::optional<TitleEventData> GetTitleEvent();
void SaveGuildEmblems(const std::vector<int>& ids);
std::optional<GuildEmblemData> GetGuildEmblems();

bool HasKey(std::string_view key);
void ResetAll(); // Keeps language, permission and title event.
}
