// The cells of the shop's lists: goods, costumes and packages, and those of an event's shop. Each has a UIShopOffer for
// everything they share.
#pragma once
#include "scenes/shop/UIShopOffer.h"
#include "ui/ReuseScrollList.h"

class Camera;
class Grid;
class TextureWidget;
class UIProfile;
class UISlotCharacter;
class UISlotItemTooltip;
class Widget;

class UIShopBaseItem : public ReuseScrollItem {
public:
    // Shows its present state, as often as it is called. The action runs after a purchase.
    void SetProduct(const Table::tb_Shop* row, const Action& bought = {});
    virtual void ShowGoods(const Table::tb_Shop& /*row*/) {}
    void OnClicked_Buy() { offer->OnClicked_Buy(); }

protected:
    Ref<UIShopOffer> offer;
    DESCRIBE(UIShopBaseItem, ReuseScrollItem, offer, OnClicked_Buy)
};

class UIShopGoodsItem : public UIShopBaseItem {
public:
    void ShowGoods(const Table::tb_Shop& row) override;

private:
    Ref<SpriteWidget> spriteGoods;
    Ref<Label> labelAmount, labelName;
    Ref<UIProfile> profile;
    DESCRIBE(UIShopGoodsItem, UIShopBaseItem, spriteGoods, labelAmount, labelName, profile)
};

class UIShopSkinItem : public UIShopBaseItem {
public:
    void ShowGoods(const Table::tb_Shop& row) override;

private:
    Ref<UISlotCharacter> character;
    Ref<Label> labelAbout; // The friend's ability, which the costume adds to.
    DESCRIBE(UIShopSkinItem, UIShopBaseItem, character, labelAbout)
};

class UIShopPackageItem : public UIShopBaseItem {
public:
    void ShowGoods(const Table::tb_Shop& row) override;
    void SetShownEnd(int64_t end) { offer->shownEnd = end; }
    void OnClicked_Present(); // The tooltip says what the guild gets.

    static void ShowBackdrop(TextureWidget& backdrop, std::string_view name); // Hides it where the tables name none.

private:
    struct MainProductInfo {
        Ref<SceneObject> objMain;
        Ref<SpriteWidget> spriteIcon;
        Ref<Label> labelTitle;
        DESCRIBE_RECORD(MainProductInfo, void, objMain, spriteIcon, labelTitle)
    };
    enum class Kind { Basket, Bare, Chest, WithGuest }; // Bare: a basket without small goods.
    struct Arrangement {                                // Places of things in a card of one Kind.
        int trayHeight = 0;
        float middle = 0, extras = 0; // The heights of the tray and of the small goods.
        Vector2 picture;
        float pictureScale = 1;
        DESCRIBE_RECORD(Arrangement, void, trayHeight, middle, extras, picture, pictureScale)
    };
    void ShowMain(const Table::tb_Shop& row);
    void ShowFriend(const Table::tb_Shop& row);
    void ShowExtras(const Table::tb_Shop& row);
    void ShowWords(const Table::tb_Shop& row);
    Camera* FindCamera() const;

    Ref<TextureWidget> textureBG;
    Ref<SpriteWidget> card, head, spriteAlone; // spriteAlone: a single picture, for goods without a main item.
    Ref<SpriteWidget> spritePassBG;            // In the colours of the season.
    Ref<SpriteWidget> spriteGuest;             // The friend that a pass lends.
    Ref<UISlotCharacter> character;            // The friend for sale, or the one who wears the costume for sale.
    Ref<Label> labelAbout, labelDraws;
    std::vector<MainProductInfo> arrayMainProductInfo;
    std::vector<Ref<UISlotItemTooltip>> arrayRewardItem;
    std::vector<Arrangement> arrangements; // Indexed by Kind.
    Ref<Grid> gridReward, main;
    Ref<SceneObject> objPresent;
    Ref<Widget> tray;
    DESCRIBE(UIShopPackageItem, UIShopBaseItem, textureBG, card, head, spriteAlone, spritePassBG, spriteGuest,
             character, labelAbout, labelDraws, arrayMainProductInfo, arrayRewardItem, arrangements, gridReward,
             objPresent, main, tray, OnClicked_Present)
};

// ---- The shop of an event, paid with its coins ----

class PopupEventShopGridUnit : public UIShopBaseItem { // A touch on the goods shows their tooltip.
public:
    void ShowGoods(const Table::tb_Shop& row) override { goods->ShowGoods(row); }
    void SetCamera(Camera* camera); // Without the camera that shows the cell it has no tooltip.

private:
    void OnClicked_ToolTip();
    Ref<UIShopGoodsItem> goods;
    Ref<Camera> camera_;
    DESCRIBE(PopupEventShopGridUnit, UIShopBaseItem, goods, OnClicked_ToolTip)
};

class PopupEventShopSpecialUnit : public UIShopBaseItem {
public:
    void ShowGoods(const Table::tb_Shop& row) override;

private:
    Ref<UISlotCharacter> characterSlot;
    Ref<Label> labelAbility;
    DESCRIBE(PopupEventShopSpecialUnit, UIShopBaseItem, characterSlot, labelAbility)
};
