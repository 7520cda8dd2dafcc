/*
 * Turns the screen's safe area into a rectangle for the layout, first corrected for how the device
 * is held, then scaled from pixels to the units of the widget root. GetSafeAreaInCameraUnits
 * starts from GetAdjustedSafeArea, so a change to the cases by orientation reaches both. The
 * helpers after these two read none of their parameters.
 */
#include "util/ScreenHelpers.h"
#include "engine/base/Log.h"
#include "engine/device/Screen.h"
#include "engine/widgets/WidgetRoot.h"

namespace GameUtil {
Rect GetAdjustedSafeArea() {
    const Rect safe = Screen::SafeArea();
    switch (Screen::Orientation()) {
    // Starts at the origin and takes the full width, so a side inset is dropped; only the upper
    // edge of the safe area still counts.
    case ScreenOrientation::Portrait: return {0, 0, float(Screen::Width()), safe.Top()};
    case ScreenOrientation::PortraitUpsideDown: return {0, safe.y, float(Screen::Width()), safe.Top()};
    case ScreenOrientation::LandscapeRight: return {0, safe.y, safe.width, safe.height};
    default: return safe;
    }
}

// Every camera sees the layout at its full height, wherever it stands.
Rect GetSafeAreaInCameraUnits(Camera* /*camera*/) {
    const Rect safe = GetAdjustedSafeArea();
    // The floor of 1 keeps the division valid while the screen has no height.
    const float unitsPerPixel = float(WidgetRoot::ActiveHeight()) / float(std::max(Screen::Height(), 1));
    const auto toUnits = [&](float pixels) {
        // Halving, rounding and doubling gives an even number of pixels before the scaling. With
        // 1280 units on 1920 pixels, 1000 pixels stay 1000, become 666.67 units and end as 667.
        return float(Maths::Round(2 * Maths::Round(pixels / 2) * unitsPerPixel));
    };
    return {safe.x, safe.y, toUnits(safe.width), toUnits(safe.height)};
}
int GetSafeAreaOffsetY() {
    NOT_BUILT();
    return {};
}
float GetReferenceWidthRatio() {
    NOT_BUILT();
    return {};
}
float GetReferenceHeightRatio() {
    NOT_BUILT();
    return {};
}
int GetReferenceScreenHeight() {
    NOT_BUILT();
    return {};
}
int GetReferenceScreenWidth() {
    NOT_BUILT();
    return {};
}
Vector3 GetUiRootScale() {
    NOT_BUILT();
    return {};
}
int GetUiRootHeight() {
    NOT_BUILT();
    return {};
}
Vector3 ToUiLocalPosition(Vector3 /*worldPosition*/) {
    NOT_BUILT();
    return {};
}
bool IsInView(Camera* /*camera*/, const SceneObject* /*object*/) {
    NOT_BUILT();
    return {};
}
UIBaseTooltip* SpawnTooltip(bool /*isPackage*/, SceneObject* /*parent*/) {
    NOT_BUILT();
    return {};
}
void SetItemIcon(int /*itemId*/, SpriteWidget* /*sprite*/) {
    NOT_BUILT();
}
void SetCharacterIcon(int /*characterId*/, SpriteWidget* /*sprite*/) {
    NOT_BUILT();
}
void SetCharacterIconAndGrade(int /*characterId*/, SpriteWidget* /*icon*/, SpriteWidget* /*grade*/) {
    NOT_BUILT();
}
void SetLeagueGradeIcon(SpriteWidget* /*sprite*/, int /*grade*/) {
    NOT_BUILT();
}
}
