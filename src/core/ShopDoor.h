// The interface through which lower code leads to the shop. scenes/shop/ShopWays.h has all ways there and back.
#pragma once

enum class ShopTab;
enum class ShopEntryType {
    None,
    Lobby,
    Character,
    Guild,
    HeartPocket,
    NightHeartPocket,
    TowerTicketPocket,
    OccupyTicketPocket,
    BattlePassTicketPocket,
    StartItem,
    IngameItem,
    TurnAdd,
    WishLampComplete,
    NickName,
    EventShop,
    Train,
    DiceEvent,
    SummonCharacter
};

class ShopDoor {
public:
    static ShopDoor& Get() { return *door; }
    virtual void OpenShop(ShopTab tab, ShopEntryType from, int focusTarget) = 0;
    virtual void ResetEntryType() = 0; // The way back is forgotten.

protected:
    ~ShopDoor() = default;
    inline static ShopDoor* door = nullptr;
};
