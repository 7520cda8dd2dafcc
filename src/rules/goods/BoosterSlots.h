// Boosters: one slot for each item that can be taken into a stage or used on the board.
#pragma once
#include "protocol/Enums.h"
#include "protocol/Messages.h"
#include <string>
#include <vector>

namespace Table {
struct tb_Item;
struct tb_ItemIngame;
}

enum class IngameItemSlotState { None, Use, Free }; // Use: chosen and paid; Free: chosen and given.

class IngameItemSlot {
public:
    explicit IngameItemSlot(const Table::tb_ItemIngame& row);

    const Table::tb_ItemIngame* ingameRow = nullptr;
    const Table::tb_Item* itemRow = nullptr;
    IngameItemSlotState state = IngameItemSlotState::None;
    int hudIndex = -1; // The button of the stage's HUD that shows it.

    int GetCount() const { return count_; }
    void AddCount(int amount);
    void SetCount(int count);
    std::string GetCountText() const;
    static MorvLogType GetUseLogType(IngameType type);
    void ConsumeBooster();

private:
    int count_ = 0;
};

namespace Boosters {
void CreateSlots(); // Adds missing slots, and reads counts and places of all.
IngameItemSlot* GetSlot(int itemId);
IngameItemSlot* AddCount(int itemId, int amount);
int GetStartIdByPosition(int position);
int GetIngameIdBySlot(int position);
const std::vector<int>& GetIngameIds(); // All tools, in the order of their table.
IngameItemSlot* GetStartSlotByPosition(int position);
IngameItemSlot* GetIngameSlotByPosition(int position);
std::vector<IngameItemSlot*> GetActiveSlots(); // Slots that are chosen for the coming stage.
void ResetSlots();
std::vector<PMMailRewardItem> BuildItemList(); // The service asks for all boosters that the player has.
}
