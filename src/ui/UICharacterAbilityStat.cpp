/*
 * Fills a list of rows with a character's bonus values, one for each kind of stage, and marks the
 * row of the current kind. SetCharacter hides the rows first, then SetStat switches its own row on
 * again, so rows left from a longer list stay hidden. BonusIconOf gives both icon lists here the
 * same order of indices.
 */
#include "ui/UICharacterAbilityStat.h"
#include "engine/base/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"
#include "tables/Character.h"
#include "ui/Parts.h"

DESCRIBED(UICharacterAbilityStatItem)
DESCRIBED(UICharacterAbilityStat)

namespace {
constexpr std::string_view PlainStat = "+{0}", CurrentStat = "<c=#3d8b47>+{0}</c>";
}

int BonusIconOf(IngameType type) {
    switch (type) {
    case IngameType::Occupy: return 1;
    case IngameType::League: return 2;
    case IngameType::Night: return 3;
    case IngameType::Normal: return 4;
    default: return 0; // IngameType::Tower.
    }
}

void ShowBonusIcons(const std::vector<Ref<SceneObject>>& icons, const Table::tb_Character& character) {
    for (const auto& icon : icons) SetShown(icon, false);
    // Index 0 also stands for kinds without a case of their own, and a list too short for an index
    // shows nothing for it.
    for (const IngameType type : character.BonusIngameType)
        if (const size_t icon = size_t(BonusIconOf(type)); icon < icons.size()) SetShown(icons[icon], true);
}

void UICharacterAbilityStatItem::SetStat(IngameType type, float value, bool isCurrent) {
    GetObject()->SetActive(true);
    for (int i = 0; i < int(objIcon.size()); ++i) SetShown(objIcon[i], i == BonusIconOf(type));
    if (labelStat) labelStat->SetText(Text::Format(isCurrent ? CurrentStat : PlainStat, value));
    SetShown(objEff, isCurrent);
    SetShown(objAbilityUp, isCurrent);
}

void UICharacterAbilityStat::SetCharacter(const Table::tb_Character& character, IngameType current) {
    HideItems();
    const auto& types = character.BonusIngameType;
    // The shortest list decides: 4 rows, 3 kinds and 2 values fill 2 rows.
    const size_t count = std::min({statItem.size(), types.size(), character.BonusIngameValue.size()});
    GetObject()->SetActive(count > 0); // Without any its frame would be empty.
    for (size_t i = 0; i < count; ++i)
        if (statItem[i]) statItem[i]->SetStat(types[i], character.BonusIngameValue[i], types[i] == current);
    if (gridStat) gridStat->RepositionNow();
}

void UICharacterAbilityStat::HideItems() {
    for (const auto& item : statItem) SetShown(item, false);
}
