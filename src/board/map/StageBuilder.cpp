/*
 * Reads a stage map in two layers: CellReader turns the text items of one cell into a CellSetup,
 * and the Read functions gather cells, modules, supply points and goals into a local Stage. Goals
 * come last, because a goal without a number is counted from the cells and supply points read
 * before. A mistake in the map is thrown as a MapError, gets the cell's position on its way up if
 * it arose there, and ends in Build, which logs it. The shared result is replaced only after the
 * whole reading has succeeded, and the getters at the end hand out parts of it.
 */
#include "board/map/StageBuilder.h"
#include "board/chips/ChipTypeRule.h"
#include "board/Directions.h"
#include "engine/base/Log.h"
#include "rules/goods/RewardManager.h"
#include "rules/plays/StageRules.h"
#include "rules/stages/IngameState.h"
#include "userdata/UserData.h"
#include "util/Points.h"
#include "util/Values.h"
#include <charconv>

namespace {
using enum ChipElement;

// The map asks for something that can't be built.
struct MapError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
// Never returns, so callers can use it in the middle of an expression or leave out what would
// follow.
template <class... Args> [[noreturn]] void Fail(fmt::format_string<Args...> text, Args&&... args) {
    throw MapError(fmt::format(text, std::forward<Args>(args)...));
}

// The whole text has to be a number within the limits, both included. Empty text, "12a" and "+5"
// fail, as from_chars takes neither trailing characters nor a plus sign into account as part of a
// number.
int ParseNumber(std::string_view text, std::string_view name, int min, int max) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < min || number > max)
        Fail("expected a {} from {} to {}, found \"{}\"", name, min, max, text);
    return number;
}

// ---- One entry of a cell: "Curtain", "Unit.Yellow", "lv.12" … ----

using Pieces = std::vector<std::string>;

// Parameters apply to all codes of their entry, whatever their order.
struct Parameters {
    // These defaults hold for a cell that doesn't name the parameter: "BindIce" alone has level 1,
    // and a block sized by Scale fills one cell.
    int lv = 1, Scale = 1, GID = 0, SEQ = 0, Width = 0, Height = 0;
    Direction Side = Direction::Invalid;
    SideMask Recommend = SideMask::Invalid;
    std::string Name; // The name of an object's row.
    std::string BoxName;
    ChipElement Unit = Invalid;
    std::vector<ChipElement> Units;

    // Items with other keys are passed over in silence, because the same list also holds the
    // elements and codes that CellReader places later. If a key comes twice, the last value
    // counts.
    void Read(const Pieces& item) {
        // Each number has its member and its highest value here; the lowest is 0 for all. "lv.12"
        // sets lv to 12, while "Width.12" fails because the limit is 11. A new numeric parameter
        // needs just a member and a row.
        static const std::map<std::string_view, std::pair<int Parameters::*, int>> numbers = {
            {"lv", {&Parameters::lv, 999}},      {"Scale", {&Parameters::Scale, 9}},
            {"GID", {&Parameters::GID, 999}},    {"SEQ", {&Parameters::SEQ, 999}},
            {"Width", {&Parameters::Width, 11}}, {"Height", {&Parameters::Height, 9}}};
        const std::string& key = item[0];
        // The value is looked up only once a key is known, so that an item without one, such as
        // "Curtain", gets through. The item[0] after the comma is never reached; it gives the
        // expression its type.
        const auto value = [&]() -> const std::string& {
            return item.size() > 1 ? item[1] : (Fail("{} has no value", key), item[0]);
        };
        if (const auto number = numbers.find(key); number != numbers.end()) {
            const auto [member, max] = number->second;
            this->*member = ParseNumber(value(), key, 0, max);
        } else if (key == "Direction")
            Side = Parsing::ParseEnum<Direction>(value());
        else if (key == "recommend_direction")
            Recommend = Parsing::ParseEnum<SideMask>(value());
        else if (key == "TableID" || key == "PaintChip")
            Name = value();
        else if (key == "boxID")
            BoxName = value();
        else if (key == "Unit")
            Unit = Parsing::ParseEnum<ChipElement>(value());
        else if (key == "Units") {
            // A second list replaces the first instead of extending it.
            Units.clear();
            for (const std::string& unit : Parsing::SplitOnChar(value(), '/'))
                Units.push_back(Parsing::ParseEnum<ChipElement>(unit));
        }
    }
};

