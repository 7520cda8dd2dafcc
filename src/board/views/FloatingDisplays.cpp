/*
 * Fills in short-lived numbers over the board: combos, blocks made and points. The display of
 * blocks and that of points start a sequence on themselves that waits and then returns their
 * object to the pool, while the combo display leaves its removal to its caller. As pooled objects
 * are used again, Show sets afresh what an earlier use may have changed.
 */
#include "board/views/FloatingDisplays.h"
#include "board/Directions.h"
#include "board/views/StageMainBoard.h"
#include "engine/animation/Clip.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/render/Atlas.h"
#include "engine/widgets/Label.h"
#include "util/ChipElement.h"
#include "util/PoolManager.h"

DESCRIBED(BlockMakingDisplayInfo)
DESCRIBED(ComboDisplayInfo)
DESCRIBED(ScoreDisplayInfo)

namespace {
// The four thresholds divide combos into five steps, so there has to be one font size more than
// there are thresholds.
constexpr int ComboSteps[] = {3, 5, 8, 11}, ComboFontSizes[] = {28, 30, 33, 38, 40};
constexpr Color EdgeOf(ChipElement element) { // The fruits have edges of these colours.
    switch (element) {
    case ChipElement::Red: return Color::FromRgb(0xb01533);
    case ChipElement::Green: return Color::FromRgb(0x1f7a3a);
    case ChipElement::Blue: return Color::FromRgb(0x1f4fb4);
    case ChipElement::Yellow: return Color::FromRgb(0xb5640c);
    default: return Color::FromRgb(0x6a2aa0);
    }
}
constexpr Color ComboLow{0.95f, 0.75f, 0.15f, 1}, ComboHigh{0.75f, 0.15f, 0.5f, 1};
}

int ComboDisplayInfo::GetSizeStep(int combo) {
    // Counts the thresholds that the combo has reached: 2 gives 0, 3 gives 1, 7 gives 2, and 11 or
    // more gives 4.
    return int(std::ranges::upper_bound(ComboSteps, combo) - ComboSteps);
}

void ComboDisplayInfo::Show(int combo) {
    const int step = GetSizeStep(combo);
    // The colour shifts evenly up to a combo of 10 and then stays. A combo of 5 lies halfway.
    const Color color = Maths::Lerp(ComboLow, ComboHigh, Maths::Clamp01(float(combo) / 10));
    labelCombo->SetColor(color);
    labelCombo->SetOutline((color * 0.5f).WithAlpha(1));
    labelCombo->SetFontSize(ComboFontSizes[step]);
    labelCombo->SetText(fmt::format("×{}", combo));
    if (!praiseBurst) return;
    // The list may still hold the word of an earlier combo. Step 0 has no word, so the list stays
    // empty.
    praiseBurst->given.clear();
    if (step > 0) praiseBurst->given.push_back(FindSprite(fmt::format("Effects/Combo_{}", step)));
    praiseBurst->Clear();
    praiseBurst->Play();
}

void BlockMakingDisplayInfo::Show(int count) {
    tfParent->SetLocalPosition({});
    labelCount->SetText(fmt::format("+{}", count));
    StartSequence(GoBack());
}

Sequence BlockMakingDisplayInfo::GoBack() {
    // Waits a little longer than the clip, so that its last frame is still seen.
    co_await Seconds(aniBlockMakingInfo->clip->Length + 0.1f);
    PoolManager::Despawn(GetObject());
}

void ScoreDisplayInfo::ShowOver(const std::vector<SceneObject*>& chips, ChipElement element, int score) {
    SceneObject* board = StageMainBoard::GetLayerTransform(BoardLayer::FX);
    if (!board || chips.empty() || score <= 0) return;
    SceneObject* object = PoolManager::SpawnAsset(AssetCategory::Fx, "ScoreDisplay", board);
    auto* display = object ? object->Get<ScoreDisplayInfo>() : nullptr;
    if (!display) return;
    Vector3 middle;
    // Averages local positions and uses the result as a place in the effects layer, so the parent
    // of the chips must share that layer's origin and scale. Chips at x = 0, 30 and 60 give 30.
    for (const SceneObject* chip : chips) middle += chip->LocalPosition() / float(chips.size());
    // High enough to leave the new special chip visible.
    object->SetLocalPosition(middle + Vector3{0, BoardSpace::HalfCell, 0});
    display->labelScore->SetText(std::to_string(score));
    display->labelScore->SetOutline(EdgeOf(element));
    display->StartSequence(display->GoBack());
}

Sequence ScoreDisplayInfo::GoBack() {
    co_await Seconds(durationTime);
    PoolManager::Despawn(GetObject());
}
