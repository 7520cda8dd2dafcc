// A package that helps after a lost stage. When its time is over, the next one that is offered takes its place.
#pragma once
#include "engine/scene/Component.h"

class UIShopPackageItem;
class UITimer;
namespace Table {
struct tb_Shop;
}

class PopupStagePackageUnit : public Component {
public:
    void Setup(const Table::tb_Shop* product, const Action& completed); // Null hides the card.

private:
    void ShowNext();
    void OnClicked_Purchase();
    void OnPurchaseComplete();

    Ref<UIShopPackageItem> card;
    Ref<UITimer> time;
    const Table::tb_Shop* product_ = nullptr;
    Action completed_;
    DESCRIBE(PopupStagePackageUnit, Component, card, time, OnClicked_Purchase)
};
