// The rules for refunds, and the button that opens them: it is only seen where players have a right to them.
#pragma once
#include "ui/BasePopup.h"
#include "util/PopupId.h"

class UIRefundRuleButtonBase : public Component {
public:
    void SetVisible(bool show);
    void OnClicked_Rule();

    void OnCreated() override { SetVisible(true); }
    DESCRIBE(UIRefundRuleButtonBase, Component, OnClicked_Rule)
};

class PopupPurchaseRefundRule : public BasePopup {
public:
    PopupId GetPopupId() const override { return PopupId::PurchaseRefundRule; }
    DESCRIBE(PopupPurchaseRefundRule, BasePopup)
};
