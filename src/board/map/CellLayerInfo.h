// What the map says about an object besides its element and level. The chip keeps this record.
#pragma once
#include "util/ChipElement.h"
#include "util/Elements.h"
#include <memory>
#include <utility>
#include <vector>

struct CellLayerInfo {
    explicit CellLayerInfo(ChipElement element, int level = 0) : element(element), level(level) {}
    virtual ~CellLayerInfo() = default;
    ChipElement element;
    int level;
};
using LayerInfoRef = std::shared_ptr<const CellLayerInfo>;

struct BindLayerInfo : CellLayerInfo { // Ice or leaves on the chip.
    using CellLayerInfo::CellLayerInfo;
};

struct ObjectLayerInfo : CellLayerInfo { // A bed or tile below the chip.
    using CellLayerInfo::CellLayerInfo;
};

struct DirectionLayerInfo : CellLayerInfo {
    DirectionLayerInfo(ChipElement element, int level, Direction direction)
        : CellLayerInfo(element, level), direction(direction) {}
    Direction direction;
};

struct ChipListLayerInfo : CellLayerInfo { // The objects in a box.
    ChipListLayerInfo(ChipElement element, std::vector<ChipElement> elements)
        : CellLayerInfo(element), elements(std::move(elements)) {}
    std::vector<ChipElement> elements;
};

struct SizedLayerInfo : CellLayerInfo { // A block of several cells, anchored at its upper left one.
    SizedLayerInfo(ChipElement element, int level, int width, int height)
        : CellLayerInfo(element, level), width(width), height(height) {}
    int width, height;
};

struct SizedTargetLayerInfo : SizedLayerInfo { // A bottle: what fills it, and where it shoots.
    using SizedLayerInfo::SizedLayerInfo;
    int sequence = 1;
    ChipElement conditionElement = ChipElement::Invalid;
    int conditionCount = 1;
    Direction direction = Direction::Invalid;
};

struct BigBlockLayerInfo : CellLayerInfo {
    BigBlockLayerInfo(ChipElement element, int width, int height, int level, Direction direction)
        : CellLayerInfo(element, level), width(width), height(height), direction(direction) {}
    int width, height;
    Direction direction;                               // Splashes hurt it only under this gravity. Invalid: always.
    std::vector<std::pair<ChipElement, int>> contents; // How many pieces it has of each colour.
};
