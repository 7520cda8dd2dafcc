#include "scenes/lobby/UIHUDGrid.h"
#include "engine/widgets/Layouts.h"
#include "rules/events/ServerEventManager.h"
#include "rules/shop/SavedShopBuyRecord.h"
#include "rules/shop/ShopManager.h"
#include "rules/shop/ShopRules.h"
#include "tables/Shop.h"
#include "util/GameEvents.h"
#include "util/PoolManager.h"
#include "util/TimeStamp.h"

DESCRIBED(UIHUDGrid)

void UIHUDGrid::Init(bool isMirrored, std::initializer_list<HUDBtnType> kinds) {
    kinds_ = kinds;
    objPrefabPool->SetActive(false);
    const float side = isMirrored ? -1.f : 1.f;
    cellGrid->cellWidth = side * std::abs(cellGrid->cellWidth);
    Vector3 place = cellGrid->GetObject()->LocalPosition();
    place.x = side * std::abs(place.x);
    cellGrid->GetObject()->SetLocalPosition(place);
    cellGrid->sorting = LayoutBase::Sorting::Custom;
    cellGrid->comesBefore = [](const SceneObject& a, const SceneObject& b) {
        const auto keyOf = [](const SceneObject& cell) {
            const auto* button = cell.Get<UIHUDBtnBase>();
            return button ? std::pair(button->GetSortKey(), button->GetOrder()) : std::pair<int64_t, int>();
        };
        return keyOf(a) < keyOf(b);
    };
    Listen(true);
}

void UIHUDGrid::OnDestroyed() {
    Listen(false);
}

void UIHUDGrid::Listen(bool listen) {
    const auto follow = [&]<class T>(void (UIHUDGrid::*handler)(T&)) {
        const Delegate<void(T&)> callback(this, handler);
        listen ? EventBus::AddListenerWithEvent<T>(callback) : EventBus::RemoveListenerWithEvent<T>(callback);
    };
    follow(&UIHUDGrid::OnContentUpdated);
    follow(&UIHUDGrid::OnContentOpened);
    follow(&UIHUDGrid::OnContentRefresh);
    const Action rebuild{this, &UIHUDGrid::OnProductsChanged};
    listen ? ShopManager::productsChanged.Add(rebuild) : ShopManager::productsChanged.Remove(rebuild);
}

template <class T> std::vector<T*> UIHUDGrid::Buttons() const {
    std::vector<T*> buttons;
    for (const auto& [key, button] : spawned_)
        if (button && button->GetType().Is(T::StaticType())) buttons.push_back(static_cast<T*>(button.Get()));
    return buttons;
}

// ---- Which buttons are shown ----

void UIHUDGrid::Rebuild() {
    for (const auto& [key, button] : std::exchange(spawned_, {}))
        if (button) PoolManager::Despawn(button->GetObject());
    if (IsKindAllowed(HUDBtnType::Package)) BuildPackageButtons();
    if (IsKindAllowed(HUDBtnType::Event))
        for (const ServerEventKind kind : eventKinds_) SpawnEventButton(kind);
    Reposition();
}

UIHUDBtnBase* UIHUDGrid::SpawnButton(UIHUDBtnBase* original, int64_t key) {
    SceneObject* made = original ? PoolManager::Spawn(original->GetObject(), cellGrid->GetObject()) : nullptr;
    if (!made) return nullptr;
    UIHUDBtnBase* button = made->Get<UIHUDBtnBase>();
    spawned_[key] = button;
    return button;
}

void UIHUDGrid::SpawnEventButton(ServerEventKind kind) {
    const auto event = ServerEventManager::GetServerEventByKind(kind);
    if (!event) return;
    for (const auto& original : listBtnBase) {
        if (!original->GetType().Is(UIEventHUDBtnBase::StaticType())) continue;
        if (static_cast<UIEventHUDBtnBase&>(*original).GetContentType() != kind) continue;
        if (auto* button = SpawnButton(original, int64_t(kind)))
            // An event that isn't available takes its button away again.
            static_cast<UIEventHUDBtnBase*>(button)->Bind(*event);
        return;
    }
}

