// The matches of a pass: the chips that they break, and everything that hits and breaks set going when they end.
#include "board/Board.h"
#include "board/cells/AreaInfoManager.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipEventQueue.h"
#include "board/chips/ChipTypeRule.h"
#include "board/gimmicks/BarrierHandler.h"
#include "board/gimmicks/BreakDropHandler.h"
#include "board/gimmicks/CoverLayerHandler.h"
#include "board/gimmicks/GimmickManager.h"
#include "board/gimmicks/GroupGimmickHandler.h"
#include "board/moves/GenerateChipManager.h"
#include "board/moves/GravityManager.h"
#include "board/moves/MatchManager.h"
#include "board/ScoreManager.h"
#include "core/SoundManager.h"
#include "rules/stages/IngamePlayStats.h"
#include "tables/IngameObject.h"

using enum ChipEventState;

namespace {
constexpr int ComboShownFrom = 3;

// The notes rise with each round. After the last one, the highest three repeat.
int GetComboNote(int round) {
    // Rounds 1 to 10 give their own number. Round 11 gives 10 - 3 + 1 + 0 = 8, round 12 gives 9,
    // round 13 gives 10, and round 14 is back at 8.
    constexpr int last = 10, repeated = 3;
    return round <= last ? round : last - repeated + 1 + (round - last - 1) % repeated;
}

// Of two matches that share chips, the one that makes more is kept. The other may still match elsewhere: the chip by
// which it was found is looked at again.
class MatchChoice {
public:
    explicit MatchChoice(std::vector<MatchGroupInfo>& kept) : kept_(kept) {}

    // The new match is compared with every kept one before anything is erased. If it loses to a
    // later one, those that it would have beaten are therefore still there.
    void Add(MatchGroupInfo match) {
        const int priority = ChipTypeRule::GetSpecialPriority(match.pattern);
        std::vector<size_t> beaten;
        for (size_t i = 0; i < kept_.size(); ++i) {
            const MatchGroupInfo& other = kept_[i];
            // The same cells were found through another of their chips. Nothing is lost, so no
            // chip has to be looked at again.
            if (other.positionCodes == match.positionCodes) return;
            if (!other.ContainsAny(match.chips)) continue;
            const int otherPriority = ChipTypeRule::GetSpecialPriority(other.pattern);
            const bool isContained = priority == otherPriority && other.ContainsAll(match.chips);
            // The newcomer loses to a higher priority, or to an equal one that holds all its
            // chips. If they have equal priority and only overlap, the newcomer wins.
            if (priority < otherPriority || isContained) return LookAgain(match.originChip);
            beaten.push_back(i);
        }
        // From the back, so that erasing one entry doesn't shift the places of those still to be
        // erased.
        for (size_t i = beaten.size(); i-- > 0;) {
            const auto other = kept_.begin() + ptrdiff_t(beaten[i]);
            // If the winner holds the origin chip, that chip is hit along with it and needs no
            // second look.
            if (!match.Contains(other->originChip)) LookAgain(other->originChip);
            kept_.erase(other);
        }
        kept_.push_back(std::move(match));
    }
    const ChipList& Deferred() const { return deferred_; }

private:
    void LookAgain(const UseRef<Chip>& chip) {
        if (!std::ranges::count(deferred_, chip)) deferred_.push_back(chip);
    }
    std::vector<MatchGroupInfo>& kept_;
    ChipList deferred_;
};
}

