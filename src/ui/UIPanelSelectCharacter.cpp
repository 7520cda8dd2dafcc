/*
 * Keeps a list of the animals the player owns, plus a pass's trial animal, and slides it up from
 * below the screen for a choice. Setup stores the stage mode, the ability filter and the
 * callbacks, and ShowState then builds and sorts shown_, which every later query and cell refresh
 * reads. The reuse grid asks OnItemRefresh to fill a cell from an index in shown_. A click on a
 * cell only reports the wish through select_; the mark changes when the opener calls SetSelected,
 * which refreshes the cells and lets them take clicks again. Setup has to run before ShowState or
 * ShowPanel, because it initialises the grid.
 */
#include "ui/UIPanelSelectCharacter.h"
#include "core/SoundManager.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/WidgetRoot.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/CharacterLists.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/events/PassState.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/TableManager.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/Parts.h"
#include "ui/ScreenLayout.h"
#include "userdata/Reddots.h"
#include "util/GameEvents.h"
#include "util/GameIds.h"

DESCRIBED(UIPanelSelectCharacterUnit)
DESCRIBED(UIPanelSelectCharacter)

namespace {
using UserData::SavedCharacter;
Vector3 PlaceBelow() { // One screen's height below its place.
    return {0, -float(WidgetRoot::ActiveHeight()), 0};
}

// Marks 0 and 1 are left out here because the cell picks one of them from the ability's target,
// stage or lamp.
int MarkOf(IngameType mode) { // The index among the marks of a cell; -1 when it has none.
    switch (mode) {
    case IngameType::Tower: return 2;
    case IngameType::Occupy: return 3;
    case IngameType::League: return 4;
    case IngameType::Night: return 5;
    case IngameType::Normal: return 6;
    default: return -1;
    }
}

// Gives nothing when the row, the base row or the ability is missing, so code that works on a
// listed candidate can use all three pointers without a check.
std::optional<CharacterCandidate> MakeCandidate(int id) {
    CharacterCandidate candidate;
    candidate.row = Table::Character.TryGetActiveCharacterById(id);
    if (!candidate.row) return std::nullopt;
    candidate.baseRow = Table::Character.TryGetActiveCharacterById(candidate.row->ReferenceId);
    if (!candidate.baseRow) return std::nullopt;
    candidate.ability = Table::CharacterAbility.TryGetCharacterAbilityById(candidate.baseRow->Ability);
    if (!candidate.ability) return std::nullopt;
    const auto* owned = SavedCharacter::GetIsActivatedCharacter(id);
    // The trial check uses the base id because the id may be that of a costume. A trial animal
    // counts at its highest level, even if the player has a lower one saved; one that is not
    // activated gets 0.
    candidate.level = Passes::IsTrialCharacter(candidate.baseRow->Id) ? Characters::GetMaxLevel(id)
                      : owned                                         ? owned->level
                                                                      : 0;
    return candidate;
}

std::vector<int> GetListedIds() {
    std::vector<int> ids = Characters::GetOwnedIds();
    const int trial = Passes::GetTrialCharacterId();
    // A trial id of 0 means that no pass offers one. An animal that is already activated is not
    // added a second time.
    if (trial == 0 || SavedCharacter::GetIsActivatedCharacter(trial)) return ids;
    const auto* record = SavedCharacter::GetSavedCharacter(trial);
    // The trial animal is listed in the costume saved for it. With trial 12 and a saved skin 1203,
    // 1203 is added; with skin 0 or no record, 12 is.
    ids.push_back(record && record->skin != 0 ? record->skin : trial);
    return ids;
}
}

// ---- A cell ----

void UIPanelSelectCharacterUnit::Setup(const CharacterCandidate& candidate, const Select& select,
                                       const Action& blocked) {
    const int baseId = candidate.baseRow->Id;
    characterId = candidate.row->Id;
    isBlocked = candidate.isBlocked;
    // Filling the cell again ends the wait for an answer, so the next click is reported.
    isAsked_ = false;
    select_ = select;
    blocked_ = blocked;
    SetShown(objSelected, candidate.isSelected);
    SetShown(objTrialCharacter, Passes::IsTrialCharacter(baseId));
    SetShown(objReddot, !isBlocked && (SavedCharacter::CheckCharacterPassReddot(baseId) ||
                                       SavedCharacter::CheckCharacterNewReddot(baseId)));

    // Icon and name follow the look that is shown for this character, while the grade frame stays
    // with the candidate's own row.
    const auto* shown = Table::Character.TryGetActiveCharacterById(Characters::GetShownId(characterId));
    if (!shown) shown = candidate.row;
    Icons::Show(spriteIcon, shown->Atlas, shown->Icon);
    spriteGrade->SetSpriteName(CharacterLooks::FrameOfGrade(candidate.row->Grade));
    for (const auto& sprite : {spriteIcon, spriteGrade}) sprite->SetDisabledLook(isBlocked);
    labelName->SetText(TableManager::GetLocaleText(shown->Locale));

    for (const auto& mark : objCharType) SetShown(mark, false);
    // Turns on one mark and returns it, or null when the index is out of range or the slot is
    // empty, so a mode without a mark is skipped.
    const auto show = [&](int index) -> SceneObject* {
        if (index < 0 || index >= int(objCharType.size()) || !objCharType[size_t(index)]) return nullptr;
        objCharType[size_t(index)]->SetActive(true);
        return objCharType[size_t(index)];
    };
    show(Abilities::GetTarget(candidate.ability->Type) == AbilityTargetType::Lamp ? 1 : 0);
    // Each bonus mark moves to the front in turn, so the last one in the row ends up first and all
    // of them precede the stage or lamp mark.
    for (const IngameType mode : candidate.row->BonusIngameType)
        if (SceneObject* mark = show(MarkOf(mode))) mark->MoveToFront();
    if (gridAbilityType) gridAbilityType->MarkForReposition();
}

