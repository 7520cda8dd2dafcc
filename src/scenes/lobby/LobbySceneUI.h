// The interface over the lobby's map: the player's card and purse, the start button, the menu, the switch between day
// and night, and the rows of what runs for a time.
#pragma once
#include "core/SceneSingleton.h"
#include "engine/scene/Async.h"
#include "rules/passes/WishLamps.h"

class ClipPlayer;
class Label;
class UIHUDGrid;
class UIModeChange;
class UIMoney;
class UIProfile;
enum class ServerEventKind;
class UIZoneLoading;
class Widget;

enum class LobbyMenuType {
    Guild,
    GuildTower,
    WishLamp,
    Character,
    StartAdventure,
    Shop,
    Achievement,
    BattlePass,
    League,
    GuildOccupy,
    GuildConquest,
    EventShop,
    Train,
    Max
};
DESCRIBE_ENUM(LobbyMenuType, Guild, GuildTower, WishLamp, Character, StartAdventure, Shop, Achievement, BattlePass,
              League, GuildOccupy, GuildConquest, EventShop, Train, Max)

class LobbySceneUI : public SceneSingleton<LobbySceneUI> {
public:
    inline static bool isLobbyReady = false; // True once the arrival is over.

    // ---- Arrival ----
    // All steps from the loading screen to the start button; a second call joins the first.
    void ProcessOpenPopupSequence();
    void FinishOpenSequence();
    int PlayStarGain(); // New stars fly from the played stage to the purse; returns their number.
    void PlayEventRewards();
    bool IsEventRewardPlaying() const;
    void CheckPassSettlement();
    void ClickEventButton(ServerEventKind kind); // As the player would, in the row that has it.
    UIMoney* GetMoneyBar() const;
    UIHUDGrid* GetRightGrid() const;

    // ---- Events of the map ----
    void PlayZoneTransition(float fadeSeconds, int zoneId, const Action& onFinished);
    bool IsZoneTransitionPlaying() const;
    void SetHUDAlpha(float alpha);
    void PlayHUDEnterTween(); // Each part slides in from its own side.

    void ShowWishLampResult(const RewardLines& rewards, const RewardLines& bonusRewards);

    void ShowState() override;
    void SetSceneActive(bool active) override { GetObject()->SetActive(active); }
    bool OnBackKey() override;

    void OnClicked_Start();
    void OnClicked_Character();
    void OnClicked_WishLamp();
    void OnClicked_Worldmap();
    void OnClicked_Shop();
    void OnClicked_Profile();
    void OnClicked_Achievement();
    void OnClicked_StarAdventure();
    void OnClicked_Option();

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;
    void OnDestroyed() override;
    void OnEachFrame() override;

private:
    struct RedDotInfo {
        LobbyMenuType type = LobbyMenuType::Max;
        Ref<SceneObject> obj;
        DESCRIBE_RECORD(RedDotInfo, void, type, obj)
    };
    void RefreshProfile();
    void RefreshTexts();
    void SetZoneName(int zoneId);
    void RefreshStarFindButton(int zoneId);
    void RefreshStageInfo();
    void RefreshNightStageLabel();
    void RefreshStartButtonTitle();
    void RefreshStartButton();
    void RefreshModeChange(bool isOpen);
    void RefreshRedDots();
    void RefreshWishLamp();
    void SetRedDot(LobbyMenuType menu, bool isShown);
    static void GreetWithNewCharacter();

    bool IsMenuOpen(std::string_view openStageKey) const; // A menu that opens during a visit waits for the next one.
    static void ShowLockedMenu(SceneObject* anchor, int openStage);
    static void OpenScreen(SceneType screen, const Action& onOpened = {});
    void OnModeChangeClicked();
    void OnModeSwitched();

    void OnWishLampChanged(WishLamps::News news);

    Sequence FlyStars(Vector3 from, int count);
    void OnStarArrived(SceneObject* star);
    Sequence ShowAlbumPiece();
    void FlyEventGold();
    void OnEventGoldArrived();
    SceneObject* SpawnFx(std::string_view name, Vector3 place);

    Ref<UIMoney> stUIMoney;
    Ref<UIProfile> profile;
    Ref<Label> labelNickname, labelStageNum, labelStartButtonTitle, labelZoneName, labelWishLampTime, labelStarFind;
    std::vector<Ref<SceneObject>> spriteStagePlayDifficult; // Normal, hard, very hard, night.
    std::vector<Color> colorDifficult;                      // Colours of the stage's number, in the same order.
    std::vector<Ref<SceneObject>> arrayTransformAnchor; // Parts that slide in: three from above, three from below, one
                                                        // from the left, the rest from the right.
    Ref<Widget> widgetHUDRoot;
    Ref<UIZoneLoading> zoneLoading;
    Ref<UIModeChange> modeChange;
    Ref<SceneObject> transWishLampTooltip, transAchievementLevelTooltip, transStarAdventureTooltip, transShopTooltip;
    std::vector<Ref<Label>> labelMenu;
    Ref<SceneObject> objStarFindBtn, activatorStartBtn;
    Ref<ClipPlayer> aniAddAlbumPiece;
    Ref<Label> labelAlbumPieceCount, labelAlbumPieceNumber;
    Ref<UIHUDGrid> gridLeftContents, gridRightContents;
    std::vector<RedDotInfo> objRedDot;

    int reachedWhenMade_ = 0;
    std::optional<Async> arrival_;
    CancelSource waits_; // The arrival's waits end with this HUD.
    SequenceRef albumPiece_;
    bool isGoldFlying_ = false;
    DESCRIBE(LobbySceneUI, SceneSingleton<LobbySceneUI>, stUIMoney, profile, labelNickname, labelStageNum,
             labelStartButtonTitle, labelZoneName, labelWishLampTime, labelStarFind, spriteStagePlayDifficult,
             colorDifficult, arrayTransformAnchor, widgetHUDRoot, zoneLoading, modeChange, transWishLampTooltip,
             transAchievementLevelTooltip, transStarAdventureTooltip, transShopTooltip, labelMenu, objStarFindBtn,
             activatorStartBtn, aniAddAlbumPiece, labelAlbumPieceCount, labelAlbumPieceNumber, gridLeftContents,
             gridRightContents, objRedDot, OnClicked_Start, OnClicked_Character, OnClicked_WishLamp, OnClicked_Worldmap,
             OnClicked_Shop, OnClicked_Profile, OnClicked_Achievement, OnClicked_StarAdventure, OnClicked_Option)
};
