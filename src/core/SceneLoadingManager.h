// Moves the game from screen to screen.
//
// A main screen (title, lobby, stage) replaces the previous one behind the loading screen: ChangeScene. Other screens
// are opened on top of it: LoadSceneTemplate, usually through SceneEscapeEventManager, which remembers the way back.
#pragma once
#include "engine/base/OrderedMap.h"
#include "util/MonoSingleton.h"

class ColorBlindFilter;
class Panel;
class SceneController;

enum class SceneLoadResult { Succeeded, Loaded, Failed, Max }; // Loaded: it had been loaded before.
using SceneLoadedCallBack = Delegate<void(SceneLoadResult)>;

class SceneLoadingManager : public MonoSingleton<SceneLoadingManager> {
public:
    inline static bool isPopupSceneLoaded = false;

    // While one change runs, the latest request waits for its end.
    static void ChangeScene(SceneType scene);               // Behind the loading screen.
    static void ChangeSceneKeepingPicture(SceneType scene); // The old one is seen until the new one is whole.
    static void GoToTitle();
    // Refused, without a call back, while another template is being loaded.
    static void LoadSceneTemplate(SceneType scene, const SceneLoadedCallBack& callback = {});

    static SceneType GetMainSceneType(); // During a change, the coming one.
    static bool IsSceneLoaded(SceneType scene);
    static bool IsSceneShown(SceneType scene);
    static bool IsMetaSceneMain(bool allowTitle);
    static bool IsChangingScene(); // True from the request until the new main screen has started.
    static SceneController* GetController(SceneType scene);               // Null when it isn't loaded.
    static std::vector<SceneController*> GetControllers(SceneType scene); // Includes the controllers of its menus.

    bool IsFromTitle() const { return previousScene_ == SceneType::Title; }
    bool IsSceneTemplateLoading() const { return pendingScene_ != SceneType::None; }
    bool IsLoadingDone() const { return isLoadingDone_; }
    bool IsPrepared() const { return isPrepared_; } // The main screen has all that it shows, but may be covered.
    SceneType LastLoadedScene() const { return lastLoadedScene_; }

    void ApplyColorBlindMode(); // Applies the player's setting.

    void OnCreated() override;
    void OnDestroyed() override;
    void Init() override { MakePersistent(); }

private:
    struct Change {
        SceneType scene;
        bool showLoadingScreen;
    };
    // ---- Change of the main screen, step by step ----
    void Request(const Change& change);
    Sequence RunChanges();
    Sequence MainSceneChangeSequence(Change change);
    void LeaveDamagedScene();
    void UnloadCurrentScenes();
    void FullReset();
    void LeaveScreen();
    void TellManagers();
    Sequence LoadTargetScene();
    Sequence LoadEngineScene(SceneType scene);
    Sequence PreloadTargetScene();
    Sequence RunStep(Sequence (SceneController::*step)()); // Runs a step of the main screen's controller.
    void StartCurrentScene();
    void StopOldMusic();

    // ---- The loading screen ----
    void ShowLoadingScreen();
    void FadeTo(bool shown);
    Sequence FadeLoadingPanel(bool fadeIn);
    int PickLoadingBackground() const;

    // ---- Screens over the main one ----
    SceneLoadResult LoadTemplate(SceneType scene);
    void ReportLoadResult(SceneLoadResult result);

    Ref<Panel> panel;
    std::vector<Ref<SceneObject>> arrayBg;  // General, stages of difficulty 2 and 3, night, league, tower.
    std::vector<Ref<SceneObject>> arrayTip; // One of them is shown.
    Ref<ColorBlindFilter> colorBlindFilter;

    SceneType currentScene_ = SceneType::Launcher, previousScene_ = SceneType::None, targetScene_ = SceneType::None;
    bool isLoadingDone_ = true, isPrepared_ = true;
    std::optional<Change> nextChange_;
    SequenceRef changes_, fade_;

    SceneType pendingScene_ = SceneType::None, lastLoadedScene_ = SceneType::None;
    SceneLoadedCallBack pendingCallback_;
    struct Screen {
        Ref<SceneObject> root;
        bool isTemplate = true; // False: it is unloaded with its engine scene.
    };
    OrderedMap<SceneType, Screen> screens_;
    int templates_ = 0;

    DESCRIBE(SceneLoadingManager, MonoSingleton<SceneLoadingManager>, panel, arrayBg, arrayTip, colorBlindFilter)
};
