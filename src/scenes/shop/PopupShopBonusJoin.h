// An invitation to the shop, while it gives more than usual for the same price.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class FigureObject;
class Label;
class SpriteWidget;
class UITimer;

class PopupShopBonusJoin : public BasePopup {
public:
    void Setup();

    PopupId GetPopupId() const override { return PopupId::ShopBonusJoin; }
    void ShowState() override;
    void OnBackKey() override;
    void CleanUp() override;

private:
    void SpawnCharacter();
    void OnClicked_Join();

    Ref<SceneObject> transCharacterPos;
    Ref<SpriteWidget> spriteGoodsIcon;
    Ref<UITimer> uiTimer;
    Ref<Label> labelBubble;
    std::string call_; // The locale key of the host's words.
    Ref<FigureObject> figure_;
    DESCRIBE(PopupShopBonusJoin, BasePopup, transCharacterPos, spriteGoodsIcon, uiTimer, labelBubble, OnClicked_Join)
};
