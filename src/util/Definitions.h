// Names and measures that board, stage and screens share.
#pragma once
#include "engine/base/ForEach.h"
#include "engine/base/Math.h"
#include <string_view>

namespace ColorDefine {
// Channels run from 0 to 1, with alpha last. Gold starts from 0 to 255 values, and the float
// divisor matters: 183 / 255.f gives about 0.72, where integer division would give 0.
constexpr Color DimGray{0.3f, 0.3f, 0.3f, 1}, LightGray{0.6f, 0.6f, 0.6f, 1},
    Gold{249 / 255.f, 183 / 255.f, 8 / 255.f, 1};
}

namespace ScreenDefine {
constexpr int ReferenceWidth = 1280, ReferenceHeight = 720;
constexpr int TargetFrameRate = 60;
// Still below the largest 32-bit int, 2'147'483'647, so about 47 million can be added to it before
// it overflows.
constexpr int Unlimited = 2'100'000'000; // The count that means no limit.
}

// The text is made from the identifier itself, so the two can't drift apart: Ingame_Shuffle holds
// "Ingame_Shuffle". The first parameter takes the _ handed to FOR_EACH and is dropped.
#define NAME(_, name) constexpr std::string_view name = #name;

// Effects, by their rows in the effect table.
namespace FxNameDefine {
// Renaming a constant here also changes the text that is looked up, so the row in the effect table
// has to be renamed with it. The odd mix of cases, as in Block_Object_darkcloud_Idle, is part of
// the key.
FOR_EACH(NAME, _, Block_Object_Magnet_N_Glow, Block_Object_Magnet_S_Glow, Block_Object_Magnet_Lay,
         Block_Object_Magnet_Hit, Ingame_Recommend_Match, Ingame_Hint_Match, Ingame_Bonus_Remain_Moves_Fly,
         Block_Special_Match_Block, Ingame_Bonus_Coin_Fly, Ingame_Result_Fly_End, Ingame_Block_Swap,
         Ingame_Block_Select, Block_Object_Yarn_Edge_Left, Block_Object_Yarn_Edge_Right, Block_Object_Yarn_Edge_Top,
         Block_Object_Yarn_Edge_Bottom, Ingame_Shuffle, Ingame_Combo_Prefab_Name, Ingame_BlockMaking_Info_Prefab_Name,
         Ingame_Gravity_Background_Way_Trail_RL, Ingame_Gravity_Background_Way_Trail_TD, Ingame_Bonus_BG_Glow,
         Ingame_Bonus_Dot, Block_Object_Big_Block_Dynamite_Destroy, Block_Special_Horizontal_Fly,
         Block_Special_Vertical_Fly, Block_Special_Small_Bomb_Burst, Block_Special_Small_Bomb_Hit,
         Block_Special_Prism_Remove, Item_Ingame_Rainbow_Hit, Block_Special_Combine_Left, Block_Special_Combine_Right,
         Block_Special_Combine_Up, Block_Special_Combine_Down, Block_Object_Curtain_Count,
         Block_Object_Curtain_Center_Destroy, Block_Object_Curtain_Destroy, Block_Special_Prism_Burst,
         Block_Special_Prism_Trail, Block_Special_FX_target, Item_Ingame_Rainbow_Move, Ingame_Bonus_Coin_FlyEnd,
         Item_Ingame_Buy, Block_Special_Line_Block_Base_Glow, Ingame_Combo_Move_End, Block_Object_darkcloud_Idle,
         Block_Object_order_remove_Active, Block_Object_firework_rocket_Hit)
}

// Animations of board objects.
namespace ObjectAnimDefine {
// The endings for directions aren't uniform: gravity uses top and bottom, while the other groups
// use up and down. A name put together at run time has to follow that.
FOR_EACH(NAME, _, OB_idle, OB_combine, OB_create, OB_remove, OB_hit, OB_quake, OB_active, OB_shake, OB_stable, OB_bind,
         OB_hint, OB_upgrade, OB_move, OB_off, OB_on_create, OB_off_create, OB_on_idle, OB_off_idle, OB_on_left,
         OB_off_left, OB_on_right, OB_off_right, OB_on_up, OB_off_up, OB_on_down, OB_off_down, OB_change_down,
         OB_change_up, OB_change_left, OB_change_right, OB_hit_down, OB_hit_up, OB_hit_left, OB_hit_right, OB_idle_down,
         OB_idle_up, OB_idle_left, OB_idle_right, OB_remove_down, OB_remove_up, OB_remove_left, OB_remove_right,
         OB_gravity_left, OB_gravity_right, OB_gravity_top, OB_gravity_bottom)
}

#undef NAME
