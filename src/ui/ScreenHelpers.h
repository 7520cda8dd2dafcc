// The device's screen as the layout sees it, and icons that the tables name.
#pragma once
#include "engine/base/Math.h"

class Camera;
class LayoutBase;
class SceneObject;
class ScrollView;
class UIBaseTooltip;
class SpriteWidget;

namespace ScreenLayout {
// The layout is 1,280 units wide, or 720 high.
Rect GetAdjustedSafeArea();
Rect GetSafeAreaInCameraUnits(Camera* camera = nullptr); // from the middle of the view
int GetSafeAreaOffsetY();
float GetReferenceWidthRatio();
float GetReferenceHeightRatio();
int GetReferenceScreenHeight();
int GetReferenceScreenWidth();
Vector3 GetUiRootScale();
int GetUiRootHeight();

Vector3 ToUiLocalPosition(Vector3 worldPosition); // in units of the layout, from the middle of the main screen
bool IsInView(Camera* camera, const SceneObject* object);

// After a grid or table in a scroll view was filled: what fits stands in its place, the rest begins with the first.
void ShowFromStart(LayoutBase* layout);
}

namespace Tooltips {
UIBaseTooltip* SpawnTooltip(bool isPackage, SceneObject* parent);
}

namespace Icons {
// Without a sprite: nothing. An atlas that can't be found leaves the sprite in its own.
void ShowIcon(SpriteWidget* sprite, std::string_view atlasName, std::string_view spriteName);
void SetItemIcon(int itemId, SpriteWidget* sprite);
void SetCharacterIcon(int characterId, SpriteWidget* sprite);
void SetCharacterIconAndGrade(int characterId, SpriteWidget* icon, SpriteWidget* grade);
void SetLeagueGradeIcon(SpriteWidget* sprite, int grade);
}
