// The end of a chip: its clip and effect, the splashes to its neighbours, the goals that count it, and what comes after
// it.
#include "board/chips/Chip.h"
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/CoverBlockHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/IngameClock.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/GravityManager.h"
#include "board/special/SpecialChipManager.h"
#include "board/StageMissionManager.h"
#include "engine/base/Format.h"
#include "rules/log/ClientLogManager.h"
#include "rules/log/LogKeys.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

namespace {
// Stands in for a clip length in PlayBreakClip, so the sequence treats the chip as still visible.
constexpr float ColorBombSeconds = 1.8f;
constexpr float ReplacementImmunity = 0.2f; // Seconds for which a new special chip can't be hit.

void FreeGroupOf(const Chip& chip) {
    const auto* group = AreaInfoManager::GetGroupCells(chip.cellGroupId);
    if (!group) return;
    // A copy, because removing the group may destroy the list that the pointer leads to.
    const std::vector<AreaInfo*> cells = *group;
    AreaInfoManager::RemoveGroup(chip.cellGroupId);
    // All cells are emptied before the first fall starts. In a single loop, a fall could still
    // meet the chip in the next cell of its own group.
    for (AreaInfo* cell : cells) cell->chip = nullptr;
    for (AreaInfo* cell : cells) GravityManager::EnqueueGravityStart(cell, GravityMoveType::All, true);
}

// Starts the fall of the chips that rested on it, and of those beside the place where it was hit.
void StartFallsRound(const Chip& chip, AreaInfo* cell) {
    const bool resetMotion = chip.lastDamageCause != DamageType::Magic;
    GravityManager::EnqueueGravityStart(cell, GravityMoveType::All, resetMotion);
    // The point of the hit can lie outside the board, and then the start above is enough.
    // Otherwise falls start there and in the two cells across gravity: with gravity down, those to
    // the left and right.
    AreaInfo* hit = AreaInfoManager::GetArea(chip.lastDamagePoint);
    if (!hit) return;
    const auto [one, other] = Directions::GetPerpendicular(hit->gravityDirection);
    for (AreaInfo* start : {hit, hit->GetSideArea(one), hit->GetSideArea(other)})
        GravityManager::EnqueueGravityStart(start, GravityMoveType::All, resetMotion);
}
}

void Chip::Break(const ChipCallback& finished) {
    StartAction(ChipActionType::Break, finished);
}

void Chip::OnBreakBegin() {
    if (!record->IsGravity) WakeBrushNeighbours();
}

// Three things must agree: the cause is a match or a prism, the cell lets splashes out on this
// side, and the chip sends them. The earlier record counts too, so a chip that has changed its
// kind can still splash as what it was.
bool Chip::IsSendSplashDamage(const AreaInfo& cell, Direction side) const {
    const bool isCause = lastDamageCause == DamageType::Match || lastDamageCause == DamageType::Prism;
    return isCause && cell.IsSendSplashDamage(side) &&
           (record->IsSendSplashDamage || (previousRecord && previousRecord->IsSendSplashDamage));
}

// Without a clip the chip vanishes at once. If it turns into a special chip, it stays visible until that appears.
float Chip::PlayBreakClip() {
    if (matchResultElement != ChipElement::Invalid) return 0;
    // The chip stays active, and the caller gets a fixed time without a clip being started here.
    if (record->Element == ChipElement::BigColorBomb) return ColorBombSeconds;
    float seconds = 0;
    // Special chips skip the clip, keep 0 seconds and are hidden at once. For others without a
    // clip, the wait for a rocket can take its place, except for big blocks.
    if (!ChipTypeRule::IsSpecialChip(record->Element)) {
        seconds = GetClipLength(ObjectAnimDefine::OB_remove);
        if (seconds > 0)
            PlayAnimationSequence(ObjectAnimDefine::OB_remove, {}, {});
        else if (record->Type != IngameObjectType::BigBlock)
            seconds = GimmickManager::GetRocketWait(this);
    }
    if (seconds <= 0) GetObject()->SetActive(false);
    return seconds;
}

void Chip::PlayBreakFx(const AreaInfo* cell) {
    // The large effect needs a square of at least 3 cells and a name in the record. A chip of 2 by
    // 2 or 3 by 4 uses the common one.
    const bool isLarge = cellSize.x == cellSize.y && cellSize.x > 2 && !record->BreakFx_33.empty();
    const std::string& name = isLarge ? record->BreakFx_33 : record->BreakFx;
    if (name.empty()) return;
    // The effect hangs on the slot or on the parent of the chip, not on the chip itself, which may
    // already be inactive and is released at the end of the sequence.
    SceneObject* parent = cell && cell->slot ? cell->slot->GetObject() : GetObject()->Parent();
    FxManager::PlayFx(name, {.parent = parent, .target = GetObject()});
}

