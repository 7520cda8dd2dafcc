// How rewards are shown: their icons, and the tooltips that explain them.
#pragma once
#include "protocol/Enums.h"

class Camera;
class SceneObject;
class SpriteWidget;
class UIBaseTooltip;
enum class E_TooltipArrowType : int;

namespace Icons {
void SetRewardIcon(DataGroupType type, int id, SpriteWidget* sprite);
void SetCurrencyIcon(ShopGoodsType goods, SpriteWidget* sprite);
}

namespace Tooltips {
UIBaseTooltip* ShowRewardTooltip(E_TooltipArrowType arrow, DataGroupType type, int id, SceneObject* target,
                                 Camera* camera, bool flag);
}
