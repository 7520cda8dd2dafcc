// The dim of lessons, with holes over what a step is about.
#pragma once
#include "engine/scene/Component.h"

class Camera;

enum class DimHoleShape { Rect, Round, Max };
enum class DimHoleEnd { Dim, Tap, Move }; // How long a hole stays: with the dim, or until a step's tap or move is done.

class UITutorialDimView : public Component {
public:
    SceneObject* CreateHole(DimHoleShape shape, DimHoleEnd end = DimHoleEnd::Dim); // Its scale is its size.
    // Follows a widget. Size and centre are in units of the screen. A round one goes round the corners of its box, any
    // other has the shape of its picture.
    void AddAnchorHole(Camera* sourceCamera, SceneObject* source, Vector2 center, Vector2 size,
                       DimHoleShape shape = DimHoleShape::Rect, DimHoleEnd end = DimHoleEnd::Dim);
    void AddChipHole(SceneObject* hole, Vector3 middle, Vector2 size); // The hole moves and grows with the board.
    void SetVisible(bool on);                                          // Hiding the dim closes its holes.
    void ClearHoles();
    void CloseHoles(DimHoleEnd end);
    void UpdateHoles(const Camera& overlay);
    static float ScaleOnScreen(const SceneObject& object); // Some things are larger in high windows.

private:
    struct AnchorObjectData {
        Ref<Camera> sourceCam;
        Ref<SceneObject> sourceTransform, targetTransform;
        Vector2 center, size;
        float sourceScale = 1; // When the hole was cut.
    };
    struct AnchorChipDim {
        Vector3 middle; // From the upper left corner of cell (0, 0).
        Vector2 size;
        Ref<SceneObject> dimObject;
    };
    static void Place(const AnchorObjectData& hole, const Camera& overlay);

    Ref<SceneObject> objDimRect, objRoundedDim, transformDim;
    std::vector<std::pair<Ref<SceneObject>, DimHoleEnd>> holes_;
    std::vector<AnchorObjectData> anchorHoles_;
    std::vector<AnchorChipDim> chipHoles_;
    DESCRIBE(UITutorialDimView, Component, objDimRect, objRoundedDim, transformDim)
};