// Makes the special chip of the match.
void Chip::CreateReplacement() {
    Chip* chip = Board::GetGenerateChipManager().CreateChip(GetCellX(), GetCellY(), replacementRecord, true, {});
    if (!chip) return;
    // Keeps the hits of the match that made the new chip from setting it off at once.
    chip->immuneTicks = IngameClock::ToTicks(ReplacementImmunity);
    Board::GetSpecialChipManager().CollectTargetsForChip(chip);
    // The effect of the match moves over to the new chip. The old one then forgets it, so that its
    // own release no longer concerns the effect.
    if (const UseRef<FxInstance> fx = GetSpecialMatchFx(); fx && chip->viewRoot) {
        fx->GetObject()->SetParent(chip->viewRoot);
        fx->SetLocalPosition({});
        SetSpecialMatchFx({});
    }
}

// Runs in a fixed order: clip, splashes, effect, waits, goals and drops, then the cell is freed,
// refilled and the falls start. The chip is released last, since each step before reads its record
// or its place. After each wait the reference must be tested again.
Sequence Chip::RunBreakSequence() {
    const UseRef<Chip> self = this; // The board may be cleared meanwhile.
    StageMissionManager& missions = Board::GetStageMissionManager();
    const float clipSeconds = PlayBreakClip();
    AreaInfo* damageCell = AreaInfoManager::GetArea(lastDamagePoint);
    // If the hit came from no cell of the board, the splashes start from the cell of the chip.
    if (!damageCell) damageCell = GetCell();
    if (damageCell) {
        for (const Direction side : FourSides)
            if (IsSendSplashDamage(*damageCell, side))
                Board::GetChipEventQueue().SendSplash(damageCell->GetSideArea(side), lastDamageCause, record->Element,
                                                      lastHitId);
        damageCell->ClearSplashBlocks();
    }
    onBreakStart();
    const bool isGone = clipSeconds <= 0; // Its splinters fly at once, even if the fall of other chips is delayed.
    if (isGone) PlayBreakFx(GetCell());
    // A chip whose clip is running holds back its break effect until this delay is over; one that
    // has vanished has shown it already.
    if (breakDelay > 0) co_await IngameClock::Wait(breakDelay);
    if (!self) co_return;

    if (!isGone) PlayBreakFx(GetCell());
    if (record->FinalActionId > 0) {
        specialActionId = record->FinalActionId;
        Break({});
    }
    // Chips without this flag go on to free their cell without waiting for the clip to end.
    if (clipSeconds > 0 && record->IsRemoveAniWait) {
        co_await IngameClock::Wait(clipSeconds);
        if (!self) co_return;
        GetObject()->SetActive(false);
    }
    AreaInfo* cell = GetCell(); // A swap may have moved it.
    if (damageCell && damageCell->HasSlotCover() && record->IsDamageToCoverBlock)
        GimmickManager::GetCoverBlockHandler().Damage(damageCell, 1, true);
    // The element from before a change is reported only if no goal took the present one, so one
    // break isn't reported as both when the first succeeds.
    if (!missions.ReportMissionEvent(MissionType::BreakChip, record->Element, this, nullptr) && previousRecord)
        missions.ReportMissionEvent(MissionType::BreakChip, previousRecord->Element, this, nullptr);
    BreakDropHandler& drops = GimmickManager::GetBreakDropHandler();
    // Asked before the drops are launched. A chip with drops leaves no special chip behind.
    const bool hasDrops = drops.HasDrops(this);
    if (record->GenerateType == GenerateType::Break) drops.LaunchDrops(this);

    FreeGroupOf(*this);
    // The cell has to be given up before a replacement is made in it, and the replacement must be
    // there before the falls start, or other chips could move into its place.
    AreaInfoManager::ForgetChip(this);
    if (replacementRecord && !hasDrops) CreateReplacement();
    StartFallsRound(*this, cell);
    // The log counts plain chips of the basic colours, one counter for each element.
    if (record->Type == IngameObjectType::Normal && ChipTypeRule::IsBasicColour(record->Element))
        ClientLogManager::AddCounter(Text::Format(StageLogKeys::NormalBlock, EnumText(record->Element)), 1);
    onBreakEnd();
    // Nothing may use the chip after this line.
    Board::ReleaseChip(this);
}
