// The character's help in the stage: at its start, and every few turns.
#include "scenes/stage/StageScene.h"
#include "board/AreaInfoManager.h"
#include "board/BoardFx.h"
#include "board/ChipEventQueue.h"
#include "board/GenerateChipManager.h"
#include "board/IngameClock.h"
#include "board/StageMainBoard.h"
#include "board/StageMissionManager.h"
#include "core/SoundManager.h"
#include "rules/characters/Abilities.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/CharacterAbility.h"
#include "tables/IngameObject.h"
#include "ui/FxManager.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"
#include "util/Values.h"

namespace {
constexpr float StartDelay = 0.5f;  // Least time until the character shows itself, in seconds.
constexpr float ChangeDelay = 0.1f; // Seconds in which the effect hides the change.
constexpr std::string_view PlaceSound = "special-born";
}

// The cut-in of the character. It waits for the player's own popups, and may be refused, or vanish.
Sequence StageScene::ShowSkill() {
    while (PopupScene::GetOpenPopupCount() > 0) co_await NextFrame();
    // Set before the popup opens, so the ability counts as applied even if the popup is refused or
    // vanishes.
    IngameState::Outcome.abilityApplied = true;
    PopupScene::Open(PopupId::CharacterSkill, {}, true);
    while (PopupScene::IsActive(PopupId::CharacterSkill) || !IsSceneActive()) co_await NextFrame();
}

// ---- At the start ----

void StageScene::StartStageAbilities() {
    StartSequence(PlayStartAbilities());
}

// Rolls every kind of help first and then shows the results one after another, so that one cut-in
// can serve them all. This sequence also starts the first turn, so it has to reach its last line
// whatever the rolls give.
Sequence StageScene::PlayStartAbilities() {
    const int skin = IngameState::GetModeSkinId();
    const IngameType mode = IngameState::CurrentType;
    if (const auto info = Abilities::GetInfoForPlay(skin, mode)) {
        const int turns = Abilities::RollKeepGoing(skin, true, mode);
        const bool hasScore = IngameState::IsNormalType() || mode == IngameType::Occupy;
        // Extra turns and a score bonus exclude each other: points are rolled only when the turn
        // roll gave nothing, and only in modes that count a score.
        const int percent = turns > 0 || !hasScore ? 0 : Abilities::RollScoreUp(skin, mode);
        // Chips that come with turns or points.
        const bool hasMore = info->connectId > 0 && !info->connectChips.empty();
        const bool isShown = turns > 0 || percent > 0;
        std::vector<std::string> chips;
        // Chips are rolled in two cases: as an addition to turns or points that were won, or as
        // the main ability when it has no connected chips. If connected chips exist but neither
        // turns nor points came, isShown is false and hasMore is true, so no chips are rolled.
        if (isShown == hasMore) Abilities::RollStartChips(skin, !isShown, chips, mode);
        if (isShown || !chips.empty()) {
            auto* hud = StageSceneUI::GetInstance();
            // The wait lasts as long as the score item clip of the HUD, but at least half a
            // second. A clip of 0.3 seconds still gives 0.5, one of 1.2 gives 1.2.
            co_await Seconds(std::max(StartDelay, hud ? hud->GetScoreItemClipLength(true) : 0));
            if (isShown) co_await ShowSkill();
            if (turns > 0) co_await AddTurnsSequence(turns);
            if (percent > 0) co_await ScoreBonusSequence(percent);
            // The cut-in is asked for only if turns or points haven't already shown it, so the
            // player sees it once.
            if (!chips.empty()) co_await PlaceAbilityChips(std::move(chips), !isShown);
        }
    }
    // Stands outside the condition, because a play without a character ability, or with failed
    // rolls, must begin too.
    BeginFirstTurn();
}

// ---- Every few turns ----

void StageScene::RunTurnAbility() {
    StartSequence(PlayTurnAbility());
}

// Uses up the names collected in turnAbilityMatches_ and gives control back at the end, whichever
// ability ran. characterAbility_ must be set before this starts.
Sequence StageScene::PlayTurnAbility() {
    Hold effect = Board::BeginPlayingEffect("ability");
    // Takes the names and empties the member in one step, so names collected while the effect
    // plays belong to the next use.
    std::vector<std::string> names = std::exchange(turnAbilityMatches_, {});
    Stages::EnqueuePlayRecord(IngamePlayStateType::Skill);
    switch (characterAbility_->Type) {
    case AbilityType::PlayEveryturnRemoveRandomNormalblock:
    case AbilityType::PlayEveryturnRemoveFixedNormalblock: co_await RemoveAbilityBlocks(std::move(names)); break;
    case AbilityType::PlayEveryturnSpecialMatch:
        co_await ShowSkill();
        co_await board->RunSpecialMatchList(std::move(names), {});
        break;
    default: co_await PlaceAbilityChips(std::move(names), true);
    }
    // Released by hand, since the local would otherwise last until the sequence ends and the
    // effect would still count as playing while control is restored.
    effect.Release();
    RestoreControl();
}

