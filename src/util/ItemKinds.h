// The items that the rules know by their ids, and the kinds of amounts.
#pragma once
#include "engine/base/Reflect.h"

namespace FixedItemId {
constexpr int Cash = -9999, Gold = 1, Heart = 2, Skinpart = 3, Diamond = 4, NHeart = 5, Oheart = 6, TowerTicket = 7,
              Qelcoin = 8, DualHeart = 9, StarterStripe = 11, StartSpinner = 12, StarterRainbow = 13,
              StarterPointBooster = 14, BoosterHammer = 21, BoosterStripe = 22, BoosterRainbow = 23, OccupyDefence = 31,
              OccupyBomb = 32, OccupyRandomGet = 33, ConquestPoint = 41, NormalDice = 50, OneEyeDice = 51,
              SixEyeDice = 52, DicePoint = 60, WaffleDish = 61, FreeGold = 94, PaidGold = 95, EventCoin = 96,
              FreeDiamond = 97, PaidDiamond = 98, Star = 99, KeepGoing = 201;
}

enum class ItemApplyMode { Add, Set };
enum class GoodsType { Heart, Gold, Diamond, SummonTicket, PassCoin, Star, TowerTicket, OccupyHeart, NHeart, Max };
DESCRIBE_ENUM(GoodsType, Heart, Gold, Diamond, SummonTicket, PassCoin, Star, TowerTicket, OccupyHeart, NHeart, Max)

// The new things that can start a lesson.
enum class TutorialGetRewardKind { None, Skin, Character, Profile, Item };
DESCRIBE_ENUM(TutorialGetRewardKind, None, Skin, Character, Profile, Item)
