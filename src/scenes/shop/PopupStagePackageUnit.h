// A package that helps after a lost stage. When its time is over, the next one that is offered takes its place.
#pragma once
#include "core/StateWatch.h"

class UIShopPackageItem;
class UITimer;
namespace Table {
struct tb_Shop;
}

class PopupStagePackageUnit : public StateWatch {
public:
    void Setup(const Table::tb_Shop* product, const Action& completed); // Null hides the card.
    void ShowState() override;

private:
    Ref<UIShopPackageItem> card;
    Ref<UITimer> time;
    const Table::tb_Shop* product_ = nullptr;
    Action completed_;
    DESCRIBE(PopupStagePackageUnit, StateWatch, card, time)
};