// Invalid if there is no such object: then the cell stays empty.
ChipElement FindElement(const std::string& name) {
    const auto* row = Table::IngameObject.TryGetIngameObjectByNameId(name);
    if (!row) Log::Error("the map of stage {} asks for \"{}\", which is no object", IngameState::GetStageId(), name);
    return row ? row->Element : Invalid;
}

class CellReader {
public:
    CellReader(CellSetup& cell, const std::vector<std::string>& items) : cell_(cell) {
        std::vector<Pieces> pieces;
        for (const std::string& item : items)
            if (!item.empty()) pieces.push_back(Parsing::SplitOnChar(item, '.'));
        // Two passes are needed: the second one uses the finished parameters, so "BindIce" before
        // "lv.3" gives the same layer as after it. All objects of the entry share these values.
        for (const Pieces& item : pieces) given_.Read(item);
        for (const Pieces& item : pieces) {
            // Each item is tried both as an element's name and as a code of the map. Parameters go
            // through here too and are meant to match neither.
            Place(Parsing::ParseEnum<ChipElement>(item[0], false));
            PlaceCode(item);
        }
    }

private:
    // A cell has room for one object, so a later item of the entry overwrites category, element,
    // level and recommendation together. Layers, in contrast, add up.
    void SetObject(IngameObjectType category, ChipElement element, int level) {
        // Blocks can't make a first move, so a recommended direction is dropped for them.
        const bool isMoved = category != IngameObjectType::Block && category != IngameObjectType::BigBlock;
        cell_.category = category;
        cell_.element = element;
        cell_.level = level;
        cell_.recommend = isMoved ? given_.Recommend : SideMask::Invalid;
    }
    void SetBlock(ChipElement element) { SetObject(IngameObjectType::Block, element, given_.lv); }
    // Layers keep the order of the items. That matters because GetLayerOfType returns the first
    // match.
    template <class Layer, class... Args> void AddLayer(Args... args) {
        cell_.layers.push_back(std::make_shared<Layer>(args...));
    }

    // The item is the name of an element.
    void Place(ChipElement element) {
        // Cases that return have dealt with the element completely. Those that reach the default
        // are sorted by their kind below the switch.
        switch (element) {
        case SmallDirection:
        case DragonEgg: SetBlock(element); return AddLayer<DirectionLayerInfo>(element, given_.lv, given_.Side);
        case GroupNormal:
        case Knot_P:
        case Knot_Y:
        case GroupMine:
        case GroupMine_Empty:
            SetBlock(element);
            cell_.groupId = given_.GID;
            return;
        case OrderRemove:
            SetBlock(element);
            // This block takes its group from SEQ, while the group blocks above take theirs from
            // GID.
            cell_.groupId = given_.SEQ;
            return;
        case BindIce:
        case BindLeaf: return AddLayer<BindLayerInfo>(element, given_.lv);
        case DarkCloud: cell_.coverLayer = element; return;
        case Curtain:
            // The cell holds a single curtain. A second one would silently replace the first, so
            // the map is refused instead.
            if (cell_.curtain) Fail("two curtains");
            // Here lv is no level but the number of Unit elements that open the curtain:
            // "Unit.Yellow" with "lv.12" asks for twelve yellow ones.
            cell_.curtain = {given_.SEQ, given_.Width, given_.Height, given_.Unit, given_.lv};
            return;
        case HiddenPicture:
            if (cell_.hidden) Fail("two hidden pictures");
            cell_.hidden = {element, given_.SEQ, given_.Width, given_.Height};
            return;
        case HiddenCoverTile: return AddLayer<ObjectLayerInfo>(element, given_.lv);
        case Biscuit_H: return AddSizedBlock(element, 2, 1);
        case Biscuit_V: return AddSizedBlock(element, 1, 2);
        // Scale is the length of a side: "Scale.3" makes a block of 3 x 3 cells.
        case RockyRock: return AddSizedBlock(element, given_.Scale, given_.Scale);
        case DuckBox: return AddDuckBox();
        case Champagne_U: return AddChampagne(element, Direction::Top);
        case Champagne_D: return AddChampagne(element, Direction::Bottom);
        case Champagne_L: return AddChampagne(element, Direction::Left);
        case Champagne_R: return AddChampagne(element, Direction::Right);
        case BlockCommon: // These are groups, come out of others, or have a code of their own.
        case BlockColor:
        case ShieldBlock:
        case CoverBlock:
        case BoxPierrot:
        case BoxGift:
        case Fog:
        case BiscuitAll:
        case PotionAll:
        case TubeAll:
        case FireworkRocket:
        case Duck: return;
        default: break;
        }
        if (ChipTypeRule::IsBasicColour(element))
            SetObject(IngameObjectType::Normal, element, given_.lv);
        else if (ChipTypeRule::IsSpecialChip(element))
            SetObject(IngameObjectType::SpecialChip, element, given_.lv);
        else if (ChipTypeRule::IsOneOf(ChipTypeRule::TypeOf(element),
                                       {IngameObjectType::Block, IngameObjectType::Magnet}))
            SetBlock(element);
    }

