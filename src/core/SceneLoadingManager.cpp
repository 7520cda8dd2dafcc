/*
 * Replaces the main screen in one long sequence: cover the old screen, unload it, load the new
 * one, let it preload, uncover it and start it. Request keeps a single waiting change, which
 * RunChanges takes up when the running one is over. LoadSceneTemplate brings in the screens on
 * top, and also fills the empty engine scenes of the lobby and the stage. Apart from the popups,
 * what is loaded is entered in screens_, where GetController looks for a screen's controller.
 * targetScene_ names the coming screen until currentScene_ takes it over.
 */
#include "core/SceneLoadingManager.h"
#include "core/GameManager.h"
#include "core/PopupHost.h"
#include "core/SceneEscapeEventManager.h"
#include "core/SoundManager.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/device/Application.h"
#include "engine/render/ImageEffects.h"
#include "engine/render/Texture.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetInput.h"
#include "rules/events/ServerEventManager.h"
#include "rules/stages/IngameState.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/AssetManager.h"
#include "util/BuildPatchInfo.h"
#include "util/EventBus.h"
#include "util/LocalPrefs.h"
#include "util/PoolManager.h"
#include "util/TimerManager.h"

DESCRIBED(SceneLoadingManager)

namespace {
constexpr float FadeSeconds = 0.3f; // Also the length of the pauses between fades.

bool KeepsLobbyMusic() { // Towers and occupations are played to the music of the lobby.
    return IngameState::IsGuildType(IngameState::CurrentType);
}

std::string GetStageMusic() {
    // Night goes before difficulty, so a hard night stage gets the night music.
    const bool isNight = IngameState::CurrentType == IngameType::Night;
    const bool isHard = IngameState::GetDifficulty() >= StageDifficulty::Hard;
    return TableManager::GetConstString(isNight  ? ConstKey::NightMusic
                                        : isHard ? ConstKey::HardMusic
                                                 : ConstKey::IngameMusic);
}

// These are templates inside an engine scene of their own, which is empty.
bool IsTemplateMain(SceneType scene) {
    return scene == SceneType::Lobby || scene == SceneType::Ingame;
}

// Ends at once if nothing is being loaded.
Sequence FinishLoads() {
    while (AssetManager::ContentLoadingCount > 0) co_await NextFrame();
}
}

void SceneLoadingManager::OnCreated() {
    Init();
    GetObject()->SetLocalPosition({0, 10, 0}); // Out of the other screens' sight, however wide that is.
    // The cover starts transparent and inactive, so the first fade in begins at 0.
    if (panel) {
        panel->SetAlpha(0);
        panel->GetObject()->SetActive(false);
    }
    ApplyColorBlindMode();
    LocalPrefs::ColorFilterChanged.Set({this, &SceneLoadingManager::ApplyColorBlindMode});
}

void SceneLoadingManager::OnDestroyed() {
    MonoSingleton::OnDestroyed();
    // These are static and would outlive the manager, claiming screens that are gone.
    isPopupSceneLoaded = IngameState::IsStageShown = false;
    // Only roots made from templates are destroyed here. The others belong to their engine scene
    // and go with it.
    for (const auto& [scene, screen] : screens_)
        if (screen.isTemplate) DestroyNow(screen.root);
}

void SceneLoadingManager::ApplyColorBlindMode() {
    if (!colorBlindFilter) return;
    const ColorBlindMode mode = LocalPrefs::GetColorFilterMode();
    colorBlindFilter->mode = mode;
    colorBlindFilter->GetObject()->SetActive(mode != ColorBlindMode::Normal);
}

// ---- Where the player is ----

SceneType SceneLoadingManager::GetMainSceneType() {
    // Needs no manager: before there is one, the launcher is the main screen.
    if (HasNoInstance()) return SceneType::Launcher;
    const SceneLoadingManager& manager = GetInstance();
    // During a change currentScene_ is only Loading, so the coming screen is given. On the way
    // from title to lobby this is the lobby from the first step of the change.
    return manager.isLoadingDone_ ? manager.currentScene_ : manager.targetScene_;
}

