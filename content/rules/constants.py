"""The constants that the rules are tuned by, and ItemIngame: the items that act in a stage."""
from figures import id_of
from goods import CAN, ITEMS, KITE, PINWHEEL, POINTS, PRISM, ROCKET, TROWEL
from rows import constants, table

# ---- Start items and boosters: what they do, and the stage from which they are offered ----
STARTERS = {ROCKET: 10, KITE: 14, PRISM: 19, POINTS: 24}
BOOSTERS = {TROWEL: 8, CAN: 12, PINWHEEL: 17}

PLACES = {ROCKET: 'Horizontal', KITE: 'SmallBomb', PRISM: 'Prism', POINTS: 'ScoreBonus'}
USES = {TROWEL: ('BreakChip', 'All'), CAN: ('BreakChipStripe', 'All'), PINWHEEL: ('BreakChipColor', 'Normal')}
COUNTED_AS = {ROCKET: 'UseStarterStripeCount', KITE: 'UseStartSpinner', PRISM: 'UseStarterRainbowCount',
              POINTS: 'UseStarterPointBoosterCount', TROWEL: 'UseIngaemHammer', CAN: 'UseIngaemStripe',
              PINWHEEL: 'UseIngaemRainbow'}
MORE_SCORE = 20  # percent
UNFIT_FOR_NAMES = r"[^{letters} ._'’-]|\p{DI}"  # Some letters can't be seen.


def offered_from(items):
    """For each stage that adds one: the stage, then all that are offered from there on."""
    for stage in items.values():
        yield [stage] + [id for id, first in items.items() if first <= stage]


