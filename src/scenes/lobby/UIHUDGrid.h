// The rows of buttons at the sides of the lobby: what runs for a time, and what the shop offers.
#pragma once
#include "scenes/lobby/UIEventHUDButtons.h"
#include <map>
#include <set>

class Grid;

class UIHUDGrid : public StateWatch {
public:
    void Init(bool isMirrored, std::initializer_list<HUDBtnType> kinds); // Mirrored: fills from right to left.
    void SetEventKinds(std::initializer_list<ServerEventKind> kinds) { eventKinds_ = kinds; }
    bool IsKindAllowed(HUDBtnType kind) const { return kinds_.contains(kind); }
    bool IsEventKindAllowed(ServerEventKind kind) const { return eventKinds_.contains(kind); }
    void ClickEventButton(ServerEventKind kind) { Click(int64_t(kind)); }
    void ClickPackageButton(int groupId) { Click(-groupId); }
    void PlayAddCoin();
    bool IsAnyAddCoinPlaying() const;

    void ShowState() override;

private:
    using Buttons = std::map<int64_t, UseRef<UIHUDBtnBase>>; // By kind of event, or by the negative group of products.
    std::vector<UIEventHUDBtnBase*> EventButtons() const;
    template <class T> T* TakeButton(T& original, int64_t key, Buttons& before);
    void ShowEvent(UIEventHUDBtnBase& original, Buttons& before);
    void ShowPackages(UIHUDBtnPackage& original, Buttons& before);
    void Click(int64_t key);

    std::vector<Ref<UIHUDBtnBase>> listBtnBase; // Originals of the buttons.
    Ref<Grid> cellGrid;
    Ref<SceneObject> objPrefabPool; // Holds the originals.

    Buttons buttons_;
    std::set<HUDBtnType> kinds_;
    std::set<ServerEventKind> eventKinds_;
    DESCRIBE(UIHUDGrid, StateWatch, listBtnBase, cellGrid, objPrefabPool)
};
