// The goods that a pass sells for its medals: its goods in a row, and the friend or costume of the season by itself.
#pragma once
#include "core/StateWatch.h"

class Camera;
class ReuseScrollItem;
class ReuseScrollListGrid;
class UIShopBaseItem;
namespace Table {
struct tb_Shop;
}

class UIPassStall : public StateWatch {
public:
    void Setup(int passGroup, Camera* camera);
    void ShowState() override;

    void OnCreated() override;
    void OnShown() override;

private:
    void FillProduct(ReuseScrollItem* cell, int index);

    Ref<UIShopBaseItem> skin;
    Ref<ReuseScrollListGrid> products;
    Ref<SceneObject> labelNoGoods;

    int group_ = 0;
    Ref<Camera> camera_;
    std::vector<const Table::tb_Shop*> rows_;
    DESCRIBE(UIPassStall, StateWatch, skin, products, labelNoGoods)
};
