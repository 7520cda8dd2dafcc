#include "ui/UIMoney.h"
#include "engine/base/Log.h"

void UIMoney::ResetForScene(SceneType /*scene*/) {
    NOT_BUILT();
}
void UIMoney::ShowCurrency(GoodsType /*goods*/, bool /*withPlus*/) {
    NOT_BUILT();
}
void UIMoney::RefreshShownCurrencies() {
    NOT_BUILT();
}
void UIMoney::RefreshGold() {
    NOT_BUILT();
}
void UIMoney::ShowGoldCount(int /*amount*/) {
    NOT_BUILT();
}
void UIMoney::PlayBarPulse(const Action& /*onEnd*/) {
    NOT_BUILT();
}
SceneObject* UIMoney::GetStarTarget() const {
    NOT_BUILT();
    return nullptr;
}
SpriteWidget* UIMoney::GetStarSprite() const {
    NOT_BUILT();
    return nullptr;
}
void UIMoney::OnStarArrived() {
    NOT_BUILT();
}
