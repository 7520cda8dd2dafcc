// What every offer tells, whatever its card looks like: name, price, how often it can be bought, until when, its tag,
// and the button. The card's own component shows the goods.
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

    // Too dear: red on a grey button, which stays alive and leads to where more is.
    static void ShowPrice(const Table::tb_Shop& row, Label& price, SpriteWidget& currency, Button& button,
                          std::string_view hue);
    static void SetHue(Button& button, std::string_view hue);

    static void ShowTag(const Table::tb_Shop& row, SpriteWidget& tag, Label& words); // none: it is hidden

    std::string buyHue = "Coral"; // of the button while the player can pay

    void OnClicked_Buy();
    void OnHidden() override { StopCountdown(); }

private:
    void ShowPrice();
    void ShowLimit();
    void ShowTags();
    void ShowState();
    int64_t GetEnd() const; // of its sale, or of the time in which it can't be bought again; 0: none
    void StartCountdown();
    void StopCountdown();
    void OnTick(int64_t seconds);

    Ref<Label> label_Price, label_Sold;
    MaybeRef<Label> label_Name, label_Limit, label_Time, label_Tag, label_Discount, label_Bonus;
    Ref<SpriteWidget> sprite_Currency;
    MaybeRef<SpriteWidget> sprite_Tag, sprite_Time;
    Ref<Button> button_Buy;
    Ref<SceneObject> obj_Sold;
    MaybeRef<SceneObject> obj_Discount, obj_Bonus;

    const Table::tb_Shop* row_ = nullptr;
    Action onChanged_;
    std::string countdown_;
    DESCRIBE(UIShopOffer, Component, label_Name, label_Price, label_Limit, label_Time, label_Sold, label_Tag,
             label_Discount, label_Bonus, sprite_Currency, sprite_Tag, sprite_Time, button_Buy, obj_Sold, obj_Discount,
             obj_Bonus, buyHue, OnClicked_Buy)
};
