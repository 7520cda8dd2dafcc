/*
 * Rolls what the friend's ability gives and carries it out on the board. Deciding and doing are
 * apart: DecideForTurn and DecideToSave keep their results in members, which HelpThisTurn and Save
 * use later, so the matching decision has to come first. New chips go through PlaceChips, which
 * keeps those without a cell in lateChips_ until RetryLateChips makes them due again. The cut-in
 * of ShowSkill is awaited before the help itself, so the board does not change behind it.
 */
#include "scenes/stage/FriendHelp.h"
#include "board/cells/AreaInfoManager.h"
#include "board/chips/ChipEventQueue.h"
#include "board/IngameClock.h"
#include "board/moves/GenerateChipManager.h"
#include "board/ScoreManager.h"
#include "board/StageMissionManager.h"
#include "board/views/BoardFx.h"
#include "board/views/StageMainBoard.h"
#include "core/SoundManager.h"
#include "rules/characters/Abilities.h"
#include "rules/stages/StagePlayRecords.h"
#include "scenes/stage/Names.h"
#include "scenes/stage/StageScene.h"
#include "scenes/stage/StageSceneUI.h"
#include "tables/IngameObject.h"
#include "tables/Say.h"
#include "ui/FxManager.h"
#include "ui/PopupScene.h"
#include "util/PopupId.h"
#include "util/Values.h"

namespace {
constexpr float StartDelay = 0.5f;  // Least time until the friend shows itself, in seconds.
constexpr float ChangeDelay = 0.1f; // Seconds in which only the effect is seen.
constexpr std::string_view PlaceSound = "special-born";
}

// The cut-in of the friend. It waits for the player's own popups, and may be refused, or vanish.
Sequence FriendHelp::ShowSkill() {
    while (PopupScene::GetOpenPopupCount() > 0) co_await NextFrame();
    // Set before the popup opens, so it holds even if that is refused. The loop below asks whether
    // the popup is active, and so does not hang in that case either.
    IngameState::Outcome.abilityApplied = true;
    PopupScene::Open(PopupId::CharacterSkill, {}, true);
    while (PopupScene::IsActive(PopupId::CharacterSkill) || !stage_.IsSceneActive()) co_await NextFrame();
}

// ---- At the start ----

Sequence FriendHelp::HelpAtStart() {
    const int skin = IngameState::GetModeSkinId();
    const IngameType mode = IngameState::CurrentType;
    const auto info = Abilities::GetInfoForPlay(skin, mode);
    if (!info) co_return;
    const int turns = Abilities::RollKeepGoing(skin, true, mode);
    const bool hasScore = IngameState::IsNormalType() || mode == IngameType::Occupy;
    // Points are rolled only if no turns were won, so at most one of the two is above zero.
    const int percent = turns > 0 || !hasScore ? 0 : Abilities::RollScoreUp(skin, mode);
    // Chips that come with turns or points.
    const bool hasMore = info->connectId > 0 && !info->connectChips.empty();
    const bool isShown = turns > 0 || percent > 0;
    Names chips;
    // Chips are rolled in two cases: as company to turns or points that were won, if the ability
    // has such chips, or as the help itself, if it has none and nothing was won. Turns without
    // connected chips, or connected chips whose roll for turns or points failed, give no chips.
    if (isShown == hasMore) Abilities::RollStartChips(skin, !isShown, chips, mode);
    if (!isShown && chips.empty()) co_return;
    auto* hud = StageSceneUI::GetInstance();
    // Lets the clip of the score item play out first, if it is longer than the least delay.
    co_await Seconds(std::max(StartDelay, hud ? hud->GetScoreItemClipLength(true) : 0));
    if (isShown) co_await ShowSkill();
    if (turns > 0) co_await stage_.AddTurnsSequence(turns);
    if (percent > 0) co_await RaiseScore(percent);
    // If turns or points came first, the cut-in has been seen already and is not shown again.
    if (!chips.empty()) co_await PlaceChips(std::move(chips), !isShown);
}

Sequence FriendHelp::RaiseScore(int percent) {
    auto* hud = StageSceneUI::GetInstance();
    if (hud) co_await hud->FlyNumber(Say(StageText::Bonus, percent), hud->GetScoreBoosterTarget());
    // The rate is a fraction: 20 percent adds 0.2. It counts once the number has landed, or at
    // once without a HUD.
    Board::GetScoreManager().AddScoreRate(float(percent) * 0.01f);
    if (hud) hud->ShowScoreBonus(percent);
}

// ---- Every few turns ----

void FriendHelp::DecideForTurn() {
    // A new turn gives DecideToSave its one try with chips back; the try with turns is not
    // renewed.
    hasTurnHelped_ = false;
    turnNames_.clear();
    Abilities::RollEveryTurnChips(IngameState::GetModeSkinId(), stage_.usedTurns, turnNames_, IngameState::CurrentType);
    RetryLateChips();
}

Sequence FriendHelp::HelpThisTurn() {
    const Hold effect = Board::BeginPlayingEffect("ability");
    // Emptied before the first wait, so HelpsThisTurn is false from here on and the same help is
    // not started twice.
    Names names = std::exchange(turnNames_, {});
    Stages::EnqueuePlayRecord(IngamePlayStateType::Skill);
    switch (Abilities::GetInfoForPlay(IngameState::GetModeSkinId(), IngameState::CurrentType).value().type) {
    case AbilityType::PlayEveryturnRemoveRandomNormalblock:
    case AbilityType::PlayEveryturnRemoveFixedNormalblock: co_await RemoveFruit(std::move(names)); break;
    case AbilityType::PlayEveryturnSpecialMatch:
        co_await ShowSkill();
        co_await stage_.board->RunSpecialMatchList(std::move(names), {});
        break;
    default: co_await PlaceChips(std::move(names), true);
    }
}

