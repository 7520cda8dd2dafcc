/*
 * Turns the mode and difficulty of the current stage into names, and builds from them the paths of
 * its pictures, plants and weather. The free functions read IngameState at each call and keep
 * nothing, so popups can use them as well as the background, which asks just once, when it is
 * created.
 */
#include "scenes/stage/StageBackground.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/content/Content.h"
#include "engine/render/Texture.h"
#include "engine/widgets/Pictures.h"
#include "rules/stages/IngameState.h"
#include "scenes/stage/Names.h"
#include "tables/IngameStage.h"
#include "tables/Say.h"
#include "tables/Zone.h"
#include "ui/Parts.h"

DESCRIBED(StageBackground)

std::string GetDifficultyName() {
    // Any value below Normal counts as Normal.
    return EnumText(std::max(IngameState::GetDifficulty(), StageDifficulty::Normal));
}

std::string GetModeName() {
    switch (IngameState::CurrentType) {
    case IngameType::Night:
    case IngameType::League:
    case IngameType::Tower:
    case IngameType::Occupy: return EnumText(IngameState::CurrentType);
    default: return GetDifficultyName();
    }
}

std::string GetLeaveText(std::string_view usualKey) {
    const IngameType mode = IngameState::CurrentType;
    return Say(mode == IngameType::Tower    ? StageText::LeaveTower
               : mode == IngameType::Occupy ? StageText::LeaveField
                                            : usualKey);
}

void ShowModeMark(const std::vector<Ref<SceneObject>>& marks) {
    const IngameType mode = IngameState::CurrentType;
    // Marks are counted from 0, so Normal gives the first. Without the lower bound, a difficulty
    // of 0 would wrap around to a huge index. Tower and Occupy have no mark of their own and show
    // that of their difficulty.
    size_t shown = size_t(std::max(IngameState::GetDifficulty(), StageDifficulty::Normal)) - 1;
    if (mode == IngameType::Night) shown = 3;
    if (mode == IngameType::League) shown = 4;
    for (size_t i = 0; i < marks.size(); ++i) SetShown(marks[i], i == shown);
}

static std::string_view GetWeather(std::string_view mode) {
    return mode == "Night"                        ? "Fireflies"
           : mode == "Hard"                       ? "Leaves"
           : mode == "Normal" || mode == "Occupy" ? "Petals"
                                                  : "Motes";
}

// Stages by night, and easy ones by day, look like the land that they lie in. The first land's pictures are also those
// of all others.
static std::string GetPicture(const std::string& mode) {
    const bool isByNight = mode == "Night";
    // Without a record or a zone, the picture is simply named after the mode.
    const Table::tb_IngameStage* stage = isByNight || mode == "Normal" ? IngameState::GetStageRecord() : nullptr;
    const auto* zone = stage ? Table::Zone.TryGetZoneByStage(stage->Id) : nullptr;
    return zone && zone->PrevZoneId ? zone->Image + (isByNight ? "_Night" : "") : mode;
}

void StageBackground::OnCreated() {
    const std::string name = GetModeName();
    background->SetTexture(Content::Load<Texture>("Tex_IngameBg/Stage_" + GetPicture(name)));
    // Plants follow the mode alone, unlike the picture behind them, which may follow the zone.
    for (SpriteWidget* plants : {plantsLeft.Get(), plantsRight.Get()}) plants->SetSpriteName("Stage/Front_" + name);
    // The effect is set before its object is switched on, so that it starts with the right
    // weather.
    weather->effect = Content::Load<Effect>(fmt::format("Fx/Weather_{}", GetWeather(name)));
    weather->GetObject()->SetActive(true);
}
