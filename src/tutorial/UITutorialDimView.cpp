/*
 * Makes holes as copies of two template objects and keeps them over widgets or chips. holes_ has
 * the copies with the time at which they end, while anchorHoles_ and chipHoles_ hold what it takes
 * to place them anew. UpdateHoles does that placing and has to run again whenever a target, the
 * board or the screen moves. CloseHoles takes copies out of holes_ alone, which is why UpdateHoles
 * tests its references first.
 */
#include "tutorial/UITutorialDimView.h"
#include "board/views/ClipPanel.h"
#include "board/views/StageMainBoard.h"
#include "engine/render/Camera.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "tutorial/DimHole.h"
#include "tutorial/TutorialScene.h"

DESCRIBED(UITutorialDimView)

float UITutorialDimView::ScaleOnScreen(const SceneObject& object) {
    return object.Scale().x * float(WidgetRoot::ActiveHeight());
}

SceneObject* UITutorialDimView::CreateHole(DimHoleShape shape, DimHoleEnd end) {
    SceneObject* original = shape == DimHoleShape::Rect    ? objDimRect.Get()
                            : shape == DimHoleShape::Round ? objRoundedDim.Get()
                                                           : nullptr;
    if (!original) return nullptr;
    SceneObject* hole = Instantiate(original, transformDim, {.startActive = original->IsActiveSelf()});
    hole->SetLocalPosition({});
    // ClearHoles leaves the rectangular template at scale zero, so the copy needs a scale of its
    // own.
    hole->SetLocalScale({1, 1, 1});
    holes_.emplace_back(hole, end);
    return hole;
}

void UITutorialDimView::AddAnchorHole(Camera* sourceCamera, SceneObject* source, Vector2 center, Vector2 size,
                                      DimHoleShape shape, DimHoleEnd end) {
    SceneObject* hole = CreateHole(shape, end);
    const TutorialScene* scene = TutorialScene::GetInstance();
    if (!hole || !scene) return;
    if (const auto* picture = source->Get<SpriteWidget>(); picture && shape == DimHoleShape::Rect)
        hole->Get<DimHole>()->sprite = picture->GetSprite();
    // An ellipse through the corners of a box is larger than the box by the root of 2: one of 100
    // by 60 needs about 141 by 85.
    const float scale = shape == DimHoleShape::Round ? std::numbers::sqrt2_v<float> : 1;
    anchorHoles_.push_back({sourceCamera, source, hole, center, size * scale, ScaleOnScreen(*source)});
    Place(anchorHoles_.back(), *scene->MainCamera);
    // Comes after Place, as a new copy lies in the middle of the dim with scale 1.
    hole->SetActive(true);
}

void UITutorialDimView::AddChipHole(SceneObject* hole, Vector3 middle, Vector2 size) {
    // Sets no place yet; the next UpdateHoles does.
    chipHoles_.push_back({middle, size, hole});
}

void UITutorialDimView::SetVisible(bool on) {
    GetObject()->SetActive(on);
    if (!on) ClearHoles();
}

void UITutorialDimView::ClearHoles() {
    if (objDimRect) {
        objDimRect->SetLocalScale({});
        objDimRect->SetActive(false);
    }
    for (const auto& [hole, end] : std::exchange(holes_, {})) Destroy(hole);
    anchorHoles_.clear();
    chipHoles_.clear();
}

void UITutorialDimView::CloseHoles(DimHoleEnd end) {
    std::erase_if(holes_, [end](const auto& hole) {
        if (hole.second == end) Destroy(hole.first);
        return hole.second == end;
    });
}

void UITutorialDimView::UpdateHoles(const Camera& overlay) {
    for (const AnchorObjectData& hole : anchorHoles_)
        if (hole.sourceTransform && hole.targetTransform) Place(hole, overlay);
    // Returns before the board is asked for, so lessons without chip holes don't need a stage
    // here.
    if (chipHoles_.empty()) return;
    const ClipPanel* clip = StageMainBoard::GetInstance().panelClip;
    const Vector3 corner = clip ? clip->GetPanelPivotPosition() : Vector3();
    for (const AnchorChipDim& hole : chipHoles_) {
        if (!hole.dimObject) continue;
        hole.dimObject->SetLocalPosition(StageMainBoard::ToLayout(corner + hole.middle));
        hole.dimObject->SetLocalScale(Vector3(hole.size * StageMainBoard::GetScale(), 1));
    }
}

void UITutorialDimView::Place(const AnchorObjectData& hole, const Camera& overlay) {
    SceneObject& object = *hole.targetTransform;
    // Growth since the hole was cut: from 800 to 1000 it is 1.25, and a width of 100 becomes 125.
    // A source that had no scale keeps the size, which avoids a division by 0.
    const float growth = hole.sourceScale > 0 ? ScaleOnScreen(*hole.sourceTransform) / hole.sourceScale : 1;
    object.SetLocalScale({hole.size.x * growth, hole.size.y * growth, 1});
    object.SetPosition(TutorialScene::ToOverlay(hole.sourceTransform->Position(), hole.sourceCam, overlay));
    // The centre is in local units, so it is added after the world position, which would overwrite
    // it.
    object.SetLocalPosition(object.LocalPosition() + Vector3(hole.center * growth));
}