void StageScene::PlacePendingAbilityChips() {
    StartSequence(PlayPendingAbilityChips());
}

// The waiting list is emptied before the chips are placed. Those that again find no cell are
// appended anew by PlaceAbilityChips, so none is listed twice.
Sequence StageScene::PlayPendingAbilityChips() {
    co_await PlaceAbilityChips(std::exchange(pendingAbilityChips_, {}), false);
    RestoreControl();
}

// Chips that find no cell wait for a later turn.
Sequence StageScene::PlaceAbilityChips(std::vector<std::string> names, bool isShown) {
    const Hold effect = Board::BeginPlayingEffect("chips of the character");
    std::vector<AreaInfo*> cells = AreaInfoManager::CollectFillableCells(board->boardRect, false);
    Values::ShuffleList(cells);
    const size_t count = std::min(cells.size(), names.size());
    // With three names and two free cells, the first two names are placed and the third goes to
    // the waiting list. This comes before the early return, so with no cell at all every name is
    // kept.
    pendingAbilityChips_.insert(pendingAbilityChips_.end(), names.begin() + long(count), names.end());
    if (count == 0) co_return;
    if (isShown) co_await ShowSkill();
    SoundManager::PlaySound(PlaceSound);
    std::vector<ObjectRow> rows;
    for (size_t i = 0; i < count; ++i) {
        const auto element = ParseEnum<ChipElement>(names[i]).value_or(ChipElement::Invalid);
        // A name without a row still adds an empty entry. That keeps rows, names and cells in
        // step, as the second loop uses the same index for them.
        rows.push_back(Table::IngameObject.TryGetIngameObjectByElementAndGrade(element));
        if (!rows[i]) continue;
        FxManager::PlayFx(rows[i]->StarterItemChangeFx, FxOnBoard(cells[i]->centre));
    }
    co_await IngameClock::Wait(ChangeDelay);
    for (size_t i = 0; i < count; ++i) {
        if (!rows[i]) continue;
        // The chip is read again after the wait, as the cell may hold another one by now, or none.
        // An occupied cell has its chip changed in place, an empty one gets a new chip.
        if (Chip* chip = cells[i]->chip) {
            // Reported before the change, because the mission needs the element of the old chip
            // and the record is about to be replaced.
            Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, chip->record->Element, chip,
                                                               nullptr);
            board->ChangeChipObject(chip, rows[i]);
        } else if (Chip* made = Board::GetGenerateChipManager().CreateChipInArea(*cells[i], rows[i], false)) {
            board->PlaceChipOnArea(cells[i], made, true);
        }
    }
}

// One chip of each colour that is named, or of another of them where one has run out.
Sequence StageScene::RemoveAbilityBlocks(std::vector<std::string> names) {
    // The chip of each collected cell is read below without a check, so this list must hold only
    // cells with chips.
    std::vector<AreaInfo*> cells = AreaInfoManager::CollectFillableCells(board->boardRect, true);
    Values::ShuffleList(cells);
    std::vector<UseRef<Chip>> targets;
    const size_t wanted = names.size();
    // Each pass takes at most one chip per name and drops the names whose colour has run out. For
    // Red and Blue on a board with three blue chips and no red one, the first pass drops Red and
    // takes a blue chip, the second takes another blue one. Every pass adds a target or drops a
    // name, so the loop ends.
    while (targets.size() < wanted && !names.empty())
        std::erase_if(names, [&](const std::string& name) {
            const auto isNamed = [&](const AreaInfo* cell) { return EnumText(cell->chip->record->Element) == name; };
            const auto found = std::ranges::find_if(cells, isNamed);
            if (targets.size() >= wanted) return false;
            if (found == cells.end()) return true;
            targets.emplace_back((*found)->chip);
            // The cell leaves the list, so a later name or pass can't choose the same chip again.
            cells.erase(found);
            return false;
        });
    if (targets.empty()) co_return;
    StageMainBoard::PlayShake();
    co_await ShowSkill();
    // The cut-in lasts several frames, so a target may be gone by now. Its reference is then empty
    // and it is passed over.
    for (Chip* chip : targets)
        if (chip) Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Force});
}
