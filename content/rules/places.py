"""Where the party goes: Zone, IngameStage, StarAdventure, PhotoAlbum, GuildTower, GuildOccupy."""
from goods import (ALBUMS, CAN, CHOICE_BOX, DIAMOND, FINE_PRESENT, GARDEN_PRESENT, GOLD, HEART, KITE, LARDER,
                   LITTLE_BUNDLE, PICNIC_BASKET, PINWHEEL, POINTS, PRISM, RANDOM_BOX, ROCKET, SUITCASE,
                   THREAD, TROWEL, character, endless, item, reward)
from maps import MAPS
from plan import FIELD, NIGHT, TEST, TOWER, difficulty_of
from rows import table

STAGES_A_ZONE = 20

# ---- Zones: picture, music, minutes of the lamp, its three presents, the present for clearing all ----
ZONES = {
    10001: ('LilyLake', 'zone-lake', 60, [item(GOLD, 250), item(RANDOM_BOX + 1, 6), item(DIAMOND, 2)], item(SUITCASE)),
    10002: ('ApricotHill', 'zone-orchard', 120, [item(GOLD, 600), item(RANDOM_BOX + 2, 6), endless(HEART, 60)],
            item(LARDER)),
    10003: ('PearlBay', 'zone-seaside', 180, [item(GOLD, 1_100), item(RANDOM_BOX, 8), item(DIAMOND, 8)],
            item(PICNIC_BASKET)),
}
STARS_FOR_LAMP = (3, 30, 50)


def zone_row(order, id):
    name, music, minutes, presents, prize = ZONES[id]
    row = {'Id': id, 'Locale': 'ZONE_' + name.upper(), 'Open': True, 'OrderId': order,
           'PrevZoneId': id - 1 if id - 1 in ZONES else 0, 'NextZoneId': id + 1 if id + 1 in ZONES else 0,
           'StartStage': STAGES_A_ZONE * (order - 1) + 1, 'LastStage': STAGES_A_ZONE * order, 'ProbeTime': minutes}
    for n, (stars, present) in enumerate(zip(STARS_FOR_LAMP, presents), 1):
        row |= {f'Reward{n}StarCount': stars, **reward(present, f'DataGroupType{n}', f'RewardId{n}', f'RewardCount{n}')}
    return row | reward(prize, 'DataGroupTypeClear', 'RewardIdClear', 'RewardCountClear') | {
        'ImageAtlas': 'ZoneCards', 'Image': name, 'PrefabName': name, 'ZoomInMax': 1.3, 'Bgm': music,
        'NightSfx': 'lobby-night', 'PlayZoneEnter': order > 1}


# ---- Stages ----
STAGES = range(1, STAGES_A_ZONE * len(ZONES) + 1)


KIND, FAIR, STERN = 1, 2, 3  # rows of IngameBalance
CLEARED = {'Normal': item(GOLD, 40), 'Hard': item(GOLD, 80), 'VeryHard': item(GOLD, 160)}
ALSO = {'Hard': [item(ROCKET), item(KITE), item(PRISM)], 'VeryHard': [item(DIAMOND, 5)]}


def stage_row(stage, offset=0):
    difficulty = difficulty_of(stage)
    extras = ALSO.get(difficulty, [None])
    kind, id, count = CLEARED[difficulty]
    night_rewards = {**reward((kind, id, 2 * count), 'Dgt1', 'Rid1', 'Rc1'),  # by day nobody shows or pays them
                     **reward(extras[stage % len(extras)], 'Dgt2', 'Rid2', 'Rc2')}
    return {'Id': offset + stage, 'Version': 1, 'Difficult': difficulty, 'LevelFileName': stage, 'TurnCount': 0,
            'BalanceTableId': KIND if stage <= 12 else STERN if difficulty == 'VeryHard' or offset else FAIR,
            **(night_rewards if offset == NIGHT else {})}


# ---- The star adventure: stars that reach each step, and its prize ----
STEPS = [
    (6, character('Sunny')), (15, item(LITTLE_BUNDLE)), (25, character('Poppy')), (37, item(GARDEN_PRESENT)),
    (50, character('Maple')), (64, item(CHOICE_BOX + 2, 20)), (79, item(FINE_PRESENT)),
    (95, character('Ginger')), (112, item(THREAD, 80)), (130, item(PICNIC_BASKET)), (150, item(CHOICE_BOX + 4, 15)),
    (175, character('Snapdragon')),
]
ON_THE_WAY = [endless(HEART, 15), item(PRISM), item(POINTS), item(GOLD, 600),
              item(GOLD, 200), item(TROWEL), item(GOLD, 400),  # the first three: of use from the next stage on
              item(ROCKET), item(KITE), item(RANDOM_BOX, 3), item(CAN), item(PINWHEEL)]