void UIPanelSelectCharacterUnit::OnClicked_Unit() {
    // A blocked cell never sets isAsked_, so it can explain itself again at each click.
    if (isBlocked) {
        SoundManager::PlayButtonSound();
        return blocked_();
    }
    // Swallows further clicks until Setup runs again; otherwise a quick double click would report
    // the same wish twice.
    if (std::exchange(isAsked_, true)) return;
    if (IsSelected()) SoundManager::PlayButtonSound();
    // Reports the state that is wanted, not the present one: true asks to select, false to
    // deselect. objSelected stays untouched here.
    select_(!IsSelected(), characterId);
}

// ---- The panel ----

void UIPanelSelectCharacter::OnCreated() {
    Rest();
}
void UIPanelSelectCharacter::OnShown() {
    EventBus::AddListener<ScreenChangedEvent>({this, &UIPanelSelectCharacter::OnScreenChanged});
}
void UIPanelSelectCharacter::OnHidden() {
    EventBus::RemoveListener<ScreenChangedEvent>({this, &UIPanelSelectCharacter::OnScreenChanged});
    // Puts the panel back below, so a panel hidden halfway through a slide does not reappear
    // there.
    Rest();
}

// Invisible, since a popup that still grows would show what rests below it.
void UIPanelSelectCharacter::Rest() {
    // A slide that is still running would move the panel away again from the place set next.
    if (auto* way = Get<TweenPosition>()) way->SetEnabled(false);
    GetObject()->SetLocalPosition(PlaceBelow());
    Get<Panel>()->SetAlpha(0);
}

void UIPanelSelectCharacter::Setup(IngameType mode, AbilityTargetType filter, const Delegate<void(bool)>& toggle,
                                   const UIPanelSelectCharacterUnit::Select& select) {
    mode_ = mode;
    filter_ = filter;
    toggle_ = toggle;
    select_ = select;
    Rest();
    SetShown(labelToastMsg, false);
    // ShowState carries the selection over from the old list, so emptying it first makes a new
    // set-up start with nothing selected.
    shown_.clear();
    reuseGrid->Init(0, 0, {this, &UIPanelSelectCharacter::OnItemRefresh});
    ShowState();
}

// Animals that can be chosen come before the others, the highest grades and levels first.
void UIPanelSelectCharacter::ShowState() {
    // The old list is kept aside only to look up which animals were selected.
    const auto before = std::exchange(shown_, {});
    for (const int id : GetListedIds()) {
        auto candidate = MakeCandidate(id);
        if (!candidate) continue;
        const AbilityTargetType target = Abilities::GetTarget(candidate->ability->Type);
        // In Occupy mode an ability that works by percent blocks the animal even if its target
        // fits the filter.
        const bool isForNothing = mode_ == IngameType::Occupy && Abilities::IsPercent(candidate->ability->Type);
        candidate->isBlocked = target != filter_ || isForNothing;
        // Compares base rows, so an animal stays selected when it is now listed in another
        // costume.
        candidate->isSelected = std::ranges::any_of(
            before, [&](const CharacterCandidate& c) { return c.baseRow == candidate->baseRow && c.isSelected; });
        shown_.push_back(*candidate);
    }
    // With any other filter nobody is offered and the list stays empty.
    if (filter_ != AbilityTargetType::Normal && filter_ != AbilityTargetType::Lamp) shown_.clear();
    // Tuples compare from left to right and false comes before true, so blocked animals go last,
    // and among them those for the lamp. Grade and level are negated to put high values first:
    // grade 3 at level 5 gives -3, -5 and precedes grade 3 at level 2 with -3, -2. Equal ranks
    // keep the order of GetListedIds.
    const auto rank = [](const CharacterCandidate& c) {
        const bool isLamp = Abilities::GetTarget(c.ability->Type) == AbilityTargetType::Lamp;
        return std::tuple(c.isBlocked, c.isBlocked && isLamp, -c.row->Grade, -c.level);
    };
    std::ranges::stable_sort(shown_, {}, rank);
    reuseGrid->SetCount(int(shown_.size()));
    const auto* way = Get<TweenPosition>();
    // Only a panel that stands open is placed anew, as the list may now need one row instead of
    // two. During a slide the tween owns the position.
    const bool isOpen = Get<Panel>()->Alpha() > 0 && !(way && way->IsEnabled());
    if (isOpen) GetObject()->SetLocalPosition(PlaceToChoose());
}

