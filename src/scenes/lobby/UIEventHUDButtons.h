// The buttons of the rows at the sides of the lobby.
#pragma once
#include "engine/scene/Component.h"
#include "userdata/Records.h"
#include "util/ServerEventKind.h"
#include <optional>

class ClipPlayer;
class Label;
class SpriteWidget;

enum class HUDBtnType { None, Hub, Event, Package };

class UIHUDBtnBase : public Component {
public:
    virtual HUDBtnType GetKind() const = 0;
    virtual int64_t GetSortKey() const { return 0; } // in the order of its row
    virtual void RefreshTexts() {}
    virtual void RefreshRedDot() {}

protected:
    void ShowRemaining(int64_t seconds); // below 1: that it is over

    Ref<Label> labelTime, labelComplete;
    DESCRIBE(UIHUDBtnBase, Component, labelTime, labelComplete)
};

class UIHUDBtnPackage : public UIHUDBtnBase { // products of the shop that belong together
public:
    unsigned endTime = 0; // of their sale; 0: none
    int groupId = 0;

    void Setup(int groupId, unsigned endTime);
    HUDBtnType GetKind() const override { return HUDBtnType::Package; }
    int64_t GetSortKey() const override { return int64_t(groupId) + 0xffff'ffff; } // after all events
    void OnClicked_Package();
    void OnHidden() override;

private:
    Sequence CountDown();
    Ref<SpriteWidget> spriteIcon;
    DESCRIBE(UIHUDBtnPackage, UIHUDBtnBase, spriteIcon, OnClicked_Package)
};

class UIEventHUDBtnBase : public UIHUDBtnBase { // a server event that runs
public:
    bool isPlayingAddCoin = false;

    void Bind(const ServerEventDB& event);
    bool IsBoundTo(const ServerEventDB& event) const { return event_ && event_->UniqueId == event.UniqueId; }
    void PlayAddCoin();
    virtual ServerEventKind GetContentType() const = 0;
    virtual bool IsAvailable() const = 0;
    virtual void Refresh() {}
    void NotifyContentUpdated(); // the row then takes the button away, unless it is available

    HUDBtnType GetKind() const override { return HUDBtnType::Event; }
    int64_t GetSortKey() const override { return event_ ? event_->StartTime : 0; }
    void RefreshTexts() override;
    void OnHidden() override;

protected:
    std::optional<ServerEventDB> event_;
    Ref<SceneObject> objReddot;

private:
    void StartTimer();
    void OnTimerTick(int64_t remaining);
    void StopTimer();
    Sequence AddCoins();

    MaybeRef<ClipPlayer> aniAddCoin;
    MaybeRef<SpriteWidget> sprEventCoin;
    MaybeRef<Label> labelCoinCount;
    std::string timerKey_; // empty: follows none
    DESCRIBE(UIEventHUDBtnBase, UIHUDBtnBase, objReddot, aniAddCoin, sprEventCoin, labelCoinCount)
};

class UIEventHUDBtnBattlePass : public UIEventHUDBtnBase { // of the season pass, of either kind
public:
    ServerEventKind GetContentType() const override { return ServerEventKind::Pass; }
    bool IsAvailable() const override; // until it is settled, also after its end
    void Refresh() override;
    void RefreshRedDot() override;
    void OnClicked_BattlePass();

private:
    static bool HasPassRedDot();
    void GoToPassScene();
    MaybeRef<SpriteWidget> spriteBattlePassIcon;
    DESCRIBE(UIEventHUDBtnBattlePass, UIEventHUDBtnBase, spriteBattlePassIcon, OnClicked_BattlePass)
};
