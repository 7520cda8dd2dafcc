"""What comes and goes with the seasons. When it runs stands in ServerEvents.json; everything has the group 1."""
from animals import id_of
from goods import (CAN, CHOICE_BOX, DIAMOND, EVENT_COIN, GOLD, HEART, KITE, NIGHT_HEART, PINWHEEL, PRISM, RANDOM_BOX, ROCKET, THREAD,
                   TROWEL, endless, item, reward)
from rows import table

GROUP = 1

# ---- The contents that events run, by their kind ----
CONTENTS = {
    1: 'PASS_EVENT', 310: 'GUILD_TOWER', 311: 'GUILD_OCCUPATION', 312: 'GUILD_CONQUEST', 401: 'ALL_CLEAR_RANK', 402: 'ALL_CLEAR_DAILY',
    703: 'GUILD_CONTRIBUTION_EVENT', 1000: 'ATTEND_W', 1001: 'ATTEND_M', 1002: 'GATHER', 1003: 'RETURN1', 1004: 'PRE_RESERVE',
    1005: 'PRIVATE_CLEAR', 1006: 'PRIVATE_CON_CLEAR', 1007: 'GET_SKIN', 1008: 'BLOCK_MAKING', 1009: 'PLAY_REWARD1',
    1010: 'PLAY_REWARD2', 1011: 'EVENTSHOP', 1012: 'NIGHT_PRIVATE_CLEAR', 1013: 'PLAY_REWARD', 1014: 'STEPREWARD',
    1015: 'MAINTENANCE_REWARD', 1016: 'RUNNING', 1017: 'DESSERT', 1018: 'DICE', 1019: 'WAFFLE', 2001: 'PERIOD_SHOP', 2002: 'BONUS_SHOP',
}
OF_GUILDS = (310, 311, 312, 703)
table('Content', [{
    'Id': id, 'ContentScoreType': 'contentScoreType_STAGECLEAR' if id in (401, 402, 1016) else None,
    'ContentTargetType': 'contentTargetType_' + ('GUILD' if id in OF_GUILDS else 'USER'), 'ContentPeriodType': 'contentPeriodType_EVENT',
    'RankGroupType': 'rankGroupType_GUILD' if id in OF_GUILDS else 'rankGroupType_SEQUENCE' if id in (401, 402, 1016) else None,
    'EventType': 'eventType_' + kind} for id, kind in CONTENTS.items()])

# ---- Attendance: a present each day of four weeks, and one list for the month with a guest at its end ----
WEEK = [item(GOLD, 200), item(ROCKET), item(HEART, 2), item(KITE), item(DIAMOND, 5), item(RANDOM_BOX, 3), item(301)]
MONTH = [item(GOLD, 100), item(ROCKET), item(TROWEL), item(DIAMOND, 3), endless(HEART, 15), item(GOLD, 300), item(PRISM)]
GREAT_DAYS = {7: item(302), 14: ('Character', id_of('Daisy'), 1), 21: item(THREAD, 50), 28: ('Character', id_of('Willow_Festival'), 1)}

colours = {'TitleColor': ['#fffdf2', '#7f001d'], 'DescColor': ['#43284f', '#fffaee'], 'CautionColor': ['#8a6a80', '#fffaee']}
table('Attendance', [{'Id': n, 'AttendenceType': 'attendenceType_' + kind, 'Title': f'ATTENDANCE_{kind}', 'Description': f'ATTENDANCE_{kind}_DESC',
                      'EventFormType': 'Default', **colours} for n, kind in ((1, 'MONTHLY'), (2, 'WEEKLY'))])