Sequence FriendHelp::PlaceLateChips() {
    areLateChipsDue_ = false;
    // The list is emptied before PlaceChips adds to it again. Chips that still find no cell go
    // back into it, but are not due until RetryLateChips is called.
    co_await PlaceChips(std::exchange(lateChips_, {}), false);
}

// Chips that find no cell wait for a later turn.
Sequence FriendHelp::PlaceChips(Names names, bool isShown) {
    const Hold effect = Board::BeginPlayingEffect("chips of the character");
    std::vector<AreaInfo*> cells = AreaInfoManager::CollectFillableCells(stage_.board->boardRect, false);
    Values::ShuffleList(cells);
    const size_t count = std::min(cells.size(), names.size());
    // With 5 names and 3 cells the first three are placed now and the last two are kept for later.
    lateChips_.insert(lateChips_.end(), names.begin() + long(count), names.end());
    if (count == 0) co_return;
    if (isShown) co_await ShowSkill();
    if (isShown || stage_.isStart) SoundManager::PlaySound(PlaceSound); // Those that come with turns were announced.
    std::vector<Board::ObjectRow> rows;
    for (size_t i = 0; i < count; ++i) {
        const auto element = ParseEnum<ChipElement>(names[i]).value_or(ChipElement::Invalid);
        // Added even when it is null, because rows, cells and names share one index. Such an entry
        // is passed over in both loops.
        rows.push_back(Table::IngameObject.TryGetIngameObjectByElementAndGrade(element));
        if (!rows[i]) continue;
        FxManager::PlayFx(rows[i]->StarterItemChangeFx, FxOnBoard(cells[i]->centre));
        if (Chip* chip = cells[i]->chip) {
            // The fruit that gives way counts towards the goals. It is reported here, while the
            // chip still has its old element.
            Board::GetStageMissionManager().ReportMissionEvent(MissionType::BreakChip, chip->record->Element, chip,
                                                               nullptr);
            chip->SetVisible(false);
            chip->visibilityLocked = true; // Until it has changed.
        }
    }
    co_await IngameClock::Wait(ChangeDelay);
    for (size_t i = 0; i < count; ++i) {
        if (!rows[i]) continue;
        // Looked up again, since the cell may have changed during the wait. If it is empty now, a
        // new chip is made for it.
        if (Chip* chip = cells[i]->chip) {
            chip->visibilityLocked = false;
            chip->SetVisible(true);
            stage_.board->ChangeChipObject(chip, rows[i]);
        } else if (Chip* made = Board::GetGenerateChipManager().CreateChipInArea(*cells[i], rows[i], false)) {
            stage_.board->PlaceChipOnArea(cells[i], made, true);
        }
    }
}

// One chip of each colour that is named, or of another of them where one has run out.
Sequence FriendHelp::RemoveFruit(Names names) {
    std::vector<AreaInfo*> cells = AreaInfoManager::CollectFillableCells(stage_.board->boardRect, true);
    Values::ShuffleList(cells);
    std::vector<UseRef<Chip>> targets;
    const size_t wanted = names.size();
    // Goes over the names again and again until enough chips are found. With Red and Blue wanted
    // but no Red on the board, Red is struck out in the first pass and Blue is taken twice. A pass
    // either finds a chip or strikes a name, so the loop ends.
    while (targets.size() < wanted && !names.empty())
        std::erase_if(names, [&](const std::string& name) {
            const auto isNamed = [&](const AreaInfo* cell) { return EnumText(cell->chip->record->Element) == name; };
            const auto found = std::ranges::find_if(cells, isNamed);
            if (targets.size() >= wanted) return false;
            if (found == cells.end()) return true;
            targets.emplace_back((*found)->chip);
            // Taken out of the list so that a later pass cannot choose the same chip.
            cells.erase(found);
            return false;
        });
    // Without a target there is neither a shake nor a cut-in.
    if (targets.empty()) co_return;
    StageMainBoard::PlayShake();
    co_await ShowSkill();
    // The references are tested because a chip may have gone while the cut-in was open.
    for (Chip* chip : targets)
        if (chip) Board::GetChipEventQueue().ApplyDamage(chip, {.cause = DamageType::Force});
}

// ---- When the play would be lost ----

bool FriendHelp::DecideToSave() {
    const int skin = IngameState::GetModeSkinId();
    const IngameType mode = IngameState::CurrentType;
    // The try is used up by the roll, even if it gives nothing, but not while turns are left. If
    // turns are won, the roll for chips is not reached and that try stays open for this turn.
    savingTurns_ = stage_.remainTurns <= 0 && !std::exchange(hasGivenTurns_, true)
                       ? Abilities::RollKeepGoing(skin, false, mode)
                       : 0;
    savingMatches_.clear();
    return savingTurns_ > 0 ||
           (!std::exchange(hasTurnHelped_, true) && Abilities::RollFailureChips(skin, savingMatches_, mode));
}

Sequence FriendHelp::Save() {
    co_await ShowSkill();
    // Just one of the two was rolled with success: when turns were won, savingMatches_ is empty.
    if (savingTurns_ > 0)
        co_await stage_.AddTurnsSequence(savingTurns_);
    else
        co_await stage_.board->RunSpecialMatchList(savingMatches_, {});
}
