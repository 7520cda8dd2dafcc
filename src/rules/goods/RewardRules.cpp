/*
 * Works on reward lines and decides whether a reward may be granted. Lines can be merged, packages
 * expanded into their contents, and single goods summed up, all without touching the player's
 * data. ClaimReward is the step that does: it asks the claim whether it is open, grants through
 * RewardManager::GiveReward, and marks the claim in the same transaction. Table lookups decide
 * which kind a reward is, and a missing row drops the line or gives an empty answer.
 */
#include "rules/goods/RewardRules.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "rules/goods/Items.h"
#include "rules/goods/RewardGrants.h"
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Buff.h"
#include "tables/Character.h"
#include "tables/Grade.h"
#include "tables/Item.h"
#include "tables/ItemPackage.h"
#include "tables/Profile.h"
#include "tables/Quest.h"
#include "userdata/UserData.h"
#include "util/Parsing.h"
#include <numeric>

namespace {
// Adds in 64 bits and then clamps, so large counts stop at the limit instead of wrapping:
// 2'000'000'000 twice gives 2'147'483'647.
int Add(int a, int b) {
    return int(std::clamp<int64_t>(int64_t(a) + b, INT32_MIN, INT32_MAX));
}

// ---- Merging ----

using MergeKey = std::pair<int64_t, int64_t>;

std::optional<MergeKey> GetMergeKey(const RewardInfo& line) { // Nullopt: the buff does not exist.
    constexpr int64_t replacedPiece = 10'000'000'000;
    if (line.IsBuffItem()) {
        const auto* buff = Table::Buff.TryGetBuffById(line.id);
        // Keyed by the item that the buff belongs to, not by the line's own id, so that different
        // durations of one buff meet in one line.
        return buff ? std::optional(MergeKey(0, buff->ItemId)) : std::nullopt;
    }
    // The offset keeps replaced pieces apart from the keys below, which start with the small
    // number of a type: id 7 becomes 10'000'000'007. Pieces that replaced different things stay
    // apart through the second part.
    if (line.isReplacedPiece) return MergeKey(line.id + replacedPiece, line.ReplacedId);
    return MergeKey(int64_t(line.type), line.id);
}

// Takes over only what a merged line needs. The log type, for one, is not copied.
RewardInfo CopyOf(const RewardInfo& line) {
    RewardInfo copy{line.type, line.id, line.count, line.choice};
    if (!line.isReplacedPiece) return copy;
    copy.isReplacedPiece = true;
    copy.displayCount = line.displayCount;
    copy.ReplacedId = line.ReplacedId;
    return copy;
}

// False means that the line could not be added and the merged line is unchanged, so the caller has
// to start a new one.
bool MergeInto(RewardInfo& merged, const RewardInfo& line) {
    if (line.IsBuffItem()) { // A buff's minutes are a part of its id. Not every sum has an item to be shown.
        // The row is read unchecked, since GetMergeKey has already found it. For example, id 1000
        // and 30 minutes give 1030: if that item exists, it becomes the new id, otherwise the
        // result is false.
        const int sum = merged.id + Table::Buff.TryGetBuffById(line.id)->Minute;
        if (Table::Item.TryGetItemById(sum)) merged.id = sum;
        return merged.id == sum;
    }
    merged.count = Add(merged.count, line.count);
    if (line.isReplacedPiece) merged.displayCount = Add(merged.displayCount, line.displayCount);
    return true;
}
}

