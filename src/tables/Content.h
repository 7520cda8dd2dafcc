// The contents that server events run.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
// Several members bear the name of their own enum. The leading :: reaches the global type, which
// the member would otherwise hide inside the struct.
struct tb_Content {
    int Id = 0; // The records of server events use this id.
    std::string Desc;
    ::ContentScoreType ContentScoreType = ::ContentScoreType::None;
    std::string RankFactorPrefix;
    int AllNation = 0;
    ::ContentTargetType ContentTargetType = ::ContentTargetType::None;
    ::ContentPeriodType ContentPeriodType = ::ContentPeriodType::None;
    ::RankGroupType RankGroupType = ::RankGroupType::None;
    ::EventType EventType = ::EventType::None;
    int MaxMember = 0;
    ::ContentEnterType ContentEnterType = ::ContentEnterType::None;
    std::string MinClient;
    // Names each field above once, in the order of declaration. A new field that is to be a column
    // needs its place here too.
    COLUMNS(tb_Content, Id, Desc, ContentScoreType, RankFactorPrefix, AllNation, ContentTargetType, ContentPeriodType,
            RankGroupType, EventType, MaxMember, ContentEnterType, MinClient)
};

struct ContentTable : TableOf<&tb_Content::Id> {
    // Id is the key of the table, so this needs no index of its own. Callers have to expect null
    // for an id without a row.
    const tb_Content* TryGetContentById(int id) const { return Find(id); }
};
extern ContentTable Content;
}
