/*
 * Keeps the player's settings in the device's store under text keys: switches and numbers as
 * integers, the language as text, and lists and events as JSON records. Nothing is cached here, so
 * each getter reads the store again. Setters that others have to follow write first and notify
 * afterwards, so a listener that asks for the value gets the new one. ResetAll wipes the store and
 * puts back the few values that must survive.
 */
#include "util/LocalPrefs.h"
#include "engine/base/JsonRecord.h"
#include "engine/device/Settings.h"
#include "util/AssetManager.h"
#include "util/Language.h"

namespace {
// Changing one of these texts makes the value already stored on a device unreachable.
constexpr std::string_view LanguageKey = "Language", TitleEventKey = "TitleEvent", PhotoAlbumNewsKey = "PhotoAlbumNews",
                           CompletedPhotoAlbumsKey = "CompletedPhotoAlbums", GuildEmblemsKey = "GuildEmblems";

// Only a stored 1 counts as on. The second argument decides for a key that was never written, so a
// switch that starts on passes 1.
bool IsOn(std::string_view key, int absent = 0) {
    return Settings::GetInt(key, absent) == 1;
}

// Gives no value when the stored text can't be read as T, so a caller has to bring its own
// default.
template <class T> std::optional<T> ReadRecordOf(std::string_view key) {
    return TryFromJson<T>(Settings::GetText(key));
}
// Replaces the whole record. To add to a list, read it first, as AddCompletedPhotoAlbum does.
template <class T> void WriteRecordTo(std::string_view key, const T& record) {
    Settings::SetText(key, ToJson(record));
}
}

