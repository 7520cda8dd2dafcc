#include "util/ScreenHelpers.h"
#include "engine/base/Log.h"

namespace GameUtil {
Rect GetAdjustedSafeArea() {
    NOT_BUILT();
    return {};
}
Rect GetSafeAreaInCameraUnits(Camera* /*camera*/) {
    NOT_BUILT();
    return {};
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
