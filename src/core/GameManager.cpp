/*
 * Loads the tables and the player's data, and keeps what must outlive single screens.
 * OpenPlayerData opens the file; StartDataLoading then runs one DataLoadingSequence, however many
 * callers wait for it. The flag isDataLoaded_ is set only at its end, and the refill of hearts and
 * the copies of the database depend on it. Errors with the player's data go through
 * ReportDataError, which leaves the text of the reason in dataFault_ for the screen that tells the
 * player.
 */
#include "core/GameManager.h"
#include "core/BackKeyHandler.h"
#include "core/LabelLanguage.h"
#include "core/SceneLoadingManager.h"
#include "core/SceneSingleton.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/device/Application.h"
#include "engine/device/Screen.h"
#include "engine/records/SqlConnection.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "rules/events/NoticeSeenTracker.h"
#include "rules/goods/Hearts.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "rules/plays/StageLog.h"
#include "rules/stages/PlayState.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/DeviceFaults.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/BuildPatchInfo.h"
#include "util/TimeStamp.h"
#include <unistd.h>

DESCRIBED(GameManager)

namespace {
// Made at the first use and kept outside the manager, so callbacks can be registered while no
// instance exists.
CallbackList<>& LanguageChanged() {
    static CallbackList<> callbacks;
    return callbacks;
}

// Files that a start as another user has left there close it as much as the folder's own rights.
bool IsDataFolderClosed() {
    const auto isClosed = [](const std::filesystem::path& path) { return access(path.c_str(), W_OK) != 0; };
    if (isClosed(Application::DataFolder())) return true;
    std::error_code ignored;
    // With the error code, a folder that can't be opened for listing gives an empty range instead
    // of an exception.
    return std::any_of(std::filesystem::directory_iterator(Application::DataFolder(), ignored),
                       std::filesystem::directory_iterator(), isClosed);
}
}

void GameManager::Init() {
    if (std::exchange(isInitialised_, true)) return;
    MakePersistent();
    Screen::SetVerticalSync(false);
    GetObject()->GetOrAdd<BackKeyHandler>();
    UserData::OnUnreadable.Set({this, &GameManager::LeaveForTitle});
    StartSequence(RefillHearts());
}

// The title says so, and reads everything anew.
void GameManager::LeaveForTitle() {
    // Clearing the flag first means that of several failed reads only the first one leads to the
    // title. It also pauses the refill of hearts until the data is loaded again.
    if (std::exchange(isDataLoaded_, false)) Frame::Post(&SceneLoadingManager::GoToTitle);
}

// Hearts come back wherever the player is.
Sequence GameManager::RefillHearts() {
    for (;;) {
        // Without loaded data there is nothing to store, which counts as success and gives the
        // short wait. An exception in the guarded part leaves this false, so the next try comes
        // after 10 seconds.
        bool isStored = !isDataLoaded_;
        if (isDataLoaded_)
            Guarded(this, "the refill of hearts", [&] {
                const bool isDayStored = RewardManager::ApplyHeartRefill();
                // The call stands to the left of &&, so this refill is tried even if the other one
                // couldn't be stored.
                isStored = RewardManager::ApplyNHeartRefill() && isDayStored;
            });
        co_await Seconds(isStored ? 1 : 10); // On a full device each try tells the player.
    }
}

// ---- Loading of all data ----

bool GameManager::OpenPlayerData() try {
    if (IsPlayerDataOpen()) return true;
    // The folder must be held before the database is opened, or two games could work on the same
    // file.
    if (!Application::HoldDataFolder()) throw std::runtime_error("another game is open for this player");
    UserData::OpenDatabase();
    UserData::CreateLogTables();
    ClientLogManager::Initialize();
    UserData::GetAccountDB(); // The first screens need it. If it fails, it must fail here, where the player is told.
    // Set only after every step has passed; an exception in one of them leads to the report below
    // instead.
    return GetInstance().isPlayerDataOpen_ = true;
} catch (const std::exception& error) {
    ReportDataError("the player's file can't be opened", error);
    return false;
}