    // The item is a code of the map.
    void PlaceCode(const Pieces& item) {
        // "C_[EMPTY]" has the category Invalid but the element Empty. This keeps it apart from a
        // cell without any object, whose element is Invalid too: IsRandomCell is false for the
        // former and true for the latter.
        static const std::map<std::string_view, std::pair<IngameObjectType, ChipElement>> objects = {
            {"C_[RED]", {IngameObjectType::Normal, Red}},
            {"C_[GREEN]", {IngameObjectType::Normal, Green}},
            {"C_[BLUE]", {IngameObjectType::Normal, Blue}},
            {"C_[YELLOW]", {IngameObjectType::Normal, Yellow}},
            {"C_[PURPLE]", {IngameObjectType::Normal, Purple}},
            {"C_[VERTICAL]", {IngameObjectType::SpecialChip, Vertical}},
            {"C_[HOLIZONTAL]", {IngameObjectType::SpecialChip, Horizontal}},
            {"C_[SMALLBOMB]", {IngameObjectType::SpecialChip, SmallBomb}},
            {"C_[BIGBOMB]", {IngameObjectType::SpecialChip, BigBomb}},
            {"C_[PRISM]", {IngameObjectType::SpecialChip, Prism}},
            {"C_[EMPTY]", {IngameObjectType::Invalid, Empty}},
            {"C_[MagnetN]", {IngameObjectType::Block, MagnetN}},
            {"C_[MagnetS]", {IngameObjectType::Block, MagnetS}},
            {"MB", {IngameObjectType::Block, MailBox}}};
        const std::string& code = item[0];
        if (const auto object = objects.find(code); object != objects.end())
            SetObject(object->second.first, object->second.second, given_.lv);
        else if (code == "NB" || code == "SB")
            SetBlock(FindElement(given_.Name));
        else if (code == "BB")
            AddLayer<BindLayerInfo>(FindElement(given_.Name), given_.lv);
        else if (code == "CB")
            AddLayer<ObjectLayerInfo>(CoverBlock, given_.lv);
        else if (code == "T")
            AddItemBox();
        else if (code == "BigBlock")
            AddBigBlock(item);
        else if (code == "F")
            cell_.coverLayer = Fog;
        else if (code == "SOFF")
            cell_.isSwitchedOff = true;
        else if (code == "Wall")
            cell_.isWall = true;
        else if (code == "Wall2")
            cell_.isWall2 = true;
        else if (code == "PaintSlot")
            cell_.isPainted = true;
        else if (code == "RMW")
            cell_.panels.push_back({given_.Side, BarrierKind::Normal});
        else if (code == "RMW2")
            cell_.panels.push_back({given_.Side, BarrierKind::Iron});
    }

