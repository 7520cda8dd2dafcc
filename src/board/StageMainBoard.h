// The root of the drawn board: its panels, its place on the screen, and how it shakes and slides.
#pragma once
#include "util/MonoSingleton.h"

class ClipPanel;
class ClipPlayer;
class Panel;

enum class BoardLayer { Main, Slot, Chip, FX };

class StageMainBoard : public MonoSingleton<StageMainBoard> {
public:
    Ref<ClipPanel> panelClip; // what lies over the cells is placed by it

    // What stands on the board is put below one of these. None: there is no drawn board.
    static SceneObject* GetLayerTransform(BoardLayer layer);

    static void SetLayoutSize(float size);
    static float GetLayoutSize() { return HasNoInstance() ? 0 : GetInstance().layoutSize_; }
    static Vector3 GetBoardPanelPosition();         // of the upper left corner of cell (0, 0)
    static std::pair<float, float> GetRoomBeside(); // left and right of its frame, in units

    static void SetBoardActive(bool active); // either way all chips in view go back to their pool
    static bool IsBoardActive();
    static void PlayBoardSlide(float duration); // away, once the stage is cleared
    static void StopBoardSlide();
    // Unless the player has switched it off. The grandest blows are a quake.
    static void PlayShake();
    static void PlayQuake();

    void OnCreated() override;
    void OnDestroyed() override;

private:
    void RefreshLayout();
    static void Shake(std::string_view clip);
    Ref<ClipPlayer> aniShake;
    Ref<Panel> panelSlot, panelChip, panelFX;
    float layoutSize_ = 1560;
    DESCRIBE(StageMainBoard, MonoSingleton<StageMainBoard>, panelClip, aniShake, panelSlot, panelChip, panelFX)
};