void GameManager::ReportDataError(std::string_view what, const std::exception& error) {
    Log::Error("{}: {}", what, error.what());
    // The casts give null for other kinds of errors, hence the checks before each use.
    const auto* sql = dynamic_cast<const SqlError*>(&error);
    const auto* system = dynamic_cast<const std::system_error*>(&error);
    const bool isFull = (sql && sql->IsDeviceFull()) || (system && system->code() == std::errc::no_space_on_device);
    GetInstance().isPlayerDataOpen_ = false; // Whoever tries again opens it anew, or hears again why that fails.
    // Several texts can fit one error, and the first in this order wins: damage in a folder that
    // is closed for writing is reported as the closed folder.
    GetInstance().dataFault_ = isFull                    ? BuiltInKey::DeviceFullText
                               : IsDataFolderClosed()    ? BuiltInKey::FolderClosedText
                               : sql && sql->IsDamaged() ? BuiltInKey::DataDamagedText
                                                         : BuiltInKey::DataErrorText;
}

void GameManager::StartDataLoading(const Action& onDone, const Action& onTablesDone) {
    GameManager& manager = GetInstance();
    // Here onTablesDone isn't called.
    if (manager.isDataLoaded_) return onDone();
    manager.onDone_.Add(onDone);
    manager.onTablesDone_.Add(onTablesDone);
    // A call during the loading only adds its callbacks to the sequence that is already running.
    if (!manager.loading_) manager.StartSequence(manager.loading_, manager.DataLoadingSequence());
}

Sequence GameManager::DataLoadingSequence() {
    co_await NextFrame();
    BuildPatchInfo::ComposeVersionText();
    co_await LoadTables();
    // The second loading takes place only if the first tables aren't whole and LeavePatch returns
    // true.
    if (!TableManager::AreTablesWhole() && BuildPatchInfo::LeavePatch()) co_await LoadTables();
    LabelLanguage::Apply(); // From now on fixed texts find their translation.

    // A damaged table must not touch the player's file: the checks of a start compare the two.
    const bool isWhole = TableManager::AreTablesWhole();
    if (!isWhole) dataFault_ = BuiltInKey::GameDamagedText;
    if (!isWhole || !LoadPlayerState()) {
        // The waiting callbacks are dropped before the failure is announced, so a new try that
        // starts from there doesn't run them too.
        onDone_.Clear();
        onTablesDone_.Clear();
        onDataFailed();
        co_return;
    }
    SoundManager::GetInstance().Init();
    // The list is emptied before its callbacks run, so one that registers something anew neither
    // changes the list in use nor gets lost. The same holds for onDone_ below.
    std::exchange(onTablesDone_, {})();

    SceneLoadingManager::LoadSceneTemplate(SceneType::Popup);
    co_await NextFrame();
    ReadConstants();
    AssetManager::ApplyMaterialChanges();
    // Set before the callbacks run, so that they already find IsDataLoaded true.
    isDataLoaded_ = true;
    std::exchange(onDone_, {})();
}

Sequence GameManager::LoadTables() {
    TableManager::LoadAllTables();
    const int total = TableManager::BundleLoadCount;
    // The counter falls to 0 as bundles arrive: with 10 of 40 left, listeners hear 30 of 40.
    while (TableManager::BundleLoadCount > 0) {
        onDataLoading(total - TableManager::BundleLoadCount, total);
        co_await NextFrame();
    }
    onDataLoading(total, total);
    co_await NextFrame();
}

bool GameManager::LoadPlayerState() try {
    UserData::LoadSavedData();
    PlayState::Init();
    RewardManager::Initialize();
    NoticeSeenTracker::Init();
    // Comes last, so no copy is kept of a state that one of the steps above couldn't read.
    UserData::Database().KeepCopy();
    return true;
} catch (const std::exception& error) {
    ReportDataError("the player's state can't be read", error);
    return false;
}

void GameManager::ReadConstants() {
    splashDamageDelay = TableManager::GetConstFloat(ConstKey::SplashDamageDelay);
    backgroundLimit_ = TableManager::GetConstInt(ConstKey::BackgroundLimit);
    startItems_ = ReadItemLists(ConstKey::StartItems);
    boosterItems_ = ReadItemLists(ConstKey::BoosterItems);
}

std::vector<GameManager::ItemList> GameManager::ReadItemLists(std::string_view key) {
    std::vector<ItemList> lists;
    // The keys end in 0, 1, 2 and so on, as the number of lists read so far. The first missing or
    // empty one ends the reading, so a gap hides those after it.
    while (const auto numbers = TableManager::GetConstIntArray(fmt::format("{}{}", key, lists.size()), false)) {
        if (numbers->empty()) break;
        // The first number is the stage, the rest are items: 12, 5, 7 means items 5 and 7 from
        // stage 12 on.
        lists.push_back({numbers->front(), {numbers->begin() + 1, numbers->end()}});
    }
    // Lists for the same stage keep their order, and GetItemListForLevel then takes the later one.
    std::ranges::stable_sort(lists, {}, &ItemList::fromStage);
    return lists;
}