    // The object and its size are kept separately: the cell gets an ordinary block, and the layer
    // tells how far it reaches from there.
    void AddSizedBlock(ChipElement element, int width, int height) {
        SetBlock(element);
        AddLayer<SizedLayerInfo>(element, given_.lv, width, height);
    }
    void AddItemBox() {
        const ChipElement element = FindElement(given_.BoxName);
        SetBlock(element);
        // Without a list the box gets no layer, so a reader of the layers has to expect null.
        if (!given_.Units.empty()) AddLayer<ChipListLayerInfo>(element, given_.Units);
    }
    void AddChampagne(ChipElement element, Direction direction) {
        // The level is fixed at 1, because lv already says how many elements fill the bottle:
        // "lv.12" sets conditionCount to 12.
        SetObject(IngameObjectType::Block, element, 1);
        auto layer = std::make_shared<SizedTargetLayerInfo>(element, 1, given_.Width, given_.Height);
        layer->sequence = given_.SEQ;
        layer->conditionElement = given_.Unit;
        layer->conditionCount = given_.lv;
        layer->direction = direction;
        cell_.layers.push_back(layer);
    }
    // "BigBlock.C_[RED].3.C_[BLUE]": a colour without a number is one piece.
    void AddBigBlock(const Pieces& item) {
        const ChipElement element = FindElement(given_.Name);
        SetObject(IngameObjectType::BigBlock, element, given_.lv);
        auto layer = std::make_shared<BigBlockLayerInfo>(element, given_.Width, given_.Height, given_.lv, given_.Side);
        // Colours and numbers alternate from index 1. In the example above, i = 1 gives Red with
        // 3, and i = 3 gives Blue with 1, since there is no item 4. Only the last colour can go
        // without a number: in "BigBlock.C_[RED].C_[BLUE]" the second colour would be read as a
        // number and fail.
        for (size_t i = 1; i < item.size(); i += 2)
            layer->contents.emplace_back(ParseColorCode(item[i]),
                                         i + 1 < item.size() ? ParseNumber(item[i + 1], "number of pieces", 0, 99) : 1);
        cell_.layers.push_back(layer);
    }
    // Its lid takes the first hit, so that its life is one more than the ducks in it.
    void AddDuckBox() {
        // "lv.3" with "Scale.2" makes a box of 2 x 2 cells with level 4 and three ducks.
        const int side = given_.Scale, level = given_.lv + 1;
        SetObject(IngameObjectType::BigBlock, DuckBox, level);
        auto layer = std::make_shared<BigBlockLayerInfo>(DuckBox, side, side, level, Direction::Invalid);
        const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(DuckBox, side * side);
        // There is one entry per duck, as CountOnCell takes the size of this list as the number of
        // ducks. Without a row, or with nothing to generate, the list stays empty and the box adds
        // nothing to a goal for ducks.
        if (row && !row->GenerateElementList.empty())
            layer->contents.assign(size_t(given_.lv), {row->GenerateElementList.front(), 1});
        cell_.layers.push_back(layer);
    }
    static ChipElement ParseColorCode(std::string_view code) {
        static const std::map<std::string_view, ChipElement> colors = {
            {"C_[RED]", Red}, {"C_[GREEN]", Green}, {"C_[BLUE]", Blue}, {"C_[YELLOW]", Yellow}, {"C_[PURPLE]", Purple}};
        const auto found = colors.find(code);
        return found == colors.end() ? Invalid : found->second;
    }

    // The reader writes straight into the caller's cell, so a failure can leave it half filled.
    // That does no harm, because the Stage it belongs to is then thrown away.
    CellSetup& cell_;
    Parameters given_;
};

// ---- The whole stage ----

struct Stage {
    int width = 0, height = 0;
    std::map<int64_t, CellSetup> cells;
    std::vector<StageModuleType> modules;
    std::vector<MissionTarget> missions;
    std::map<int64_t, SupplyPoint> supplyPoints;

    // Null stands both for negative coordinates and for a cell that the map doesn't name.
    // CountOnCell treats such a cell as bare ground, not as an error.
    const CellSetup* Cell(int x, int y) const {
        const auto found = cells.find(CellKey::MakeKey(x, y));
        return x < 0 || y < 0 || found == cells.end() ? nullptr : &found->second;
    }
};
// Build replaces this as a whole. Pointers to its cells are therefore good only until the next
// successful Build.
Stage built;

void ReadCells(Stage& stage, const StageMapData& map) {
    constexpr int maxSide = 50;
    stage.width = map.SetupData.MapWidth;
    stage.height = map.SetupData.MapHeight;
    // Sides from 0 to 50 pass. Checking the smaller one against 0 and the larger one against the
    // limit covers both.
    if (std::min(stage.width, stage.height) < 0 || std::max(stage.width, stage.height) > maxSide)
        Fail("expected a size of at most {0} x {0}, found {1} x {2}", maxSide, stage.width, stage.height);
    for (const MapData& entry : map.mapData) {
        const auto [x, y] = CellKey::Unpack(entry.id);
        // An entry outside the board costs only a warning, unlike a mistake inside a cell, which
        // stops the build.
        if (x >= stage.width || y >= stage.height) {
            Log::Warning("the map has an entry for the cell ({}, {}), outside of its {} x {} cells", x, y, stage.width,
                         stage.height);
            continue;
        }
        // Two entries for the same cell work on one CellSetup: layers and walls pile up, and a
        // later object replaces the earlier one. Parameters aren't carried over, since each entry
        // has its own reader.
        CellSetup& cell = stage.cells[entry.id];
        cell.x = x;
        cell.y = y;
        try {
            // The constructor does all the work; the reader itself isn't needed afterwards.
            CellReader(cell, entry.data);
        } catch (const MapError& error) {
            // Throws again with the position in front, because the parsing code below doesn't know
            // which cell it is reading.
            Fail("cell ({}, {}): {}", x, y, error.what());
        }
    }
}