namespace LocalPrefs {
// Each setting is kept under the name of its setter.
#define FLAG(Getter, Name, absent)                                                                                     \
    bool Getter() {                                                                                                    \
        return IsOn(#Name, absent);                                                                                    \
    }                                                                                                                  \
    void Set##Name(bool on) {                                                                                          \
        Settings::SetInt(#Name, on);                                                                                   \
    }
// NUMBER(MusicLevel, 3) makes GetMusicLevel and SetMusicLevel, both on the key "MusicLevel". The
// value is stored as given, so keeping it in range is up to the caller.
#define NUMBER(Name, absent)                                                                                           \
    int Get##Name() {                                                                                                  \
        return Settings::GetInt(#Name, absent);                                                                        \
    }                                                                                                                  \
    void Set##Name(int value) {                                                                                        \
        Settings::SetInt(#Name, value);                                                                                \
    }

// The getter's name is free, but the second argument is the key: renaming it loses the player's
// choice. The last argument holds until the first write, so the sound starts unmuted.
FLAG(IsBGMuted, BGMuted, 0)
FLAG(IsEffectMuted, EffectMuted, 0)
NUMBER(MusicLevel, 3)
NUMBER(EffectLevel, 3)
FLAG(IsCameraShakingEnabled, CameraShakingEnabled, 1)

FLAG(IsPermissionConfirmed, PermissionConfirmed, 0)
FLAG(IsTermsAgreed, TermsAgreed, 0)
NUMBER(TakenPatch, 0)
NUMBER(DamagedPatch, 0)
NUMBER(InstallEventSent, 0)
FLAG(IsPlatformEventSent, PlatformEventSent, 0)
FLAG(IsEpilogueShown, EpilogueShown, 0)
FLAG(IsNightCookieShown, NightCookieShown, 0)
FLAG(IsNoticeOption1On, NoticeOption1, 1)
FLAG(IsNoticeOption2On, NoticeOption2, 1)

NUMBER(EventShopSeenId, 0)
NUMBER(StepRewardSeenId, 0)
FLAG(IsQelPassPaidRevealShown, QelPassPaidRevealShown, 0)
NUMBER(QelPassSeenRewardLevel, 1)
NUMBER(ProposedWishZoneId, 0)
NUMBER(LastZoneId, 0)
NUMBER(SelectedPhotoAlbum, 0)
#undef FLAG
#undef NUMBER

std::string GetLanguageCode() {
    const std::string code = Settings::GetText(LanguageKey);
    // The device's language isn't stored here, so the game follows the device until
    // SetLanguageCode is called.
    return code.empty() ? Language::GetDeviceLanguageCode() : code;
}

void SetLanguageCode(std::string_view wanted) {
    // Normalized before it is stored, so an unknown code such as "xx" is kept as "en".
    Settings::SetText(LanguageKey, Language::NormalizeLanguageCode(wanted));
    // Runs even if the language is the same as before.
    LanguageChanged();
}

ColorBlindMode GetColorFilterMode() {
    // The mode is stored as its number, so renumbering the enumerators would change what players
    // have chosen.
    return ColorBlindMode(Settings::GetInt("ColorFilterMode"));
}
void SetColorFilterMode(ColorBlindMode mode) {
    Settings::SetInt("ColorFilterMode", int(mode));
    ColorFilterChanged();
}
bool IsLightEffectReduced() {
    return IsOn("LightEffectReduced");
}
void SetLightEffectReduced(bool reduced) {
    Settings::SetInt("LightEffectReduced", reduced);
    // This setting has no callback list; the change goes to the materials directly, once the value
    // is stored.
    AssetManager::ApplyMaterialChanges();
}
bool IsMatchHintEnabled() {
    // On until the player turns it off, unlike the reduced light effects, which start off.
    return IsOn("MatchHintEnabled", 1);
}
void SetMatchHintEnabled(bool enabled) {
    Settings::SetInt("MatchHintEnabled", enabled);
    MatchHintChanged();
}

void SetStepRewardFlag(bool flag) {
    Settings::SetInt("StepRewardFlag", flag);
}
void SetLastAccountId(std::string_view accountId) {
    Settings::SetText("LastAccountId", accountId);
}
void SavePhotoAlbumNews(const std::vector<int>& updated, const std::vector<int>& completed) {
    // Both lists have the same type, so the compiler wouldn't notice if they were swapped; the
    // order follows the fields of PhotoAlbumData.
    WriteRecordTo(PhotoAlbumNewsKey, PhotoAlbumData{updated, completed});
}
std::optional<PhotoAlbumData> GetPhotoAlbumNews() {
    return ReadRecordOf<PhotoAlbumData>(PhotoAlbumNewsKey);
}
void SetPhotoAlbumChecked(bool checked) {
    Settings::SetInt("PhotoAlbumChecked", checked);
}
bool IsPhotoAlbumNewsCheckOn() {
    return IsOn("PhotoAlbumNewsCheck", 1);
}
void AddCompletedPhotoAlbum(int id) {
    // Reads, extends and writes back the whole list. With 3 and 7 stored, adding 7 changes nothing
    // and adding 9 gives 3, 7, 9. A missing or unreadable record starts as an empty list.
    auto albums = GetCompletedPhotoAlbums().value_or(CompletePhotoAlbumData());
    auto& list = albums.listCompleteAlbum;
    if (std::ranges::find(list, id) == list.end()) list.push_back(id);
    WriteRecordTo(CompletedPhotoAlbumsKey, albums);
}
std::optional<CompletePhotoAlbumData> GetCompletedPhotoAlbums() {
    return ReadRecordOf<CompletePhotoAlbumData>(CompletedPhotoAlbumsKey);
}

void SaveTitleEvent(int groupId, int64_t start, int64_t end) {
    // The braces fill the fields in the order of their declaration: group, start, end.
    WriteRecordTo(TitleEventKey, TitleEventData{groupId, start, end});
}
std::optional<TitleEventData> GetTitleEvent() {
    return ReadRecordOf<TitleEventData>(TitleEventKey);
}
void SaveGuildEmblems(const std::vector<int>& ids) {
    WriteRecordTo(GuildEmblemsKey, GuildEmblemData{ids});
}
std::optional<GuildEmblemData> GetGuildEmblems() {
    return ReadRecordOf<GuildEmblemData>(GuildEmblemsKey);
}

bool HasKey(std::string_view key) {
    // Expects the key as it is stored, such as "BGMuted", not the name of the getter.
    return Settings::Has(key);
}

void ResetAll() { // Within one frame, so the store holds all of it or nothing.
    // Everything that survives has to be read before DeleteAll. The language comes from the
    // getter, not from the raw key, so a player who never chose one has the device's language
    // stored as a choice afterwards.
    const std::string language = GetLanguageCode(), titleEvent = Settings::GetText(TitleEventKey);
    const bool isPermissionConfirmed = IsPermissionConfirmed();
    Settings::DeleteAll();
    SetPermissionConfirmed(isPermissionConfirmed);
    // The JSON goes back as raw text, without being parsed. An empty text is skipped, so the key
    // stays absent if there was no event.
    if (!titleEvent.empty()) Settings::SetText(TitleEventKey, titleEvent);
    // Comes last because it calls LanguageChanged, whose listeners should find the other values
    // already restored.
    SetLanguageCode(language);
}
}
