// The common part of all offers, whatever their cards look like: name, price, how often it can be bought, until when,
// its tag, and the button. The card's own component shows the goods.
#pragma once
#include "engine/scene/Component.h"

class Button;
class Label;
class SpriteWidget;
class UITimer;
namespace Table {
struct tb_Shop;
}

class UIShopOffer : public Component {
public:
    // Shows its present state; the screen around it calls this again in its ShowState. The action runs after a
    // purchase.
    void Show(const Table::tb_Shop* row, const Action& bought);
    const Table::tb_Shop* GetProduct() const { return row_; }

    static void ShowPrice(const Table::tb_Shop& row, Label& price, SpriteWidget& currency);
    static void ShowTag(const Table::tb_Shop& row, SpriteWidget& tag, Label& words); // Products without a tag hide it.

    std::string buyHue = "Violet";
    int64_t shownEnd = 0; // Whatever is around the card counts down to this moment, so its own clock doesn't.

    void OnClicked_Buy();

private:
    bool IsInPopup() const { return shownEnd != 0; } // Where offers stand alone, not on their shelf.
    void ShowPrice();
    void ShowLimit();
    void ShowTags();
    void ShowButton();
    void ShowTime();
    int64_t GetEnd() const; // End of its sale or its cool-down; 0: never.

    Ref<Label> labelPrice, labelSold;
    MaybeRef<Label> labelName, labelLimit, labelTag, labelDiscount, labelBonus;
    Ref<SpriteWidget> spriteCurrency;
    MaybeRef<SpriteWidget> spriteTag;
    MaybeRef<UITimer> timer;
    Ref<Button> buttonBuy;
    Ref<SceneObject> objSold;
    MaybeRef<SceneObject> objDiscount, objBonus, objLimited;

    const Table::tb_Shop* row_ = nullptr;
    Action bought_;
    DESCRIBE(UIShopOffer, Component, labelName, labelPrice, labelLimit, labelSold, labelTag, labelDiscount, labelBonus,
             spriteCurrency, spriteTag, timer, buttonBuy, objSold, objDiscount, objBonus, objLimited, buyHue,
             OnClicked_Buy)
};
