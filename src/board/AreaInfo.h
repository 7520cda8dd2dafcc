// One cell of the board: its place, its neighbours, what stands on it, and the chip that rests there.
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

// What of a cell is shown; one bit each.
enum class AreaLayer { Slot = 1, Chip = 2, FX = 4, Fog = 8, Curtain = 16, All = 31 };
constexpr AreaLayer operator|(AreaLayer a, AreaLayer b) {
    return AreaLayer(int(a) | int(b));
}

// Why a wave runs over the cells.
enum class PaintBy { Map, Hit, Brush }; // the map's lies below everything, a brush also paints below living chips
enum class AreaWaveReason { GravityBtn, Periodic, StageStart };

class AreaInfo : public Object {
public:
    // ---- What stands here; none: there is no such view ----
    Ref<EmptySlot> emptySlot; // the border where there is no slot
    Ref<GenDisplaySlot> genDisplaySlot;
    Ref<Slot> slot; // a cell without one holds no chip
    Ref<Chip> chip;
    Ref<CoverContainer> coverLayer, curtain, hiddenPictureCover;
    Ref<CoverContainer> slotCover; // under the chip
    Delegate<void(CoverContainer*)> onSlotCoverGone;

    const Point2 point;
    const int64_t key;
    const Vector3 centre; // in the board's own space

    bool hasSlot = false; // also of a board without views
    bool isWall = false, isWall2 = false;
    bool isWaveRunning = false;
    Direction gravityDirection = Direction::Bottom; // in which chips leave
    Direction entryDirection = Direction::Top;      // from which they come
    int priority = 0;                               // cells are sorted by it, highest first
    int curtainId = -1, hiddenPictureId = -1;

    // A wave began here, or ended.
    inline static Delegate<void(bool running, AreaInfo* cell)> onAreaWave;

    AreaInfo(int x, int y);
    int GetX() const { return point.x; }
    int GetY() const { return point.y; }
    Vector3 GetPosition() const; // of the slot in the scene, else the centre

    // Takes the sides and the diagonals between them. The corners name the diagonals as well; all else has none.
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

    // ---- The rug of the goal that covers the ground ----
    // What lies above must let the paint through, and a chip there must have lost its life.
    bool CanPaintSlot(PaintBy by) const;
    bool TryPaintSlot(PaintBy by); // true: it is painted
    bool IsPainted() const;
    void HideRug();
    void DestroySlot();
    void ReleaseViews();

    // ---- Splashes may be kept from leaving on some sides ----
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
    void StartWave(AreaWaveReason reason, Direction gravity, bool playFx, bool bumpChip, bool passOn, float delay);
    void StopWave();

private:
    static Sequence CellWave(Ref<AreaInfo> cell, AreaWaveReason reason, Direction gravity, bool playFx, bool bumpChip,
                             bool passOn, float delay);
    void EndWave(bool clearRunning, bool clearRoutine);
    AreaInfo* GetCorner(Direction corner) const;
    void ReleaseCover(Ref<CoverContainer>& cover);

    std::array<AreaInfo*, 11> sides_{}; // by the value of the direction
    Direction splashBlocks_ = Direction::Invalid;
    SequenceRef waveRoutine_;
};
