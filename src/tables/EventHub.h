// The entries of the event hub, and what seasons bring.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"
#include "util/ServerEventKind.h"

namespace Table {
struct tb_EventHub {
    int Id = 0;
    ::EventHubType EventHubType = ::EventHubType::None;
    int TableId = 0; // The group of the running event; 0: the row of all others of its kind.
    std::string TabLocale;
    int Order = 0; // Among events that begin at the same time.
    COLUMNS(tb_EventHub, Id, EventHubType, TableId, TabLocale, Order)
};

struct EventHubTable : TableOf<&tb_EventHub::Id> {
    const tb_EventHub* TryGetEventHubById(int id) const { return Find(id); }
    const tb_EventHub* TryGetEventHubByTypeAndTableId(EventHubType type, int tableId) const;
    const RowList* TryGetEventHubsByType(EventHubType type) const { return byType_.Find(type); }
    void PostLoad() override;

private:
    const tb_EventHub* FindExactly(EventHubType type, int tableId) const;

    OrderedMap<EventHubType, RowList> byType_;
};
extern EventHubTable EventHub;

struct tb_SeasonEvent {
    int Id = 0, ItemId = 0, CharacterId = 0;
    std::string AbilityValueColor, Title, Desc2;
    std::vector<GetType> AcquireType;
    COLUMNS(tb_SeasonEvent, Id, ItemId, CharacterId, AbilityValueColor, Title, Desc2, AcquireType)
};

struct SeasonEventTable : TableOf<&tb_SeasonEvent::Id> {
    const tb_SeasonEvent* TryGetSeasonEventById(int id) const { return Find(id); }
};
extern SeasonEventTable SeasonEvent;
}
