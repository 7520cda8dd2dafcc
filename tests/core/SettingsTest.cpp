// The memory of the device, versions, and sound.
#include "core/SoundManager.h"
#include "engine/base/Files.h"
#include "engine/base/JsonRecord.h"
#include "rules/stages/IngameState.h"
#include "tables/Sound.h"
#include "tests/core/Game.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/BuildPatchInfo.h"
#include "util/Language.h"
#include "util/LocalPrefs.h"

using testing::ElementsAre;

namespace {
// Checks the settings kept on the device, language codes, version numbers, the files of a patch,
// and which sounds can be heard. SettingsTest leaves the start to each test, because the locale
// matters there. SoundTest starts by itself with a table of six sounds. Its tests give orders to
// SoundManager, let time pass for the fades, and ask Heard for the names of what is audible.
class SettingsTest : public GameTest {
protected:
    void Open(const std::string& locale) {
        Start(locale);
        UserData::OpenDatabase();
    }
};

class SoundTest : public GameTest {
protected:
    void SetUp() override {
        Start();
        Table::Sound.Load("Id,Volume,IsBgm,IsLoop\nbutton,100,0,0\nrocket,100,0,1\nfailed,100,0,0\n"
                          "title,80,1,1\nstage,100,1,1\nshop,100,1,1");
        SoundManager::GetInstance();
    }
    // A source counts only while it plays, has a volume above zero and isn't muted, so a finished
    // fade drops out. A clip that plays twice is listed twice, and the order is that of the
    // sources below the manager.
    static std::vector<std::string> Heard() {
        std::vector<std::string> names;
        for (const AudioSource* source : SoundManager::GetInstance().GetObject()->GetAllBelow<AudioSource>())
            if (source->IsPlaying() && source->Volume() > 0 && !source->IsMuted())
                names.push_back(source->Clip()->Name);
        return names;
    }
};
}

TEST_F(SettingsTest, AFreshInstallSpeaksTheDevicesLanguage) {
    Open("es-MX");
    EXPECT_EQ(LocalPrefs::GetLanguageCode(), "es-419");
    EXPECT_EQ(LocalPrefs::GetMusicLevel(), 3);
    EXPECT_FLOAT_EQ(SoundManager::VolumeFromLevel(LocalPrefs::GetEffectLevel()), 0.6f);
    EXPECT_TRUE(LocalPrefs::IsMatchHintEnabled());
    EXPECT_FALSE(LocalPrefs::IsTermsAgreed());
    EXPECT_EQ(LocalPrefs::GetTitleEvent(), std::nullopt);
}