void ReadModules(Stage& stage, const StageMapData& map) {
    for (const std::string& name : map.SetupData.ModuleTypeList) {
        const auto module = Parsing::ParseEnum<StageModuleType>(name);
        // Keeps the order of the map and drops repeats by a plain search.
        if (module != StageModuleType::None && std::ranges::find(stage.modules, module) == stage.modules.end())
            stage.modules.push_back(module);
    }
}

// "BombPopcorn:1:2": the element, its level and its weight, and the direction of what has one.
std::vector<SupplyItem> ReadSupplyItems(const std::string& list) {
    std::vector<SupplyItem> items;
    for (const std::string& text : Values::SplitToList(list)) {
        const auto fields = Values::SplitToListBy(text, ":");
        // Element and level are required. Weight and direction keep the defaults of SupplyItem if
        // they are left out, so "Red:1" has weight 1.
        if (fields.size() < 2) Fail("expected an element and a level like Red:1, found \"{}\"", text);
        SupplyItem item{Parsing::ParseEnum<ChipElement>(fields[0]), ParseNumber(fields[1], "level", 0, 999)};
        if (fields.size() > 2) item.weight = ParseNumber(fields[2], "weight", 0, 1'000'000);
        if (fields.size() > 3) item.direction = Parsing::ParseEnum<Direction>(fields[3]);
        if (item.element != Invalid) items.push_back(item); // Bad names were logged.
    }
    return items;
}

void ReadSupplyPoints(Stage& stage, const StageMapData& map) {
    for (const MapSupplyData& data : map.genData.supplyData) {
        SupplyPoint point{.x = CellKey::GetX(data.id), .y = CellKey::GetY(data.id)};
        // Each flag names the side opposite to the fall: l gives Right, and u gives Bottom.
        // Several flags combine, so l and u together give both.
        if (data.l) point.directions = point.directions | Direction::Right;
        if (data.r) point.directions = point.directions | Direction::Left;
        if (data.u) point.directions = point.directions | Direction::Bottom;
        if (data.d) point.directions = point.directions | Direction::Top;
        point.view = Parsing::ParseEnum<SupplyViewType>(data.view);
        point.sequence = ReadSupplyItems(data.seq);
        point.random = ReadSupplyItems(data.rand);
        // Unlike repeated cell entries, two supply points on one cell can't be merged, and emplace
        // would quietly keep the first.
        if (!stage.supplyPoints.emplace(data.id, point).second)
            Fail("two supply points at the cell ({}, {})", point.x, point.y);
    }
}

// ---- Goals that ask for everything there is ----

int CountOnCell(const CellSetup* cell, ChipElement target) {
    // An unnamed cell has no objects but can still be painted, so it counts for the lawn goal and
    // for nothing else.
    if (!cell) return target == BlockBrush;
    // The result is what this cell adds to the goal. Comparisons count as 0 or 1; some objects
    // below add more.
    const bool isTarget = cell->element == target;
    switch (target) {
    case Red:
    case Green:
    case Blue:
    case Yellow:
    case Purple:
    case MagnetN:
    case Merge_Door: return isTarget;
    // A box counts for two, a loose one for one.
    case BlockPierrot: return isTarget ? 1 : cell->element == BoxPierrot ? 2 : 0;
    case CoverBlock: {
        const auto layer = cell->GetLayerOfType<ObjectLayerInfo>();
        return layer && layer->element == target;
    }
    case BigBasic:
    case BigColor:
    case BigColorBomb:
    case BigDirection: {
        const auto layer = cell->GetLayerOfType<BigBlockLayerInfo>();
        // Adds the level instead of 1: a block with "lv.30" adds 30 to the goal.
        return isTarget && layer && layer->element == target ? layer->level : 0;
    }
    case BindIce:
    case BindLeaf: {
        const auto layer = cell->GetLayerOfType<BindLayerInfo>();
        return layer && layer->element == target;
    }
    case Fog:
    case DarkCloud: return cell->coverLayer == target;
    case BlockBrush: // Counts the cells that can be painted.
        return !ChipTypeRule::IsEverlasting(cell->element) && cell->IsOpenCell() && !cell->isPainted;
    case HiddenPicture: return cell->hidden && cell->hidden->element == target;
    case Cake: return isTarget ? cell->level : 0;
    case Duck: {
        if (isTarget) return 1;
        const auto layer = cell->GetLayerOfType<BigBlockLayerInfo>();
        // Ducks on the board and ducks still in a box both count.
        return layer && layer->element == DuckBox ? int(layer->contents.size()) : 0;
    }
    // With "lv.0" the block is there but adds nothing.
    case GroupMine: return isTarget && cell->level > 0;
    default: {
        // The target may stand for several elements, so its own row decides whether the cell's
        // element belongs to it. Invalid is ruled out first, as cells left to chance have no known
        // element yet.
        const auto* row = Table::IngameObject.TryGetIngameObjectByElementAndGrade(target);
        return cell->element != Invalid && row && row->HasMissionElement(cell->element);
    }
    }
}

