/*
 * Ranks the possible moves and lets the best one appear and vanish in turn. SetHints sorts and
 * stores them, StartShowing shows the first and starts HintTimer, and SetShown is the one place
 * that switches between Show and Hide. SelectTimings has to come before StartShowing: the times in
 * use start at zero, which would switch the hint at every tick. HintInfo remembers the chips and
 * effects that it started, so that Hide can end them.
 */
#include "board/moves/HintManager.h"
#include "board/cells/AreaInfo.h"
#include "board/cells/Slot.h"
#include "board/chips/Chip.h"
#include "board/chips/ChipTypeRule.h"
#include "board/IngameClock.h"
#include "engine/scene/Frame.h"
#include "tables/IngameObject.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "ui/FxManager.h"
#include "util/Definitions.h"

// ---- One move ----

void HintInfo::AddCell(AreaInfo* cell) {
    if (std::find(cells.begin(), cells.end(), cell) == cells.end()) cells.push_back(cell);
}

// The remembered chips are tested besides the cells, because a chip may have left its cell since
// the hint appeared.
bool HintInfo::ContainsChip(const Chip* chip) const {
    return chip &&
           (movingChip == chip || std::find(shownChips_.begin(), shownChips_.end(), chip) != shownChips_.end() ||
            std::ranges::any_of(cells, [&](AreaInfo* cell) { return cell && cell->chip == chip; }));
}

// Two specials swapped come first: 5000 for two prisms, 4000 for a prism and another special, 3000
// for other pairs. Next comes the special chip that the move makes, at ten times its priority, and
// last a lone prism with 2, another special with 1 and a normal chip with 0.
int HintInfo::GetRank() const {
    const auto elementOf = [](const Chip* chip) { return chip ? chip->record->Element : ChipElement::Invalid; };
    const ChipElement moving = elementOf(movingChip);
    const ChipElement target = elementOf(targetCell ? targetCell->chip.Get() : nullptr);
    const bool isSpecial = IsSpecial(movingChip);
    if (ChipTypeRule::IsSpecialChip(target)) {
        if (moving == ChipElement::Prism) return target == ChipElement::Prism ? 5000 : 4000;
        if (isSpecial) return 3000;
    }
    if (const int priority = ChipTypeRule::GetSpecialPriority(createdElement)) return priority * 10;
    return moving == ChipElement::Prism ? 2 : isSpecial;
}

void HintInfo::Show() {
    if (!movingChip) return;
    const ObjectRow moving = movingChip->record;
    shownChips_.clear();
    for (AreaInfo* cell : cells) {
        if (!cell) continue;
        if (kind == HintKind::Fixed) ShowOutline(*cell);
        Chip* chip = cell->chip;
        if (!chip || chip == movingChip) continue;
        // Normal chips take part only if they match the moving chip's element; others only if the
        // moving chip is a special one.
        const bool takesPart = chip->record->Type == IngameObjectType::Normal
                                   ? chip->record->Element == moving->Element
                                   : moving->Type == IngameObjectType::SpecialChip;
        if (takesPart) shownChips_.push_back(chip);
    }
    // Added after the loop, which skips it, so it is animated exactly once even if its cell is not
    // in the list.
    shownChips_.push_back(movingChip);
    for (Chip* chip : shownChips_) chip->PlayAnimationSequence(ObjectAnimDefine::OB_hint, {}, {});
}

// Draws each side of the cell that is an edge of the match.
void HintInfo::ShowOutline(AreaInfo& cell) {
    const bool isBig = createdElement == ChipElement::BigBomb || createdElement == ChipElement::Prism;
    const auto name = isBig ? FxNameDefine::Ingame_Recommend_Match : FxNameDefine::Ingame_Hint_Match;
    constexpr std::pair<Direction, float> sides[] = {
        {Direction::Left, 90}, {Direction::Right, 270}, {Direction::Top, 0}, {Direction::Bottom, 180}};
    if (!cell.slot) return;
    // A side is an edge if the neighbour is not in the match. Three cells in a row get 3 + 2 + 3 =
    // 8 effects.
    for (const auto& [side, angle] : sides) {
        if (std::find(cells.begin(), cells.end(), cell.GetSideArea(side)) != cells.end()) continue;
        SceneObject* slot = cell.slot->GetObject();
        outline_.push_back(FxManager::PlayFx(
            name, {.parent = slot->Parent(), .target = slot, .angle = angle, .layer = SortingLayer::IngameChipFx}));
    }
}

