// The kinds of things on the board, of hits and of events. Their names are data: tables and stage maps hold them.
#pragma once
#include "engine/base/Reflect.h"

enum class ChipElement : int; // See util/ChipElement.h.
enum class IngameObjectType : int { Invalid, Normal, SpecialChip, Block, BigBlock, BrushChip, Wall, Magnet, Max };
DESCRIBE_ENUM(IngameObjectType, Invalid, Normal, SpecialChip, Block, BigBlock, BrushChip, Wall, Magnet, Max)

// The cause of a hit.
enum class DamageType : int { Invalid, Match, Magic, Fever, Prism, BoosterItem, Splash, PrismSplash, Force, Merge };
DESCRIBE_ENUM(DamageType, Invalid, Match, Magic, Fever, Prism, BoosterItem, Splash, PrismSplash, Force, Merge)

// The objects that a goal counts, and where its counts are shown.
enum class MissionType : int {
    Invalid,
    BreakChip,
    DamageChip,
    SlotPaint,
    Merge,
    PlayGimmick,
    FindHidden,
    LifeZero,
    Max
};
DESCRIBE_ENUM(MissionType, Invalid, BreakChip, DamageChip, SlotPaint, Merge, PlayGimmick, FindHidden, LifeZero, Max)

enum class MissionPlyType : int { None, Mission, TargetGimmick, Max };
DESCRIBE_ENUM(MissionPlyType, None, Mission, TargetGimmick, Max)

// Walls between cells. Iron breaks by magic alone.
enum class BarrierKind : int { None = -1, Normal = 0, Iron = 1 };
DESCRIBE_ENUM(BarrierKind, None, Normal, Iron)

// When an object hands out others.
enum class GenerateType : int { Invalid, Damage, Break, BigBlockDamage, Max };
DESCRIBE_ENUM(GenerateType, Invalid, Damage, Break, BigBlockDamage, Max)

enum class ChipEventType : int {
    MatchCheck,
    Move,
    Damage,
    Break,
    Exit,
    SequenceDamageMagic,
    FeverSequence,
    SpecialMatch,
    Change
};
DESCRIBE_ENUM(ChipEventType, MatchCheck, Move, Damage, Break, Exit, SequenceDamageMagic, FeverSequence, SpecialMatch,
              Change)

// One bit each.
enum class ChipEventState : int { Playing = 1, Waiting = 2, All = 3 };
DESCRIBE_ENUM(ChipEventState, Playing, Waiting, All)

// Main and Sub are the two chips of a swap.
enum class ChipActionType : int { Invalid, Break, Damage, Drop, RollbackMain, RollbackSub, SwapMain, SwapSub, Max };
DESCRIBE_ENUM(ChipActionType, Invalid, Break, Damage, Drop, RollbackMain, RollbackSub, SwapMain, SwapSub, Max)

// Sides of a cell, one bit each; two sides also name the neighbour between them. Rows grow downwards: the top neighbour
// has the smaller y.
enum class Direction : int {
    Invalid = 0,
    Left = 1,
    Right = 2,
    RightLeft = 3,
    Top = 4,
    TopLeft = 5,
    TopRight = 6,
    LeftTopRight = 7,
    Bottom = 8,
    BottomLeft = 9,
    BottomRight = 10,
    LeftBottomRight = 11,
    TopBottom = 12,
    TopBottomLeft = 13,
    TopBottomRight = 14,
    All = 15,
    CornerTopRight = 16,
    CornerBottomRight = 32,
    CornerTopLeft = 64,
    CornerBottomLeft = 128
};
DESCRIBE_ENUM(Direction, Invalid, Left, Right, RightLeft, Top, TopLeft, TopRight, LeftTopRight, Bottom, BottomLeft,
              BottomRight, LeftBottomRight, TopBottom, TopBottomLeft, TopBottomRight, All, CornerTopRight,
              CornerBottomRight, CornerTopLeft, CornerBottomLeft)
