/*
 * Shows the refund button only if its caller asks for it and refund rules apply, and opens the
 * rules' popup on a tap.
 */
#include "ui/RefundRule.h"
#include "core/SoundManager.h"
#include "rules/shop/RefundRules.h"
#include "ui/PopupScene.h"

DESCRIBED(UIRefundRuleButtonBase)
DESCRIBED(PopupPurchaseRefundRule)

void UIRefundRuleButtonBase::SetVisible(bool show) {
    GetObject()->SetActive(show && Shop::IsRefundRuleMode());
}

void UIRefundRuleButtonBase::OnClicked_Rule() {
    SoundManager::PlayButtonSound();
    if (BasePopup* popup = PopupScene::Open(PopupId::PurchaseRefundRule)) popup->PlayOpenTween();
}
