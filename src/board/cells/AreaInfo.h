// One cell of the board: its place, its neighbours, the objects on it, and its chip.
#pragma once
#include "board/Directions.h"
#include "engine/base/Delegate.h"
#include "engine/scene/Sequence.h"

class Chip;
class CoverContainer;
class EmptySlot;
class GenDisplaySlot;
class Slot;
namespace Table {
struct tb_IngameObject;
}

// The layers of a cell that are shown or hidden; one bit each.
enum class AreaLayer { Slot = 1, Chip = 2, FX = 4, Fog = 8, Curtain = 16, All = 31 };
constexpr AreaLayer operator|(AreaLayer a, AreaLayer b) {
    return AreaLayer(int(a) | int(b));
}

enum class PaintBy { Map, Hit, Brush }; // Map paints below everything, Brush below living chips too.
// Why a wave runs over the cells.
enum class AreaWaveReason { GravityBtn, Periodic, StageStart };

struct AreaWave {
    AreaWaveReason reason;
    Direction gravity; // Of the board when the wave began.
    float delay;       // Seconds until it reaches the next cell.
    bool nudgesChips = false;
};

class AreaInfo : public Object {
public:
    // ---- The objects on the cell. Null if there is none ----
    Ref<EmptySlot> emptySlot; // The border of a cell without a slot.
    Ref<GenDisplaySlot> genDisplaySlot;
    Ref<Slot> slot; // A cell without a slot holds no chip.
    Ref<Chip> chip;
    Ref<CoverContainer> coverLayer, curtain, hiddenPictureCover;
    Ref<CoverContainer> slotCover; // Lies under the chip.
    Delegate<void(CoverContainer*)> onSlotCoverGone;

    const Point2 point;
    const int64_t key;
    const Vector3 centre; // In the board's own space.

    bool hasSlot = false; // Also holds on a board without views.
    bool isWall = false, isWall2 = false;
    Direction gravityDirection = Direction::Bottom; // Chips leave this way.
    Direction entryDirection = Direction::Top;      // Chips come from here.
    int priority = 0;                               // Cells with the highest are filled first.
    int curtainId = -1, hiddenPictureId = -1;

    AreaInfo(int x, int y);
    int GetX() const { return point.x; }
    int GetY() const { return point.y; }
    Vector3 GetPosition() const; // In the world; without a slot, the centre.

    // Sides, and the diagonals between them.
    void SetSideArea(Direction direction, AreaInfo* cell);
    AreaInfo* GetSideArea(Direction direction) const {
        return size_t(direction) < sides_.size() ? sides_[size_t(direction)] : GetCorner(direction);
    }

    // ---- Covers. One without life counts as gone ----
    bool HasCoverLayer() const;
    bool HasSlotCover() const;
    bool HasCoverBlock() const;
    bool HasHiddenCoverTile() const;
    CoverContainer* GetCurtain() const;
    bool HasRug() const;
    void CreateCoverLayer(ChipElement element, Delegate<void(AreaInfo*)> onGone);
    void CreateSlotCover(ChipElement element, int grade);
    void CreateCurtain(int id, Delegate<void(AreaInfo*)> onGone);
    CoverContainer* CreateHiddenPictureCover(const Table::tb_IngameObject* row, int pictureId);
    void ReleaseCoverLayer();
    void ReleaseSlotCover();
    void ReleaseCurtain();
    void ReleaseHiddenPictureCover();
    void DamageSlotCover(int amount);

    // ---- The lawn, which one of the goals spreads over the board ----
    // Everything above the cell must let paint through, and a chip on it must have no life left.
    bool CanPaintSlot(PaintBy by) const;
    bool TryPaintSlot(PaintBy by); // True if the cell is painted now.
    bool IsPainted() const;

    // ---- Sides that no splash can cross ----
    bool IsSendSplashDamage(Direction direction) const;
    void BlockSplash(Direction side) { splashBlocks_ = splashBlocks_ | side; }
    void BlockSplashAllSides() { splashBlocks_ = Direction::All; }
    void ClearSplashBlocks() { splashBlocks_ = Direction::Invalid; }

    // ---- How it looks ----
    void SetLayerVisible(AreaLayer layers, bool visible);
    void SetDimmed(bool dim);
    void PrepareAppear();
    void PlayAppear();
    void SnapChipToCell();

    // ---- A wave that runs from cell to cell with the gravity ----
    void StartWave(const AreaWave& wave);
    void StopWave();

private:
    static Sequence CellWave(Ref<AreaInfo> cell, AreaWave wave);
    void NudgeChip();
    // Weaker towards the two edges along which the wave runs.
    std::string GetWaveFxName(AreaWaveReason reason, Direction gravity) const;
    AreaInfo* GetCorner(Direction corner) const;
    void ReleaseCover(Ref<CoverContainer>& cover);

    std::array<AreaInfo*, 11> sides_{}; // One for each value of Direction.
    Direction splashBlocks_ = Direction::Invalid;
    SequenceRef waveRoutine_;
};
