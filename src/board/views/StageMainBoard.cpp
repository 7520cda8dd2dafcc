#include "board/views/StageMainBoard.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/Chip.h"
#include "board/views/ActionNames.h"
#include "board/views/ClipPanel.h"
#include "board/views/ObjectActionList.h"
#include "core/SoundManager.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Panel.h"
#include "ui/ScreenLayout.h"
#include "util/Definitions.h"
#include "util/GameEvents.h"
#include "util/LocalPrefs.h"

DESCRIBED(StageMainBoard)

void StageMainBoard::OnCreated() {
    GetInstance(); // Makes this one the instance.
    EventBus::AddListener<ScreenChangedEvent>({this, &StageMainBoard::RefreshLayout});
}
void StageMainBoard::OnDestroyed() {
    EventBus::RemoveListener<ScreenChangedEvent>({this, &StageMainBoard::RefreshLayout});
    MonoSingleton::OnDestroyed();
}

SceneObject* StageMainBoard::GetLayerTransform(BoardLayer layer) {
    if (HasNoInstance()) return nullptr;
    const StageMainBoard& board = GetInstance();
    const auto objectOf = [](Panel* panel) { return panel ? panel->GetObject() : nullptr; };
    switch (layer) {
    case BoardLayer::Main: return board.GetObject();
    case BoardLayer::Slot: return objectOf(board.panelSlot);
    case BoardLayer::Chip: return objectOf(board.panelChip);
    case BoardLayer::FX: return objectOf(board.panelFX);
    default: return nullptr;
    }
}

void StageMainBoard::SetLayoutSize(float size) {
    if (HasNoInstance()) return;
    GetInstance().layoutSize_ = size;
    GetInstance().RefreshLayout();
}

// Centres the map in the space that the HUD leaves free; of a higher map, its first nine rows.
Vector3 StageMainBoard::GetBoardPanelPosition() {
    const Board* board = Board::GetInstance();
    const int columns = board ? board->boardWidth : 0, rows = board ? board->boardHeight : 0;
    const float size = GetLayoutSize();
    if (size <= 0) return {};
    float x = size * ((1 - (883 / size + 0.07f)) * 0.5f) - size * 0.5f + 25 + 40;
    x += float(std::max(0, BoardConstants::MaxBoardWidth - columns)) * BoardSpace::CellSize * 0.5f;
    return {x, float(std::min(rows, BoardConstants::MaxBoardHeight)) * BoardSpace::CellSize * 0.5f, 0};
}

std::pair<float, float> StageMainBoard::GetRoomBeside() {
    constexpr float frame = 18;
    const Rect safe = ScreenLayout::GetSafeAreaInCameraUnits();
    const Board* board = Board::GetInstance();
    const float left = GetBoardPanelPosition().x;
    const float right = left + float(board ? board->boardWidth : 0) * BoardSpace::CellSize;
    return {left - frame - safe.x, safe.Right() - right - frame};
}

float StageMainBoard::GetBoardOffsetRatio(float layoutSize) {
    return std::max(0.0f, 0.035f * (layoutSize - UsualLayoutSize) / layoutSize);
}

void StageMainBoard::RefreshLayout() {
    if (!panelClip) return;
    StopBoardSlide();
    panelClip->GetObject()->SetLocalPosition(GetBoardPanelPosition());
    const Rect safe = ScreenLayout::GetAdjustedSafeArea();
    if (SceneObject* pivot = panelClip->GetPivotTransform())
        pivot->SetLocalPosition({Maths::Clamp(safe.x, 0.0f, 37.5f), safe.y * 0.5f, 0});
}

void StageMainBoard::SetBoardActive(bool active) {
    if (HasNoInstance()) return;
    GetInstance().GetObject()->SetActive(active);
    const Point4 seen = Board::GetBoardRect();
    for (int x = seen.xMin; x <= seen.xMax; ++x)
        for (int y = seen.yMin; y <= seen.yMax; ++y)
            if (Chip* chip = AreaInfoManager::GetChipAt(x, y)) Board::ReleaseChip(chip);
}

void StageMainBoard::PlayBoardSlide(float duration) {
    const ObjectAction* slide = ObjectActionList::GetSelfNamedAction(ActionName::BoardSlide);
    if (HasNoInstance() || !slide || !GetInstance().panelClip) return;
    SceneObject* panel = GetInstance().panelClip->GetObject();
    SoundManager::PlaySound("page");
    const Vector3 from = panel->LocalPosition();
    const float below = float(ScreenLayout::GetUiRootHeight() - ScreenDefine::ReferenceHeight) / 2; // On high screens.
    const float end = slide->GetOptionFloat(0) - below;
    TweenPosition::Begin(panel, duration, {from.x, end, from.z})->curve = slide->AnimCurve;
}
void StageMainBoard::StopBoardSlide() {
    if (HasNoInstance() || !GetInstance().panelClip) return;
    if (auto* tween = GetInstance().panelClip->GetObject()->Get<TweenPosition>()) tween->SetEnabled(false);
}

void StageMainBoard::PlayShake() {
    if (HasNoInstance() || !LocalPrefs::IsCameraShakingEnabled()) return;
    ClipPlayer* shake = GetInstance().aniShake;
    if (shake && !shake->IsPlaying()) shake->Play();
}
