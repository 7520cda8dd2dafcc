/*
 * Lists what a friend's ability is worth at each level, in a sliding panel. Open sets the friend,
 * slides the panel in and starts the grid, which calls FillLine for its lines. FillLine looks up
 * the friend again through characterId_ and hands the finished text and state to the line's Set.
 */
#include "scenes/characters/UICharacterSkillInfo.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Pictures.h"
#include "rules/characters/Abilities.h"
#include "rules/characters/Characters.h"
#include "rules/events/PassState.h"
#include "scenes/characters/Names.h"
#include "tables/Character.h"
#include "tables/CharacterAbility.h"
#include "tables/Say.h"
#include "ui/TextColors.h"
#include "ui/UICharacterAbilityStat.h"

DESCRIBED(UICharacterSkillDescListUnit)
DESCRIBED(UICharacterSkillInfo)

void UICharacterSkillDescListUnit::Set(int level, std::string_view description, LineState state, bool isOnTrial) {
    // Both tables are indexed by LineState, so their order must follow that enum.
    constexpr std::string_view looks[] = {"Row_Done", "Row_Chosen", "Row"};
    constexpr Color texts[] = {TextColor::Soft, TextColor::Good, TextColor::Ink};
    Get<SpriteWidget>()->SetSpriteName(looks[size_t(state)]);
    for (Label* label : {labelLevel.Get(), labelSkillDesc.Get()}) label->SetColor(texts[size_t(state)]);
    labelLevel->SetText(Say(FriendText::Level, level));
    labelSkillDesc->SetText(description);
    objTrialCharacter->SetActive(isOnTrial);
}

void UICharacterSkillInfo::Open(int characterId) {
    characterId_ = characterId;
    if (const auto* row = Table::Character.TryGetActiveCharacterById(characterId)) {
        ShowBonusIcons(objBonusStageType, *row);
        tableSkillInfo->RepositionNow();
        if (const auto* ability = Table::CharacterAbility.TryGetCharacterAbilityById(row->Ability))
            spriteType->SetSpriteName(ability->Icon);
    }
    SlideIn();
    // One line for each level up to the friend's highest. characterId_ must be set before this, as
    // FillLine depends on it.
    reuseGrid->Init(Characters::GetMaxLevel(characterId), 0, {this, &UICharacterSkillInfo::FillLine});
    reuseGrid->MoveToIndex(Characters::GetLevelForPlay(characterId) - 1);
}

void UICharacterSkillInfo::FillLine(ReuseScrollItem* item, int index) {
    using enum UICharacterSkillDescListUnit::LineState;
    auto* line = item->Get<UICharacterSkillDescListUnit>();
    const auto* row = Table::Character.TryGetActiveCharacterById(characterId_);
    const auto* ability = row ? Table::CharacterAbility.TryGetCharacterAbilityById(row->Ability) : nullptr;
    // Without a line component or an ability row the item keeps what it showed before.
    if (!line || !ability) return;
    const int level = index + 1;
    const bool isCurrent = level == Characters::GetLevelForPlay(characterId_);
    const bool isPast = level < Characters::GetOwnedLevel(characterId_);
    line->Set(level, Abilities::FormatAbilityText(Say(ability->Locale), *ability, ability->GetStatByLevel(level)),
              isCurrent ? CurrentLevel
              : isPast  ? PrevLevel
                        : NextLevel,
              isCurrent && Passes::IsTrialCharacter(characterId_));
}
