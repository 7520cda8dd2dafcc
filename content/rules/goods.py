"""Items, what packages hold, and timed buffs: Item, ItemPackage, Buff, CompleteCost."""
from figures import id_of
from looks import look
from rows import table

GRADES = range(1, 6)

# ---- What players own: id, name of its picture and text, kind ----
GOLD, HEART, THREAD, DIAMOND, NIGHT_HEART, FIELD_HEART, TOWER_TICKET, MEDAL, DUAL_HEART = range(1, 10)
ROCKET, KITE, PRISM, POINTS = range(11, 15)  # taken along to a stage
TROWEL, CAN, PINWHEEL = 21, 22, 23  # used in it
EVENT_COIN, STAR, MORE_TURNS, MORE_POINTS = 96, 99, 201, 202
CHOICE_BOX, RANDOM_BOX = 210, 220  # of charms; + grade: of that grade alone

ITEMS = {
    GOLD: ('Gold', 'GOLD'),
    HEART: ('Heart', 'HEART'),
    THREAD: ('SkinPart', 'SKINPART'),
    DIAMOND: ('Diamond', 'DIAMOND'),
    NIGHT_HEART: ('NightHeart', 'NHEART'),
    FIELD_HEART: ('OccupyHeart', 'OHEART'),
    TOWER_TICKET: ('TowerTicket', 'TOWER_TICKET'),
    MEDAL: ('PassCoin', 'PASSCOIN'),
    DUAL_HEART: ('DualHeart', 'DUAL_HEART'),
    ROCKET: ('StarterStripe', 'STARTER'),
    KITE: ('StarterSpinner', 'STARTER'),
    PRISM: ('StarterRainbow', 'STARTER'),
    POINTS: ('StarterPointBooster', 'STARTER'),
    TROWEL: ('BoosterHammer', 'INGAME'),
    CAN: ('BoosterStripe', 'INGAME'),
    PINWHEEL: ('BoosterRainbow', 'INGAME'),
    31: ('OccupyDefence', 'OCCUPY_DEFENCE'),
    32: ('OccupyBomb', 'OCCUPY_BOMB'),
    33: ('OccupyRandomGet', 'OCCUPY_RANDOMGET'),
    34: ('OccupyArrow', 'OCCUPY_ARROW'),
    41: ('ConquestPoint', 'CONQUEST_POINT'),
    50: ('NormalDice', 'DICE'),
    51: ('OneEyeDice', 'DICE'),
    52: ('SixEyeDice', 'DICE'),
    60: ('DicePoint', 'DICE_POINT'),
    61: ('WaffleDish', 'WAFFLE_DISH'),
    62: ('Flour', 'WAFFLE_INGREDIENT'),
    63: ('Egg', 'WAFFLE_INGREDIENT'),
    64: ('Honey', 'WAFFLE_INGREDIENT'),
    65: ('Strawberry', 'WAFFLE_INGREDIENT'),
    66: ('Blueberry', 'WAFFLE_INGREDIENT'),
    71: ('Milk', 'DESSERT_INGREDIENT'),
    72: ('Butter', 'DESSERT_INGREDIENT'),
    73: ('Sugar', 'DESSERT_INGREDIENT'),
    74: ('Cream', 'DESSERT_INGREDIENT'),
    75: ('Chocolate', 'DESSERT_INGREDIENT'),
    76: ('Mint', 'DESSERT_INGREDIENT'),
    EVENT_COIN: ('EventCoin', 'EVENTCOIN'),
    STAR: ('Star', 'STAR'),
    MORE_TURNS: ('KeepGoing', 'KEEPGOING'),
    MORE_POINTS: ('ScoreUp', 'SCOREUP'),
}
# Gold and diamonds that were given and those that were bought are counted apart, but look the same.
SAME_AS = {94: GOLD, 95: GOLD, 97: DIAMOND, 98: DIAMOND}

MOST_SHOWN = {GOLD: 9_999_999, DIAMOND: 999_999, THREAD: 999_999, MEDAL: 99_999}
MOST_OWNED = {TOWER_TICKET: 99, **dict.fromkeys((ROCKET, KITE, PRISM, POINTS, TROWEL, CAN, PINWHEEL), 999)}


