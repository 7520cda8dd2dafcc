/*
 * Shows the chosen friend beside the board and on popups. In the stage, each frame first fits the
 * figure to the free room and then compares the board with the last frame, to notice a growing
 * combo, the end of the play or its continuation. One flag keeps reactions from interrupting each
 * other.
 */
#include "scenes/stage/StageFriend.h"
#include "board/StageMissionManager.h"
#include "board/views/StageMainBoard.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageScene.h"
#include "tables/Character.h"
#include "ui/FigureObject.h"
#include "ui/FxManager.h"

DESCRIBED(StageFriend)

namespace {
constexpr int GladFrom = 3; // Matches in a row that make the friend glad.
}

// The caller owns the figure and has to give it back with Figures::Return.
FigureObject* ShowFriendOnPopup(SceneObject* place, CharacterAniState mood) {
    const auto* row = Table::Character.TryGetActiveCharacterById(IngameState::GetModeSkinId());
    if (!row) return nullptr;
    FigureObject* figure = Figures::Spawn(row->ChrPrefabs, place, {.facesLeft = true, .facesFront = false});
    if (!figure) return nullptr;
    figure->SetSortingLayer(EnumText(SortingLayer::UIFigure));
    figure->PlayLooping(mood);
    return figure;
}

void StageFriend::OnShown() {
    const auto* row = Table::Character.TryGetActiveCharacterById(IngameState::GetModeSkinId());
    stump->GetObject()->SetActive(row != nullptr);
    if (!row) return;
    if (IngameState::CurrentType == IngameType::Night) stump->SetSpriteName("Stump_Night");
    figure_ = Figures::Spawn(row->ChrPrefabs, place, {.scale = 0.95f, .facesFront = false});
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::Background));
    figure_->SetSortingOrder(3); // Above the stump.
}

void StageFriend::OnHidden() {
    isActing_ = wasOver_ = false;
    Figures::Return(figure_);
}

void StageFriend::OnEachFrame() {
    const StageScene* stage = StageScene::GetInstance();
    // Until the board has a width, there is nothing to stand beside.
    if (!figure_ || !stage || stage->board->boardWidth == 0) return;
    Stand();
    // Compared before seenCombo_ is updated, so that only growth counts: going from 2 to 3
    // gladdens the friend, staying at 3 doesn't.
    const bool isCombo = stage->board->GetComboCount() > seenCombo_ && stage->board->GetComboCount() >= GladFrom;
    seenCombo_ = stage->board->GetComboCount();
    const bool isOver = stage->board->IsDecided();
    if (std::exchange(wasOver_, isOver) && !isOver) { // More turns have come.
        // Cleared by hand, as the idle animation replaces the one whose end would have cleared it.
        isActing_ = false;
        figure_->PlayRandomIdle();
    }
    figure_->isRandomAni = !isOver; // It would idle for a frame before it acts again.
    if (isOver)
        // Facing right, it would hang its head behind the board.
        Act(StageMissionManager::AreAllMissionsComplete() ? CharacterAniState::Side_Happy
                                                          : CharacterAniState::Side_Sad_L);
    else if (isCombo)
        Act(CharacterAniState::Side_Happy);
}

void StageFriend::Stand() {
    constexpr float Least = 220, Full = 250, Most = 340;
    constexpr float Button = 90; // The room for the options in the corner.
    if (const auto upright = StageMainBoard::FitUpright()) {
        const float scale = upright->hudScale;
        place->SetActive(upright->HasFriend());
        place->SetLocalPosition({(Button + Most) / 2 * scale, place->LocalPosition().y, 0});
        place->SetLocalScale({scale, scale, 1});
        return;
    }
    // The friend is centred between the options and the edge of the room, of which at most 340
    // count: a room of 250 gives x = 170, one of 400 gives 215.
    const float room = StageMainBoard::GetRoomBeside().first;
    place->SetActive(room >= Least);
    place->SetLocalPosition({(Button + std::min(room, Most)) / 2, place->LocalPosition().y, 0});
    float scale = std::min(float(WidgetRoot::ActiveHeight()) / 720, 1.25f); // High screens leave more room.
    // Replaces the scale by height. A room of 235 gives 145 / 160, about 0.9; at 250 it would
    // reach 1.
    if (room < Full) scale = (room - Button) / (Full - Button);             // The widest boards leave less.
    place->SetLocalScale({scale, scale, 1});
}

void StageFriend::Act(CharacterAniState state) {
    // While the play is decided, this is called every frame. The flag lets one animation finish
    // before the next call starts it again.
    if (std::exchange(isActing_, true)) return;
    if (state == CharacterAniState::Side_Happy)
        FxManager::PlayFx("Creature_Joy",
                          {.parent = place, .position = {0, 90, 0}, .layer = SortingLayer::Background, .order = 4});
    figure_->Play(state, {this, [this] { isActing_ = false; }});
}