Vector3 UIPanelSelectCharacter::PlaceToChoose() const {
    // With 5 cells in a line, 5 animals lower the panel by oneRowDrop and a sixth brings it to
    // full height.
    const float drop = int(shown_.size()) <= reuseGrid->GetGrid()._maxPerLine ? oneRowDrop : 0;
    return {0, ScreenLayout::GetAdjustedSafeArea().y - drop, 0};
}

void UIPanelSelectCharacter::OnItemRefresh(ReuseScrollItem* cell, int index) {
    if (index >= int(shown_.size())) return;
    const CharacterCandidate& candidate = shown_[size_t(index)];
    cell->Get<UIPanelSelectCharacterUnit>()->Setup(
        candidate, select_,
        {this, [this, ability = candidate.ability] { ShowToast(CharacterLooks::DescribeAbilityPlace(*ability)); }});
}

bool UIPanelSelectCharacter::SetSelected(int characterId, bool selected) {
    bool isListed = false;
    for (CharacterCandidate& candidate : shown_)
        if (candidate.row->ReferenceId == Characters::GetGroupId(characterId)) {
            candidate.isSelected = selected;
            isListed = true;
        }
    // Runs even if nothing matched, since refreshing the cells is also what lets a clicked one be
    // clicked again.
    reuseGrid->RefreshAll();
    return isListed;
}

int UIPanelSelectCharacter::CountNewBadges() const {
    return int(std::ranges::count_if(shown_, [](const CharacterCandidate& candidate) {
        // Counts only the badge for new animals; a cell's red dot can also come from the pass.
        // Blocked animals show no dot and are not counted.
        return !candidate.isBlocked && SavedCharacter::CheckCharacterNewReddot(candidate.baseRow->Id);
    }));
}

// Blocked animals keep their badge for a time when they can be chosen.
void UIPanelSelectCharacter::ClearNewBadges() {
    for (const CharacterCandidate& candidate : shown_)
        if (!candidate.isBlocked) UserData::RemoveReddot(ReddotType::Character, candidate.baseRow->Id);
}

// Takes the id of the animal itself, not of a costume. The index follows the sorted list and holds
// until the next ShowState.
int UIPanelSelectCharacter::FindSelectableIndex(int baseCharacterId) const {
    for (size_t i = 0; i < shown_.size(); ++i)
        if (shown_[i].baseRow->Id == baseCharacterId) return shown_[i].isBlocked ? -1 : int(i);
    return -1;
}

int UIPanelSelectCharacter::GetFirstSelectable() const {
    // Blocked animals are sorted last, so a blocked first entry means that none can be chosen.
    return shown_.empty() || shown_.front().isBlocked ? 0 : shown_.front().baseRow->Id;
}

void UIPanelSelectCharacter::MoveToCharacter(int baseCharacterId, const Action& finished) {
    // The action goes to the grid only when the animal can be chosen; otherwise nothing moves and
    // finished is not called.
    if (const int index = FindSelectableIndex(baseCharacterId); index >= 0) reuseGrid->MoveToIndex(index, finished);
}

void UIPanelSelectCharacter::ShowPanel(bool show, const Action& finished) {
    if (show) {
        // The panel rests with alpha 0, so it must become visible before it slides in.
        Get<Panel>()->SetAlpha(1);
        reuseGrid->SetScrollPosition(0);
        reuseGrid->RefreshAll();
    }
    auto* tween = TweenPosition::Begin(GetObject(), 0.3f, show ? PlaceToChoose() : PlaceBelow());
    tween->method = Easing::EaseOut;
    // Rest hides the panel only after it has slid out, and is added ahead of the caller's action.
    if (!show) tween->onFinished.Add({this, &UIPanelSelectCharacter::Rest});
    if (finished) tween->onFinished.Add(finished);
}

// ---- Where an animal helps that can't come ----

void UIPanelSelectCharacter::ShowToast(std::string_view text) {
    // While one notice is running, further texts are dropped rather than queued.
    if (toast_) return;
    labelToastMsg->SetText(std::string(text));
    StartSequence(toast_, ShowNotice(labelToastMsg->GetObject()));
}
