// The root of the drawn board: its panels, its place on the screen, and how it shakes and slides.
#pragma once
#include "util/MonoSingleton.h"

class ClipPanel;
class ClipPlayer;
class Panel;

enum class BoardLayer { Main, Slot, Chip, FX };

// How a stage shares an upright window: the HUD stands above and below the board, which fills the width.
struct UprightStage {
    static constexpr float FriendHeight = 280; // The friend stands below the board, as large as the HUD.
    float boardScale = 1, hudScale = 1;
    float above = 0, below = 0; // The room that the board's frame leaves, in units.
    bool HasFriend() const { return below >= FriendHeight * hudScale - 1; }
};

class StageMainBoard : public MonoSingleton<StageMainBoard> {
public:
    Ref<ClipPanel> panelClip; // Everything drawn over the cells is placed relative to it.

    // Things on the board are put below one of these. Null if the board isn't drawn.
    static SceneObject* GetLayerTransform(BoardLayer layer);

    static constexpr float UsualLayoutSize = 1560;
    static void SetLayoutSize(float size);
    static float GetLayoutSize() { return HasNoInstance() ? 0 : GetInstance().layoutSize_; }
    static Vector3 GetBoardPanelPosition();          // Of the upper left corner of cell (0, 0), before ToLayout.
    static std::pair<float, float> GetRoomBeside();  // Left and right of the frame, in units. For wide windows.
    static std::optional<UprightStage> FitUpright(); // Empty in wide windows.
    static float GetScale();                         // 1 in wide windows.
    // Where something of this place in a wide window is in the present one.
    static Vector3 ToLayout(Vector3 place);
    // How far a wider layout moves the board aside, as a part of the layout's width.
    static float GetBoardOffsetRatio(float layoutSize);

    static void SetBoardActive(bool active); // Either way all chips in view go back to their pool.
    static bool IsBoardActive() { return !HasNoInstance() && GetInstance().GetObject()->IsActiveSelf(); }
    static void PlayBoardSlide(float duration); // The board slides away once the stage is cleared.
    static void StopBoardSlide();
    static void PlayShake(); // The player can switch it off.

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void RefreshLayout();
    void Grow();
    Ref<ClipPlayer> aniShake;
    Ref<Panel> panelSlot, panelChip, panelFX;
    float layoutSize_ = UsualLayoutSize;
    DESCRIBE(StageMainBoard, MonoSingleton<StageMainBoard>, panelClip, aniShake, panelSlot, panelChip, panelFX)
};
