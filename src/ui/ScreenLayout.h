// The device's screen as the layout sees it.
#pragma once
#include "engine/base/Math.h"

class Camera;
class LayoutBase;
class SceneObject;

namespace ScreenLayout {
// The layout is 1,280 units wide, or 720 high.
Rect GetAdjustedSafeArea();
Rect GetSafeAreaInCameraUnits(Camera* camera = nullptr); // Measured from the middle of the view.
int GetSafeAreaOffsetY();
float GetReferenceRatio(float width); // Layout units for each unit of a screen of this width.
float GetReferenceWidthRatio();
float GetReferenceHeightRatio();
int GetReferenceScreenHeight();
int GetReferenceScreenWidth();
Vector3 GetUiRootScale();
int GetUiRootHeight();
float GetHighScreenScale(float largest); // How much larger something may be on screens higher than 16:9.
float GetUprightScale(float largest);    // The same in upright windows, where the layout is small.

Vector3 ToUiLocalPosition(Vector3 worldPosition); // In layout units from the middle of the main screen.
bool IsInView(Camera* camera, const SceneObject* object);
bool IsInUpperHalf(const Camera& camera, Vector3 point);
Vector3 MapViewportPoint(const Camera& from, const Camera& to, Vector3 point); // Where both see it at the same place.

// Call it after filling a grid or table in a scroll view. Content that doesn't fit is scrolled to its beginning.
void ShowFromStart(LayoutBase* layout);
}
