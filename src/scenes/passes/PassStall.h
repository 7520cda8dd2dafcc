// The goods that a pass sells for its medals: its goods in a row, and the friend or costume of the season by itself.
#pragma once
#include "engine/scene/Component.h"

class Camera;
class ReuseScrollItem;
class ReuseScrollListGrid;
class UIShopBaseItem;
namespace Table {
struct tb_Shop;
}

class UIPassStall : public Component {
public:
    // Once its pass has ended, the stall still sells everything.
    void Show(int passGroup, bool isOver, Camera* camera, const Action& onBought);

    void OnHidden() override { rows_.clear(); } // The next visit begins at the first goods.

private:
    void Refresh();
    void OnBought();
    void FillProduct(ReuseScrollItem* cell, int index);

    Ref<UIShopBaseItem> skin;
    Ref<ReuseScrollListGrid> products;
    Ref<SceneObject> labelNoGoods;

    int group_ = 0;
    bool isOver_ = false;
    Ref<Camera> camera_;
    Action onBought_;
    std::vector<const Table::tb_Shop*> rows_;
    DESCRIBE(UIPassStall, Component, skin, products, labelNoGoods)
};
