// Everything that belongs to no screen: the loading of all data after the login, hearts that come back, time scale,
// absences, and items by stage.
#pragma once
#include "util/MonoSingleton.h"

class GameManager : public MonoSingleton<GameManager> {
public:
    inline static float splashDamageDelay = 0; // Seconds, from the constants.

    // Opens the player's file. False if it can't be read now, for example because another game uses it. Can be retried.
    static bool OpenPlayerData();
    static std::string_view GetDataFault() { return GetInstance().dataFault_; } // The built-in text of its reason.
    static void ReportDataError(std::string_view what, const std::exception& error);
    static bool IsPlayerDataOpen() { return !HasNoInstance() && GetInstance().isPlayerDataOpen_; }

    // Loads tables, the player's state, sound, popups and constants. If they are loaded already, only calls onDone.
    static void StartDataLoading(const Action& onDone, const Action& onTablesDone);
    inline static CallbackList<int, int> onDataLoading; // Called with the number of loaded tables and of all.
    inline static CallbackList<> onDataFailed;
    static bool IsDataLoaded() { return !HasNoInstance() && GetInstance().isDataLoaded_; }

    static void RegisterLanguageChanged(const Action& callback); // Once, however often it is called.
    static void UnregisterLanguageChanged(const Action& callback);
    static void RunLanguageChanged();
    static void SetTimeScale(float scale);

    // The items available in this stage: at its start, or as boosters during it. Null if the stage is too early for
    // any.
    static const std::vector<int>* GetItemListForLevel(bool start, int stageId);

    static SceneType GetCurrentSceneType(); // The scene that the player sees.
    // While a popup covers the whole screen, nothing below it is drawn.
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
    void LeaveForTitle();
    Sequence RefillHearts();
    Sequence DataLoadingSequence();
    Sequence LoadTables();
    bool LoadPlayerState();
    void ReadConstants();
    static std::vector<ItemList> ReadItemLists(std::string_view keyPattern);

    bool isInitialised_ = false, isPlayerDataOpen_ = false, isDataLoaded_ = false;
    std::string_view dataFault_;
    SequenceRef loading_;
    CallbackList<> onDone_, onTablesDone_;
    std::vector<ItemList> startItems_, boosterItems_; // Sorted by stage.
    SceneType storedScene_ = SceneType::Max;          // The scene whose cameras are off.
    int backgroundLimit_ = 0;                         // Seconds of absence after which the title comes; 0: never.
    int64_t focusLostTime_ = 0;                       // 0 while the game has the focus.

    DESCRIBE(GameManager, MonoSingleton<GameManager>)
};
