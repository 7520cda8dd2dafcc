// The common part of all offers, whatever their cards look like: name, price, how often it can be bought, until when,
// its tag, and the button. The card's own component shows the goods.
#pragma once
#include "engine/scene/Component.h"

class Button;
class Label;
class SpriteWidget;
namespace Table {
struct tb_Shop;
}

class UIShopOffer : public Component {
public:
    // The action runs after a purchase; none: the card refreshes itself.
    void Show(const Table::tb_Shop* row, const Action& onChanged);
    void Refresh();
    const Table::tb_Shop* GetProduct() const { return row_; }

    static void ShowPrice(const Table::tb_Shop& row, Label& price, SpriteWidget& currency);
    static void ShowTag(const Table::tb_Shop& row, SpriteWidget& tag, Label& words); // Products without a tag hide it.

    std::string buyHue = "Violet";
    int64_t shownEnd = 0; // Whatever is around the card counts down to this moment, so its own clock doesn't.

    void OnClicked_Buy();
    void OnShown() override;
    void OnHidden() override;

private:
    void OnGoodsChanged();
    bool IsInPopup() const { return shownEnd != 0; } // Where offers stand alone, not on their shelf.
    void ShowPrice();
    void ShowLimit();
    void ShowTags();
    void ShowState();
    int64_t GetEnd() const; // End of its sale or its cool-down; 0: never.
    void StartCountdown();
    void StopCountdown();
    void ShowTimeOver();
    void OnTick(int64_t seconds);

    Ref<Label> labelPrice, labelSold;
    MaybeRef<Label> labelName, labelLimit, labelTime, labelTag, labelDiscount, labelBonus;
    Ref<SpriteWidget> spriteCurrency;
    MaybeRef<SpriteWidget> spriteTag, spriteTime;
    Ref<Button> buttonBuy;
    Ref<SceneObject> objSold;
    MaybeRef<SceneObject> objDiscount, objBonus, objLimited;

    const Table::tb_Shop* row_ = nullptr;
    Action onChanged_;
    std::string countdown_;
    DESCRIBE(UIShopOffer, Component, labelName, labelPrice, labelLimit, labelTime, labelSold, labelTag, labelDiscount,
             labelBonus, spriteCurrency, spriteTag, spriteTime, buttonBuy, objSold, objDiscount, objBonus, objLimited,
             buyHue, OnClicked_Buy)
};
