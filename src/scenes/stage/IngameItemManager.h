// The items that come onto the board at the start of a stage: chosen before it, or bought with more turns.
#pragma once
#include "engine/base/Delegate.h"
#include "engine/scene/Sequence.h"
#include <vector>

class AreaInfo;
namespace Table {
struct tb_IngameObject;
struct tb_ItemIngame;
}

class IngameItemManager {
public:
    bool isPurchasePhase = false; // The play continues with bought turns.

    void ApplyScoreRateItem();                            // Must run first: the list of waiting items begins with it.
    void AddPendingItem(const Table::tb_ItemIngame* row); // For items that came with bought turns.
    // Calls back once every item with a free cell is placed. The others wait until the board rests again.
    void ApplyStartItems(const Action& callback);
    bool HasUnplacedItems() const { return !waiting_.empty(); }

private:
    struct Item {
        const Table::tb_ItemIngame* row;
        bool isBought; // The player has paid for it already.
    };
    struct Place {
        Item item;
        const Table::tb_IngameObject* object;
        Ref<AreaInfo> cell;
    };
    std::vector<AreaInfo*> FindCells(size_t count) const;
    std::vector<Place> ChoosePlaces();
    Sequence PlaceAll(std::vector<Place> places, Action callback);
    bool Put(const Place& place);
    static void Use(const Item& item);

    std::vector<Item> waiting_;
};
