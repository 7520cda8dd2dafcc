/*
 * Turns reward lines into text, for logs and records on one side and for the player on the other.
 * The log texts all go through JoinLines, which keeps the lines whose type passes a test and joins
 * them in their given order; the other methods differ only in that test. Names are returned as
 * locale keys, not as finished words, and fall back to Texts::DefaultText when no row fits.
 */
#include "rules/goods/RewardTexts.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Text.h"
#include "rules/goods/RewardRules.h"
#include "tables/Character.h"
#include "tables/Item.h"
#include "tables/Names.h"
#include "tables/Profile.h"
#include "tables/StarAdventure.h"
#include "tables/Texts.h"
#include "userdata/SmallRecords.h"
#include "util/GameIds.h"
#include "util/Values.h"

namespace RewardTexts {
namespace {
// The test sees only the type of a line, so single ids cannot be filtered here.
template <class F> std::string JoinLines(const RewardLines& lines, F isTaken) {
    std::vector<std::string> pieces;
    for (const RewardInfo& line : lines)
        if (isTaken(line.type)) pieces.push_back(Texts::FormatCount(line.id, line.count));
    return Text::Join(pieces, Values::ListSeparator);
}

// FormatLines and FormatAll leave out lines of any other type.
bool IsWritten(DataGroupType type) {
    using enum DataGroupType;
    return type == Character || type == Item || type == Characterpart || type == Profile;
}

// Null means that the amount has no display limit, and FormatGoodsCount then writes it in full.
const Table::tb_Item* GetCurrencyRow(ItemType type) {
    switch (type) {
    case ItemType::Gold: return Table::Item.GoldItem;
    case ItemType::Diamond: return Table::Item.DiamondItem;
    case ItemType::Skinpart: return Table::Item.SkinpartItem;
    case ItemType::Passcoin: return Table::Item.PasscoinItem;
    default: return nullptr;
    }
}
}

// ---- For logs and records ----

std::string FormatLines(const RewardLines& lines, const std::vector<DataGroupType>& groups) {
    return JoinLines(lines, [&](DataGroupType type) {
        if (!IsWritten(type)) return false;
        for (const DataGroupType group : groups) {
            if (group == type) return true;
            // None stands for friends and their parts, the written types that are neither item nor
            // profile. It decides at once, so groups behind it are not read: {Item, None} takes
            // items, {None, Item} does not.
            if (group == DataGroupType::None) return type != DataGroupType::Item && type != DataGroupType::Profile;
        }
        // An empty list of groups takes nothing.
        return false;
    });
}

std::string FormatItems(const RewardLines& lines) {
    return FormatLines(lines, {DataGroupType::Item});
}
std::string FormatCharacterParts(const RewardLines& lines) {
    return FormatLines(lines, {DataGroupType::Characterpart});
}
std::string FormatAll(const RewardLines& lines) {
    return JoinLines(lines, IsWritten);
}
// Takes parts as well as whole friends, because None covers both.
std::string FormatCharacters(const RewardLines& lines) {
    return FormatLines(lines, {DataGroupType::None});
}

std::string FormatLog(const RewardLines& lines, RewardLogKind kind) {
    return JoinLines(lines, [&](DataGroupType type) {
        switch (kind) {
        case RewardLogKind::Item: return type == DataGroupType::Item;
        case RewardLogKind::Profile: return type == DataGroupType::Profile;
        case RewardLogKind::Character: return type == DataGroupType::Character || type == DataGroupType::Characterpart;
        }
        // Reached only by a kind outside the three above.
        return false;
    });
}
std::string FormatItemLog(const RewardLines& lines) {
    return FormatLog(lines, RewardLogKind::Item);
}
std::string FormatProfileLog(const RewardLines& lines) {
    return FormatLog(lines, RewardLogKind::Profile);
}
std::string FormatCharacterLog(const RewardLines& lines) {
    return FormatLog(lines, RewardLogKind::Character);
}

std::string GetStageRewardLogText(IngameType /*mode*/, int /*stageId*/, int /*first*/, int /*second*/) {
    return Texts::DefaultText;
}
std::string FormatStarAdventureItem(const Table::tb_StarAdventure& row) {
    return FormatItems({{row.DataGroupType, row.RewardId, row.RewardCount}});
}
std::string FormatStarAdventurePart(const Table::tb_StarAdventure& row) {
    return FormatCharacterParts({{row.DataGroupType, row.RewardId, row.RewardCount}});
}

std::string ToJson(const RewardLines& lines) {
    DataGroupRewardList list;
    // Only type, id and count are written. Choices and replaced pieces are lost in the record.
    for (const RewardInfo& line : lines) list.Add({line.type, line.id, line.count});
    return ToJson(list);
}

// ---- For the player ----

std::string GetNameKey(DataGroupType type, int id) {
    if (type == DataGroupType::Item) {
        const auto* item = Table::Item.TryGetItemById(id);
        // Any item with a row has a name, while profiles and friends below must be active.
        return item ? item->Locale : Texts::DefaultText;
    }
    if (type == DataGroupType::Profile) {
        const auto* profile = Table::Profile.TryGetActiveProfileById(id);
        if (!profile) return Texts::DefaultText;
        const bool isImage = profile->ProfileType == ProfileType::Image;
        // All images share one key and all frames another, so the name does not tell one profile
        // from the next.
        return std::string(isImage ? LocaleKey::ProfileImageName : LocaleKey::ProfileFrameName);
    }
    // Looked up whatever the type is, but used for friends and parts only. Any other type ends at
    // the default text, even if its id matches a friend.
    const auto* character = Table::Character.TryGetActiveCharacterById(id);
    if (character && type == DataGroupType::Character) return character->Locale;
    if (character && type == DataGroupType::Characterpart) return character->LocalePieceName;
    return Texts::DefaultText;
}

std::string FormatGoodsCount(ItemType type, int count) {
    const auto* row = GetCurrencyRow(type);
    // With a limit of 999, a count of 999 is written in full and 1500 becomes 999+. A limit of 0
    // or less means none.
    if (row && row->UiMaxCount > 0 && count > row->UiMaxCount) return Text::Format("{0:N0}+", row->UiMaxCount);
    return Text::Format("{0:N0}", count);
}
}
