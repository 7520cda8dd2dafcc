/*
 * Parses a condition's text into a tree of nodes once, and then checks that tree against the facts
 * given by the caller. Evaluate walks the outer nodes and asks each node through Holds, which
 * looks at that node alone and not at its children.
 */
#include "tables/ShopSuggestCondition.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "util/Parsing.h"
#include <limits>

namespace {
std::optional<std::string> FindValue(const ShopSuggestConditionTree::Values& values, std::string_view key) {
    const auto found = values.find(std::string(key));
    return found == values.end() ? std::nullopt : std::optional(found->second);
}
}

ShopSuggestConditionTree::ShopSuggestConditionTree(std::string_view text) {
    const auto brackets = BracketListParser::Parse(text);
    if (!brackets) Log::Error("expected a condition like [CheckGoods,Gold[Over,500]], found {}", text);
    for (const BracketListNode& bracket : brackets.value_or(std::vector<BracketListNode>()))
        roots_.push_back(BuildNode(bracket));
}

ShopSuggestConditionTree::Node ShopSuggestConditionTree::BuildNode(const BracketListNode& bracket) {
    using enum ShopSuggestConditionType;
    const auto word = [&](size_t index) { return index < bracket.words.size() ? bracket.words[index] : ""; };
    Node node;
    node.type = Parsing::ParseEnum<ShopSuggestConditionType>(word(0));
    if (node.type == CheckGoods) node.goods = Parsing::ParseEnum<ShopSuggestGoodsType>(word(1));
    if (node.type == Range) node.min = Parsing::ParseIntOrZero(word(1)), node.max = Parsing::ParseIntOrZero(word(2));
    // Over leaves out its bound: [Over,500] covers 501 and up. The sum is made in 64 bits, as
    // adding 1 to the largest int would overflow.
    if (node.type == Over)
        node.min = int64_t(Parsing::ParseIntOrZero(word(1))) + 1, node.max = std::numeric_limits<int>::max();
    for (const BracketListNode& child : bracket.children) node.children.push_back(BuildNode(child));
    return node;
}

bool ShopSuggestConditionTree::Node::Holds(const Values& values) const {
    using enum ShopSuggestConditionType;
    if (type == CheckGoods) {
        const auto value = FindValue(values, GoodsKey);
        // Only the part before the first comma is compared. Without the fact the node does not
        // hold.
        return value && Parsing::ParseEnum<ShopSuggestGoodsType>(Text::Cut(*value, ",").first) == goods;
    }
    if (type != Range && type != Over) return false;
    const auto value = FindValue(values, AmountKey);
    const auto amount = value ? Text::ParseInt(*value) : std::nullopt;
    // A missing amount, or one that is no number, fails too.
    return amount && min <= *amount && *amount <= max;
}

bool ShopSuggestConditionTree::Evaluate(const Values& values) const {
    for (const Node& root : roots_) {
        // For the header's example with 700 gold missing, the first bracket holds but its Range
        // fails, so the second is tried and its Over decides: true. With Diamond, the first
        // bracket already ends it.
        if (!root.Holds(values)) return false;
        if (std::ranges::all_of(root.children, [&](const Node& node) { return node.Holds(values); })) return true;
    }
    return false;
}