weeks = [(week, day, (kind, id, count * (1 + week // 3))) for week in range(1, 5) for day, (kind, id, count) in enumerate(WEEK, 1)]
month = [(0, day, GREAT_DAYS.get(day, MONTH[day % len(MONTH)])) for day in range(1, 29)]
table('AttendanceReward', [{'Id': 100 * GROUP + n, 'GroupId': GROUP, 'WeekCount': week, 'Step': step, **reward(goods), 'RewardDayColor': ['#43284f']}
                           for n, (week, step, goods) in enumerate(weeks + month, 1)])

# ---- The event hub: its first entry is where Orchid waits ----
HUB = ['GetSkin', 'MonthlyAttendance', 'WeeklyAttendance', 'Coffee', 'PreReserve', 'Experiment', 'ExperimentNight', 'BlockMaking',
       'PlayReward_1', 'MarketReward', 'PlayReward', 'MaintenanceReward']
table('EventHub', [{'Id': n, 'EventHubType': kind, 'TableId': GROUP if kind == 'GetSkin' else 0, 'TabLocale': f'EVENT_{kind.upper()}', 'Order': n}
                   for n, kind in enumerate(HUB, 1)])
table('SeasonEvent', [{'Id': GROUP, 'ItemId': EVENT_COIN, 'CharacterId': id_of('Orchid'), 'AbilityValueColor': '#9a45dc', 'Title': 'SEASON_1',
                       'Desc2': 'SEASON_1_DESC', 'AcquireType': ['getType_EVENT', 'getType_SHOP']}])


# ---- Events that go up step by step ----
def ladder(name, steps, **columns):
    """A row for each step: the count that reaches it, and its present."""
    count_column, id, count = columns['count'], columns.get('id', 'RewardId'), columns.get('reward_count', 'RewardCount')
    return name, [{'Id': 100 * GROUP + step, columns.get('group', 'GroupId'): GROUP, **({} if columns.get('no_step') else {'Step': step}),
                   count_column: goal, **(reward(goods, id=id, count=count) if goods else {}), **columns.get('more', {})}
                  for step, (goal, goods) in enumerate(steps, 1)]


table(*ladder('PiggyBank', [(100, None), (250, None), (500, None)], count='StepGoalCount'))
table(*ladder('PrivateWinningEvent', [(2, item(GOLD, 200)), (4, item(KITE)), (6, item(DIAMOND, 8)), (8, item(PRISM, 2)), (10, item(303))],
              count='WinningStreakGoal'))
table(*ladder('LevelClearEvent', [(5, item(GOLD, 250)), (12, item(ROCKET, 2)), (20, item(DIAMOND, 10)), (30, item(302)), (45, item(303))],
              count='ClearCount', id='RewardID', more={'AtlasName': 'Icons', 'IconName': 'Event_Experiment', 'EventFormType': 'Default', **colours}))
table(*ladder('WaffleReward', [(10, item(GOLD, 300)), (30, item(CAN, 2)), (60, item(DIAMOND, 15)), (100, item(303))], count='ReqPoint',
              group='Group', no_step=True))

table('PlayReward', [{'Group': GROUP, **reward(item(302)), 'Title': 'PLAYREWARD_1', 'TitleColor': '#fffdf2', 'TitleEffectColor': '#7f001d',
                      'Subtitle': 'PLAYREWARD_1_SUBTITLE', 'SubTitleColor': '#43284f', 'SubTitleEffectColor': '#fffaee',
                      'RewardTitle': 'PLAYREWARD_1_REWARD', 'Img': 'Scene_Meadow', 'ArrayRewardLocale': ['PACKAGE_302'],
                      'PlayRewardDesginType': 'Normal'}])
table('OnetimeReward', [{'Id': n, 'Title': f'ONETIME_{kind}', 'Desc': f'ONETIME_{kind}_DESC', 'EventType': 'eventType_' + kind, 'ReqValue': value,
                         **reward(goods)} for n, (kind, value, goods) in enumerate((('RETURN1', 3, item(302)), ('RETURN1', 7, item(303)),
                                                                                     ('PRE_RESERVE', 1, item(304))), 1)])

# ---- The dice game: a round of twelve cells, a gauge for rounds, and one present that is drawn ----
BOARD = ['BOARD', 'BOARD', 'BOARD_ONEMORE', 'BOARD', 'BOARD_HOLE', 'BOARD', 'BOARD', 'BOARD_ONEMORE', 'BOARD', 'BOARD', 'BOARD_HOLE', 'BOARD_LAST']
CELLS = [item(GOLD, 100), item(ROCKET), item(GOLD, 200), item(KITE), item(DIAMOND, 3), item(TROWEL)]
dice = [(kind, cell, CELLS[cell % len(CELLS)] if kind in ('BOARD', 'BOARD_LAST') else None) for cell, kind in enumerate(BOARD, 1)]
dice += [('GAGE', 1, item(GOLD, 500)), ('GAGE', 3, item(DIAMOND, 20)), ('GAGE', 5, item(303)), ('RANDOM', 0, item(341))]
table('DiceEvent', [{'Id': GROUP, 'Title': 'DICE_1', 'Img': 'Scene_Adventure', 'ReqLevel': 15, 'Rotation': True, 'DefaultDice': 5}])
table('DiceEventReward', [{'Id': n, 'GroupId': GROUP, 'DiceRewardType': 'diceEventRewardType_' + kind, 'Step': step, **reward(goods)}
                          for n, (kind, step, goods) in enumerate(dice, 1)])

# ---- Baking ----
WAFFLES = {'HONEY': (3, [62, 63, 64]), 'STRAWBERRY': (4, [62, 63, 65]), 'BLUEBERRY': (4, [62, 63, 66]), 'GARDEN': (8, [62, 63, 64, 65, 66])}
table('Waffle', [{'Id': n, 'Locale': 'WAFFLE_' + name, 'Point': points, 'MaterialID': needs} for n, (name, (points, needs)) in enumerate(WAFFLES.items(), 1)])
DESSERTS = {'PUDDING': (30, 5, 1, {71: 2, 73: 1}), 'MOUSSE': (60, 12, 2, {74: 2, 75: 2}), 'TART': (120, 25, 3, {72: 2, 73: 2, 76: 1})}
table('Dessert', [{'Id': n, 'Locale': 'DESSERT_' + name, 'Cooktime': minutes, 'Getpoint': points, 'Reqmember': members, 'MaterialID': list(needs),
                   'MaterialCount': list(needs.values())} for n, (name, (minutes, points, members, needs)) in enumerate(DESSERTS.items(), 1)])
table('DessertIngredient', [{'Id': id, 'Locale': 'ITEM_' + name, 'Getrate': [rate, rate / 2]} for id, name, rate in (
    (71, 'MILK', 30.0), (72, 'BUTTER', 20.0), (73, 'SUGAR', 25.0), (74, 'CREAM', 12.0), (75, 'CHOCOLATE', 8.0), (76, 'MINT', 5.0))])
table('DessertSlot', [{'Id': n, 'Score': score, **reward(goods)} for n, (score, goods) in enumerate(
    ((20, item(GOLD, 400)), (60, item(PINWHEEL)), (120, item(DIAMOND, 15)), (200, item(304))), 1)])

# ---- Rankings: grades by what was reached, and the first three of each ----
RANKED = {101: 'GUILD_TOWER', 102: 'GUILD_OCCUPATION', 1004: 'ALL_CLEAR_RANK', 1031: 'RUNNING'}
GRADES = [(1, 100, item(304)), (2, 50, item(303)), (3, 20, item(302)), (4, 5, item(GOLD, 500))]
FIRST_THREE = [item(DIAMOND, 100), item(DIAMOND, 60), item(DIAMOND, 30)]
ranks = [(number, event, place, 0, 0, goods) for number, event in RANKED.items() for place, goods in enumerate(FIRST_THREE, 1)]
ranks += [(number, event, 0, total, grade, goods) for number, event in RANKED.items() for grade, total, goods in GRADES]
table('RankReward', [{'Id': n, 'EventType': 'eventType_' + event, 'EventTypeValue': number, 'Group': GROUP, 'Number': place, 'Sum': total,
                      **reward(goods), 'Grade': grade} for n, (number, event, place, total, grade, goods) in enumerate(ranks, 1)])

# ---- The league ----
LEAGUE = ['NEW_BRONZE', 'NEW_SILVER', 'NEW_GOLD', 'NEW_PLATINUM', 'NEW_DIA', 'NEW_DIA2', 'NEW_DIA3', 'NEW_DIA4', 'NEW_DIA5']
PLACES = [(1, 1, 5), (2, 3, 3), (4, 10, 2), (11, 30, 1)]
table('LeagueGrade', [{'Grade': 101 + n, 'NextGrade': 102 + n if n < len(LEAGUE) - 1 else 0, 'PreGrade': 100 + n if n else 0, 'HeadCount': 50,
                       'GradeUp': 15, 'Keep': 25, 'GradeDown': 10 if n else 0, 'Atlas': 'Marks', 'Sprite': f'League_{101 + n}'} for n in range(len(LEAGUE))])
league = [(n, grade, places) for n, grade in enumerate(LEAGUE) for places in PLACES]
table('LeagueReward', [{'Id': row, 'EventType': 'eventType_ALL_CLEAR_RANK', 'EventTypeValue': 1004, 'Grade': 'leagueGrade_' + grade, 'StartRank': first,
                        'LastRank': last, **reward(item(DIAMOND, share * (4 + 2 * n))), 'ItemAtlas': 'Items', 'ItemIcon': 'Diamond',
                        **reward(item(GOLD, share * 100 * (n + 1)), 'DataGroupType2', 'RewardId2', 'RewardCount2'), 'ItemAtlas2': 'Items',
                        'ItemIcon2': 'Gold'} for row, (n, grade, (first, last, share)) in enumerate(league, 1)])
table('LeagueTurnInfo', [{'LeagueLevel': level, 'MinusTurn': percent} for level, percent in
                         ((1, 0), (10, 5), (20, 10), (35, 15), (50, 20), (75, 25), (100, 30))])

# ---- Guilds ----
CONTRIBUTIONS = {'GuildAttend': 5, 'GuildHeartRequest': 1, 'GuildHeartHelp': 3, 'StageClear': 2, 'GuildTowerStageClear': 6,
                 'GuildOccupationStageClear': 6, 'KeepGoing': 8, 'GuildTowerJoin': 4, 'GuildOccupationJoin': 4, 'GuildOccupationGetEmpty': 10,
                 'GuildOccupationLoot': 12, 'WishLamp': 5}
table('GuildContribution', [{'Id': id, 'Locale': f'CONTRIBUTION_{id.upper()}', 'Point': points} for id, points in CONTRIBUTIONS.items()])
MEDALS = [('WOOD', 0, 99, item(GOLD, 200)), ('BRONZE', 100, 299, item(301)), ('SILVER', 300, 699, item(302)), ('GOLD', 700, 999_999, item(303))]
table('GuildContributionReward', [{'Id': n, 'Locale': f'MEDAL_{name}_DESC', 'Name': f'MEDAL_{name}', 'MinPoint': least, 'MaxPoint': most,
                                   'Icon': 'ConquestPoint', **reward(goods)} for n, (name, least, most, goods) in enumerate(MEDALS, 1)])
EMBLEMS = ['Acorn', 'Bee', 'Butterfly', 'Cup', 'Hat', 'Ladybird', 'Lantern', 'Lily']
WON = {'Hat': 'GUILDTOWER_RANK1', 'Lantern': 'GUILDOCCUPATION_RANK1', 'Butterfly': 'GUILDCONQUEST'}
table('GuildEmblem', [{'Id': n, 'Locale': f'LOOK_{name.upper()}', 'GetTypeLocale': 'HINT_EMBLEM' if name in WON else 'HINT_DEFAULT',
                       'GuildEmblemGetType': 'guildEmblemGetType_' + WON.get(name, 'BASIC'), 'Icon': 'Emblem_' + name, 'Active': True}
                      for n, name in enumerate(EMBLEMS, 1)])
table('OccupyGrade', [{'Id': n, 'Locale': f'MEDAL_{name}', 'ReferenceColor': colour, 'MinScore': least, 'MaxScore': most, 'Atlas': 'Items',
                       'Icon': 'OccupyDefence'} for n, (name, colour, least, most) in enumerate(
    (('WOOD', 'b57a4e', 0, 999), ('BRONZE', 'c97b4a', 1_000, 4_999), ('SILVER', '9aa7b8', 5_000, 14_999), ('GOLD', 'f0b429', 15_000, 999_999_999)), 1)])
table('ConquestBoss', [{'Id': n, 'ChrPrefabs': name, 'Group': GROUP, 'Hp': hp} for n, (name, hp) in enumerate(
    (('Thistle', 5_000), ('Sloe', 12_000), ('Snapdragon', 30_000)), 1)])
table('ConquestPointCondition', [{'Id': n, 'Condition': condition, 'Locale': f'CONQUEST_{condition.upper()}', 'Point': points} for n, (condition, points)
                                 in enumerate((('StageClear', 1), ('ThreeStars', 2), ('BossDefeated', 20)), 1)])
