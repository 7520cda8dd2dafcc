"""The guests of the garden party: Grade, CharacterLevel, Character, CharacterAbility, CharacterGet, Collection.

Their names, grades, costumes and ids come from figures.py, their texts from Texts/Animals.csv.
"""
from board import KITE_ALONE, THREE_KITES
from figures import ANIMALS, COSTUMES, id_of
from goods import (CAN, DIAMOND, GOLD, GRADES, HEART, KITE, MORE_POINTS, MORE_TURNS, PRISM, ROCKET, character, endless,
                   item, reward)
from plan import COLOURS
from rows import table

# ---- Grades ----
GRADE_COLOURS = ('387234', '2c68b4', '7646c0', 'b83843', '8c5c08')  # of the charms, dark enough for letters on paper
TOP_LEVEL = {1: 15, 2: 20, 3: 25, 4: 30, 5: 35}
GOLD_FOR_SURPLUS = {1: 20, 2: 40, 3: 80, 4: 160, 5: 320}


# A day with five wishes brings some 25 charms and 2,500 gold. Spread over all friends, a budding one reaches the top in
# a season or two; a legend, of whom passes and achievements bring most charms, is a companion for a year.
def charms_for(grade, level):
    return round((7 - grade) / 3 * level ** 1.05)


def gold_for(grade, level):
    return 25 * round(grade ** 0.5 * level ** 1.35)


# ---- How they come to the party. The number names the row that says more ----
WAYS = {
    'Clover': 'DEFAULT', 'Lily': 'DEFAULT', 'Bluebell': 'DEFAULT',
    'Sunny': ('STAR', 100), 'Poppy': ('STAR', 300), 'Maple': ('STAR', 500), 'Ginger': ('STAR', 800),
    'Snapdragon': ('STAR', 1200),
    'Thistle': ('ACHIEVE', 1_000_802), 'Daisy': ('ACHIEVE', 1_000_202), 'Laurel': ('ACHIEVE', 3_000_103),
    'Larkspur': ('ACHIEVE', 3_000_203), 'Moonflower': ('ACHIEVE', 6_001_702),
    'Fern': 'BOXREWARD', 'Sloe': 'BOXREWARD',
    'Hazel': 'SHOP', 'Acorn': 'SHOP',
    'Orchid': 'OFFER',
    'Violet': 'SUMMON', 'Willow': 'SUMMON', 'Dandelion': 'SUMMON', 'Saffron': 'SUMMON',
    'Iris': 'COLLECTION',
    'Bamboo': 'PASS', 'Lunaria': 'PASS',
}
STRONGER_IN = {  # modes in which their ability does more
    'Iris': ('NORMAL', 5), 'Violet': ('NIGHT', 5), 'Moonflower': ('NIGHT', 10), 'Laurel': ('NIGHT', 10),
    'Larkspur': ('NORMAL', 5), 'Thistle': ('NORMAL', 5), 'Snapdragon': ('NORMAL', 10),
}
SEASON_COSTUMES = {'Bamboo_Rain': 'PASS', 'Lunaria_Lantern': 'PASS', 'Willow_Festival': 'PASS',
                   'Larkspur_Herald': 'ACHIEVE'}


def way_of(figure):
    """Costumes are bought, but for some that come along with a season."""
    if figure in SEASON_COSTUMES:
        return SEASON_COSTUMES[figure], 0
    if '_' in figure:
        return 'SHOP', 0
    way = WAYS[figure]
    return way if isinstance(way, tuple) else (way, 0)


