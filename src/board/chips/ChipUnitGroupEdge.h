// The outline of one cell of a group, so that its members look like one shape: four sides, four corners, and a picture
// in the middle.
#pragma once
#include "board/views/DimColors.h"
#include "engine/render/Sprite.h"
#include "engine/scene/Component.h"
#include "util/Elements.h"

class AreaInfo;
class SpriteRenderer;

class ChipUnitGroupEdge : public Component {
public:
    // ---- Set by the template ----
    std::vector<Ref<SceneObject>> arrayCenter; // The first is shown, with the picture of any of them.
    MaybeRef<SpriteRenderer> sideLeft, sideRight, sideUp, sideDown;
    MaybeRef<SpriteRenderer> cornerLeftUp, cornerRightUp, cornerLeftDown, cornerRightDown;
    AssetRef<Sprite> spriteCornerPad, spriteCornerOut; // Out: the diagonal cell belongs to the group, too.
    AssetRef<Sprite> spriteBgPad, spriteBgCorner;      // These fill the gap to the next member.

    // ---- Set by its owner ----
    Ref<AreaInfo> areaInfo;
    int groupId = 0;

    // ---- Joined sides ----
    void SetJoined(Direction side, bool joined);
    void ShowOutline();     // Shows the sides that are not joined.
    void ShowJoinedSides(); // Shows the joined sides alone.

    // ---- The same as flags, with corners: where a neighbour belongs to the group ----
    void AddEdgeFlags(Direction flags); // Invalid takes all flags back.
    void RemoveEdgeFlags(Direction flags);
    Direction GetEdgeFlags() const { return edgeFlags_; }
    void ShowSidesByFlags(); // Shows the sides without a neighbour.
    void ApplyCornerLayout();

    void SetEdgeActive(Direction place, bool active); // Takes a side, or the corner between two.
    float PlayClip(std::string_view name);            // Returns the clip's length in seconds.
    void ShiftSortingOrder(int offset);
    void SetDimmed(bool dim);

    void OnFirstFrame() override;

private:
    SpriteRenderer* GetPiece(Direction place) const;
    void SetSprite(Direction place, const AssetRef<Sprite>& sprite);

    Direction joined_ = Direction::Invalid, edgeFlags_ = Direction::Invalid;
    DimColors colors_;
    DESCRIBE(ChipUnitGroupEdge, Component, arrayCenter, sideLeft, sideRight, sideUp, sideDown, cornerLeftUp,
             cornerRightUp, cornerLeftDown, cornerRightDown, spriteCornerPad, spriteCornerOut, spriteBgPad,
             spriteBgCorner)
};
