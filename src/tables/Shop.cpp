/*
 * Turns the bracket texts of the products into typed values at load, and files the rows so that
 * the getters only have to look them up. PostLoad parses each row before it files it, since
 * several indexes are keyed by the parsed triggers; then it sorts some categories by Order and has
 * BuildChains follow NextShopId. Keys without products give an empty list, null or 0.
 */
#include "tables/Shop.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "util/Parsing.h"

Table::ShopTable Table::Shop;

namespace Table {
namespace {
// Returns a reference, so a missing word needs an empty string that outlives the call.
const std::string& WordOf(const BracketListNode& entry, size_t index) {
    static const std::string none;
    return index < entry.words.size() ? entry.words[index] : none;
}

// One value for each bracket of a column.
template <class Value, class Read>
std::vector<Value> ReadEntries(const tb_Shop& row, const std::string& text, const Read& read) {
    // Malformed text is logged and gives an empty list, so the product still loads, but without
    // these values.
    std::vector<Value> values;
    const auto entries = BracketListParser::Parse(text);
    if (!entries) Log::Error("product {}: expected brackets like [StageLevel,120], found {}", row.Id, text);
    for (const BracketListNode& entry : entries.value_or(std::vector<BracketListNode>())) values.push_back(read(entry));
    return values;
}

ShopUnlockTrigger ReadUnlockTrigger(const BracketListNode& entry) {
    using enum ShopUnlockTriggerType;
    // [StageLevel,120] gives the value 120. For Nation, the codes are the words of the first inner
    // bracket, as in [Nation[kr,us]], and are kept in capitals; HasNation compares exactly, so it
    // must be asked in capitals.
    ShopUnlockTrigger trigger{Parsing::ParseEnum<ShopUnlockTriggerType>(WordOf(entry, 0))};
    if (trigger.Type == StageLevel || trigger.Type == LeagueTry || trigger.Type == BuyPrevGoods)
        trigger.Value = Parsing::ParseIntOrZero(WordOf(entry, 1));
    if (trigger.Type == Nation && !entry.children.empty())
        for (const std::string& code : entry.children[0].words) trigger.Nations.push_back(Text::ToUpper(code));
    return trigger;
}

ShopSubTrigger ReadSubTrigger(const BracketListNode& entry) {
    using enum ShopSubTriggerType;
    const auto type = Parsing::ParseEnum<ShopSubTriggerType>(WordOf(entry, 0));
    if (type == None || type == NoPurchase || type == NoHeart) return {type};
    if (type != Continue) return {type, Parsing::ParseIntOrZero(WordOf(entry, 1))};
    // The text has the mode before the number, the struct after it: [Continue,Tower,3] gives the
    // value 3 and the mode Tower.
    return {type, Parsing::ParseIntOrZero(WordOf(entry, 2)), Parsing::ParseEnum<ShopContinueMode>(WordOf(entry, 1))};
}

ShopRewardEntry ReadMainProduct(const BracketListNode& entry) {
    return {Parsing::ParseProtoEnumName<DataGroupType>(WordOf(entry, 0)), Parsing::ParseIntOrZero(WordOf(entry, 1))};
}

template <class Map> const ShopTable::RowList& ListIn(const Map& map, typename Map::key_type key) {
    // Shared by all lookups that find nothing, so that a reference can be returned without adding
    // an entry to the map.
    static const ShopTable::RowList none;
    const auto found = map.find(key);
    return found == map.end() ? none : found->second;
}
}

int tb_Shop::GetTab() const {
    using enum ::ShopCategoryType;
    switch (ShopCategoryType) {
    case Special:
    case Daily:
    case Pass: return 1;
    case Skin: return 2;
    case Diamond: return 3;
    case Gold: return 4;
    case Item: return 5;
    default: return 0;
    }
}

const ShopTable::RowList& ShopTable::Of(ShopCategoryType category) const {
    return ListIn(byCategory_, category);
}

const tb_Shop* ShopTable::LastOf(ShopCategoryType category) const {
    // The last row is the one with the highest Order in the categories that PostLoad sorts, and
    // the one with the highest id in the others, such as Heart.
    return Of(category).empty() ? nullptr : Of(category).back();
}

const ShopTable::RowList& ShopTable::GetProductsByUnlockTriggerType(ShopUnlockTriggerType type) const {
    return ListIn(byUnlockTrigger_, type);
}

const ShopTable::RowList& ShopTable::GetContinueProductsByMode(ShopContinueMode mode) const {
    return ListIn(byContinueMode_, mode);
}

std::vector<int> ShopTable::GetBuyPrevGoodsIdsByShopId(int boughtId) const {
    const auto found = openedBy_.find(boughtId);
    return found == openedBy_.end() ? std::vector<int>() : found->second;
}

const tb_Shop* ShopTable::TryGetPassShopByGroup(int passGroup) const {
    for (const tb_Shop* row : Of(ShopCategoryType::Pass))
        if (row->Group == passGroup) return row;
    return nullptr;
}

const tb_Shop* ShopTable::GetTowerTicketProductByOrder(int tier) const {
    // With Orders 1, 2 and 3, tier 2 gives the second product and tier 5 falls through to the
    // third. Tier 0 has to be caught here, or it could get the last one too.
    if (tier == 0) return nullptr;
    for (const tb_Shop* row : Of(ShopCategoryType::Towerticket))
        if (row->Order == tier) return row;
    return LastOf(ShopCategoryType::Towerticket);
}

int ShopTable::GetNextGoodsSourceId(int id) const {
    const auto found = sources_.find(id);
    return found == sources_.end() ? 0 : found->second;
}

const std::vector<int>* ShopTable::TryGetChainIdsByShopId(int id) const {
    const auto found = chainOfProduct_.find(id);
    // BuildChains makes the chain before it maps a product to it, and clears both maps together,
    // so at() finds its key.
    return found == chainOfProduct_.end() ? nullptr : &chains_.at(found->second);
}

void ShopTable::PostLoad() {
    byCategory_.clear();
    byUnlockTrigger_.clear();
    byContinueMode_.clear();
    stageLevel_.clear();
    dailyLimit_.clear();
    openedBy_.clear();
    sources_.clear();

    // Sorts the rows by id, which gives the lists filled below their order, and keeps them
    // writable for the parsed fields.
    std::map<int, tb_Shop*> byId;
    for (auto& [id, row] : Rows()) byId[id] = &row;
    for (const auto& [id, row] : byId) {
        row->UnlockTriggers = ReadEntries<ShopUnlockTrigger>(*row, row->UnlockTrigger, ReadUnlockTrigger);
        row->SubTriggers = ReadEntries<ShopSubTrigger>(*row, row->SubTrigger, ReadSubTrigger);
        row->MainProducts = ReadEntries<ShopRewardEntry>(*row, row->MainProduct, ReadMainProduct);
        std::erase_if(row->MainProducts, [](const ShopRewardEntry& entry) { return entry.Id == 0; }); // Names nothing.

        byCategory_[row->ShopCategoryType].push_back(row);
        for (const ShopUnlockTrigger& trigger : row->UnlockTriggers) {
            if (trigger.Type == ShopUnlockTriggerType::StageLevel) stageLevel_.push_back(row);
            if (trigger.Type == ShopUnlockTriggerType::BuyPrevGoods) openedBy_[trigger.Value].push_back(id);
        }
        for (const ShopSubTrigger& trigger : row->SubTriggers)
            if (trigger.Type == ShopSubTriggerType::Continue) byContinueMode_[trigger.Mode].push_back(row);
        if (row->LimitType == SellLimitType::Daily) dailyLimit_.push_back(row);
        // If several products name the same next one, the one with the lowest id stays its source.
        if (row->NextShopId) sources_.emplace(row->NextShopId, id);
    }
    // A loop of its own, because this index keeps the table's order. It must follow the one above,
    // which fills UnlockTriggers.
    for (const auto& [id, row] : GetRows())
        for (const ShopUnlockTrigger& trigger : row.UnlockTriggers) byUnlockTrigger_[trigger.Type].push_back(&row);

    using enum ShopCategoryType;
    // Stable, so products with the same Order stay sorted by id.
    for (const auto category : {Passshop, Eventshop, Gold, Diamond, Item, Towerticket})
        std::ranges::stable_sort(byCategory_[category], {}, &tb_Shop::Order);
    BuildChains();
}

void ShopTable::BuildChains() {
    chains_.clear();
    chainOfProduct_.clear();
    for (const auto& [first, firstRow] : GetRows()) {
        // If 1 leads to 2 and 2 to 3, starting at 1 stores the chain 1, 2, 3 and maps all three to
        // 1; 2 is then skipped, as it has its chain.
        if (!firstRow.NextShopId || chainOfProduct_.contains(first)) continue;
        std::vector<int>& chain = chains_[first];
        for (const tb_Shop* row = &firstRow; row; row = Find(row->NextShopId)) {
            // Without this check a circle would never end. If 1 leads to 2 and 2 back to 1, the
            // chain stays 1, 2.
            if (std::ranges::find(chain, row->Id) != chain.end()) {
                Log::Error("product {}: its chain leads back to {}", first, row->Id);
                break;
            }
            chain.push_back(row->Id);
            chainOfProduct_.emplace(row->Id, first);
            // The chain ends here, as Find gives the loop no further row; the log tells a broken
            // link from a plain end.
            if (row->NextShopId && !Find(row->NextShopId))
                Log::Error("product {}: there is no product {} to follow it", row->Id, row->NextShopId);
        }
    }
}
}
