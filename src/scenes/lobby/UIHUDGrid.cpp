/*
 * Keeps a row of buttons in step with the events that run and the packages that can be bought.
 * Each ShowState builds buttons_ anew: a button still wanted is taken over from the former map by
 * its key, a missing one is spawned from its original, and what remains goes back to the pool.
 * Init and SetEventKinds come first, as empty sets let no button through.
 */
#include "scenes/lobby/UIHUDGrid.h"
#include "engine/widgets/Layouts.h"
#include "rules/events/ServerEventManager.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "tables/Shop.h"
#include "util/PoolManager.h"
#include "util/TimeStamp.h"

DESCRIBED(UIHUDGrid)

void UIHUDGrid::Init(bool isMirrored, std::initializer_list<HUDBtnType> kinds) {
    kinds_ = kinds;
    objPrefabPool->SetActive(false);
    const float side = isMirrored ? -1.f : 1.f;
    // Taking the absolute value first makes Init repeatable: a width of 120 becomes -120 when
    // mirrored and stays -120 on a second call. The grid's x below is treated alike.
    cellGrid->cellWidth = side * std::abs(cellGrid->cellWidth);
    Vector3 place = cellGrid->GetObject()->LocalPosition();
    place.x = side * std::abs(place.x);
    cellGrid->GetObject()->SetLocalPosition(place);
    cellGrid->sorting = LayoutBase::Sorting::Custom;
    cellGrid->comesBefore = [](const SceneObject& a, const SceneObject& b) {
        const auto keyOf = [](const SceneObject& cell) {
            const auto* button = cell.Get<UIHUDBtnBase>();
            // Smaller pairs come first, and the order matters only for equal keys. An event
            // starting at 1700000000 stands before package group 5, whose key is 5 + 4294967295 =
            // 4294967300.
            return button ? std::pair(button->GetSortKey(), button->GetOrder()) : std::pair<int64_t, int>();
        };
        return keyOf(a) < keyOf(b);
    };
}

// ---- Which buttons are shown ----

void UIHUDGrid::ShowState() {
    Buttons before = std::exchange(buttons_, {});
    for (const auto& original : listBtnBase) {
        if (!IsKindAllowed(original->GetKind())) continue;
        // The casts rely on GetKind alone, so a class must report the kind that matches its base.
        if (original->GetKind() == HUDBtnType::Event) ShowEvent(static_cast<UIEventHUDBtnBase&>(*original), before);
        if (original->GetKind() == HUDBtnType::Package) ShowPackages(static_cast<UIHUDBtnPackage&>(*original), before);
    }
    // Buttons taken over have left an empty entry behind, so only the unwanted ones are despawned.
    for (const auto& [key, button] : before)
        if (button) PoolManager::Despawn(button->GetObject());
    cellGrid->MarkForReposition();
}

template <class T> T* UIHUDGrid::TakeButton(T& original, int64_t key, Buttons& before) {
    // For a new key, before[key] adds an empty entry, which ShowState skips later. A failed spawn
    // leaves an empty entry in buttons_, so readers of the map check for it. Events and packages
    // must never share a key, because the cast below trusts it to tell the type.
    UseRef<UIHUDBtnBase>& button = buttons_[key] = std::exchange(before[key], {});
    if (!button)
        if (SceneObject* made = PoolManager::Spawn(original.GetObject(), cellGrid->GetObject()))
            button = made->Get<T>();
    return static_cast<T*>(button.Get());
}

void UIHUDGrid::ShowEvent(UIEventHUDBtnBase& original, Buttons& before) {
    const ServerEventKind kind = original.GetContentType();
    const auto event = ServerEventManager::GetServerEventByKind(kind);
    if (!event || !IsEventKindAllowed(kind) || !original.IsAvailable()) return;
    // A reused button is bound again too, so changed times of the event reach it.
    if (auto* button = TakeButton(original, int64_t(kind), before)) button->Bind(*event);
}

void UIHUDGrid::ShowPackages(UIHUDBtnPackage& original, Buttons& before) {
    const unsigned now = unsigned(TimeStamp::GetServerNow());
    for (const int groupId : ShopManager::GetPopupGroupIds()) {
        unsigned end = 0;
        bool isBuyable = false;
        const auto prolong = [&](unsigned saleEnd) {
            // The latest end still ahead wins: with now at 1000, ends of 900, 1500 and 1200 give
            // 1500. If all have passed, end stays 0 and the package is shown without a clock.
            if (saleEnd > now) end = std::max(end, saleEnd);
        };
        for (const Table::tb_Shop* product : ShopManager::GetPopupGroupProducts(groupId)) {
            // One product that can be bought is enough to show the group; the others don't
            // lengthen its time.
            if (!UserData::SavedShopBuyRecord::CanBuy(*product)) continue;
            isBuyable = true;
            if (const auto* event = Shop::GetPeriodEvent(product->Id)) prolong(event->EndTime);
            if (const auto sale = ShopManager::TryGetSaleInfo(product->Id)) prolong(sale->saleEndTime);
        }
        if (!isBuyable) continue;
        if (auto* button = TakeButton(original, -groupId, before)) button->Setup(groupId, end);
    }
}

// ---- What is done with them ----

std::vector<UIEventHUDBtnBase*> UIHUDGrid::EventButtons() const {
    std::vector<UIEventHUDBtnBase*> buttons;
    for (const auto& [key, button] : buttons_)
        if (button && button->GetKind() == HUDBtnType::Event)
            buttons.push_back(static_cast<UIEventHUDBtnBase*>(button.Get()));
    return buttons;
}

void UIHUDGrid::Click(int64_t key) {
    if (const auto found = buttons_.find(key); found != buttons_.end() && found->second) found->second->SimulateClick();
}

void UIHUDGrid::PlayAddCoin() {
    for (auto* button : EventButtons()) button->PlayAddCoin();
}
bool UIHUDGrid::IsAnyAddCoinPlaying() const {
    const auto buttons = EventButtons();
    return std::ranges::any_of(buttons, [](const auto* button) { return button->isPlayingAddCoin; });
}