bool SceneLoadingManager::IsChangingScene() {
    // RunChanges runs all waiting changes in one sequence, so this stays true between two of them.
    return !HasNoInstance() && GetInstance().changes_;
}

std::vector<SceneController*> SceneLoadingManager::GetControllers(SceneType scene) {
    const Screen* screen = HasNoInstance() ? nullptr : GetInstance().screens_.Find(scene);
    // The entry can outlive its object, or have been made without one, so both are checked.
    if (!screen || !screen->root) return {};
    return screen->root->GetAllBelow<SceneController>(true);
}
SceneController* SceneLoadingManager::GetController(SceneType scene) {
    const Screen* screen = HasNoInstance() ? nullptr : GetInstance().screens_.Find(scene);
    // Finds hidden screens too; callers use it to show them again.
    return screen && screen->root ? screen->root->GetBelow<SceneController>(true) : nullptr;
}

bool SceneLoadingManager::IsSceneLoaded(SceneType scene) {
    // An entry without a root counts as well, so a loaded screen may still have no controller. The
    // popups are never entered in screens_: for them isPopupSceneLoaded tells.
    return !HasNoInstance() && GetInstance().screens_.Contains(scene);
}

bool SceneLoadingManager::IsSceneShown(SceneType scene) {
    if (!IsSceneLoaded(scene)) return false;
    // For the stage and the screens up to the title, loaded means shown. The others can be hidden
    // while loaded, so their controller is asked. This relies on the order of SceneType.
    if (scene <= SceneType::Title || scene == SceneType::Ingame) return true;
    const SceneController* controller = GetController(scene);
    return controller && controller->IsSceneActive();
}

bool SceneLoadingManager::IsMetaSceneMain(bool allowTitle) {
    const SceneType main = GetMainSceneType();
    if (main == SceneType::Title) return allowTitle;
    // The range follows the order of SceneType: a type inserted between Character and QelPass is
    // counted too.
    return main == SceneType::Lobby || main == SceneType::Max ||
           (main >= SceneType::Character && main <= SceneType::QelPass);
}

// ---- Change of the main screen ----

void SceneLoadingManager::GoToTitle() {
    if (PopupHost* popups = PopupHost::Get()) popups->CloseAll();
    // From the title to itself the picture stays, so the player sees no loading screen.
    GetMainSceneType() == SceneType::Title ? ChangeSceneKeepingPicture(SceneType::Title)
                                           : ChangeScene(SceneType::Title);
}

void SceneLoadingManager::ChangeScene(SceneType scene) {
    GetInstance().Request({.scene = scene, .showLoadingScreen = true});
}
void SceneLoadingManager::ChangeSceneKeepingPicture(SceneType scene) {
    GetInstance().Request({.scene = scene, .showLoadingScreen = false});
}

void SceneLoadingManager::Request(const Change& change) {
    // Overwrites a change that is still waiting. If the stage and then the title are requested
    // while the lobby loads, only the title follows.
    nextChange_ = change;
    if (!changes_) StartSequence(changes_, RunChanges());
}

// The slot is emptied before the change runs, so that a request made during the change can fill it
// again and is taken up by the next round.
Sequence SceneLoadingManager::RunChanges() {
    while (nextChange_) co_await MainSceneChangeSequence(*std::exchange(nextChange_, {}));
}