// Gathers what the waiting chips set off, special chips by themselves and others as groups, and
// then carries it out. With CheckOnly it merely answers whether there is anything: the waiting
// list stays as it was and no chip is hit.
bool Board::ProcessMatches(MatchScanMode mode) {
    ChipEventQueue& events = GetChipEventQueue();
    std::vector<MatchGroupInfo>& groups = GetMatchManager().GetFoundGroups();
    groups.clear();
    ChipList& waiting = events.GetChipList(Waiting, ChipEventType::MatchCheck);
    if (waiting.empty()) return false;

    // The choice writes straight into the groups of the MatchManager, so they already hold the
    // winners when the loop ends.
    MatchChoice choice(groups);
    std::vector<Chip*> fired;
    for (const auto& origin : waiting) {
        Chip* chip = origin;
        AreaInfo* cell = chip ? chip->GetCell() : nullptr;
        if (!cell || !boardRect.Contains(cell->point)) continue;
        if (chip->record->Type == IngameObjectType::SpecialChip) {
            // A special chip needs an action to go off. One with no action, or with a suppressed
            // one, is passed over and leaves the waiting list with the others.
            if (chip->specialActionId != 0 && chip->specialActionId != Chip::SuppressedAction) fired.push_back(chip);
        } else if (IsMatchAble(cell, false)) {
            if (auto match = GetMatchManager().FindMatchAt(*cell)) {
                match->originChip = chip;
                choice.Add(std::move(*match));
            }
        }
    }
    const int total = int(fired.size() + groups.size());
    if (mode == MatchScanMode::CheckOnly) return total > 0;

    // Emptied before the hits and before the deferred chips are queued, because a check that is
    // added from here on belongs to the next pass.
    waiting.clear();
    for (Chip* chip : fired) events.ApplyDamage(chip, {.cause = DamageType::Match, .source = chip->record->Element});
    for (size_t i = 0; i < groups.size(); ++i) TakeMatch(groups[i], int(i));
    for (const auto& chip : choice.Deferred()) events.AddChipEvent(Waiting, ChipEventType::MatchCheck, chip);
    if (mode == MatchScanMode::NormalStage && total > 0) {
        // Special chips and groups count alike: one fired chip and two groups raise the combo by
        // three. The sound moves on only one note for the whole pass.
        RaiseCombo(total);
        SoundManager::PlaySound(fmt::format("combo-{}", GetComboNote(++matchRounds_)));
    }
    isComboReset_ = false;
    return total > 0;
}

// Settles what the match makes, scores it and starts its gathering, and only then hits the chips.
// The combo isn't raised until all groups are taken, so the index is added to what is shown: at a
// combo of 4, the groups with index 0 and 1 show 4 and 5.
void Board::TakeMatch(MatchGroupInfo& match, int index) {
    MatchManager& matches = GetMatchManager();
    if (comboCount_ >= ComboShownFrom)
        if (const Chip* chip = match.GetTopLeftChip()) ScoreManager::ShowCombo(chip->GetObject(), comboCount_ + index);
    match.StampResultElement();
    if (match.ApplySpecialRecord()) CountSpecialMake(match.resultElement, match.resultNameId);
    matches.AddMatchScore(match);
    matches.PlayMatchSound(match);
    matches.PlaySpecialMatchGather(match);

    // One number for all chips of the match marks their hits as a single blow.
    const int hit = NextDamageNo();
    // Decided once, before the first hit, since hits and paint change the very cells that are
    // asked about here.
    const bool isPainted = ShouldPaintMatch(match.chips);
    for (const auto& one : ChipList(match.chips)) {
        Chip* chip = one;
        if (!chip) continue;
        GetChipEventQueue().ApplyDamage(chip,
                                        {.cause = DamageType::Match, .source = chip->record->Element, .hitId = hit});
        if (AreaInfo* cell = chip->GetCell(); isPainted && cell) cell->TryPaintSlot(PaintBy::Hit);
    }
}

// A match on the lawn spreads it, but not under ice.
bool Board::ShouldPaintMatch(const ChipList& chips) const {
    // One painted cell is enough to paint under the whole match, but one bound chip forbids it for
    // all, even if paint was found before it.
    bool hasPaint = false;
    for (const auto& chip : chips) {
        if (!chip) continue;
        if (chip->IsBound()) return false;
        const AreaInfo* cell = chip->GetCell();
        hasPaint |= cell && cell->IsPainted();
    }
    return hasPaint;
}

void Board::CountSpecialMake(ChipElement element, const std::string& name) {
    ++specialMakeCounts_[name];
    IngamePlayStats::CountSpecialChipMade(element);
}

int Board::GetSpecialMakeCount(const std::string& name) const {
    const auto found = specialMakeCounts_.find(name);
    return found == specialMakeCounts_.end() ? 0 : found->second;
}

// ---- Hits and breaks ----

bool Board::PlayPendingDamage() {
    ChipEventQueue& events = GetChipEventQueue();
    // A copy, because MoveChipEvent takes chips out of the waiting list during the loop.
    const ChipList chips = events.GetChipList(Waiting, ChipEventType::Damage);
    for (const auto& chip : chips) {
        if (!chip) continue;
        events.MoveChipEvent(Waiting, Playing, ChipEventType::Damage, chip);
        chip->Damage({this, &Board::OnChipDamageFinished});
    }
    return !chips.empty();
}

