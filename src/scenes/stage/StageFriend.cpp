#include "scenes/stage/StageFriend.h"
#include "board/StageMainBoard.h"
#include "board/StageMissionMgr.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/StageScene.h"
#include "tables/Character.h"
#include "ui/FigureObject.h"
#include "util/PoolManager.h"

DESCRIBED(StageFriend)

namespace {
constexpr int GladFrom = 3; // matches in a row
}

void StageFriend::OnShown() {
    const auto* row = Table::Character.TryGetActiveCharacterById(IngameState::GetModeCharacterSkinId());
    stump->GetObject()->SetActive(row != nullptr);
    if (!row) return;
    if (IngameState::CurrentType == IngameType::Night) stump->SetSpriteName("Stump_Night");
    figure_ = GameUtil::SpawnFigureCharacter(row->ChrPrefabs, 0.95f, place, false, false, false, true);
    if (!figure_) return;
    figure_->SetSortingLayer(EnumText(SortingLayer::Background));
    figure_->SetSortingOrder(3); // above its stump
}

void StageFriend::OnHidden() {
    isCheering_ = false;
    if (FigureObject* figure = std::exchange(figure_, {})) PoolManager::Despawn(figure->GetObject());
}

void StageFriend::OnEachFrame() {
    const StageScene* stage = StageScene::GetInstance();
    if (!figure_ || !stage || stage->BoardWidth == 0) return;
    Stand();
    const int combo = std::exchange(seenCombo_, stage->ComboCount);
    const bool isCleared = stage->IsStageFinished && StageMissionMgr::AreAllMissionsComplete();
    if (isCleared || (stage->ComboCount > combo && stage->ComboCount >= GladFrom)) Cheer();
}

void StageFriend::Stand() {
    constexpr float Least = 250, Most = 340, Button = 90; // the options' button stands in the corner
    const float room = StageMainBoard::GetRoomBeside().first;
    place->SetActive(room >= Least);
    place->SetLocalPosition({(Button + std::min(room, Most)) / 2, place->LocalPosition().y, 0});
}

void StageFriend::Cheer() {
    if (std::exchange(isCheering_, true)) return;
    figure_->Play(CharacterAniState::Side_Happy, {this, [this] { isCheering_ = false; }});
}
