/*
 * Foretells what a wish lamp gives for one of a zone's gifts, with the abilities of the characters
 * that are sent. Of goes over the abilities once and fills the record; GetText then words the
 * amount as minutes or as a plain number.
 */
#include "rules/passes/WishPreview.h"
#include "engine/base/Format.h"
#include "rules/characters/Abilities.h"
#include "rules/goods/Items.h"
#include "tables/Item.h"
#include "tables/Texts.h"

std::string WishPreview::GetText() const {
    return isMinutes ? Texts::FormatMinutesText(amount) : Text::Format("{0:N0}", amount);
}

WishPreview WishPreview::Of(DataGroupType type, int id, int count, const std::vector<CharacterAbilityInfo>& abilities) {
    using enum AbilityType;
    const auto* item = type == DataGroupType::Item ? Table::Item.TryGetItemById(id) : nullptr;
    WishPreview gift{.amount = count};
    if (item && item->Type == ItemType::Buff) {
        // A buff's length sits in its id, so count is dropped here.
        gift.amount = Items::GetIdLowPart(id);
        gift.isMinutes = true;
    }
    float percent = 0; // Comes last, on all other gifts.
    for (const CharacterAbilityInfo& ability : abilities) {
        const bool isThis = item && ability.connectId == id;
        if (ability.type == LampAddPercent && isThis)
            percent += ability.value;
        else if ((ability.type == LampAddCount && isThis) ||
                 (ability.type == LampAddMinute && gift.isMinutes && ability.connectId == Items::GetIdHighPart(id))) {
            // Fractions are cut off: 2.7 adds 2.
            gift.amount += int(ability.value);
            gift.isRaised = true;
        } else if ((ability.type == LampBonusGetPercent && isThis) ||
                   (ability.type == LampBonusGetFixedPartPercent && type == DataGroupType::Characterpart) ||
                   (ability.type == LampBonusGetRandomPartPercent && item &&
                    item->Type == ItemType::GradeRandomCharacterpart))
            gift.hasBonus = true;
    }
    if (percent > 0) {
        // The percentages are summed first and work on the raised amount: 10 with 2 added and 15
        // percent takes the share of 12, not of 10.
        gift.amount += Abilities::ApplyPercentCeil(gift.amount, percent);
        gift.isRaised = true;
    }
    gift.hasBonus = gift.hasBonus || gift.isRaised;
    return gift;
}