def item_row(id, picture, kind, text=None, **others):
    text = text or 'ITEM_' + picture.upper()
    return {'Id': id, 'Locale': text, 'LocaleDesc': text + '_DESC', 'Type': 'itemType_' + kind,
            'MaxCount': MOST_OWNED.get(id), 'UiMaxCount': MOST_SHOWN.get(id), 'Atlas': 'Items', 'Icon': picture,
            **others}


ALBUMS = range(701, 710)  # each is also the item of its pieces


# ---- Rewards, as all tables write them ----
def item(id, count=1):
    return 'Item', id, count


def character(name):
    """A friend, or a costume."""
    return 'Character', id_of(name), 1


def reward(goods, kind='DataGroupType', id='RewardId', count='RewardCount'):
    """The three columns of a reward; none leaves them empty."""
    return dict(zip((kind, id, count), goods or (None, None, None)))


# ---- Timed buffs: the minutes stand in the id ----
MINUTES = (15, 30, 45, 60, 75, 90, 105, 120, 180, 360, 720, 1440)
ENDLESS = {HEART: 'Heart', NIGHT_HEART: 'NightHeart', DUAL_HEART: 'DualHeart', ROCKET: 'StarterStripe',
           KITE: 'StarterSpinner', PRISM: 'StarterRainbow', POINTS: 'StarterPointBooster'}


def endless(kind, minutes):
    assert kind in ENDLESS and minutes in MINUTES
    return item(kind * 10_000_000 + minutes)


# ---- Packages: all that they hold, or, with a number to draw, some of it by weight ----
LITTLE_BUNDLE, GARDEN_PRESENT, FINE_PRESENT, PICNIC_BASKET, WAGON_OF_WONDERS = range(301, 306)
SUITCASE, LARDER, RAIN_COSTUME, LANTERN_COSTUME, BAMBOO, LUNARIA = range(306, 312)
CUPCAKE_LOOK, AUTUMN_LOOK, LANTERNS_LOOK = range(312, 315)
(LITTLE_BASKET, WELCOME_BASKET, SUNNY_BASKET, GARDEN_HAMPER, MIDSUMMER_WAGON, SECOND_WIND, TRAVELLERS_BUNDLE,
 NIGHT_OWLS_HAMPER, GOOD_STARTS, GARDENERS_TOOLS) = range(320, 330)
ONE_MORE_GO, FRESH_COURAGE, ALL_TOGETHER = range(331, 334)
TODAYS_SURPRISE, BLUE_CHEST, ROYAL_CHEST = range(340, 343)

