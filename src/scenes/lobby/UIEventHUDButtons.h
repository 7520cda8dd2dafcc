// The buttons of the rows at the sides of the lobby, and the banner of an event on the popup before a stage.
#pragma once
#include "core/StateWatch.h"
#include "protocol/Enums.h"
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
    virtual int64_t GetSortKey() const { return 0; } // The smallest comes first in its row.
    virtual int GetOrder() const { return 0; }       // Decides between equal keys.
    virtual void RefreshTexts() {}
    virtual void RefreshRedDot() {}
    void SimulateClick();

protected:
    void ShowRemainTime(int64_t endTime); // Or that it is over.

    Ref<Label> labelTime, labelComplete;
    DESCRIBE(UIHUDBtnBase, Component, labelTime, labelComplete)
};

class UIHUDBtnPackage : public UIHUDBtnBase { // Offers products of the shop that belong together.
public:
    unsigned endTime = 0; // End of the products' sale, in unix seconds; 0: no sale.
    int groupId = 0;

    void Setup(int groupId, unsigned endTime);
    HUDBtnType GetKind() const override { return HUDBtnType::Package; }
    int64_t GetSortKey() const override { return int64_t(groupId) + 0xffff'ffff; } // Products come after all events.
    void RefreshTexts() override;
    void OnClicked_Package();
    void OnHidden() override;

private:
    Ref<SpriteWidget> spriteIcon;
    DESCRIBE(UIHUDBtnPackage, UIHUDBtnBase, spriteIcon, OnClicked_Package)
};

class UIEventHUDBtnBase : public UIHUDBtnBase { // Stands for a server event that runs.
public:
    bool isPlayingAddCoin = false;

    void Bind(const ServerEventDB& event); // Shows all of it.
    void PlayAddCoin();
    virtual ServerEventKind GetContentType() const = 0;
    virtual bool IsAvailable() const = 0; // Else its row shows no button.
    virtual void Refresh() {}

    HUDBtnType GetKind() const override { return HUDBtnType::Event; }
    int64_t GetSortKey() const override { return event_ ? event_->StartTime : 0; }
    int GetOrder() const override;
    void RefreshTexts() override;
    void OnHidden() override;

protected:
    std::optional<ServerEventDB> event_;
    Ref<SceneObject> objReddot;

private:
    Sequence AddCoins();

    MaybeRef<ClipPlayer> aniAddCoin;
    MaybeRef<SpriteWidget> spriteEventCoin;
    MaybeRef<Label> labelCoinCount;
    DESCRIBE(UIEventHUDBtnBase, UIHUDBtnBase, objReddot, aniAddCoin, spriteEventCoin, labelCoinCount)
};

class UIEventHUDBtnBattlePass : public UIEventHUDBtnBase { // For both kinds of season pass.
public:
    ServerEventKind GetContentType() const override { return ServerEventKind::Pass; }
    bool IsAvailable() const override; // True until the pass is settled, also after its end.
    void Refresh() override;
    void RefreshRedDot() override;
    void OnClicked_BattlePass();

private:
    static bool HasPassRedDot();
    void GoToPassScene();
    MaybeRef<SpriteWidget> spriteBattlePassIcon;
    DESCRIBE(UIEventHUDBtnBattlePass, UIEventHUDBtnBase, spriteBattlePassIcon, OnClicked_BattlePass)
};

// The banner on the popup before a stage: an event and its time left. It is dim where the event doesn't count.
class UIEventHUDBase : public StateWatch {
public:
    virtual void Setup(const ServerEventDB& event, IngameType mode);
    void ShowState() override;

private:
    Ref<Label> labelEventTitle, labelTime;
    Ref<SceneObject> objEventDimmed;
    int64_t endTime_ = 0;
    DESCRIBE(UIEventHUDBase, StateWatch, labelEventTitle, labelTime, objEventDimmed)
};
