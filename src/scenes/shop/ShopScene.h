// The shop: five tabs of products, over the lobby or a stage.
#pragma once
#include "core/SceneSingleton.h"
#include "rules/shop/ShopManager.h"

class ReuseScrollItem;
class ReuseScrollListGrid;
class UIMoney;
class UITab;
class UITimer;

class ShopScene : public SceneSingleton<ShopScene> {
public:
    void StartWith(const SceneParam* param) override; // The parameter: tab, and index of the product to begin with.
    std::optional<SceneParam> GetEscapeParam() const override;
    void CloseScene() override;
    SceneType GetSceneType() const override { return SceneType::Shop; }
    void OnShown() override;
    void OnHidden() override;
    void ShowState() override;

    void SelectGoldTab();
    void SelectDiamondTab();
    SceneObject* GetProductTransform(int shopId); // Opens its tab and scrolls to it, for lessons.

private:
    struct Page {
        Ref<SceneObject> object;
        Ref<ReuseScrollListGrid> list;
        DESCRIBE_RECORD(Page, void, object, list)
    };
    void OnChange_Tab(int index);
    void ShowPage(int firstProduct);
    void ConfirmProducts(); // The products of a tab that is left are no longer new.
    void ShowBonusEvent();
    void FillCell(ReuseScrollItem* cell, int index);
    void OnClicked_Close() { CloseScene(); }
    void OnClicked_ShopNotify();
    void OnClicked_Refund();

    Ref<UIMoney> uiMoney;
    Ref<UITab> uiTab;
    std::vector<Page> arrayShopTab; // Indexed by ShopTab; some tabs share a page.
    Ref<SceneObject> labelNoGoods, objBonusEvent, objRefundJp;
    Ref<UITimer> timerDiamonds, timerGold; // On the tabs: how long an event gives more of them.

    ShopTab tab_ = ShopTab::Max;
    ShopManager::Products products_;
    DESCRIBE(ShopScene, SceneSingleton<ShopScene>, uiMoney, uiTab, arrayShopTab, labelNoGoods, objBonusEvent,
             objRefundJp, timerDiamonds, timerGold, OnChange_Tab, OnClicked_Close, OnClicked_ShopNotify,
             OnClicked_Refund, SelectGoldTab, SelectDiamondTab)
};