// PotionAll and TubeAll are groups that no item equals directly. A random potion counts for the
// potion group, as its colour doesn't matter there.
bool GivesTarget(const SupplyItem& item, ChipElement target) {
    if (target == PotionAll) return ChipTypeRule::IsColourPotion(item.element) || item.element == PotionRandom;
    if (target == TubeAll) return ChipTypeRule::IsColourTube(item.element);
    return item.element == target;
}

int CountTargets(const Stage& stage, ChipElement target) {
    int count = 0;
    // Goes through coordinates instead of the stored cells, so that unnamed cells reach
    // CountOnCell too. On a stage of 3 x 3 cells whose map names just one wall, the lawn goal
    // becomes 8.
    for (int y = 0; y < stage.height; ++y)
        for (int x = 0; x < stage.width; ++x) count += CountOnCell(stage.Cell(x, y), target);
    // Only the fixed sequence counts, one per item. The random supply has no set number of chips
    // to add.
    for (const auto& [key, point] : stage.supplyPoints)
        count += int(
            std::ranges::count_if(point.sequence, [&](const SupplyItem& item) { return GivesTarget(item, target); }));
    return count;
}

void ReadMissions(Stage& stage, const StageMapData& map) {
    for (int slot = 0; slot < BoardConstants::MissionSlotCount; ++slot) {
        const MapMissionInfo& mission = map.SetupData.MissionInfos[size_t(slot)];
        // Unused places are skipped but the slot number is kept: goals in places 0 and 2 give two
        // targets with slots 0 and 2, so the index in the list isn't the slot.
        if (mission.itemID.empty()) continue;
        // A count of 0 in the map means as many as there are, which is why cells and supply points
        // have to be read before.
        const int count = mission.count != 0 ? mission.count : CountTargets(stage, mission.missionElement);
        stage.missions.push_back({slot, mission.missionElement, count});
    }
}

void WritePlayRecord() {
    PlayDB& play = UserData::GetPlayDB();
    // Assigns a whole new record, so fields not named here fall back to their defaults and nothing
    // of the previous play remains.
    play = {.StageId = IngameState::GetStageId(),
            .StartTurn = IngameState::GetTurnCount(),
            .StartHeart = Stages::GetPlayTicketCount(IngameState::CurrentType),
            .StartDia = RewardManager::GetDiamond()};
    UserData::SaveRecord(play);
}
}

namespace StageBuilder {
// The handler belongs to the whole function body and takes only MapError; other exceptions pass on
// to the caller.
bool Build() try {
    if (!IngameState::GetStageRecord() || !IngameState::GetStageMap()) return false;
    const StageMapData& map = *IngameState::GetStageMap();
    Stage stage;
    ReadCells(stage, map);
    ReadModules(stage, map);
    ReadSupplyPoints(stage, map);
    ReadMissions(stage, map);
    // From here on the new stage is in force. Nothing before this line touches the shared data,
    // and the play record is written only for a stage that could be built.
    built = std::move(stage);
    WritePlayRecord();
    return true;
} catch (const MapError& error) {
    Log::Error("stage {} can't be built: {}", IngameState::GetStageId(), error.what());
    return false;
}

const CellSetup* GetCellSetup(int x, int y) {
    return built.Cell(x, y);
}
// The reference leads into the shared stage, so a later Build changes what its holder sees.
const std::vector<StageModuleType>& GetModules() {
    return built.modules;
}
const std::vector<MissionTarget>& GetMissionTargets() {
    return built.missions;
}
// The targets are taken as given: a count of 0 isn't replaced by a count of the board here, as it
// is in ReadMissions.
void SetMissionTargets(std::vector<MissionTarget> targets) {
    built.missions = std::move(targets);
}
const std::map<int64_t, SupplyPoint>& GetSupplyPoints() {
    return built.supplyPoints;
}
}
