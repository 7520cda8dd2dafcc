// From the start of the program to the lobby's door, with the real content.
#include "core/GameManager.h"
#include "core/VideoManager.h"
#include "engine/base/Files.h"
#include "engine/base/JsonRecord.h"
#include "engine/content/Content.h"
#include "engine/scene/Frame.h"
#include "engine/widgets/Label.h"
#include "rules/goods/Hearts.h"
#include "scenes/title/TitleScene.h"
#include "tables/Const.h"
#include "tables/Quest.h"
#include "tables/TableManager.h"
#include "tests/core/Game.h"
#include "userdata/UserData.h"
#include "util/BuildPatchInfo.h"
#include "util/LocalPrefs.h"
#include "util/TimeStamp.h"
#include <fstream>

using testing::Pair;

namespace {
// Plays whole starts of the program, from the launcher over notice, film and login to the lobby,
// with the real tables and screens. Stop followed by Launch stands for a restart: the test's
// folder keeps the player's file and the patch, so a later start finds what an earlier one left.
// The tests wait for a state with PlayUntil, which also returns the time it took, and look up
// popups and labels by name in the loaded scenes.
class StartUpTest : public GameTest {
protected:
    void Launch(const std::string& locale) {
        Start(locale);
        Scenes::Load("Scenes/Launcher");
    }
    static SceneObject* Find(std::string_view name) {
        for (Scene* scene : Scene::Loaded())
            for (SceneObject* root : scene->Roots())
                if (SceneObject* found = root->FindBelow(name)) return found;
        return nullptr;
    }
    // There may be no player at all, before a film as well as after it, so that is asked first.
    static bool IsPlayingFilm() { return VideoManager::GetPlayer() && VideoManager::GetPlayer()->IsPlaying(); }
    static bool WaitsForLogin() {
        return TitleScene::GetInstance() && TitleScene::GetInstance()->GetState() == TitleState::WaitUser;
    }
    static bool IsAtLobby() { return SceneLoadingManager::GetMainSceneType() == SceneType::Lobby; }
};
}

TEST_F(StartUpTest, LeadsANewPlayerFromTheNoticeToTheLobby) {
    Launch("ko-KR");
    PlayUntil([] { return Find("AgeNotice") != nullptr; }, 1);
    // The first Korean letter takes three bytes in UTF-8, hence the length of 3.
    EXPECT_EQ(Find("labelNotice")->Get<Label>()->Text().substr(0, 3), "본");
    EXPECT_NEAR(PlayUntil([] { return !Find("AgeNotice"); }, 5), 3.5, 0.2);
    PlayUntil(IsPlayingFilm, 1);
    // The length is read while the film plays, because the player may be gone once it has ended.
    const float length = VideoManager::GetPlayer()->clip->Length();
    EXPECT_NEAR(PlayUntil([] { return !IsPlayingFilm(); }, 20), length, 0.5);
    PlayUntil(WaitsForLogin, 5);

    TitleScene* title = TitleScene::GetInstance();
    title->OnClicked_Login();
    EXPECT_TRUE(Find("objAgreementPopup"));
    EXPECT_EQ(title->GetState(), TitleState::WaitUser) << "the terms come first";
    title->OnClicked_Agreement();
    PlayUntil(IsAtLobby, 10);
    EXPECT_FALSE(UserData::GetAccountId().empty());

    Stop();
    Launch("ko-KR");
    // The account and the agreed terms are known now. Two seconds are less than the notice alone
    // took before, and no film player is created.
    EXPECT_LT(PlayUntil(WaitsForLogin, 5), 2);
    EXPECT_EQ(VideoManager::GetPlayer(), nullptr);
    TitleScene::GetInstance()->OnClicked_Login();
    PlayUntil(IsAtLobby, 10);
}

