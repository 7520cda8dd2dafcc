// The player's goods as the client log tells of them, to be compared with those that the player has.
#pragma once
#include "rules/goods/RewardManager.h"
#include "rules/log/ClientLogManager.h"
#include "tables/Item.h"
#include <map>

class Ledger {
public:
    void Begin() { // Anew, from what the player has now.
        Read();
        logged_.clear();
        before_.clear();
        for (const auto& [id, item] : Table::Item.GetRows()) before_[id] = RewardManager::GetCount(id);
    }
    // Often enough: the log keeps its last records only.
    void Read(const std::function<void(const LogD&)>& each = {}) {
        const auto& records = ClientLogManager::GetFinishedRecords();
        // A new player's numbers begin again: then the last one isn't found, and all records are read.
        const auto known = std::ranges::find(records.rbegin(), records.rend(), last_, &LogD::seq);
        for (auto next = known.base(); next != records.end(); ++next) {
            const LogD& record = *next;
            int& change = logged_[CountedAs(int(record.entity_id))];
            switch (LogId(record.log_id)) {
            case LogId::ItemIncrease: change += int(record.use_num1); break;
            case LogId::ItemDecrease: change -= int(record.use_num1); break;
            case LogId::MoneyIncrease: change += int(record.use_num2); break;
            case LogId::MoneyDecrease: change -= int(record.use_num2); break;
            default: break;
            }
            if (each) each(record);
        }
        if (!records.empty()) last_ = records.back().seq;
    }
    int GetChange(int item) const {
        const auto logged = logged_.find(item);
        return logged == logged_.end() ? 0 : logged->second;
    }
    std::string FindFault(int item) const { // Empty if both agree.
        const int change = GetChange(item), now = RewardManager::GetCount(item);
        if (now == before_.at(item) + change) return {};
        return fmt::format("item {}: there were {}, the log tells of {}, and there are {}", item, before_.at(item),
                           change, now);
    }

private:
    static int CountedAs(int item) { // The log knows what was bought from what was found.
        if (item == FixedItemId::FreeGold || item == FixedItemId::PaidGold) return FixedItemId::Gold;
        if (item == FixedItemId::FreeDiamond || item == FixedItemId::PaidDiamond) return FixedItemId::Diamond;
        return item;
    }
    std::map<int, int> before_, logged_; // By item.
    int64_t last_ = -1;
};
