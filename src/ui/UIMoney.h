// The bar with the player's currencies. Each has a slot; the bar shows those that a screen or popup asks for.
#pragma once
#include "core/SceneType.h"
#include "engine/scene/Component.h"
#include "userdata/ItemKinds.h"

class SpriteWidget;

class UIMoney : public Component {
public:
    void ResetForScene(SceneType scene);               // hides all slots
    void ShowCurrency(GoodsType goods, bool withPlus); // of hearts and stars: whether they show at all
    void RefreshShownCurrencies();
    void RefreshGold();
    void ShowGoldCount(int amount); // while gold flies in
    void PlayBarPulse(const Action& onEnd);

    SceneObject* GetStarTarget() const;
    SpriteWidget* GetStarSprite() const;
    void OnStarArrived();

    DESCRIBE(UIMoney, Component)
};