TEST_F(StartUpTest, NewContentIsTakenOnceThePlayerAgrees) {
    const std::filesystem::path patch = folder / "patch_1.0";
    bool isLostMeanwhile = false;
    // Plays one start up to the lobby and returns the size that the question named, or an empty
    // text if nothing was asked, together with the name in use for the lake. The answer is the
    // name of the method to call on the title, and it matters only if there is a question.
    const auto enter = [&](const char* answer) {
        Launch("en-US");
        GameManager::OpenPlayerData();
        UserData::SetAccountId("player"); // No film.
        LocalPrefs::SetTermsAgreed(true);
        PlayUntil(WaitsForLogin, 5);
        auto build = BuildPatchInfo::GetBuildData();
        build.UsePatch = true;
        BuildPatchInfo::SetBuildData(build);
        BuildPatchInfo::UseContentPatch();
        TitleScene::GetInstance()->OnClicked_Login();
        const SceneObject* question = Find("objDownloadPopup");
        const std::string size = question ? Find("labelDownloadSize")->Get<Label>()->Text() : "";
        if (isLostMeanwhile) std::filesystem::remove_all(patch);
        if (question) TitleScene::GetInstance()->CallMethod(answer);
        PlayUntil(IsAtLobby, 10);
        const std::string name = TableManager::GetLocaleText("ZONE_LILYLAKE");
        // The version may name patch 7 exactly when the texts of the patch are in use, so both
        // sides have to be true or false together.
        EXPECT_EQ(BuildPatchInfo::GetVersionText().find("patch 7") != std::string::npos, name == "Lily Pond");
        Content::SetPatchFolder({});
        BuildPatchInfo::Clear();
        Stop();
        return std::pair(size, name);
    };
    Start();
    std::filesystem::create_directories(patch / "Locale");
    std::string texts(Files::Read(Content::Folder() / "Locale/en.csv").Text());
    texts.replace(texts.find("Lily Lake"), 9, "Lily Pond");
    // The line breaks only add weight: 3,000,000 bytes are 2.86 MB of 1,048,576 bytes each, and
    // the question shows 2.9.
    texts += std::string(3'000'000, '\n');
    Files::Replace(patch / "Locale/en.csv", texts);
    const auto record = [&](int number, const char* release) {
        Files::Replace(folder / "patch_1.0.json",
                       ToJson(BuildPatchInfo::PatchVersion{number, release, {"patch_1.0/Locale/en.csv"}}));
    };
    record(7, "1.0.0");
    Stop();
    EXPECT_THAT(enter("OnClicked_DownloadClose"), Pair("Size: 2.9 MB", "Lily Lake"));
    // Having declined before doesn't count as an answer for good: the same patch is offered again.
    EXPECT_THAT(enter("OnClicked_Download"), Pair("Size: 2.9 MB", "Lily Pond"));
    EXPECT_THAT(enter(""), Pair("", "Lily Pond")) << "asked once";
    record(8, "1.0.1");
    EXPECT_THAT(enter(""), Pair("", "Lily Lake")) << "it is for another release";
    record(7, "1.0.0");
    // The record doesn't list this file, yet a table that can't be read makes the whole patch
    // unusable, its texts included.
    Files::Replace(patch / "Table/ItemPackage.csv", "\x0E\xF3,\x7F\n\x1AP9");
    EXPECT_THAT(enter(""), Pair("", "Lily Lake")) << "a damaged patch is left";
    EXPECT_THAT(enter(""), Pair("", "Lily Lake")) << "and not offered again";
    std::filesystem::remove(patch / "Table/ItemPackage.csv");
    Files::Replace(patch / "Table/IngameObject.csv", "");
    // Patch 7 is no longer offered after its failure, so a new number is needed to bring the
    // question back. The same goes for patch 9 below.
    record(8, "1.0.0");
    EXPECT_THAT(enter("OnClicked_Download"), Pair("Size: 2.9 MB", "Lily Lake")) << "no stage could be played";
    record(9, "1.0.0");
    // The files vanish between the question and the answer, and the start still has to reach the
    // lobby with the game's own content.
    isLostMeanwhile = true;
    EXPECT_THAT(enter("OnClicked_Download"), Pair("Size: 2.9 MB", "Lily Lake"));
}

TEST_F(StartUpTest, ALongAbsenceEndsAtTheTitleOnce) {
    Launch("en-US");
    GameManager::OpenPlayerData();
    UserData::SetAccountId("player"); // no film
    LocalPrefs::SetTermsAgreed(true);
    Table::Const.Load("ID,Value\nBackgroundLimit,600");
    PlayUntil(WaitsForLogin, 5);
    // The turn in between lets the program run once without focus before the clock jumps. The
    // shift adds up over the calls and is static, so the test sets it back to 0 at the end.
    const auto leaveFor = [](int hours) {
        Application::SetFocus(false);
        Application::Turn();
        TimeStamp::hourShift += hours;
        Application::SetFocus(true);
    };
    leaveFor(10);
    Play(3);
    EXPECT_TRUE(WaitsForLogin()) << "it is there already";

    TitleScene::GetInstance()->OnClicked_Login();
    PlayUntil(IsAtLobby, 10);
    leaveFor(0);
    leaveFor(10); // into the loading screen
    PlayUntil(WaitsForLogin, 10);
    EXPECT_FALSE(GameManager::IsDataLoaded());
    TimeStamp::hourShift = 0;
}