void HintInfo::Hide() {
    for (const auto& fx : outline_) FxManager::StopFx(fx);
    outline_.clear();
    // Tweens are stopped on the chips that are in the cells now, but the idle animation goes to
    // the remembered ones, so a chip that has moved away also stops hinting.
    for (AreaInfo* cell : cells) {
        Chip* chip = cell ? cell->chip.Get() : nullptr;
        if (!chip || chip->record->Type == IngameObjectType::BrushChip) continue;
        chip->StopTweens();
    }
    for (Chip* chip : shownChips_)
        if (chip) chip->PlayAnimationSequence(ObjectAnimDefine::OB_idle, {}, {});
    shownChips_.clear();
}

// ---- Which one is shown, and when ----

HintManager::HintManager() {
    const auto read = [](std::string_view key) { return TableManager::GetConstFloat(key); };
    normalTimings_ = {read(ConstKey::HintStartDelay), read(ConstKey::HintInterval), read(ConstKey::HintShowTime)};
    recommendTimings_ = {read(ConstKey::RecommendHintStartDelay), read(ConstKey::RecommendHintInterval),
                         read(ConstKey::RecommendHintShowTime)};
}

void HintManager::SetHints(std::vector<HintInfo> hints) {
    Clear();
    // Ranks are negated so that an ascending sort puts the best first, and the index settles ties.
    // Ranks 0, 4000, 4000 give the order 1, 2, 0.
    std::vector<std::pair<int, size_t>> order; // The best first; equal ones as they were found.
    for (size_t i = 0; i < hints.size(); ++i) order.emplace_back(-hints[i].GetRank(), i);
    std::ranges::sort(order);
    order.resize(std::min(order.size(), MaxHints));
    for (const auto& [rank, index] : order) hints_.push_back(std::move(hints[index]));
}

void HintManager::StartShowing() {
    if (hints_.empty()) return;
    Stop();
    SetShown(true);
    timerRoutine_ = IngameClock::StartRoutine(HintTimer());
}

Sequence HintManager::HintTimer() {
    while (true) {
        co_await Seconds(0.1);
        // Adds the length of one frame per tick, not the 0.1 seconds waited, so changing the wait
        // changes the pace of all hints. At 60 frames a second, a time of 0.5 takes 30 ticks, or
        // about 3 seconds.
        elapsed_ += Time::Delta();
        if (elapsed_ >= (isShown_ ? timings_.showTime : timings_.interval)) SetShown(!isShown_);
    }
}

void HintManager::SetShown(bool isShown) {
    elapsed_ = 0;
    // Also protects front(): with no hints nothing is shown, so a call to hide returns here.
    if (isShown_ == isShown) return;
    isShown_ = isShown;
    if (isShown)
        hints_.front().Show();
    else
        hints_.front().Hide();
}

void HintManager::Stop() {
    IngameClock::StopRoutine(timerRoutine_);
    timerRoutine_ = nullptr;
    SetShown(false);
}

void HintManager::Clear() {
    // Must come before the list is emptied, because hiding needs the first hint.
    Stop();
    hints_.clear();
}

void HintManager::ClearKinds() {
    // Takes effect at the next Show. An outline that is already drawn stays until Hide.
    for (HintInfo& hint : hints_) hint.kind = HintKind::Invalid;
}

bool HintManager::IsChipInShownHint(const Chip* chip) const {
    // A shown hint implies a filled list, so front() is reached only when there is one.
    return isShown_ && timerRoutine_ && hints_.front().ContainsChip(chip);
}
