// What belongs to no screen: the loading of all data after the login, time scale, absences, and items by stage.
#pragma once
#include "util/MonoSingleton.h"

class GameManager : public MonoSingleton<GameManager> {
public:
    inline static float gameTimeScale = 1;
    inline static float splashDamageDelay = 0; // seconds, from the constants

    // The player's file. False: it can't be read now, as while another game holds it; may be tried again.
    static bool OpenPlayerData();
    static std::string_view GetDataFault() { return GetInstance().dataFault_; } // the built-in text of its reason
    static void ReportDataError(std::string_view what, const std::exception& error);
    static bool IsPlayerDataOpen() { return !HasNoInstance() && GetInstance().isPlayerDataOpen_; }

    // Tables, the player's state, sound, popups and constants. Loaded already: onDone runs at once, and nothing else.
    static void StartDataLoading(const Action& onDone, const Action& onTablesDone);
    inline static CallbackList<int, int> onDataLoading; // called with the number of loaded tables and of all
    inline static CallbackList<> onDataFailed;
    static bool IsDataLoaded() { return !HasNoInstance() && GetInstance().isDataLoaded_; }

    static void RegisterLanguageChanged(bool add, const Action& callback);
    static void RunLanguageChanged();
    static void SetTimeScale(float scale);

    // The items that may be chosen from this stage on: at its start, or as boosters during it. None: it is too early.
    static const std::vector<int>* GetItemListForLevel(bool start, int stageId);

    static SceneType GetCurrentSceneType(); // the scene that the player sees
    // A popup that covers the whole screen spares the drawing of what lies under it.
    static void HideCurrentSceneCameras();
    static void SetStoredSceneCamerasEnabled(bool on);
    static void Clear();

    void Init() override;
    void OnHidden() override { StopAllSequences(); }
    void OnFocusChanged(bool hasFocus) override;
    void OnQuit() override;

private:
    struct ItemList {
        int fromStage;
        std::vector<int> items;
    };
    Sequence DataLoadingSequence();
    Sequence LoadTables();
    bool LoadPlayerState();
    void ReadConstants();
    static std::vector<ItemList> ReadItemLists(std::string_view keyPattern);

    bool isInitialised_ = false, isPlayerDataOpen_ = false, isDataLoaded_ = false;
    std::string_view dataFault_;
    SequenceRef loading_;
    CallbackList<> onDone_, onTablesDone_;
    std::vector<ItemList> startItems_, boosterItems_; // sorted by stage
    SceneType storedScene_ = SceneType::Max;          // the scene whose cameras are off
    int backgroundLimit_ = 0;                         // seconds of absence after which the title comes; 0: never
    int64_t focusLostTime_ = 0;                       // 0 while the game has the focus

    DESCRIBE(GameManager, MonoSingleton<GameManager>)
};
