// When a suggestion of the shop fits, as text: [CheckGoods,Gold[Range,1,500]][CheckGoods,Gold[Over,500]] means that
// gold is missing, and up to 500 of it, or more.
//
// The outer brackets are tried in order. One that does not hold ends it: the suggestion does not fit. One that holds
// decides once all brackets within it hold too.
#pragma once
#include "engine/base/Reflect.h"
#include <map>

enum class ShopSuggestConditionType : int { None, CheckGoods, Range, Over, Max };
DESCRIBE_ENUM(ShopSuggestConditionType, None, CheckGoods, Range, Over, Max)
enum class ShopSuggestGoodsType : int { None, Diamond, Gold };
DESCRIBE_ENUM(ShopSuggestGoodsType, None, Diamond, Gold)

struct BracketListNode;

class ShopSuggestConditionTree {
public:
    // The facts that a condition asks about.
    using Values = std::map<std::string, std::string>;
    static constexpr std::string_view GoodsKey = "Goods";   // A ShopSuggestGoodsType.
    static constexpr std::string_view AmountKey = "Amount"; // A whole number.

    ShopSuggestConditionTree() = default;
    explicit ShopSuggestConditionTree(std::string_view text); // Malformed: it never fits.

    bool Evaluate(const Values& values) const;

private:
    struct Node {
        ShopSuggestConditionType type = ShopSuggestConditionType::None;
        ShopSuggestGoodsType goods = ShopSuggestGoodsType::None;
        int64_t min = 0, max = 0; // Both included.
        std::vector<Node> children;

        bool Holds(const Values& values) const;
    };
    static Node BuildNode(const BracketListNode& bracket);

    std::vector<Node> roots_;
};