# ---- What they can do: kind, value at level 1, growth a level, and what it works on ----
LINES = ['Horizontal', 'Vertical']
ABILITIES = {
    'Clover': ('PLAY_ADD_PERCENT', 25, 1.0, {}),
    'Lily': ('PLAY_END_ADD_TURN_PERCENT', 6, 1.0, dict(ConnectId=MORE_TURNS, AddCount=3)),
    'Bluebell': ('LAMP_ADD_PERCENT', 10, 1.5, dict(ConnectId=GOLD)),
    'Sunny': ('PLAY_ADD_COUNT', 30, 2.0, {}),
    'Thistle': ('PLAY_EVERYTURN_REMOVE_FIXED_NORMALBLOCK', 20, 2.0,
                dict(ConnectChip=['Blue'], AddCount=3, RepeatTurn=5)),  # a colour that all stages have
    'Poppy': ('PLAY_BONUS_GET_PERCENT', 3, 0.4, dict(ConnectId=ROCKET, AddCount=1)),
    'Fern': ('LAMP_REDUCE_TIME_PERCENT', 5, 1.0, {}),
    'Daisy': ('LAMP_BONUS_GET_PERCENT', 20, 2.0, dict(ConnectId=DIAMOND)),
    'Hazel': ('LAMP_ADD_COUNT', 120, 15.0, dict(ConnectId=GOLD)),
    'Violet': ('FAILURELEVEL_SPECIAL_MATCH', 10, 1.5, dict(ConnectChip=[KITE_ALONE], AddCount=2)),
    'Maple': ('PLAY_START_CREATE_RANDOM_SPECIALCHIP', 15, 1.8, dict(ConnectChip=LINES + ['SmallBomb'], AddCount=2)),
    'Willow': ('PLAY_START_ADD_TURN_PERCENT', 12, 1.6, dict(ConnectId=MORE_TURNS, AddCount=2)),
    'Sloe': ('LAMP_GET_PERCENT', 40, 1.5, dict(ConnectId=endless(HEART, 15)[1])),
    'Acorn': ('PLAY_EVERYTURN_REMOVE_RANDOM_NORMALBLOCK', 20, 1.8,
              dict(ConnectChip=COLOURS, AddCount=4, RepeatTurn=5)),
    'Iris': ('ENTERLEVEL_ADD_POINTRATE', 25, 2.5, dict(ConnectId=MORE_POINTS, AddCount=20)),
    'Ginger': ('PLAY_EVERYTURN_CREATE_FIXED_SPECIALCHIP', 20, 1.8,
               dict(ConnectChip=['BigBomb'], AddCount=1, RepeatTurn=5)),
    'Bamboo': ('LAMP_ADD_PERCENT', 15, 1.5, dict(ConnectId=DIAMOND)),
    'Larkspur': ('PLAY_EVERYTURN_CREATE_RANDOM_SPECIALCHIP', 18, 1.6,
                 dict(ConnectChip=LINES + ['SmallBomb'], AddCount=1, RepeatTurn=4)),
    'Dandelion': ('PLAY_START_ADDTURN_CREATE_RANDOM_SPECIALCHIP', 15, 1.6,
                  dict(ConnectId=MORE_TURNS, ConnectChip=LINES + ['SmallBomb'], AddCount=2)),
    'Orchid': ('LAMP_GET_PERCENT', 40, 1.6, dict(ConnectId=PRISM)),
    'Saffron': ('PLAY_EVERYTURN_SPECIAL_MATCH', 15, 1.5, dict(ConnectChip=[THREE_KITES], AddCount=1, RepeatTurn=6)),
    'Snapdragon': ('PLAY_EVERYTURN_CREATE_RANDOM_SPECIALCHIP', 20, 1.5,
                   dict(ConnectChip=LINES + ['BigBomb'], AddCount=2, RepeatTurn=5)),
    'Moonflower': ('PLAY_START_CREATE_RANDOM_SPECIALCHIP', 20, 1.5,
                   dict(ConnectChip=['BigBomb', 'Prism', 'SmallBomb'], AddCount=2)),
    'Laurel': ('PLAY_START_CREATE_FIXED_SPECIALCHIP', 20, 1.5, dict(ConnectChip=['Prism'], AddCount=1)),
    'Lunaria': ('LAMP_BONUS_GET_RANDOM_PART_PERCENT', 20, 1.5, {}),
}
for list_, known in (('WAYS', WAYS), ('ABILITIES', ABILITIES)):
    if missing := ANIMALS.keys() - known.keys():
        raise SystemExit(f'animals.py: {list_} says nothing of {", ".join(sorted(missing))}')
MORE_BY_COSTUME = {'PLAY_ADD_COUNT': 5, 'LAMP_ADD_COUNT': 20}
IN_AMOUNTS = tuple(MORE_BY_COSTUME)  # all others are percentages


def ability_rows(name):
    kind, first, growth, works_on = ABILITIES[name]
    icon = 'Ability_' + ''.join(word.capitalize() for word in kind.split('_'))
    if icon.endswith('FixedSpecialchip'):  # always the same chip, so the icon shows it
        icon = icon.replace('FixedSpecialchip', works_on['ConnectChip'][0])
    in_amounts = kind in IN_AMOUNTS
    shared = {'Type': 'abilityType_' + kind, 'Icon': icon, 'Locale': 'ABILITY_' + name.upper(),
              'SkinLocale': 'ABILITY_SKIN_AMOUNT' if in_amounts else 'ABILITY_SKIN_PERCENT'}
    steps = [0] + [growth] * (TOP_LEVEL[ANIMALS[name]['grade']] - 1)
    bands = {f'AddStat{10 * (i + 1)}': steps[10 * i:10 * i + 10] for i in range(6)}
    yield {'Id': id_of(name), **shared, **works_on, 'BaseStat': first, **bands}
    for costume in COSTUMES[name]:
        yield {'Id': id_of(costume), **shared, **works_on,
               'BaseStat': MORE_BY_COSTUME.get(kind, 2),
               'AddStat10': 0}