Sequence SceneLoadingManager::MainSceneChangeSequence(Change change) {
    // A stage that can't be entered leads to the lobby. This is decided first, since all later
    // steps go by targetScene_.
    const bool isClosed = change.scene == SceneType::Ingame && !IngameState::CanEnterStageScene();
    targetScene_ = isClosed ? SceneType::Lobby : change.scene;
    // previousScene_ must be set before the loading screen shows: its background, the music and
    // the unloading depend on where the player comes from.
    previousScene_ = std::exchange(currentScene_, SceneType::Loading);
    isLoadingDone_ = isPrepared_ = false;
    GameManager::SetTimeScale(1); // The old screen may have left it fast, or standing.
    IngameState::IsStageShown = targetScene_ == SceneType::Ingame;
    Log::Info("screen {} → {}", EnumText(previousScene_), EnumText(targetScene_));

    if (change.showLoadingScreen)
        ShowLoadingScreen();
    else
        Application::KeepPicture(true); // Until the new screen is whole.
    // Gives the cover its full 0.3 seconds to fade in, so that nobody sees the old screen being
    // taken apart.
    co_await Seconds(FadeSeconds);
    co_await FinishLoads(); // Unloading would drop them, for example the texts of a new language.
    UnloadCurrentScenes();
    co_await NextFrame();
    // Comes after the old screens are destroyed, as their content would otherwise still be in use.
    Content::UnloadUnused();
    co_await Frames(3);
    co_await LoadTargetScene();
    // A screen counts as damaged if it has no controller, whatever went wrong in loading it.
    // RunChanges then goes on with the change that LeaveDamagedScene leaves waiting.
    if (!GetController(targetScene_)) co_return LeaveDamagedScene();
    co_await PreloadTargetScene();

    // No wait may come between this line and the next: targetScene_ is None now, and
    // GetMainSceneType reads it until isLoadingDone_ is true.
    currentScene_ = std::exchange(targetScene_, SceneType::None);
    isLoadingDone_ = true;
    // This step of the lobby runs to its end while the screen is still covered.
    if (currentScene_ == SceneType::Lobby && IsFromTitle()) co_await RunStep(&SceneController::EnterFromTitle);
    Application::KeepPicture(false);
    FadeTo(false);
    // Other screens start after the cover has faded out. After the title the lobby starts while it
    // still fades, which is why FadeTo lets touches through then.
    if (!IsFromTitle()) co_await Seconds(FadeSeconds);
    StartCurrentScene();
}

// A damaged screen can't be shown, so the title opens. Without title or lobby the game ends. A patch may be at fault:
// then the game's own screen opens.
void SceneLoadingManager::LeaveDamagedScene() {
    // Taken first, since the next line sets targetScene_ to None.
    const std::string name = EnumText(targetScene_);
    // Completes the change as if it had succeeded, so that GetMainSceneType and the next change
    // find a consistent state.
    currentScene_ = std::exchange(targetScene_, SceneType::None);
    isLoadingDone_ = true;
    Application::KeepPicture(false);
    Log::Error("screen {} is damaged", name);
    const bool isOfPatch = BuildPatchInfo::LeavePatch();
    // If a patch was left, even the title or the lobby gets a second try. Without one, they have
    // nothing to fall back on.
    if (!isOfPatch && currentScene_ <= SceneType::Lobby)
        return Application::Fail(TableManager::GetBuiltInText(BuiltInKey::GameDamagedText));
    // A request that is already waiting goes first. Otherwise the same screen is tried again after
    // a patch was left, and the title opens in the other cases.
    if (!nextChange_) nextChange_ = {.scene = isOfPatch ? currentScene_ : SceneType::Title, .showLoadingScreen = true};
}

void SceneLoadingManager::UnloadCurrentScenes() {
    // Taken out before the roots are destroyed, so code that runs during the destruction no longer
    // finds these screens.
    const auto screens = std::exchange(screens_, {});
    // The next template is placed at -10 again.
    templates_ = 0;
    // Roots of engine scenes are passed over: LoadEngineScene unloads them with the old scene.
    for (const auto& [scene, screen] : screens)
        if (screen.isTemplate) DestroyNow(screen.root);
    // Only the way from a playing screen to the title resets everything. The title opened from
    // itself takes the lighter LeaveScreen.
    const bool wasPlaying = previousScene_ >= SceneType::Lobby && previousScene_ <= SceneType::QelPass;
    if (targetScene_ == SceneType::Title && wasPlaying)
        FullReset();
    else
        LeaveScreen();
}

