/*
 * Turns an announced event into saved state. Apply stores the announcement and looks up the block
 * of its content: if there is none, CreateBlock makes one; if its id differs, BeginRun starts a
 * new run; if the id is the same, only changed end times are saved. A first run goes through
 * BeginRun too, so the resets of a content are written in one place. The id in the block is what
 * decides whether a run has already begun.
 */
#include "rules/service/EventRuns.h"
#include "protocol/PEventModel.pb.h"
#include "rules/characters/SavedBaseData.h"
#include "rules/events/EventRules.h"
#include "rules/events/SavedEvents.h"
#include "rules/events/ServerEvents.h"
#include "rules/goods/RewardManager.h"
#include "rules/goods/SavedServerReward.h"
#include "rules/log/ClientLogManager.h"
#include "rules/passes/PassSettlement.h"
#include "tables/Names.h"
#include "tables/TableManager.h"
#include "userdata/UserData.h"
#include "util/TimeStamp.h"

namespace ServerEvents {
using namespace UserData;

namespace {
// A new run begins with full tickets.
void Refill(int itemId, int count, std::string_view fullCountKey) {
    // Only fills up: with a maximum of 5, a player with 3 gets 2 more, and one with 7 keeps all 7.
    const int missing = TableManager::GetConstInt(fullCountKey) - count;
    if (missing > 0)
        RewardManager::AddItem(itemId, missing, MorvLogType::DayChange,
                               ClientLogManager::NewKey(MorvLogType::DayChange));
}

void BeginRun(SavedEvent& block, const ServerEventDB& event) {
    const auto content = ServerEventKind(event.ContentId);
    if (content == ServerEventKind::Pass) return Passes::BeginRun(event);
    // The new id and the resets must be stored together. If the id were saved alone, the next
    // announcement would find it equal and the resets would never happen.
    Transaction([&] {
        block.UpdateEventInfo(event);
        switch (content) {
        case ServerEventKind::BonusShop: return SavedBaseData::RemoveAllShopBonusRecordEnd();
        case ServerEventKind::GatherDia: return SavedServerReward::ResetGatherData(event);
        case ServerEventKind::AttendW: return SavedServerReward::ResetWeeklyAttendData(event);
        case ServerEventKind::AttendM: return SavedServerReward::ResetMonthlyAttendData(event);
        case ServerEventKind::GuildOccupy:
            SetOheartUpdateTime(TimeStamp::GetServerNow());
            return Refill(FixedItemId::Oheart, RewardManager::GetOheart(), ConstKey::OccupyHeartRefillMax);
        case ServerEventKind::GuildTower:
            SavedServerReward::ResetAllTowerData(event);
            SetTowerUpdateTime(TimeStamp::GetServerNow());
            return Refill(FixedItemId::TowerTicket, RewardManager::GetTowerTicket(), ConstKey::TowerTicketRefillMax);
        default: return;
        }
    });
}

// Begins like any later run: with a block that has none yet.
template <class Block> void BeginFirst(const ServerEventDB& event) {
    BeginRun(Create<Block>(ServerEventDB{.ContentId = event.ContentId}), event);
}
}

void Apply(const PMServerEvent& message) {
    const auto* event = Store(message);
    if (!event || GetBlockKey(*event) == 0) return;
    auto* block = FindEventBlock(*event);
    if (!block) return CreateBlock(*event);
    // Any other id counts as a new run, whether higher or lower.
    if (block->id != event->UniqueId) return BeginRun(*block, *event);
    // The same run may be announced many times; without this check, each time would write the
    // block again.
    if (block->endTime == event->EndTime && block->closeTime == event->CloseTime) return;
    block->endTime = event->EndTime;
    block->closeTime = event->CloseTime;
    block->UpdateDataToDB();
}

void CreateBlock(const ServerEventDB& event) {
    // Encloses both the creation and the start of the run, so no block is left behind without a
    // run. Contents of other kinds get no block here.
    Transaction([&] {
        switch (GetSyncKindOfContent(event.ContentId)) {
        case SyncDataType::Rankevent: return BeginFirst<SavedRankEvent>(event);
        case SyncDataType::Passevent: return BeginFirst<SavedPassEvent>(event);
        case SyncDataType::CompanyPoint: return BeginFirst<SavedGuildEvent>(event);
        default: return;
        }
    });
}
}
