// The rows of buttons at the sides of the lobby: what runs for a time, and what the shop offers.
#pragma once
#include "scenes/lobby/UIEventHUDButtons.h"
#include <map>
#include <set>

class Grid;
struct ContentOpenedEvent;
struct ContentUpdatedEvent;

class UIHUDGrid : public Component {
public:
    void Init(bool isMirrored, std::initializer_list<HUDBtnType> kinds); // Mirrored: fills from right to left.
    void SetEventKinds(std::initializer_list<ServerEventKind> kinds) { eventKinds_ = kinds; }
    void Rebuild();
    bool IsKindAllowed(HUDBtnType kind) const { return kinds_.contains(kind); }
    bool IsEventKindAllowed(ServerEventKind kind) const { return eventKinds_.contains(kind); }
    void ClickEventButton(ServerEventKind kind) { Click(int64_t(kind)); }
    void ClickPackageButton(int groupId) { Click(-groupId); }
    void RefreshTexts();
    void RefreshRedDots();
    void PlayAddCoin();
    bool IsAnyAddCoinPlaying() const;

    void OnDestroyed() override;

private:
    void Listen(bool listen);
    template <class T> std::vector<T*> Buttons() const;
    UIHUDBtnBase* SpawnButton(UIHUDBtnBase* original, int64_t key);
    void SpawnEventButton(ServerEventKind kind);
    void BuildPackageButtons();
    void Click(int64_t key);
    void Remove(int64_t key);
    void Reposition();

    void FollowEvent(ServerEventKind kind);
    void OnContentUpdated(ContentUpdatedEvent& event);
    void OnContentOpened(ContentOpenedEvent& event);
    void OnContentRefresh(EventButtonUpdateEvent& event);
    void OnProductsChanged();

    std::vector<Ref<UIHUDBtnBase>> listBtnBase; // Originals of the buttons.
    Ref<Grid> cellGrid;
    Ref<SceneObject> objPrefabPool; // Holds the originals.

    // By kind of event, or by the negative group of products.
    std::map<int64_t, UseRef<UIHUDBtnBase>> spawned_;
    std::set<HUDBtnType> kinds_;
    std::set<ServerEventKind> eventKinds_;
    DESCRIBE(UIHUDGrid, Component, listBtnBase, cellGrid, objPrefabPool)
};
