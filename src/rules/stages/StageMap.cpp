/*
 * Turns the stored text of a stage map into a checked, read-only object and answers questions
 * about its goals and star scores. Parse reads the JSON, brings the mission and limit lists to
 * their fixed lengths and resolves their names to elements. The goal queries compare those
 * resolved elements, so they depend on that step.
 */
#include "rules/stages/StageMap.h"
#include "engine/base/JsonRecord.h"
#include "engine/base/Log.h"

// With limits of 200 for two stars and 300 for three, 250 gives 2 and 50 gives 1. StarScore1 is
// not consulted.
int StageSetupData::GetStarCount(int score) const {
    return score >= StarScore3 ? 3 : score >= StarScore2 ? 2 : 1;
}

bool StageSetupData::IsMissionElement(ChipElement element) const {
    return std::ranges::any_of(MissionInfos,
                               [&](const MapMissionInfo& mission) { return mission.missionElement == element; });
}

MissionType StageSetupData::GetMissionType(ChipElement element) const {
    const auto* row =
        IsMissionElement(element) ? Table::IngameObject.TryGetIngameObjectByElementAndGrade(element) : nullptr;
    return row ? row->MissionType : MissionType::Invalid;
}

std::shared_ptr<const StageMapData> StageMapData::Parse(int stageId, std::string_view text) try {
    auto map = std::make_shared<StageMapData>(FromJson<StageMapData>(text));
    auto& missions = map->SetupData.MissionInfos;
    auto& limits = map->genData.regenData;
    constexpr size_t missionCount = BoardConstants::MissionSlotCount, limitCount = BoardConstants::RegenSlotCount;
    // Lists that are too short reject the map, so the resize below can only cut surplus entries,
    // and later code can rely on the fixed number of slots.
    if (missions.size() < missionCount || limits.size() < limitCount) {
        Log::Error("map of stage {}: expected {} missions and {} limits, found {} and {}", stageId, missionCount,
                   limitCount, missions.size(), limits.size());
        return nullptr;
    }
    missions.resize(missionCount);
    limits.resize(limitCount);
    for (MapMissionInfo& mission : missions) {
        const auto* row = Table::IngameObject.TryGetIngameObjectByNameId(mission.itemID);
        // A name without a row becomes Invalid and does not reject the map.
        mission.missionElement = row ? row->Element : ChipElement::Invalid;
    }
    for (MapRegenLimit& limit : limits) limit.element = Parsing::ParseEnum<ChipElement>(limit.elementID);
    return map;
} catch (const JsonError& error) {
    // The try block spans the whole function, so a JsonError from reading the text ends as null
    // instead of reaching the caller.
    Log::Error("map of stage {}: {}", stageId, error.what());
    return nullptr;
}