const std::vector<int>* GameManager::GetItemListForLevel(bool start, int stageId) {
    const auto& lists = start ? GetInstance().startItems_ : GetInstance().boosterItems_;
    const std::vector<int>* items = nullptr;
    // The last list that has begun counts. With lists from stages 5 and 20, stage 12 gets the
    // first and stage 3 gets null. The pointer leads into the manager's own list, so it must not
    // be kept beyond Clear or a new loading.
    for (const ItemList& list : lists)
        if (list.fromStage <= stageId) items = &list.items;
    return items;
}

void GameManager::Clear() {
    LanguageChanged().Clear();
    if (HasNoInstance()) return;
    GameManager& manager = GetInstance();
    manager.isDataLoaded_ = manager.isPlayerDataOpen_ = false;
    manager.startItems_.clear();
    manager.boosterItems_.clear();
}

// ---- Language and time ----

void GameManager::RegisterLanguageChanged(const Action& callback) {
    if (!LanguageChanged().Contains(callback)) LanguageChanged().Add(callback);
}
void GameManager::UnregisterLanguageChanged(const Action& callback) {
    LanguageChanged().Remove(callback);
}
void GameManager::RunLanguageChanged() {
    // Labels get the new language first, so that callbacks which set texts already work with it.
    LabelLanguage::Apply();
    LanguageChanged()();
}

void GameManager::SetTimeScale(float scale) {
    Time::SetScale(scale);
}

// ---- The screen that the player sees ----

SceneType GameManager::GetCurrentSceneType() {
    const SceneType main = SceneLoadingManager::GetMainSceneType();
    // Other screens are looked for only over the lobby and a play. If several are shown, the first
    // in the list below counts.
    if (main != SceneType::Lobby && main != SceneType::Ingame) return main;
    for (SceneType above : {SceneType::QelPass, SceneType::Character, SceneType::WishLamp, SceneType::StarAdventure,
                            SceneType::Achieve, SceneType::Shop, SceneType::BattlePass})
        if (SceneLoadingManager::IsSceneShown(above)) return above;
    return main;
}

void GameManager::HideCurrentSceneCameras() {
    // Turns the cameras of an earlier hidden scene on again. Otherwise a second call could
    // overwrite storedScene_ and leave that scene dark.
    SetStoredSceneCamerasEnabled(true);
    GetInstance().storedScene_ = GetCurrentSceneType();
    SetStoredSceneCamerasEnabled(false);
}

void GameManager::SetStoredSceneCamerasEnabled(bool on) {
    if (HasNoInstance()) return;
    // A reference, so the assignment at the end resets the member itself.
    SceneType& stored = GetInstance().storedScene_;
    for (SceneController* controller : SceneLoadingManager::GetControllers(stored))
        controller->SetMainCameraEnabled(on);
    if (on) stored = SceneType::Max;
}

// ---- Absence and end ----

void GameManager::OnFocusChanged(bool hasFocus) {
    const int64_t now = TimeStamp::GetServerNow();
    if (!hasFocus) {
        focusLostTime_ = now;
        if (isDataLoaded_) UserData::Database().KeepCopy(); // Phones end games in the background.
        return;
    }
    // Without a recorded loss of focus the absence is 0. With a limit of 600, a loss at 1000 and a
    // return at 1700 make 700 seconds, and the title comes.
    const int64_t away = focusLostTime_ ? now - focusLostTime_ : 0;
    focusLostTime_ = 0;
    if (backgroundLimit_ <= 0 || away <= backgroundLimit_) return;
    const SceneType main = SceneLoadingManager::GetMainSceneType();
    // The comparison relies on the order of SceneType: the title and what is listed before it are
    // left alone.
    if (main <= SceneType::Title || main == SceneType::Ingame) return; // A play continues where it was left.
    Log::Info("back after {} s, more than {}: the title comes", away, backgroundLimit_);
    backgroundLimit_ = 0; // Asked for only once after each loading of the data.
    SceneLoadingManager::GoToTitle();
}

void GameManager::OnQuit() {
    if (SceneLoadingManager::IsSceneShown(SceneType::Ingame)) ClientLogManager::WriteUnfinishedStageClose();
    if (isDataLoaded_) UserData::Database().KeepCopy();
}
