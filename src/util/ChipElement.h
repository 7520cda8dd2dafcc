// Every kind of object on the board. Their names are data: tables and stage maps contain them.
#pragma once
#include "engine/base/Reflect.h"

// One list feeds both the enum and its description, so the values and their names can't drift
// apart. Numbers follow the order from Invalid = 0, Red = 1 and Green = 2; an entry put in the
// middle shifts all those behind it, which matters wherever a number is stored or compared. Max
// has to stay last, since its value is then the count of the entries before it. Each line but the
// last needs its closing backslash.
#define CHIP_ELEMENTS                                                                                                  \
    Invalid, Red, Green, Blue, Yellow, Purple, NormalAll, Vertical, Horizontal, BigBomb, SmallBomb, Prism, MultiKite,  \
        Empty, AnyBasic, HorizVert, TotalBomb, AniGimmick, BlockCommon, BlockBasic, BlockSpecial, BlockDropBasic,      \
        BlockDropSpecial, BlockColor, BlockRed, BlockGreen, BlockBlue, BlockYellow, BlockPurple, BlockPierrot,         \
        SmallDirection, MagnetS, MagnetN, MailBox, Oyster, ShieldBlock, CoverBlock, NormalChip, BoxPierrot, BoxGift,   \
        GenPurple, GenRed, GenGreen, GenBlue, GenYellow, BigBasic, BigColor, BigColorBomb, BigDirection, GroupNormal,  \
        BindIce, BindLeaf, Fog, DarkCloud, Paint, BlockBrush, WallIronH, WallIronV, WallWoodH, WallWoodV, Stone,       \
        Curtain, Knot_P, Knot_Y, DirectionRocket, BlockDropJewelbox, Biscuit_H, Biscuit_V, BiscuitAll, PotionRed,      \
        PotionGreen, PotionBlue, PotionYellow, PotionPurple, PotionRandom, PotionAll, Merge_Key, Merge_Door,           \
        RockyRock, BombPopcorn, HiddenCoverTile, HiddenPicture, TubeRed, TubeGreen, TubeBlue, TubeYellow, TubePink,    \
        TubeAll, Sandwich, OrderRemove, Cake, Firework, FireworkRocket, DuckBox, Duck, DragonEgg, Champagne_U,         \
        Champagne_D, Champagne_L, Champagne_R, Candle, GroupMine, GroupMine_Empty, All, Max

enum class ChipElement : int { CHIP_ELEMENTS };
DESCRIBE_ENUM(ChipElement, CHIP_ELEMENTS)