PACKAGES = {
    # Presents of the garden: from achievements, the star adventure and the lamp.
    LITTLE_BUNDLE: ('Package_1', [item(GOLD, 300), item(ROCKET), item(TROWEL)]),
    GARDEN_PRESENT: ('Package_2', [item(GOLD, 800), item(KITE, 2), item(CAN), endless(HEART, 30)]),
    FINE_PRESENT: ('Package_3', [item(GOLD, 1_500), item(DIAMOND, 15), item(PRISM, 2), item(PINWHEEL),
                                 endless(HEART, 60)]),
    PICNIC_BASKET: ('Package_4', [item(GOLD, 3_000), item(DIAMOND, 30), item(ROCKET, 3), item(KITE, 3),
                                  item(PRISM, 3), endless(HEART, 120)]),
    WAGON_OF_WONDERS: ('Package_5', [item(GOLD, 8_000), item(DIAMOND, 80), item(TROWEL, 5), item(CAN, 5),
                                     item(PINWHEEL, 5), item(THREAD, 100), endless(DUAL_HEART, 360)]),
    # At the end of the first places: two guests with their luggage.
    SUITCASE: ('Box_2_Closed', [character('Fern'), item(GOLD, 800), item(KITE, 2), endless(HEART, 30)]),
    LARDER: ('Box_4_Closed', [character('Sloe'), item(GOLD, 1_500), item(PRISM, 2), item(DIAMOND, 15)]),
    RAIN_COSTUME: ('Bamboo_Rain', [character('Bamboo_Rain'), item(THREAD, 100)]),
    LANTERN_COSTUME: ('Lunaria_Lantern', [character('Lunaria_Lantern'), item(THREAD, 100)]),
    BAMBOO: ('Bamboo', [character('Bamboo'), item(THREAD, 60)]),
    LUNARIA: ('Lunaria', [character('Lunaria'), item(THREAD, 60)]),
    CUPCAKE_LOOK: ('Picture_Cupcake', [look('Cupcake'), item(THREAD, 20)]),
    AUTUMN_LOOK: ('Background_Autumn', [look('Autumn'), item(THREAD, 20)]),
    LANTERNS_LOOK: ('Background_Lanterns', [look('Lanterns'), item(THREAD, 20)]),
    # Offers of the shop; with the first one learns to buy.
    LITTLE_BASKET: ('Package_1', [item(ROCKET), item(KITE)]),
    WELCOME_BASKET: ('Package_2', [item(GOLD, 2_000), item(ROCKET, 2), item(KITE, 2), endless(HEART, 180)]),
    SUNNY_BASKET: ('Package_3', [item(GOLD, 5_000), item(PRISM, 5), item(TROWEL, 3), endless(HEART, 360)]),
    GARDEN_HAMPER: ('Package_4', [item(GOLD, 14_000), item(PINWHEEL, 6), item(CAN, 6), item(TROWEL, 6),
                                  endless(DUAL_HEART, 720)]),
    MIDSUMMER_WAGON: ('Package_5', [item(GOLD, 32_000), item(THREAD, 300), item(CHOICE_BOX + 3, 20),
                                    endless(DUAL_HEART, 1440)]),
    SECOND_WIND: ('Package_3', [item(PINWHEEL, 2), item(TROWEL, 3), endless(HEART, 60)]),
    TRAVELLERS_BUNDLE: ('Package_2', [item(RANDOM_BOX, 3), item(GOLD, 500), endless(HEART, 15)]),
    NIGHT_OWLS_HAMPER: ('Package_4', [item(KITE, 3), item(PRISM, 3), item(CAN, 2), endless(NIGHT_HEART, 180)]),
    GOOD_STARTS: ('Package_3', [item(ROCKET, 4), item(KITE, 4), item(PRISM, 4), item(POINTS, 4)]),
    GARDENERS_TOOLS: ('Package_4', [item(TROWEL, 4), item(CAN, 4), item(PINWHEEL, 4)]),
    # Offers of more turns, the second of a play and later ones: what comes with them lands on the board.
    ONE_MORE_GO: ('Package_1', [item(MORE_TURNS, 5), item(ROCKET)]),
    FRESH_COURAGE: ('Package_2', [item(MORE_TURNS, 5), item(ROCKET), item(KITE)]),
    ALL_TOGETHER: ('Package_3', [item(MORE_TURNS, 5), item(ROCKET), item(KITE), item(PRISM)]),
}
DRAWS = {  # one of these, by weight
    TODAYS_SURPRISE: ('Box_1_Closed', 1, [(item(GOLD, 150), 50), (item(ROCKET), 20), (item(KITE), 20),
                                          (item(PRISM), 10)]),
    BLUE_CHEST: ('Box_3_Closed', 2, [(item(GOLD, 500), 40), (item(TROWEL, 2), 20), (item(CAN, 2), 20),
                                     (item(DIAMOND, 10), 15), (item(THREAD, 20), 5)]),
    ROYAL_CHEST: ('Box_5_Closed', 3, [(item(GOLD, 2_000), 35), (item(DIAMOND, 10), 25), (item(PINWHEEL, 3), 20),
                                      (item(THREAD, 60), 15), (endless(HEART, 180), 5)]),
}

