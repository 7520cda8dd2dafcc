// The kinds of popups. The PopupType table says which template shows each.
#pragma once
#include "engine/base/Reflect.h"

// One list makes both the enumeration and its description, so a name can't be in one and missing
// from the other. Values follow the position: None is 0, Authority 1, NotifyShop 2. A name put in
// the middle shifts all later ones, which matters wherever a number is stored. Max stays last, so
// that it equals the count of names before it. Each line but the last needs its backslash.
#define POPUP_IDS                                                                                                      \
    None, Authority, NotifyShop, Notification, Cheat, StageStart, TurnAdd, StageClearReward, StageExit, NoMoreMatch,   \
        BaseReward, Notify, NotifyCost, NotifyNotice, NotifyReward, NotEnoughGoods, NoticeList, RewardCharacter,       \
        RewardSelectPiece, RewardResult, RewardResultWishLamp, RewardResultEvent, Worldmap, WishLampProceeding,        \
        WishLampStart, WishLampGuide, GuildTowerGuide, GuildOccupyInfo, NightModeMoveGuide, NightHeartPocket,          \
        LeagueGuide, CharacterInfo, CharacterAlbumGuide, HeartPocket, ZoneUpdateReady, PurchaseComplete,               \
        PurchaseConfirm, PurchaseSkinInfo, PurchaseBattlePass, PurchasePackage, PurchaseRefundRule, Profile,           \
        ProfileEquipment, NicknameChange, BattlePassUnavailable, BattlePassSalesPitch, BattlePassGuide,                \
        BattlePassTicketPocket, TextureGuide, Option, OptionLanguage, OptionCredit, OptionAccessibility,               \
        CharacterSkill, SkinPreview, GameExit, GoodsInfo, BlockEventInfo, Connecting, CollectionGuide,                 \
        StarAdventureGuide, ShopBonusJoin, QelPassPurchase, QelPassUnavailable, QelPassSalesPitch, QelPassGuide,       \
        QelPassTicketPocket, Epilogue, NightCookie, Max

enum class PopupId : int { POPUP_IDS };
DESCRIBE_ENUM(PopupId, POPUP_IDS)