void UIHUDGrid::BuildPackageButtons() {
    const auto original =
        std::ranges::find_if(listBtnBase, [](const auto& button) { return button->GetKind() == HUDBtnType::Package; });
    if (original == listBtnBase.end()) return;
    const unsigned now = unsigned(TimeStamp::GetServerNow());
    for (const int groupId : ShopManager::GetPopupGroupIds()) {
        unsigned end = 0;
        bool isBuyable = false;
        const auto prolong = [&](unsigned saleEnd) {
            if (saleEnd > now) end = std::max(end, saleEnd);
        };
        for (const Table::tb_Shop* product : ShopManager::GetPopupGroupProducts(groupId)) {
            if (!UserData::SavedShopBuyRecord::CanBuy(*product)) continue;
            isBuyable = true;
            if (const auto* event = Shop::GetPeriodEvent(product->Id)) prolong(event->EndTime);
            if (const auto sale = ShopManager::TryGetSaleInfo(product->Id)) prolong(sale->saleEndTime);
        }
        if (!isBuyable) continue;
        if (auto* button = SpawnButton(*original, -groupId)) static_cast<UIHUDBtnPackage*>(button)->Setup(groupId, end);
    }
}

void UIHUDGrid::Click(int64_t key) {
    if (const auto found = spawned_.find(key); found != spawned_.end() && found->second) found->second->SimulateClick();
}

void UIHUDGrid::Remove(int64_t key) {
    const auto found = spawned_.find(key);
    if (found == spawned_.end()) return;
    if (found->second) PoolManager::Despawn(found->second->GetObject());
    spawned_.erase(found);
    Reposition();
}

void UIHUDGrid::Reposition() {
    cellGrid->GetObject()->IsActive() ? cellGrid->RepositionNow() : cellGrid->MarkForReposition();
}

// ---- Changes while they are shown ----

// The next run of an event takes over its button.
void UIHUDGrid::FollowEvent(ServerEventKind kind) {
    if (!IsKindAllowed(HUDBtnType::Event) || !IsEventKindAllowed(kind)) return;
    const auto buttons = Buttons<UIEventHUDBtnBase>();
    const auto button = std::ranges::find(buttons, kind, &UIEventHUDBtnBase::GetContentType);
    if (button == buttons.end()) {
        SpawnEventButton(kind);
        return Reposition();
    }
    if (!(*button)->IsAvailable()) return Remove(int64_t(kind));
    const auto event = ServerEventManager::GetServerEventByKind(kind);
    if (event && !(*button)->IsBoundTo(*event)) (*button)->Bind(*event);
}

void UIHUDGrid::OnContentUpdated(ContentUpdatedEvent& event) {
    FollowEvent(event.ContentType);
}
void UIHUDGrid::OnContentOpened(ContentOpenedEvent& event) {
    FollowEvent(event.ContentType);
}

void UIHUDGrid::OnContentRefresh(EventButtonUpdateEvent& event) {
    for (auto* button : Buttons<UIEventHUDBtnBase>())
        if (button->GetContentType() == event.ContentType) button->OnContentRefresh(event.UpdateKind);
}

void UIHUDGrid::OnProductsChanged() {
    if (GetObject()->IsActive()) Rebuild(); // The lobby does so whenever it is shown.
}

void UIHUDGrid::RefreshTexts() {
    for (auto* button : Buttons<UIHUDBtnBase>()) button->RefreshTexts();
}
void UIHUDGrid::RefreshRedDots() {
    for (auto* button : Buttons<UIEventHUDBtnBase>()) button->RefreshRedDot();
}
void UIHUDGrid::PlayAddCoin() {
    for (auto* button : Buttons<UIEventHUDBtnBase>()) button->PlayAddCoin();
}
bool UIHUDGrid::IsAnyAddCoinPlaying() const {
    const auto buttons = Buttons<UIEventHUDBtnBase>();
    return std::ranges::any_of(buttons, [](const auto* button) { return button->isPlayingAddCoin; });
}