// Clears away all that the old screen left behind. Managers, popups and all data stay.
void SceneLoadingManager::LeaveScreen() {
    // A stage that follows a stage keeps the event rewards.
    if (targetScene_ == SceneType::Ingame && previousScene_ != SceneType::Ingame)
        ServerEventManager::ClearEventRewards();
    if (previousScene_ == SceneType::Ingame && IngameState::Outcome.result == StageResult::Success)
        UserData::Database().KeepCopy();
    StopOldMusic();
    PopupHost* popups = PopupHost::Get();
    if (popups) popups->ForgetScreen();
    // Popups may stay open, with what they have from the pools.
    PoolManager::DespawnAndDestroy(nullptr, popups ? popups->GetObject() : nullptr);
    // False here, while FullReset passes true: only the return to the title clears the assets
    // completely.
    AssetManager::Clear(false);
    // When a screen replaces itself, as in the repeat of a stage, the managers aren't told, and
    // the history and the event listeners stay.
    if (targetScene_ != previousScene_) TellManagers();
}

void SceneLoadingManager::TellManagers() {
    // The screens in the history have just been destroyed, so there is no way back to them.
    SceneEscapeEventManager::ClearHistory();
    EventBus::ClearAllEvents();
    // Each call is guarded by itself, so one failing manager doesn't keep the others from being
    // told.
    for (Component* manager : FindComponents(Manager::StaticType()))
        Guarded(manager, "OnMainSceneLeft", [&] { static_cast<Manager*>(manager)->OnMainSceneLeft(targetScene_); });
    // The popups outlive the change, but ClearAllEvents has removed their listener too, so it is
    // added again.
    if (PopupHost* popups = PopupHost::Get()) popups->RegisterScreenChanged();
}

// The title starts again, with all data.
void SceneLoadingManager::FullReset() {
    // The popups go first, and their flag with them. PopupHost::Get then gives null, and
    // TellManagers registers nothing for them.
    if (PopupHost* popups = PopupHost::Get()) DestroyNow(popups->GetObject());
    isPopupSceneLoaded = false;
    // The managers are told while the tables, pools and assets still exist; these are cleared only
    // below.
    TellManagers();
    if (!SoundManager::HasNoInstance()) DestroyNow(SoundManager::GetInstance().GetObject());
    GameManager::Clear();
    TableManager::Clear();
    PoolManager::DespawnAndDestroy();
    AssetManager::Clear(true);
    TimerManager::Clear();
    BuildPatchInfo::Clear();
}

Sequence SceneLoadingManager::LoadTargetScene() {
    co_await LoadEngineScene(targetScene_);
    if (!IsTemplateMain(targetScene_)) co_return;
    // No callback is passed: if the template fails, its controller is missing, and the calling
    // sequence notices that.
    LoadSceneTemplate(targetScene_);
    co_await NextFrame();
}

Sequence SceneLoadingManager::LoadEngineScene(SceneType scene) {
    co_await FinishLoads();
    const std::string name = SceneNameUtil::GetSceneName(scene, true);
    if (IsTemplateMain(scene)) {
        // An empty scene is made at once, so there is nothing to wait for. The template is put
        // into it later.
        Scenes::Make(name);
    } else {
        const auto load = Scenes::Load(name);
        const auto isLoaded = [load] { return load->isDone; };
        co_await Until(isLoaded);
        const auto roots = Scene::Current()->Roots();
        // Only the first root is entered, so the screen's controller must be on it or below it. A
        // scene without roots gets an entry with null and is then treated as damaged.
        screens_.Insert(scene, {roots.empty() ? nullptr : roots.front(), false});
    }
    // The old engine scene is unloaded only now that the new one exists, and the change waits
    // until it is gone.
    const auto unload = Scenes::Unload(SceneNameUtil::GetSceneName(previousScene_, true));
    const auto isGone = [unload] { return unload->isDone; };
    co_await Until(isGone);
}