# ---- What the shop asks for goods when they aren't in a package: how many, what it takes, and the price ----
PRICES = {
    ROCKET: (3, 'GOLD', 600), KITE: (3, 'GOLD', 700), PRISM: (3, 'GOLD', 1_000), POINTS: (3, 'GOLD', 800),
    TROWEL: (3, 'GOLD', 900), CAN: (3, 'GOLD', 1_100), PINWHEEL: (3, 'GOLD', 1_500),
    HEART: (5, 'DIAMOND', 10), NIGHT_HEART: (5, 'DIAMOND', 15), THREAD: (30, 'DIAMOND', 40),
    RANDOM_BOX: (10, 'GOLD', 2_500), CHOICE_BOX + 1: (10, 'GOLD', 3_000), CHOICE_BOX + 2: (10, 'DIAMOND', 30),
    CHOICE_BOX + 3: (10, 'DIAMOND', 60), CHOICE_BOX + 4: (10, 'DIAMOND', 120),
}
ENDLESS_PRICES = {15: 5, 30: 9, 60: 15, 120: 24, 180: 35, 360: 60, 720: 100, 1440: 160}  # minutes: diamonds
GOLD_FOR_ONE = 60  # diamond, in a purse of middle size


def worth(goods):
    """In diamonds."""
    kind, id, count = goods
    assert kind == 'Item', goods
    if id in PACKAGES:
        return count * sum(map(worth, PACKAGES[id][1]))
    if id > 10_000_000:
        return count * ENDLESS_PRICES[id % 10_000_000]
    if id in (GOLD, DIAMOND):
        return count / (GOLD_FOR_ONE if id == GOLD else 1)
    sold, pays, price = PRICES[id]
    return count / sold * price / (GOLD_FOR_ONE if pays == 'GOLD' else 1)


# ---- The lamp: an empty wish costs little to finish, a long one more for each minute ----
MINUTES_SOLD = range(0, 301)
FIRST_COST_ID = 1_000_000

rows = [item_row(id, *entry) for id, entry in ITEMS.items()]
rows += [{**item_row(id, *ITEMS[like]), 'UiMaxCount': MOST_SHOWN[like]} for id, like in SAME_AS.items()]

weights = {g: [int(g == other) for other in GRADES] for g in GRADES}
for base, name, kind in ((CHOICE_BOX, 'Choice', 'CHOICE_CHARACTERPART'),
                         (RANDOM_BOX, 'Random', 'RANDOM_CHARACTERPART')):
    rows.append(item_row(base, 'PartBox_' + name, kind, SpecialInfo=[40, 30, 18, 9, 3]))
    rows += [item_row(base + g, f'PartBox_{name}_{g}', 'GRADE_' + kind, SpecialInfo=weights[g]) for g in GRADES]

for kind, picture in ENDLESS.items():
    rows += [item_row(endless(kind, m)[1], 'Endless_' + picture, 'BUFF') for m in MINUTES]
ATLAS_OF = {**dict.fromkeys((RAIN_COSTUME, LANTERN_COSTUME, BAMBOO, LUNARIA), 'Portraits'),
            **dict.fromkeys((CUPCAKE_LOOK, AUTUMN_LOOK, LANTERNS_LOOK), 'Profile')}
rows += [item_row(id, picture, 'PACKAGE', f'PACKAGE_{id}', IsBoxItem=picture.startswith('Box_'),
                  Atlas=ATLAS_OF.get(id, 'Items'))
         for id, (picture, *_) in {**PACKAGES, **DRAWS}.items()]
rows += [item_row(id, 'AlbumPiece', 'PHOTO_ALBUM_PIECE') for id in ALBUMS]
table('Item', sorted(rows, key=lambda row: row['Id']))
LOOK_OF_ITEM = {row['Id']: (row['Atlas'], row['Icon'], row['Locale']) for row in rows}

table('Buff', [{'Id': endless(kind, m)[1], 'ItemId': kind, 'Minute': m} for kind in ENDLESS for m in MINUTES])

entries = [(id, 0, goods, 1) for id, (_, contents) in PACKAGES.items() for goods in contents]
entries += [(id, count, goods, rate) for id, (_, count, contents) in DRAWS.items() for goods, rate in contents]
table('ItemPackage', [{'Id': row, 'PackageId': id, 'GetCount': count, **reward(goods, id='ItemId', count='ItemCount'),
                       'Rate': rate} for row, (id, count, goods, rate) in enumerate(entries, 1)])

table('CompleteCost', [{'Id': FIRST_COST_ID + m, 'CompleteType': 'completeType_WISHLAMP', 'Minute': m,
                        'CostItemId': GOLD, 'Cost': 100 * (1 + m // 4)} for m in MINUTES_SOLD])