TEST_F(StartUpTest, APlayGoesOnAfterALongAbsence) {
    Start();
    ASSERT_TRUE(GameManager::OpenPlayerData());
    GameManager::StartDataLoading({}, {}); // which reads how long an absence may be
    PlayUntil(GameManager::IsDataLoaded);
    SceneLoadingManager::ChangeSceneKeepingPicture(SceneType::Ingame);
    PlayUntil([] { return SceneLoadingManager::GetMainSceneType() == SceneType::Ingame; });
    // Takes two hearts away, so that there is something to refill during the ten hours.
    RewardManager::AddHeart(-2, MorvLogType::None, {});
    Application::SetFocus(false);
    Application::Turn();
    TimeStamp::hourShift += 10;
    Application::SetFocus(true);
    Play(1.1);
    EXPECT_EQ(SceneLoadingManager::GetMainSceneType(), SceneType::Ingame);
    EXPECT_TRUE(RewardManager::IsHeartFull()) << "the hearts come back meanwhile";
    TimeStamp::hourShift = 0;
}

TEST_F(StartUpTest, EachStartAndEachAbsenceKeepACopyOfThePlayersFile) {
    const auto reachLobby = [&] {
        Launch("en-US");
        GameManager::OpenPlayerData();
        // An account that came back with a restored file must not be overwritten.
        if (UserData::GetAccountId().empty()) UserData::SetAccountId("player"); // no film
        LocalPrefs::SetTermsAgreed(true);
        PlayUntil(WaitsForLogin, 5);
        TitleScene::GetInstance()->OnClicked_Login();
        PlayUntil(IsAtLobby, 10);
    };
    const auto damageFile = [&] {
        Stop();
        // SQLite keeps recent changes in these two files beside the database. They go as well, so
        // that the state can only come from the copy.
        for (const char* file : {"player.db-wal", "player.db-shm"}) std::filesystem::remove(folder / file);
        std::ofstream(folder / "player.db", std::ios::binary) << "not a player";
        reachLobby();
    };
    reachLobby();
    UserData::SetNightMode(true);
    Stop();
    // The copy made at this start is the first to hold the night mode, which was set after the one
    // before.
    reachLobby();
    damageFile();
    EXPECT_TRUE(UserData::IsNightMode());

    UserData::SetNickname("Wren");
    // The nickname is newer than the copy of the last start, so only one made on losing focus can
    // contain it.
    Application::SetFocus(false);
    Application::Turn();
    damageFile();
    EXPECT_EQ(UserData::GetNickname(), "Wren") << "the way to the background keeps one too";

    UserData::SetNickname("Robin");
    Frame::NotifyQuit();
    damageFile();
    EXPECT_EQ(UserData::GetNickname(), "Robin") << "and so does the end";
}

TEST_F(StartUpTest, DamagedTablesLeaveThePlayersFileAlone) {
    Launch("en-US");
    GameManager::OpenPlayerData();
    UserData::SetAccountId("player"); // no film
    LocalPrefs::SetTermsAgreed(true);
    PlayUntil(WaitsForLogin, 5);
    // Empties the quest table at the last step of the loading, when done equals total. Loading
    // then has to end in a notice before the player's state is read. The delegate has a name so
    // that the same one can be removed from the static event.
    const Delegate<void(int, int)> damage = [](int done, int total) {
        if (done == total) Table::Quest.Load("");
    };
    TitleScene::GetInstance()->OnClicked_Login();
    GameManager::onDataLoading.Add(damage);
    PlayUntil([] { return Find("objPopupNotice") != nullptr; }, 10);
    EXPECT_FALSE(GameManager::IsDataLoaded());
    EXPECT_FALSE(std::filesystem::exists(folder / "player.db.copy")) << "the state was read all the same";
    GameManager::onDataLoading.Remove(damage);
}

TEST_F(StartUpTest, TheBackKeyAsksBeforeItQuits) {
    Launch("en-US");
    PlayUntil(IsPlayingFilm, 3);
    PlayUntil(WaitsForLogin, 20);
    Press(Key::Escape);
    ASSERT_TRUE(Find("objPopupNotice"));
    EXPECT_EQ(Find("labelNoticeDesc")->Get<Label>()->Text(), "Do you want to close Petalkin?");
    // The key closes the question it opened. It is opened once more below and confirmed, after
    // which Turn returns false because the program is to end.
    Press(Key::Escape);
    EXPECT_FALSE(Find("objPopupNotice"));

    Press(Key::Escape);
    TitleScene::GetInstance()->OnClicked_NoticeConfirm();
    EXPECT_FALSE(Application::Turn());
}

TEST_F(StartUpTest, OffersToTryAgainWhenTheDataCannotBeRead) {
    // SQLite can't open a folder as its file, which makes reading fail without any damaged data.
    // Once the folder is gone, confirming the notice tries again and leads on to the login.
    std::filesystem::create_directories(folder / "player.db"); // a folder in its place
    Launch("en-US");
    PlayUntil([] { return Find("objPopupNotice") != nullptr; }, 5);
    Press(Key::Escape);
    EXPECT_TRUE(Find("objPopupNotice")) << "there is nothing else to do";
    std::filesystem::remove(folder / "player.db");
    TitleScene::GetInstance()->OnClicked_NoticeConfirm();
    PlayUntil(WaitsForLogin, 5);
}
