// The map of a stage, as it is stored: the objects on its cells, its goals and the chips that follow.
#pragma once
#include "tables/IngameObject.h"
#include "util/ChipElement.h"
#include "util/Elements.h"
#include "util/Parsing.h"
#include "util/Points.h"

// Sides of a cell, one bit each, and the chip itself: a special chip that is used alone.
enum class SideMask : int { Invalid = 0, Left = 1, Right = 2, Top = 4, Bottom = 8, All = 15, Self = 16, SelfAll = 31 };
DESCRIBE_ENUM(SideMask, Invalid, Left, Right, Top, Bottom, All, Self, SelfAll)

// A rule or gimmick that a map names as used on it.
enum class StageModuleType : int {
    None,
    Rotation,
    Slide,
    PaintChipGenerate,
    MoveHideBlockEvent,
    Infection,
    DiceUpdate,
    CharacterExit,
    Trap,
    OpenSlot,
    DivisionMap,
    BigBombBigBlock,
    DamageBombBlock,
    DirectionUpdate,
    MoveRoadSwitch,
    MergeMagnet
};
DESCRIBE_ENUM(StageModuleType, None, Rotation, Slide, PaintChipGenerate, MoveHideBlockEvent, Infection, DiceUpdate,
              CharacterExit, Trap, OpenSlot, DivisionMap, BigBombBigBlock, DamageBombBlock, DirectionUpdate,
              MoveRoadSwitch, MergeMagnet)

// How the place where new chips enter looks.
enum class SupplyViewType : int { None, Good, Bad, Max };
DESCRIBE_ENUM(SupplyViewType, None, Good, Bad, Max)

// A cell's key: x in the low 16 bits, y in the next 16. Several entries may name one cell.
struct MapData {
    int64_t id = 0;
    std::vector<std::string> data; // "C_[RED]", "lv.2" …
    DESCRIBE_RECORD(MapData, void, id, data)
};

struct MapMissionInfo {
    std::string itemID; // ObjectNameID of the target; empty: a free place.
    ChipElement missionElement = ChipElement::Invalid;
    int count = 0; // 0: as many as the board holds.
    DESCRIBE_RECORD(MapMissionInfo, void, itemID, missionElement, count)
};

struct StageSetupData {
    std::vector<std::string> ModuleTypeList; // Names of StageModuleType.
    int MapWidth = 0, MapHeight = 0;
    StageDifficulty MapLevel = StageDifficulty::Normal;
    int MapMove = 0; // Turns, unless the stage's row has some.
    int StarScore1 = BoardConstants::DefaultStarScore1, StarScore2 = BoardConstants::DefaultStarScore2,
        StarScore3 = BoardConstants::DefaultStarScore3;
    std::string GravityKind; // "L,T": the directions that the player may choose.
    Direction StartGravityType = Direction::Bottom;
    int NumOfTarget = 0;
    std::vector<MapMissionInfo> MissionInfos = std::vector<MapMissionInfo>(BoardConstants::MissionSlotCount);
    std::string FixedChips;  // Colours that always come.
    int RandomChipCount = 0; // Number of the other chips in one play.
    std::string RandomChips;

    int GetStarCount(int score) const; // At least 1, since a cleared stage always has a star.
    bool IsMissionElement(ChipElement element) const;
    MissionType GetMissionType(ChipElement element) const; // Invalid if no goal asks for the element.
    DESCRIBE_RECORD(StageSetupData, void, ModuleTypeList, MapWidth, MapHeight, MapLevel, MapMove, StarScore1,
                    StarScore2, StarScore3, GravityKind, StartGravityType, NumOfTarget, MissionInfos, FixedChips,
                    RandomChipCount, RandomChips)
};

// How many of an element new chips may bring.
struct MapRegenLimit {
    bool isMission = false; // Never more than the goal asks for.
    std::string elementID;  // Empty: a free place.
    ChipElement element = ChipElement::Invalid;
    int level = 0;
    int count = 0; // The most on the board at once; 0: any number.
    DESCRIBE_RECORD(MapRegenLimit, void, isMission, elementID, element, level, count)
};

// A cell where new chips of its own come in. l, r, u and d name its side, opposite to the gravity.
struct MapSupplyData {
    int64_t id = 0;
    bool l = false, r = false, u = false, d = false;
    std::string view; // A SupplyViewType.
    std::string seq;  // "Merge_Key:1,Red:1": each once, in this order.
    std::string rand; // "BombPopcorn:1:1,AnyBasic:1:9": after those, by weight.
    DESCRIBE_RECORD(MapSupplyData, void, id, l, r, u, d, view, seq, rand)
};

struct StageGenData {
    std::vector<MapRegenLimit> regenData = std::vector<MapRegenLimit>(BoardConstants::RegenSlotCount);
    std::vector<MapSupplyData> supplyData;
    DESCRIBE_RECORD(StageGenData, void, regenData, supplyData)
};

struct StageMapData {
    std::vector<MapData> mapData;
    StageSetupData SetupData;
    StageGenData genData;

    // Null, with a log line that says why, if the text is no valid map.
    static std::shared_ptr<const StageMapData> Parse(int stageId, std::string_view text);
    DESCRIBE_RECORD(StageMapData, void, mapData, SetupData, genData)
};
