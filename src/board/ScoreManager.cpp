/*
 * Turns removals and leftover turns into points: a table lookup by kind, count and combo goes
 * through ApplyRate, and then Award raises the total and the HUD together. Block scores pass
 * AwardBlocks on the way, which may also book them as bonus. The block counters feed the lookup,
 * so they are raised before it.
 */
#include "board/ScoreManager.h"
#include "board/Board.h"
#include "board/BoardHud.h"
#include "board/chips/ChipTypeRule.h"
#include "board/views/FloatingDisplays.h"
#include "tables/IngameScore.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
constexpr int64_t MostPoints = std::numeric_limits<int>::max();

int CalculateScore(ScoreKind kind, int count) {
    const Board* board = Board::GetInstance();
    return TableManager::CalculateScore(kind, count, board ? board->GetComboCount() : 0);
}
}

int ScoreManager::ApplyRate(int64_t points) const {
    // A rate of 1 or less changes nothing. In the default rounding mode halves go to the even
    // number: 1.5 * 3 = 4.5 gives 4.
    const double rated = scoreRate_ > 1 ? std::nearbyint(scoreRate_ * float(points)) : double(points);
    return int(std::min(rated, double(MostPoints)));
}

int ScoreManager::Award(int64_t points) {
    // Near the int limit just the part that still fits is added, and the HUD and the caller get
    // that smaller number.
    const int added = int(std::min(points, MostPoints - totalScore_));
    totalScore_ += added;
    if (auto* hud = BoardHud::Get()) hud->AddScore(added);
    return added;
}

int ScoreManager::AwardBlocks(int64_t points) {
    const int added = Award(points);
    if (countsBonus_) bonusScore_ += added;
    return added;
}

int ScoreManager::AddBlockScore(ChipElement element, int factor) {
    if (ChipTypeRule::IsSpecialChip(element)) return 0;
    const bool isNormal = ChipTypeRule::IsBasicColour(element);
    const int count = isNormal ? ++normalCount_ : ++gimmickCount_;
    const int points = ApplyRate(CalculateScore(isNormal ? ScoreKind::NormalBlock : ScoreKind::GimmickBlock, count));
    // The factor multiplies points that are already rounded: 4.5 became 4, so factor 2 gives 8,
    // not 9.
    return points > 0 ? AwardBlocks(int64_t(points) * factor) : points;
}

int ScoreManager::AddNormalBlocks(int count) {
    // All blocks are paid at the value of the last: from 4, three more make 7, and the value for 7
    // counts three times.
    normalCount_ += count;
    return AwardBlocks(ApplyRate(int64_t(CalculateScore(ScoreKind::NormalBlock, normalCount_)) * count));
}

int ScoreManager::GetLastBonus(int turns) const {
    return ApplyRate(CalculateScore(ScoreKind::LastBonus, turns));
}
int ScoreManager::AddLastBonus(int turns) {
    return Award(GetLastBonus(turns));
}

void ScoreManager::ResetBlockCounts() {
    normalCount_ = gimmickCount_ = 0;
}

void ScoreManager::ShowCombo(SceneObject* target, int count) {
    const auto* hud = BoardHud::Get();
    const FxInstance* fx = FxManager::PlayFx(FxNameDefine::Ingame_Combo_Prefab_Name,
                                             {.parent = hud ? hud->GetFxPanelTransform() : nullptr, .target = target});
    if (auto* display = fx ? fx->GetObject()->Get<ComboDisplayInfo>() : nullptr) display->Show(count);
}