def character_row(figure, order):
    name = figure.split('_')[0]
    text = 'CHARACTER_' + figure.upper()
    own = 'CHARACTER_' + name.upper()
    way, row = way_of(figure)
    is_bought_costume = figure != name and way == 'SHOP'  # which tells it only once it is there
    hint = 'HINT_COSTUME' if is_bought_costume else 'HINT_' + way
    way = 'SHOP' if way == 'OFFER' else way  # for some days now and then
    mode, more = STRONGER_IN.get(figure, (None, None))
    return {
        'Id': id_of(figure), 'Locale': text, 'Desc': own + '_DESC', 'LocalePieceName': 'CHARM_NAME',
        'LocalePieceDesc': 'CHARM_DESC', 'ReferenceId': id_of(name), 'Ability': id_of(figure),
        'Grade': ANIMALS[name]['grade'], 'AcquireType': 'getType_' + way, 'GetTableId': row,
        'Atlas': 'Portraits', 'Icon': figure, 'ChrPrefabs': figure, 'Order': order, 'Active': True,
        'LocaleAcquire': hint, 'LocaleHello': [own + '_HELLO_1', own + '_HELLO_2'],
        'LocaleHappy': [own + '_HAPPY_1', own + '_HAPPY_2'], 'LocaleSad': own + '_SAD',
        'BonusIngameType': mode and 'ingameType_' + mode, 'BonusIngameValue': more,
    }


# ---- Who has to be there before another one comes: members, quests, price in diamonds, gold and thread ----
SUMMONS = {
    'Violet': (['Clover', 'Lily', 'Bluebell'], [('GROUP_CHARCOUNT', 0), ('LEVEL', 15)], (0, 3_000, 0)),
    'Willow': (['Poppy', 'Fern', 'Daisy'], [('GROUP_CHARCOUNT', 0), ('CHARCOUNT', 8)], (0, 8_000, 0)),
    'Dandelion': (['Maple', 'Willow', 'Acorn'], [('GROUP_CHARCOUNT', 0), ('GROUP_ALLSKINCOUNT', 1)], (150, 0, 0)),
    'Saffron': (['Ginger', 'Bamboo', 'Larkspur', 'Dandelion', 'Orchid'], [('GROUP_CHARCOUNT', 0), ('LEVEL', 55)],
                (300, 0, 200)),
}


def summon_row(name):
    members, quests, (diamonds, gold, thread) = SUMMONS[name]
    return {'GroupId': id_of(name), 'CharId': [id_of(member) for member in members],
            'QuestCondition': ['characterGetCondition_' + condition for condition, _ in quests],
            'QuestValue': [value for _, value in quests], 'ReqDia': diamonds, 'ReqGold': gold, 'ReqSkincoin': thread}


# ---- Costumes that belong together ----
COLLECTIONS = {
    'GARDENERS': (['Clover_Gardener', 'Fern_Gardener', 'Hazel_Baker'], character('Iris')),
    'BAND': (['Bluebell_Drummer', 'Violet_Musician', 'Maple_Musician', 'Acorn_Drummer', 'Ginger_Drummer'],
             item(DIAMOND, 50)),
    'LANTERNS': (['Sloe_Lantern', 'Iris_Lantern', 'Saffron_Lantern', 'Lunaria_Lantern'], item(DIAMOND, 80)),
    'KITCHEN': (['Bamboo_Cook', 'Snapdragon_Cook', 'Ginger_Tea', 'Sloe_Jam'], item(KITE, 8)),
    'SAILORS': (['Sunny_Sailor', 'Orchid_Sailor', 'Lily_Rain', 'Bamboo_Rain'], item(CAN, 6)),
    'BALL': (['Orchid_Dancer', 'Moonflower_Dancer', 'Lunaria_Dancer', 'Saffron_Host'], item(DIAMOND, 150)),
}


def collection_rows():
    for order, (title, (members, prize)) in enumerate(COLLECTIONS.items(), 1):
        for place, figure in enumerate(members):
            yield {'Id': 100 * order + place, 'GroupId': 100 * order, 'CollectionType': 'collectionType_SKIN',
                   'TitleLocale': 'COLLECTION_' + title if place == 0 else 'CHARACTER_' + figure.upper(),
                   'Atlas': 'Portraits', 'Icon': figure, 'TargetDataGroupType': 'Character', 'TargetId': id_of(figure),
                   **reward(prize if place == 0 else None, 'RewardDataGroupType', 'RewardID'),
                   'LockDescLocale': 'HINT_' + way_of(figure)[0], 'OrderId': order, 'Active': True}


figures = [figure for name in COSTUMES for figure in (name, *COSTUMES[name])]
table('Grade', [{'Id': g, 'Locale': f'GRADE_{g}', 'ReferenceColor': GRADE_COLOURS[g - 1], 'MaxLevel': TOP_LEVEL[g],
                 'ToGold': GOLD_FOR_SURPLUS[g]} for g in GRADES])
table('CharacterLevel', [{'Id': 100 * g + level, 'Grade': g, 'Level': level,
                          'PartCount': charms_for(g, level) if level > 1 else 0,
                          'ReqGold': gold_for(g, level) if level > 1 else 0}
                         for g in GRADES for level in range(1, TOP_LEVEL[g] + 1)])
table('Character', [character_row(figure, order) for order, figure in enumerate(figures, 1)])
table('CharacterAbility', [row for name in ANIMALS for row in ability_rows(name)])
table('CharacterGet', [summon_row(name) for name in SUMMONS])
table('Collection', collection_rows())