Sequence SceneLoadingManager::PreloadTargetScene() {
    co_await RunStep(&SceneController::Preload);
    isPrepared_ = true; // From now on it shows its state, whose pictures are loaded under the cover, too.
    // Gives the screen a frame to show its state before its textures are checked. Without the wait
    // that follows, the cover could fade from pictures that aren't there yet.
    co_await NextFrame();
    co_await Until([] { return Texture::WereAllDrawn(); });
}

// However the step ends, even if its screen is hidden in the meantime, which stops all its sequences.
Sequence SceneLoadingManager::RunStep(Sequence (SceneController::*step)()) {
    // GetMainSceneType fits both uses: Preload runs while the screen is still the target,
    // EnterFromTitle when it is already the current one.
    SceneController* controller = GetController(GetMainSceneType());
    if (!controller) co_return;
    // The controller owns the sequence, and here only the reference is watched. A stopped sequence
    // never reaches its end, but its reference turns false, so the change can go on.
    const SequenceRef running = controller->StartSequence((controller->*step)());
    while (running) co_await NextFrame();
}

void SceneLoadingManager::StartCurrentScene() {
    if (currentScene_ == SceneType::Ingame && !KeepsLobbyMusic()) SoundManager::PlaySound(GetStageMusic());
    // Guarded, so that a screen that fails to start doesn't break off the sequence of changes.
    if (auto* controller = GetController(currentScene_))
        Guarded(controller, "the start of the screen", [&] { controller->StartScene(); });
}

void SceneLoadingManager::StopOldMusic() {
    // On the way to a stage that keeps the lobby's music, it plays on without a break.
    if (targetScene_ == SceneType::Ingame && KeepsLobbyMusic()) return;
    // Must come before StopAll, after which there would be no music to remember.
    if (previousScene_ == SceneType::Lobby) SoundManager::RememberMusic();
    SoundManager::StopAll();
}

// ---- The loading screen ----

void SceneLoadingManager::ShowLoadingScreen() {
    if (!panel) return;
    // An index outside the list hides all its objects, and empty places are passed over.
    const auto showOnly = [](const std::vector<Ref<SceneObject>>& objects, int index) {
        for (int i = 0; i < int(objects.size()); ++i)
            if (objects[i]) objects[i]->SetActive(i == index);
    };
    showOnly(arrayBg, PickLoadingBackground());
    showOnly(arrayTip, Random::Range(0, int(arrayTip.size())));
    panel->GetObject()->SetActive(true);
    for (Label* tip : panel->GetObject()->GetAllBelow<Label>())
        tip->SetText(TableManager::GetBuiltInText(tip->KeyText()));
    FadeTo(true);
}

void SceneLoadingManager::FadeTo(bool shown) {
    // Two fades at once would both set the alpha, so the running one is stopped first. The new one
    // goes on from the alpha that was reached.
    StopSequence(fade_);
    if (!panel) return;
    // After the title the lobby begins at once, and takes touches.
    if (auto* shield = panel->GetObject()->GetBelow<BoxCollider>(true)) shield->SetEnabled(shown || !IsFromTitle());
    StartSequence(fade_, FadeLoadingPanel(shown));
}

int SceneLoadingManager::PickLoadingBackground() const {
    // A repeated stage counts as leaving one, since the stage is a template screen too. From the
    // stage to the title the general background is used.
    const bool isLeavingStage = previousScene_ == SceneType::Ingame && IsTemplateMain(targetScene_);
    const bool isEnteringStage = previousScene_ == SceneType::Lobby && targetScene_ == SceneType::Ingame;
    if (!isLeavingStage && !isEnteringStage) return 0;
    switch (IngameState::CurrentType) {
    case IngameType::Night: return 3;
    case IngameType::League: return 4;
    case IngameType::Tower: return 5;
    // Difficulty 3 gives 2 and difficulty 2 gives 1. Difficulty 1 gives 0, the general picture,
    // and the limit keeps 0 from becoming -1.
    default: return std::max(int(IngameState::GetDifficulty()) - 1, 0);
    }
}

