/*
 * Lets the player give the charms of a saved choice to one character. The candidates are sorted
 * and get a unit each; a tap on a unit selects it, and its confirmation exchanges the choice for
 * reward lines, which a result popup then shows. Only the id of the choice is kept, and it is
 * looked up again whenever the state is shown, because the choice may run out while the popup is
 * open.
 */
#include "scenes/rewards/PopupRewardSelectPiece.h"
#include "core/SoundManager.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Characters.h"
#include "rules/characters/SavedCharacter.h"
#include "rules/goods/PendingRewards.h"
#include "rules/goods/RewardRules.h"
#include "rules/goods/SavedChoice.h"
#include "scenes/rewards/Names.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "ui/CharacterLooks.h"
#include "ui/Icons.h"
#include "ui/PopupScene.h"
#include "ui/ScreenLayout.h"
#include "ui/UICharacterZentilUnit.h"
#include "util/PoolManager.h"

DESCRIBED(PopupRewardSelectPiece)

void PopupRewardSelectPiece::SetupFromChoice(std::string_view titleKey, std::string_view subtitleKey,
                                             const UserData::SavedChoice& choice, const Action& onDone) {
    const auto candidates = GetCandidates(choice.itemId);
    // Comes before HoldScreen, so closing here leaves the screen and the music untouched.
    if (candidates.empty()) return OnClose();
    HoldScreen(RewardSound::Shimmer);
    title_ = titleKey;
    subtitle_ = subtitleKey;
    choiceId_ = choice.id;
    where_ = MorvLogType(choice.where);
    onDone_ = onDone;
    // Cleared before units are added: ShowUnit compares each with it, and a unit used again from
    // the pool could pass for the selected one.
    selected_ = nullptr;
    Icons::ShowItem(choice.itemId, spriteItemIcon);
    labelPieceCount->SetText(fmt::format("×{}", choice.itemCount));
    RemoveUnits();
    for (const int id : candidates) AddUnit(id);
    ScreenLayout::ShowFromStart(gridCharacter);
    PlayOpenTween();
}

// Friends first, the strongest before the others; then those of whom the player has charms; then the rest.
std::vector<int> PopupRewardSelectPiece::GetCandidates(int itemId) {
    const auto* item = Table::Item.TryGetItemById(itemId);
    if (!item) return {};
    const int grade = Rewards::RollCharacterPartGrade(*item);
    // Grade 0 means no limit, and all base characters are offered.
    auto ids = grade ? Table::Character.GetBaseCharacterIdsByGrade(grade) : Table::Character.BaseCharacterIds;
    std::ranges::stable_sort(ids, std::greater(), [](int id) {
        const auto* block = UserData::SavedCharacter::GetSavedCharacter(id);
        const bool isFriend = UserData::SavedCharacter::GetIsActivatedCharacter(id);
        // Compared from left to right, larger first. A friend of level 5 without charms precedes
        // one of level 3 with 90, since charms count only at equal levels. Those who are no
        // friends yet have level 0 here, so their charms alone order them. Full ties keep the
        // order of the table.
        return std::tuple(isFriend, block != nullptr, isFriend ? block->level : 0, block ? block->partCount : 0);
    });
    return ids;
}

void PopupRewardSelectPiece::AddUnit(int id) {
    SceneObject* object = PoolManager::Spawn(stUnit, gridCharacter->GetObject());
    auto* unit = object ? object->Get<UICharacterZentilUnit>() : nullptr;
    // A character whose unit cannot be made is left out of the list.
    if (!unit) return;
    ShowUnit(*unit, id);
    units_.push_back(unit);
}

void PopupRewardSelectPiece::ShowUnit(UICharacterZentilUnit& unit, int id) {
    unit.Set(
        id, [this](int clicked) { OnUnitClicked(clicked); }, {this, &PopupRewardSelectPiece::OnSelectConfirmed},
        PendingRewards::GetCount(id));
    // Compares addresses, not ids, so one unit at most carries the mark.
    unit.SetSelected(selected_ == &unit);
    unit.SetReddot(false);
}

void PopupRewardSelectPiece::ShowState() {
    if (!UserData::SavedChoice::GetSavedChoice(choiceId_)) return OnClose(); // It has run out.
    // Every unit is set again, so the one selected before loses its mark.
    for (const auto& unit : units_) ShowUnit(*unit, unit->CharacterId());
    // 0 stands for no selection and empties the description.
    const int chosen = selected_ ? selected_->CharacterId() : 0;
    labelAbility->SetText(chosen ? CharacterLooks::DescribeAbility(chosen, Characters::GetOwnedLevel(chosen)) : "");
}

void PopupRewardSelectPiece::RemoveUnits() {
    // units_ is empty already while the units are cleared and go back to the pool.
    for (const auto& unit : std::exchange(units_, {}))
        if (unit) unit->Clear(), PoolManager::Despawn(unit->GetObject());
}

void PopupRewardSelectPiece::OnUnitClicked(int id) {
    SoundManager::PlayButtonSound();
    // Units are found by the group id of the one clicked. If none matches, the selection is
    // dropped, and a confirmation then does nothing.
    const int group = Characters::GetGroupId(id);
    const auto chosen = std::ranges::find(units_, group, [](const auto& unit) { return unit->CharacterId(); });
    selected_ = chosen == units_.end() ? nullptr : chosen->Get();
    ShowNow();
}

void PopupRewardSelectPiece::OnSelectConfirmed() {
    if (!selected_) return;
    SoundManager::PlayButtonSound();
    const int id = selected_->CharacterId();
    const auto* row = Table::Character.TryGetActiveCharacterById(id);
    const auto* grade = row ? Table::Grade.TryGetGradeById(row->Grade) : nullptr;
    const auto* block = UserData::SavedCharacter::GetSavedCharacter(id);
    // Must be worked out before the reward is received, so that the note goes by the level the
    // friend had until then. Without a grade row or a saved block the usual subtitle stays.
    const bool isAtTop = grade && block && block->level >= grade->MaxLevel;
    const auto lines = UserData::ReceiveChoiceReward(choiceId_, id, where_);
    if (!lines) return OnClose(); // The choice has expired in the meantime.
    // Opened before this popup closes, so the result already holds the screen when the hold here
    // ends, and the scene does not wake in between. onDone_ is handed on to the result, not called
    // here.
    if (auto* result = PopupScene::Open<PopupRewardResult>(PopupId::RewardResult, onDone_, true))
        result->SetupWithDesc(title_, isAtTop ? ResultText::TopLevelNote : std::string_view(subtitle_), *lines, 0,
                              true);
    OnClose();
    SoundManager::PauseBgm(false); // The shimmer has ended, and the result would be silent.
}

void PopupRewardSelectPiece::CleanUp() {
    RewardPopup::CleanUp();
    RemoveUnits();
}
