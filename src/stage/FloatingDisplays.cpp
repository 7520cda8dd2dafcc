/*
 * Fills the floating labels for a combo, a count of made blocks and a score. Only the combo's look
 * depends on its number: GetSizeStep turns it into a step that picks both the font size and the
 * burst sprite.
 */
#include "stage/FloatingDisplays.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "util/AssetManager.h"

DESCRIBED(ComboDisplayInfo)
DESCRIBED(BlockMakingDiplayInfo)
DESCRIBED(ScoreDisplayInfo)

namespace {
constexpr int ComboSteps[] = {3, 5, 8, 11}, ComboFontSizes[] = {28, 30, 33, 38, 40};
constexpr Color ComboLow{0.95f, 0.75f, 0.15f, 1}, ComboHigh{0.75f, 0.15f, 0.5f, 1};
}

int ComboDisplayInfo::GetSizeStep(int combo) {
    // Counts the thresholds that are at or below the combo: 2 gives step 0, 3 gives 1 and 11 gives
    // 4, the last index of ComboFontSizes. Another threshold needs another font size.
    return int(std::ranges::upper_bound(ComboSteps, combo) - ComboSteps);
}

void ComboDisplayInfo::Show(int combo) {
    const int step = GetSizeStep(combo);
    // Combo 5 is halfway between the two colors; from 10 on it stays at ComboHigh.
    const Color color = Maths::Lerp(ComboLow, ComboHigh, Maths::Clamp01(float(combo) / 10));
    m_combo->SetColor(color);
    m_combo->SetOutline((color * 0.5f).WithAlpha(1));
    m_combo->SetFontSize(ComboFontSizes[step]);
    m_combo->SetText(fmt::format("×{}", combo));
    if (!m_burst) return;
    m_burst->given.clear();
    if (step > 0) m_burst->given.push_back(AssetManager::LoadSprite(fmt::format("Effects/Combo_{}", step)));
    m_burst->Clear();
    m_burst->Play();
}

void BlockMakingDiplayInfo::Show(int count) {
    labelCount->SetText(fmt::format("+{}", count));
}

void ScoreDisplayInfo::SetStyle(Color color, Color effectColor, int fontSize, int depth) {
    m_score->SetColor(color);
    m_score->SetOutline(effectColor);
    m_score->SetFontSize(fontSize);
    m_score->SetDepth(depth + 100);
}
void ScoreDisplayInfo::Show(int score) {
    m_score->SetText(std::to_string(score));
}