Sequence SceneLoadingManager::FadeLoadingPanel(bool fadeIn) {
    const float from = panel->Alpha(), to = fadeIn ? 1.f : 0.f; // The last fade may not be over.
    // Unscaled time, so the speed of the game doesn't change the fade. A fade in that begins at
    // 0.6 still takes the full 0.3 seconds.
    for (float time = 0; time < FadeSeconds; time += Time::UnscaledDelta()) {
        panel->SetAlpha(Maths::Lerp(from, to, time / FadeSeconds));
        co_await NextFrame();
    }
    // The loop ends before it has set the exact final value.
    panel->SetAlpha(to);
    if (!fadeIn) panel->GetObject()->SetActive(false);
}

// ---- Screens over the main one ----

void SceneLoadingManager::LoadSceneTemplate(SceneType scene, const SceneLoadedCallBack& callback) {
    SceneLoadingManager& manager = GetInstance();
    // Guards against code that asks for another screen while this one is being created. A callback
    // may do so, since nothing is pending any more when it runs.
    if (manager.pendingScene_ != SceneType::None) {
        Log::Warning("screen {}: refused, since {} is being loaded", EnumText(scene), EnumText(manager.pendingScene_));
        return;
    }
    manager.pendingCallback_ = callback;
    manager.pendingScene_ = scene;
    // Nothing under the new screen takes touches while it loads.
    if (scene != SceneType::Tutorial && manager.currentScene_ == SceneType::Lobby && IsSceneShown(SceneType::Lobby))
        GetController(SceneType::Lobby)->SetCameraEventSystemsEnabled(false);
    // A screen that is already there isn't created twice; its callback gets Loaded and can start
    // it again.
    manager.ReportLoadResult(IsSceneLoaded(scene) ? SceneLoadResult::Loaded : manager.LoadTemplate(scene));
}

// Runs without waiting: the instance exists when it returns.
SceneLoadResult SceneLoadingManager::LoadTemplate(SceneType scene) {
    const auto loaded =
        AssetManager::LoadAsset<Template>(AssetCategory::Scenes, SceneNameUtil::GetSceneName(scene, false));
    SceneObject* instance = loaded ? Instantiate(loaded->Root()) : nullptr;
    // Tries again after a patch was left. If there is none to leave, the load has failed, which
    // also ends the recursion.
    if (!instance) // The game's own may be whole.
        return BuildPatchInfo::LeavePatch() ? LoadTemplate(scene) : SceneLoadResult::Failed;
    // Without an entry in screens_, UnloadCurrentScenes doesn't destroy the popups with the old
    // screen.
    if (scene == SceneType::Popup) { // Popups stay through all changes of the screen.
        isPopupSceneLoaded = true;
        return SceneLoadResult::Succeeded;
    }
    screens_.Insert(scene, {instance, true});
    // The first template is placed at -10, the second at -20 and so on, while the loading screen
    // is at +10.
    instance->SetLocalPosition({0, -10.f * ++templates_, 0}); // Each out of the others' sight.
    return SceneLoadResult::Succeeded;
}

void SceneLoadingManager::ReportLoadResult(SceneLoadResult result) {
    // Forgotten before the call, which may load the next screen.
    const SceneType scene = std::exchange(pendingScene_, SceneType::None);
    const auto callback = std::exchange(pendingCallback_, {});
    // After a failure the last screen that did load is still named.
    if (result != SceneLoadResult::Failed) lastLoadedScene_ = scene;
    Guarded(callback.Target(), "what follows the load of a screen", [&] { callback(result); });

    // After a failure too the lobby takes touches again; otherwise it would stay deaf. In a change
    // of the main screen currentScene_ is Loading, so nothing happens here.
    if (currentScene_ != SceneType::Lobby || scene == SceneType::Tutorial) return;
    if (auto* lobby = GetController(SceneType::Lobby)) lobby->SetCameraEventSystemsEnabled(true);
}