namespace Rewards {
RewardLines MergeLines(const RewardLines& lines) {
    RewardLines merged;
    std::map<MergeKey, size_t> places;
    for (const RewardInfo& line : lines) {
        const auto key = GetMergeKey(line);
        // Lines of unknown buffs are left out of the result.
        if (!key) continue;
        // For a new key the place is merged.size(), one past the end, which sends the line on to
        // push_back. With A, B, A the places are 0 and 1, and the third line finds 0 and is added
        // there. First appearances thus set the order.
        const auto place = places.emplace(*key, merged.size()).first;
        if (place->second < merged.size() && MergeInto(merged[place->second], line)) continue;
        // After a failed merge the key moves to the new line, so later lines are added to that one
        // and not to the full one.
        place->second = merged.size();
        merged.push_back(CopyOf(line));
    }
    return merged;
}

std::optional<std::vector<RewardTriple>> ExpandPackage(DataGroupType type, int id, int count) {
    std::vector<RewardTriple> contents;
    if (!IsPackageItem(type, id)) return {{{type, id, count}}};
    const auto* group = Table::ItemPackage.TryGetPackageGroupById(id);
    if (!group) return {};
    // Lists all rows of the group, while GrantPackage grants those that PickRowIds returns.
    // Missing rows are skipped, and a package inside the package stays closed.
    for (int rowId : group->RowIds)
        if (const auto* row = Table::ItemPackage.TryGetItemPackageById(rowId))
            contents.push_back({row->DataGroupType, row->ItemId, row->ItemCount});
    return contents;
}

std::optional<RewardLines> ExpandPackageLines(DataGroupType type, int id, int count, MorvLogType logType) {
    const auto contents = ExpandPackage(type, id, count);
    if (!contents) return {};
    RewardLines lines;
    for (const RewardTriple& each : *contents) lines.push_back({each.type, each.id, each.count, 0, logType});
    return lines;
}

// ---- Kinds ----

bool IsCharacterPart(DataGroupType type, int id) {
    // Besides the parts themselves, the items that turn into parts by choice or by chance count as
    // well.
    if (type == DataGroupType::Characterpart) return true;
    if (type != DataGroupType::Item) return false;
    const ItemType item = Items::GetType(id);
    return item == ItemType::ChoiceCharacterpart || item == ItemType::GradeChoiceCharacterpart ||
           item == ItemType::RandomCharacterpart || item == ItemType::GradeRandomCharacterpart;
}

bool IsSpecialKind(DataGroupType type, int id) {
    if (type == DataGroupType::Character || type == DataGroupType::Profile) return true;
    if (IsCharacterPart(type, id) || IsPackageItem(type, id)) return true;
    const auto* item = type == DataGroupType::Item ? Table::Item.TryGetItemById(id) : nullptr;
    return item && item->IsBoxItem;
}

bool IsPackageItem(DataGroupType type, int id) {
    return type == DataGroupType::Item && Items::GetType(id) == ItemType::Package;
}

// Friends and profiles must be active, while an item only needs a row. Every type not listed
// counts as undefined.
bool IsTargetDefined(DataGroupType type, int id) {
    switch (type) {
    case DataGroupType::Character:
    case DataGroupType::Characterpart: return Table::Character.TryGetActiveCharacterById(id);
    case DataGroupType::Item: return Table::Item.TryGetItemById(id);
    case DataGroupType::Profile: return Table::Profile.TryGetActiveProfileById(id);
    default: return false;
    }
}

// ---- Sums ----

int SumItemCount(const RewardLines& lines, int itemId) {
    // Packages among the lines are not opened, so what they contain is missing from the sum.
    int sum = 0;
    for (const RewardInfo& line : lines)
        if (line.type == DataGroupType::Item && line.id == itemId) sum = Add(sum, line.count);
    return sum;
}
int SumGold(const RewardLines& lines) {
    return SumItemCount(lines, FixedItemId::Gold);
}
int SumDiamond(const RewardLines& lines) {
    return SumItemCount(lines, FixedItemId::Diamond);
}

// ---- Grades ----

int RollCharacterPartGrade(const Table::tb_Item& row) {
    const bool rollsGrade =
        row.Type == ItemType::GradeChoiceCharacterpart || row.Type == ItemType::GradeRandomCharacterpart;
    if (!rollsGrade || row.SpecialInfo.empty()) return 0;
    const auto weights = Parsing::ParseIntArray(row.SpecialInfo);
    // There must be exactly one weight for each grade, since the position of a weight is its
    // grade.
    if (weights.size() != Table::Grade.GetRows().Size()) {
        Log::Error("item {} has {} weights for {} grades", row.Id, weights.size(), Table::Grade.GetRows().Size());
        return 0;
    }
    const float drawn = Random::Range(0.0f, float(std::accumulate(weights.begin(), weights.end(), 0)));
    float sum = 0;
    // Weights 70, 25, 5 and a draw of 80: the sum 70 is too small, 95 reaches it, so the grade is
    // 2. Zero weights are skipped, or a draw of 0 would pick one that stands first.
    for (size_t i = 0; i < weights.size(); ++i)
        if (weights[i] > 0 && (sum += float(weights[i])) >= drawn) return int(i) + 1; // Even 0 may be drawn.
    return 0;
}
int RollSkinpartGrade(int itemId) {
    const auto* row = itemId == FixedItemId::Skinpart ? Table::Item.TryGetItemById(itemId) : nullptr;
    return row ? RollCharacterPartGrade(*row) : 0;
}

// ---- Claims ----

std::optional<RewardLines> ClaimReward(const Claim& claim, const RewardTriple& reward) {
    if (!claim.isOpen()) {
        Log::Info("{} of row {}: refused, since it is not reached or was received already", EnumText(claim.logType),
                  claim.tableId);
        return {};
    }
    RewardLines lines;
    const bool isStored = UserData::Transaction([&] {
        for (int i = 0; i < claim.times; ++i) {
            const bool isFirst = i == 0; // A bonus has no row of its own.
            // Only the first round names the table and row as the cause. Further rounds are logged
            // with None and 0, so the row shows up once.
            const LogKey key =
                ClientLogManager::NewKey(claim.logType, isFirst ? claim.table : RewardTableType::None,
                                         isFirst && claim.table != RewardTableType::None ? claim.tableId : 0);
            Append(lines, RewardManager::GiveReward(reward.type, reward.id, reward.count, claim.logType, key));
        }
        // Marked inside the transaction and after all rounds, so the mark sees every granted line
        // and is not stored without them.
        claim.mark(lines);
    });
    // Nullopt also comes back when the storing failed; the lines gathered so far are then dropped.
    return isStored ? std::optional(lines) : std::nullopt;
}
}