constants(**{
    'MaxHeart': 5, 'MaxHeartWithPass': 8, 'HeartRefillMinutes': 20, 'NightHeartRefillMinutes': 30,
    'MaxFreeOccupyHeart': 5, 'MaxPaidOccupyHeart': 99, 'OccupyHeartRefillMax': 5, 'OccupyHeartPurchaseCap': 10,
    'TowerTicketRefillMax': 3,
    **{f'StartBooster{i}': id for i, id in enumerate(STARTERS)},
    **{f'IngameBooster{i}': id for i, id in enumerate(BOOSTERS)},
    **{f'StartItems{i}': entry for i, entry in enumerate(offered_from(STARTERS))},
    **{f'BoosterItems{i}': entry for i, entry in enumerate(offered_from(BOOSTERS))},

    'NightPlayStage': 20, 'NightModeZones': '10001;10002', 'BonusTurnTries': 5, 'CollectionOpenStage': 18,
    'BackgroundLimit': 1800, 'IngameMusic': 'stage', 'NightMusic': 'stage-night', 'HardMusic': 'stage-hard', 'SplashDamageDelay': 0.05,
    'Item31SeasonValue': 50, 'Item32SeasonValue': 80, 'Item33SeasonValue': 120,

    # The board: seconds but where another unit is named.
    'BoardFrame': 0.016666, 'DragThreshold': 22, 'ShuffleLimit': 3,
    'StrictAvoidChance': 300, 'AvoidComboLimit': 2, 'FeverColorCount': 5, 'HintStartDelay': 5, 'HintInterval': 0.5, 'HintShowTime': 0.5,
    'RecommendHintStartDelay': 2, 'RecommendHintInterval': 0.5, 'RecommendHintShowTime': 0.5,
    'FeverWeightHorizontal': 3, 'FeverWeightVertical': 3, 'FeverWeightSmallBomb': 2, 'FeverWeightBigBomb': 2,
    'TubeChangeCount': 3, 'AllClearWaveStep': 0.05, 'KnotForceDelay': 0.1, 'ConditionFlightTime': 0.7,
    'CoverIdleMaxPlaying': 2, 'CoverIdleChance': 0.3, 'CoverIdleDelayMin': 1, 'CoverIdleDelayMax': 4,
    'CoverIdleSkipDelayMin': 2, 'CoverIdleSkipDelayMax': 5, 'CoverIdleMaxSkips': 4,

    # The HUD of a stage.
    'LowTurns': 5, 'GravityStageBottom': 0, 'GravityStageTop': 0, 'GravityStageLeft': 21, 'GravityStageRight': 22,

    # The end of a stage.
    'ClearGold': 40, 'HardClearGold': 70, 'VeryHardClearGold': 120, 'RepeatClearGold': 60, 'LeagueClearGold': 60,
    'NightClearGold': 60, 'LeftoverTurnGold': 5, 'FeverSpeed': 1.5, 'TurnOfferLimit': -1, 'BonusTurns': 2,

    'PassQuestMinStage': 10, 'TimeAttackMinutes': 30, 'TimeAttackDrawLimit': 5, 'PassCoinGold': 1,
    'MonthlyAttendanceOpenStage': 5, 'WeeklyAttendanceOpenStage': 5, 'CoffeeOpenStage': 10, 'ExperimentOpenStage': 15,
    'ExperimentNightOpenStage': 25, 'GetSkinOpenStage': 12, 'BlockMakingOpenStage': 15, 'RunningRankTarget': 100, 'EventShopSkinStage': 20,
    'ShopOpenStage': 12, 'PassGoodsOpenStage': 10, 'ShopBonusOpenStage': 15, 'ShopBonusLimit': 3, 'NicknamePrice': 500,
    'ShopBonusFriend': id_of('Hazel'), 'ShopBonusCalls': ['SHOP_BONUS_CALL_1', 'SHOP_BONUS_CALL_2'],

    'TypedNicknamePattern': UNFIT_FOR_NAMES, 'TypedSentencePattern': r'[<>\\]', 'LoginRewardStage': 8, 'LoginRewardCount': 100,
    'ChatMaskLength': 5, 'NicknameFirstPattern': UNFIT_FOR_NAMES, 'NicknameThirdPattern': UNFIT_FOR_NAMES,
    'LobbyFigureScale': 0.62, 'ProfileFigureScale': 1.25, 'RevealFigureScale': 1.7, 'StartFigureScale': 0.95, 'FriendFigureScale': 1.9, 'StepFigureScale': 0.55, 'WishFigureScale': 0.7, 'SentFigureScale': 0.6, 'CharacterChoiceStage': 4, 'WalkSeconds': 1.2, 'SpeechSeconds': 2, 'PinchSpeed': 150,
    'StartButtonStage': 1, 'StarAdventureOpenStage': 7, 'AchievementOpenStage': 3, 'PassOpenStage': 10,
    'WishLampOpenStage': 22,
    'NicknameMinLength': 2, 'NicknameMaxLength': 12, 'NicknameMinBytes': 2, 'NicknameMaxBytes': 36,
    'NoticeShortcut': 'https://petalkin.example/notices',
})

table('ItemIngame', [{
    'Id': id, 'ShopID': 30_000 + id, 'CountKey': COUNTED_AS[id],
    'ItemType': 'Starter' if id in STARTERS else 'Booster',
    'UseType': USES.get(id, ('',))[0], 'NameAlias': 'ITEM_' + ITEMS[id][0].upper(),
    'DescAlias': 'ITEM_' + ITEMS[id][0].upper() + '_DESC', 'BoostRelation': USES.get(id, ('', ''))[1],
    'ObjectName': PLACES.get(id), 'Parameter': MORE_SCORE if id == POINTS else 1 if id in STARTERS else None,
    'StartFx': 'Tool_Select',
    'TouchFx': {TROWEL: 'Item_Ingame_Trowel', CAN: 'Item_Ingame_Can', PINWHEEL: 'Item_Ingame_Pinwheel'}.get(id),
    'StartSfx': 'special-born' if id in STARTERS else None,
    'TouchSfx': {TROWEL: 'select', CAN: 'select', PINWHEEL: 'prism-sweep'}.get(id),
    'ApplySfx': {TROWEL: 'wood-hit', CAN: 'rocket'}.get(id), 'StartStageID': stage,
} for id, stage in {**STARTERS, **BOOSTERS}.items()])