TEST_F(SettingsTest, AResetKeepsLanguagePermissionAndTitleEvent) {
    Open("fr-FR");
    // The choice differs from the device's French and from the fallback English, so finding it
    // after the reset proves that it was kept.
    LocalPrefs::SetLanguageCode("ja");
    LocalPrefs::SetPermissionConfirmed(true);
    LocalPrefs::SaveTitleEvent(2, 1, 1'900'000'000);
    LocalPrefs::SetTermsAgreed(true);
    LocalPrefs::AddCompletedPhotoAlbum(7);
    LocalPrefs::AddCompletedPhotoAlbum(7);
    EXPECT_THAT(LocalPrefs::GetCompletedPhotoAlbums()->listCompleteAlbum, ElementsAre(7));

    LocalPrefs::ResetAll();
    EXPECT_EQ(LocalPrefs::GetLanguageCode(), "ja");
    EXPECT_TRUE(LocalPrefs::IsPermissionConfirmed());
    EXPECT_EQ(LocalPrefs::GetTitleEvent()->GroupId, 2);
    EXPECT_FALSE(LocalPrefs::IsTermsAgreed());
    EXPECT_EQ(LocalPrefs::GetCompletedPhotoAlbums(), std::nullopt);

    // An unknown code falls back to English, not to the language of the device.
    LocalPrefs::SetLanguageCode("tlh");
    EXPECT_EQ(LocalPrefs::GetLanguageCode(), "en");
}

TEST(Languages, AreKnownByTheirCodes) {
    EXPECT_EQ(Language::NormalizeLanguageCode("zh-TW"), "zh-TW");
    EXPECT_EQ(Language::GetLanguageType("zh-TW"), LanguageType::Chinese);
    // The way from code to type and back loses the variant: zh-TW becomes Chinese, and Chinese
    // becomes zh-CN.
    EXPECT_EQ(Language::GetLanguageCode(LanguageType::Chinese), "zh-CN");
    EXPECT_EQ(Language::GetLanguageType("xx"), LanguageType::Max);
}

TEST(Versions, CompareNumberByNumber) {
    using BuildPatchInfo::CompareVersions;
    // As text "1.10.0" would sort before "1.9.5"; as numbers 10 is above 9.
    EXPECT_GT(CompareVersions("1.10.0", "1.9.5"), 0);
    // Only the parts that both versions have are compared, so 1.2 equals 1.2.7. An empty version
    // gives -1, and one with a part that is no number gives 0, even for 1.x against 2.0.
    EXPECT_EQ(CompareVersions("1.2", "1.2.7"), 0);
    EXPECT_EQ(CompareVersions("1.0", ""), -1);
    EXPECT_EQ(CompareVersions("1.x", "2.0"), 0);
}

TEST_F(SettingsTest, APatchNamesOnlyFilesOfTheDataFolder) {
    Start();
    // Writes a patch record that names one file, then asks whether the patch is complete. A size
    // of 0 leaves the length unchecked: the four bytes of "four" pass with 0 and 4 but not with 5.
    const auto install = [&](const std::string& file, int64_t size = 0) {
        const BuildPatchInfo::PatchVersion patch{3, "1.0.0", {file}, size};
        Files::Replace(folder / BuildPatchInfo::GetPatchFileName(), ToJson(patch));
        return BuildPatchInfo::HasAllPatchFiles();
    };
    EXPECT_FALSE(BuildPatchInfo::HasAllPatchFiles());
    Files::Replace(folder / "zone_4.pack", "four");
    EXPECT_TRUE(install("zone_4.pack"));
    EXPECT_TRUE(install("zone_4.pack", 4));
    EXPECT_FALSE(install("zone_4.pack", 5)) << "it was cut off";
    EXPECT_FALSE(install("zone_5.pack"));
    EXPECT_FALSE(install(".")) << "a folder is no file";
    // With a name this long the file system reports an error instead of a missing file, and that
    // has to count as missing too.
    EXPECT_FALSE(install(std::string(300, 'z'))) << "no file can have such a name";
    // This path leads out of the folder and back to a file that exists, so only the detour can be
    // the reason to refuse it.
    EXPECT_FALSE(install("../" + folder.filename().string() + "/zone_4.pack"));
    BuildPatchInfo::Clear();
}

TEST_F(SoundTest, OfQuickMusicChangesTheLastIsHeard) {
    SoundManager::PlaySound("title");
    Play(0.1);
    SoundManager::PlaySound("stage");
    Play(0.1);
    SoundManager::PlaySound("shop");
    Play(2);
    EXPECT_THAT(Heard(), ElementsAre("shop"));
    SoundManager::FadeOutMusic();
    Play(1);
    EXPECT_THAT(Heard(), ElementsAre());

    SoundManager::PlaySound("title");
    Play(1);
    // The title music is paused when everything stops, so it must not come back with the end of
    // the pause. No time passes before the check, so the looping rocket has to be silent at once.
    SoundManager::PauseBgm(true);
    SoundManager::PlaySound("rocket");
    SoundManager::StopAll();
    SoundManager::PauseBgm(false);
    EXPECT_THAT(Heard(), ElementsAre()) << "what is paused has to stop too, and effects at once";
}

TEST_F(SoundTest, AStageHearsThreeCopiesOfAnEffect) {
    const auto play = [](int times) {
        for (int i = 0; i < times; ++i) SoundManager::PlaySound("button");
        return Heard().size();
    };
    EXPECT_EQ(play(5), 5u);
    Play(3);
    SoundManager::PlaySound("rocket");
    SoundManager::PlaySound("rocket");
    EXPECT_EQ(Heard().size(), 1u) << "one loop is enough";
    SoundManager::StopLoopSound("rocket");

    IngameState::CurrentType = IngameType::League;
    SceneLoadingManager::ChangeSceneKeepingPicture(SceneType::Ingame);
    PlayUntil([] { return SceneLoadingManager::GetMainSceneType() == SceneType::Ingame; });
    // Outside a stage five calls gave five copies; here the limit stops at three.
    // PlaySoundUnlimited and PlayClip go past it to four and five, while PlayClipLimited adds
    // nothing.
    EXPECT_EQ(play(5), 3u);
    SoundManager::PlaySoundUnlimited("button");
    EXPECT_EQ(Heard().size(), 4u);
    const auto clip = AssetManager::LoadAsset<AudioClip>(AssetCategory::SoundSfx, "button");
    SoundManager::PlayClipLimited(clip);
    EXPECT_EQ(Heard().size(), 4u);
    SoundManager::PlayClip(clip);
    EXPECT_EQ(Heard().size(), 5u);
    Play(3);
    // While this is set no effect starts. It is static, so it has to be cleared for the tests that
    // follow.
    SoundManager::isGoingBack = true;
    EXPECT_EQ(play(1), 0u);
    SoundManager::isGoingBack = false;
}

TEST_F(SoundTest, StaysMutedUntilItIsTurnedOnAgain) {
    SoundManager::PlayBgmNow("title");
    Play(1);
    SoundManager::MuteMusic(true);
    EXPECT_THAT(Heard(), ElementsAre());
    SoundManager::MuteMusic(false);
    EXPECT_THAT(Heard(), ElementsAre("title"));
    // Two switches are at work, and music is heard only when both are off. Lifting MuteMusic
    // leaves this one, the player's own, as it is.
    SoundManager::SetMusicMuted(true);
    SoundManager::MuteMusic(false);
    EXPECT_THAT(Heard(), ElementsAre()) << "the player doesn't want any";
    SoundManager::SetEffectsMuted(true);
    // The next GetInstance makes a new manager, which has to take up both mutes from what was
    // saved.
    DestroyNow(SoundManager::GetInstance().GetObject()); // as on the way to the title
    SoundManager::PlayBgmNow("title");
    SoundManager::PlaySound("button");
    Play(0.1);
    EXPECT_THAT(Heard(), ElementsAre()) << "muting is remembered";
    // Heard leaves out a volume of zero, so turning the music on again has to make it audible even
    // from level 0.
    LocalPrefs::SetMusicLevel(0);
    SoundManager::SetMusicMuted(false);
    Play(1);
    EXPECT_THAT(Heard(), ElementsAre("title"));
}

TEST_F(SoundTest, VolumeLevelsStayWithinTheirRange) {
    for (const auto& [asked, stored] : {std::pair(-1, 0), {0, 0}, {5, 5}, {9, 5}}) {
        SoundManager::SetMusicVolumeLevel(asked);
        EXPECT_EQ(LocalPrefs::GetMusicLevel(), stored);
    }
}

TEST_F(SoundTest, MusicGoesOnWhereItWasInterrupted) {
    const auto place = [] {
        for (const AudioSource* source : SoundManager::GetInstance().GetObject()->GetAllBelow<AudioSource>())
            if (source->IsPlaying() && source->Clip()->Name == "stage") return source->Time();
        return 0.f;
    };
    SoundManager::PlaySound("stage");
    Play(4);
    SoundManager::InterruptMusic("shop");
    Play(2);
    EXPECT_THAT(Heard(), ElementsAre("shop"));
    SoundManager::ResumeMusic();
    Play(1);
    EXPECT_THAT(Heard(), ElementsAre("stage"));
    // Four seconds before the interruption and one after it make 5. Music that had run on unheard
    // would be near 7, and music begun anew near 1.
    EXPECT_NEAR(place(), 5, 0.2);

    SoundManager::InterruptMusic("shop");
    SoundManager::PlaySound("title");
    SoundManager::ResumeMusic();
    Play(1);
    EXPECT_THAT(Heard(), ElementsAre("title")) << "other music has begun meanwhile";

    SoundManager::FadeOutMusic();
    // The music is already fading out here, so what gets interrupted, and later resumed, is
    // silence.
    SoundManager::InterruptMusic("shop");
    Play(2);
    SoundManager::ResumeMusic();
    Play(1);
    EXPECT_THAT(Heard(), ElementsAre()) << "silence comes back too";
}

TEST_F(SoundTest, JinglesGiveWayLikeMusic) {
    SoundManager::PlaySound("failed");
    Play(1);
    SoundManager::InterruptMusic("shop");
    Play(1);
    EXPECT_THAT(Heard(), ElementsAre("shop"));

    SoundManager::PlaySound("failed");
    Play(1);
    SoundManager::StopAll();
    // The table doesn't mark "failed" as music, yet it fades like music: still audible after 0.4
    // seconds, gone after 0.4 + 0.6 = 1. An effect such as the rocket stops at once.
    Play(0.4);
    EXPECT_THAT(Heard(), ElementsAre("shop", "failed")) << "it isn't cut off";
    Play(0.6);
    EXPECT_THAT(Heard(), ElementsAre());
}