def adventure_rows():
    """Each step's stars are spent on its missions: two small ones and a larger last one."""
    before = 0
    for number, (stars, prize) in enumerate(STEPS, 1):
        step = 100 * number
        yield {'Id': step, 'ReferenceId': step, 'Point': stars, **reward(prize), 'Active': True}
        small = (stars - before) // 4
        for place, cost in enumerate((small, small, stars - before - 2 * small), 1):
            yield {'Id': step + place, 'ReferenceId': step, 'MissionGroupId': number, 'Point': cost,
                   **reward(ON_THE_WAY[(3 * number + place) % len(ON_THE_WAY)]), 'Active': True}
        before = stars


# ---- Photo albums: one of each zone by day, by night and in the mist of its early mornings ----
# In the order of their ids. Players have them by these, so those of a new zone come last.
PHOTOGRAPHS = [(zone, view) for view in ('', '_Night', '_Mist') for zone in (10001, 10002, 10003)]
if missing := ZONES.keys() - {zone for zone, _ in PHOTOGRAPHS}:
    raise SystemExit(f'places.py: PHOTOGRAPHS has none of {", ".join(ZONES[zone][0] for zone in sorted(missing))}')
if len(PHOTOGRAPHS) != len(ALBUMS):
    raise SystemExit(f'goods.py: ALBUMS has {len(ALBUMS)} ids for {len(PHOTOGRAPHS)} photographs')


def album_rows():
    for number, (id, (zone, view)) in enumerate(zip(ALBUMS, PHOTOGRAPHS), 1):
        name = ZONES[zone][0] + view
        yield {'Id': id, 'FileName': name, 'Story': f'ALBUM_{name.upper()}', 'Hint': f'ALBUM_HINT{view.upper()}',
               'PieceNumber': number, 'PieceGoalCount': 6 + 2 * ((number - 1) % 3),
               'RewardDropMode': ['NIGHT'] if view == '_Night' else ['NORMAL', 'LEAGUE'],
               'RewardDropNormalArea': [] if view == '_Night' else [zone],
               'RewardDropNightArea': [zone] if view == '_Night' else [],
               'RewardDropLevelNumber': [1, 3, 5, 7, 9] if view == '_Mist' else [0, 2, 4, 6, 8], 'RewardDropProb': 35,
               'RewardDropWeight': 10 + number}


# ---- What guilds play for ----
FLOORS, FOOTHOLDS = range(1, 11), range(1, 8)
FOOTHOLD_KINDS = {1: 'BASE', 4: 'FLAG', 7: 'ITEM'}

table('Zone', [zone_row(order, id) for order, id in enumerate(ZONES, 1)])
table('IngameStage', [stage_row(stage, offset) for offset, stages in
                      ((0, STAGES), (NIGHT, STAGES), (TOWER, FLOORS), (FIELD, FOOTHOLDS),
                       (TEST, [stage.number for stage in MAPS if stage.folder == 'test'])) for stage in stages])
table('StarAdventure', adventure_rows())
table('PhotoAlbum', album_rows())
table('GuildTower', [{'Id': floor, 'Group': 1, 'Floor': floor, 'StageId': TOWER + floor,
                      **reward(item(GOLD, 100 * floor) if floor % 5 else item(DIAMOND, 2 * floor), 'DataGroupType1',
                               'RewardId1', 'RewardCount1')} for floor in FLOORS])
table('GuildOccupy', [{'Id': n, 'Group': 1, 'X': (n - 1) % 3, 'Y': (n - 1) // 3, 'Number': n, 'StageId': FIELD + n,
                       'ChangeTurn': 18 + n, 'Difficulty': 'Hard' if n > 4 else 'Normal',
                       'FootholdType': 'footholdType_' + FOOTHOLD_KINDS.get(n, 'NORMAL'), **reward(item(GOLD, 150 * n))}
                      for n in FOOTHOLDS])
