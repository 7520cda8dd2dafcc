// Tooltips that explain rewards.
#pragma once
#include "protocol/Enums.h"

class Camera;
class SceneObject;
class UIBaseTooltip;
enum class TooltipArrow : int;

namespace Tooltips {
// Returns null when no bubble was shown. The last argument matters only for packages, whose slots
// it greys.
UIBaseTooltip* ShowReward(TooltipArrow arrow, DataGroupType type, int id, SceneObject* target, Camera* camera,
                          bool greyWhenNotOwned = false);
}
