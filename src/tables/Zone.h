// The zones of the world map, their stages and their rewards.
#pragma once
#include "protocol/Enums.h"
#include "tables/Table.h"

namespace Table {
struct tb_Zone {
    int Id = 0;
    std::string Locale, Desc;
    bool Open = false;
    int OrderId = 0;
    int PrevZoneId = 0, NextZoneId = 0;
    int StartStage = 0, LastStage = 0; // Both included.
    int ProbeTime = 0;                 // Minutes of the wish lamp.

    // The wish lamp's rewards, by the stars in the zone.
    int Reward1StarCount = 0;
    ::DataGroupType DataGroupType1 = ::DataGroupType::None;
    int RewardId1 = 0, RewardCount1 = 0;
    int Reward2StarCount = 0;
    ::DataGroupType DataGroupType2 = ::DataGroupType::None;
    int RewardId2 = 0, RewardCount2 = 0;
    int Reward3StarCount = 0;
    ::DataGroupType DataGroupType3 = ::DataGroupType::None;
    int RewardId3 = 0, RewardCount3 = 0;

    ::DataGroupType DataGroupTypeClear = ::DataGroupType::None;
    int RewardIdClear = 0, RewardCountClear = 0;

    std::string ImageAtlas, Image, PrefabName;
    float ZoomInMax = 0;
    std::string Bgm, NightSfx;
    bool PlayZoneEnter = false; // The first entry is a scene of its own.

    struct Gift {  // A gift of the wish lamp.
        int stars; // The lowest number of stars that brings it.
        ::DataGroupType type;
        int id, count;
    };
    std::array<Gift, 3> GetGifts() const {
        return {{{Reward1StarCount, DataGroupType1, RewardId1, RewardCount1},
                 {Reward2StarCount, DataGroupType2, RewardId2, RewardCount2},
                 {Reward3StarCount, DataGroupType3, RewardId3, RewardCount3}}};
    }
    int GetStageCount() const { return LastStage - StartStage + 1; }
    int GetMaxStarCount() const { return 3 * GetStageCount(); }

    COLUMNS(tb_Zone, Id, Locale, Desc, Open, OrderId, PrevZoneId, NextZoneId, StartStage, LastStage, ProbeTime,
            Reward1StarCount, DataGroupType1, RewardId1, RewardCount1, Reward2StarCount, DataGroupType2, RewardId2,
            RewardCount2, Reward3StarCount, DataGroupType3, RewardId3, RewardCount3, DataGroupTypeClear, RewardIdClear,
            RewardCountClear, ImageAtlas, Image, PrefabName, ZoomInMax, Bgm, NightSfx, PlayZoneEnter)
};

struct ZoneTable : TableOf<&tb_Zone::Id> {
    static constexpr int LeagueZoneId = 99'999;

    const tb_Zone* TryGetZoneById(int id) const { return Find(id); } // Also a closed one.
    int GetZoneIdByStage(int stageId) const;                         // 0: no open zone has it.
    int GetZoneIdByStageAndMode(int stageId, IngameType mode) const;
    const tb_Zone* TryGetZoneByStage(int stageId) const { return Find(GetZoneIdByStage(stageId)); }
    const std::vector<const tb_Zone*>& GetOpenZones() const { return openZones_; } // The order of the map.
    const tb_Zone* GetLastOpenZone() const { return openZones_.empty() ? nullptr : openZones_.back(); }
    int GetLastOpenStage() const { return openZones_.empty() ? 0 : openZones_.back()->LastStage; }
    void PostLoad() override;

private:
    std::vector<const tb_Zone*> openZones_;
    std::unordered_map<int, int> zonesByStage_; // Also the stage after the last: it belongs to the same zone.
};
extern ZoneTable Zone;
}