bool Board::PlayPendingBreaks() {
    ChipEventQueue& events = GetChipEventQueue();
    const ChipList chips = events.GetChipList(Waiting, ChipEventType::Break);
    // Armed once for the whole batch, not for each chip.
    if (!chips.empty()) GimmickManager::GetCoverLayerHandler().hitSoundArmed = true;
    for (const auto& chip : chips) {
        if (!chip) continue;
        events.MoveChipEvent(Waiting, Playing, ChipEventType::Break, chip);
        PlayChipEventSound(ChipEventType::Break, chip);
        chip->Break({this, &Board::OnChipBreakFinished});
    }
    return !chips.empty();
}

// Comes back from Chip::Damage. It takes the chip out of the playing list, passes the blow on to
// slot and walls, and then either queues the break or makes the chip ready to match again.
void Board::OnChipDamageFinished(Chip* chip) {
    ChipEventQueue& events = GetChipEventQueue();
    events.RemoveChipEvent(Playing, ChipEventType::Damage, chip);
    // The chip may have moved since it was hit, so the place of the hit comes first, and its
    // present cell only if that place has none.
    AreaInfo* cell = AreaInfoManager::GetArea(chip->lastDamagePoint);
    if (!cell) cell = chip->GetCell();
    const DamageType cause = chip->lastDamageCause;
    if (cell && cell->hasSlot) {
        const bool isSpecial = chip->record->Type == IngameObjectType::SpecialChip;
        if (cell->slot && (cause == DamageType::Magic || isSpecial)) cell->slot->PlayDamageFlash();
        // Walls are reached only by the hit after which the chip can take no more.
        if (ChipTypeRule::IsWallHitCause(cause) && !chip->CanTakeMoreDamage())
            GimmickManager::GetBarrierHandler().DamageAround(cell, cause);
    }
    PlayChipEventSound(ChipEventType::Damage, chip);

    // A chip without life whose group doesn't let it break alone also takes the second branch: it
    // isn't queued, and it stays counted as generated.
    if (chip->life < 1 && GimmickManager::GetGroupGimmickHandler().CanBreakAlone(chip)) {
        events.QueueBreak(chip);
        chip->OnBreakBegin();
        GetGenerateChipManager().UncountGenerated(chip->record->Element, false);
    } else {
        chip->lastDamageCause = DamageType::Invalid;
        chip->replacementRecord = nullptr; // It survives, so it doesn't become a special chip.
        chip->matchResultElement = ChipElement::Invalid;
        events.RemoveChipEvent(Waiting, ChipEventType::SpecialMatch, chip);
        if (chip->record->IsMatchAble) events.AddChipEvent(Waiting, ChipEventType::MatchCheck, chip);
    }
    RecheckBigBlockGroup(*chip);
    chip->OnDamageFinished(cell);
    if (chip->record->GenerateType == GenerateType::Damage) GimmickManager::GetBreakDropHandler().LaunchDrops(chip);
}

void Board::OnChipBreakFinished(Chip* chip) {
    ++brokenChipCounts_[chip->record->Element];
    StartSequence(chip->RunBreakSequence());
}

void Board::RecheckBigBlockGroup(const Chip& chip) {
    // Does nothing for a chip without a group. The cells are copied, so that the loop doesn't
    // depend on the manager's list while falls are queued.
    if (const auto* cells = AreaInfoManager::GetGroupCells(chip.cellGroupId))
        for (AreaInfo* cell : std::vector(*cells)) GravityManager::EnqueueGravityStart(cell, GravityMoveType::All);
}

// ---- Sounds ----

void Board::PlayChipEventSound(ChipEventType kind, Chip* chip) {
    const auto& row = *chip->record;
    if (kind == ChipEventType::Break) return PlaySoundDelayed(row.BreakSfx, row.BreakSfx_Delay);
    // A chip that loses its last life is silent here, as its break has a sound of its own. The two
    // group elements are heard even then.
    const bool isHeard =
        chip->life > 0 || row.Element == ChipElement::GroupNormal || row.Element == ChipElement::GroupMine;
    // The exchange comes last in the condition, so the mark is used up only when a sound would
    // have been played. It silences that one sound, and the next is heard again.
    if (!row.DamageSfx.empty() && isHeard && !std::exchange(chip->isBindDamaged, false))
        SoundManager::PlaySound(row.DamageSfx);
}

// The name is taken by value because the routine outlives the string of its caller.
static Sequence PlayLater(std::string name, float seconds) {
    co_await Seconds(seconds);
    SoundManager::PlaySound(name);
}

void Board::PlaySoundDelayed(const std::string& name, float seconds) {
    if (name.empty()) return;
    if (seconds <= 0) return SoundManager::PlaySound(name);
    StartSequence(PlayLater(name, seconds));
}
