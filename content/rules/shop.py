"""Everything that is for sale: Shop."""
from animals import ANIMALS, COSTUMES, SEASON_COSTUMES, id_of
from constants import BOOSTERS, STARTERS
from goods import (CAN, CHOICE_BOX, DIAMOND, FIELD_HEART, GOLD, HEART, KITE, LOOK_OF_ITEM, MEDAL, NIGHT_HEART, PINWHEEL,
                   PACKAGES, PRISM, RANDOM_BOX, ROCKET, THREAD, TOWER_TICKET, TROWEL, endless, item, reward, worth,
                   GOLD_FOR_ONE)
from quests import LOOK_OF_PROFILE
from rows import table

IN_SHOP = dict(IsActive=True, IsActiveInShop=True)
ALWAYS = dict(Alltime=True, **IN_SHOP)
HIDDEN = dict(IsActive=True)  # offered by popups and screens of their own
DAILY = dict(LimitType='sellLimitType_DAILY')
ONCE = dict(LimitCount=1)

rows = []


def look_of(goods):
    """Atlas, picture and name of what is sold."""
    kind, id, _ = goods
    if kind == 'Character':
        figure = next(figure for name in COSTUMES for figure in (name, *COSTUMES[name]) if id_of(figure) == id)
        return 'Portraits', figure, 'CHARACTER_' + figure.upper()
    return LOOK_OF_PROFILE[id] if kind == 'Profile' else LOOK_OF_ITEM[id]


def product(id, category, goods, pays, price, order=0, look=None, **others):
    atlas, picture, text = look or look_of(goods)
    about = text + '_DESC'
    if goods[0] == 'Character':
        about = '_'.join(text.split('_')[:2]) + '_DESC'  # of who wears the costume
        others['MainProduct'] = f'[dataGroupType_CHARACTER,{goods[1]}]'
    if goods[0] == 'Profile':
        about = ''
    rows.append({'Id': id, 'TitleLocale': text, 'InfoLocale': about, 'ThumbnailAtlas': atlas, 'Thumbnail': picture,
                 'ConfirmImgAtlas': atlas, 'ConfirmImg': picture, 'ShopCategoryType': 'shopCategoryType_' + category,
                 **reward(goods, id='TargetId', count='TargetCount'), 'ShopGoodsType': 'shopGoodsType_' + pays,
                 'Price': price,
                 'Order': order or len(rows), **others})


# ---- Diamonds and gold: the larger, the better. A diamond costs more gold than it ever brings back ----
for n, (count, price) in enumerate(((10, 1_000), (30, 2_950), (60, 5_800), (120, 11_400), (250, 23_000),
                                    (500, 45_000)), 1):
    product(500 + n, 'DIAMOND', item(DIAMOND, count), 'GOLD', price, n, ('Items', f'Diamond_{n}', 'ITEM_DIAMOND'),
            EventBonus=count // 10, TagTypeA='goodsTagTypeA_HOT' if n == 3 else None, **DAILY, **ALWAYS)
for n, (count, price) in enumerate(((500, 10), (1_600, 30), (3_400, 60), (7_200, 120), (15_000, 240),
                                    (40_000, 600)), 1):
    product(600 + n, 'GOLD', item(GOLD, count), 'DIAMOND', price, n, ('Items', f'Gold_{n}', 'ITEM_GOLD'),
            EventBonus=count // 5, TagTypeA='goodsTagTypeA_BESTVALUE' if n == 6 else None, **ALWAYS)

# ---- Items: for the journey, and charms for friends ----
for n, (goods, pays, price) in enumerate((
        (item(328), 'GOLD', 3_200), (item(329), 'GOLD', 4_200),
        (endless(HEART, 60), 'DIAMOND', 15), (endless(HEART, 180), 'DIAMOND', 35),
        (item(THREAD, 30), 'DIAMOND', 40), (item(RANDOM_BOX, 10), 'GOLD', 2_500),
        (item(CHOICE_BOX + 1, 10), 'GOLD', 3_000), (item(CHOICE_BOX + 2, 10), 'DIAMOND', 30),
        (item(CHOICE_BOX + 3, 10), 'DIAMOND', 60), (item(CHOICE_BOX + 4, 10), 'DIAMOND', 120),
        (('Profile', 7, 1), 'GOLD', 2_000), (('Profile', 10_003, 1), 'GOLD', 4_000),
        (('Profile', 20_003, 1), 'DIAMOND', 60), (('Profile', 10, 1), 'GOLD', 3_000),
        (('Profile', 20_005, 1), 'DIAMOND', 90)), 1):
    product(700 + n, 'ITEM', goods, pays, price, n, **(ONCE if goods[0] == 'Profile' else {}), **ALWAYS)

# ---- What other screens sell ----
for id in (*STARTERS, *BOOSTERS):
    gold = {ROCKET: 600, KITE: 700, PRISM: 1_000, TROWEL: 900, CAN: 1_100, PINWHEEL: 1_500}.get(id, 800)
    product(30_000 + id, 'STARTER' if id in STARTERS else 'INGAME', item(id, 3), 'GOLD', gold, **HIDDEN)
product(801, 'HEART', item(HEART, 5), 'DIAMOND', 12, **HIDDEN)
product(802, 'NHEART', item(NIGHT_HEART, 5), 'DIAMOND', 15, **HIDDEN)
for order, price in enumerate((10, 20, 40), 1):
    product(810 + order, 'TOWERTICKET', item(TOWER_TICKET), 'DIAMOND', price, order, **HIDDEN)
product(821, 'OCCUPYTICKET', item(FIELD_HEART, 5), 'DIAMOND', 15, **HIDDEN)
product(831, 'PASSCOIN', item(MEDAL, 200), 'DIAMOND', 40, **HIDDEN)
product(832, 'PASSCOIN', item(MEDAL, 600), 'DIAMOND', 110, **HIDDEN)
for n, (goods, price) in enumerate(((item(301), 240), (item(303), 720), (item(THREAD, 40), 480), (item(KITE, 3), 200),
                                    (item(PINWHEEL, 2), 280), (('Character', id_of('Willow_Festival'), 1), 2_400)), 1):
    product(840 + n, 'PASSSHOP', goods, 'PASSCOIN', price, n, Group=1, LimitCount=1 if goods[0] == 'Character' else 5,
            **HIDDEN)
for n, (goods, price) in enumerate(((item(PRISM, 2), 15), (item(GOLD, 500), 10)), 1):
    product(850 + n, 'EVENTSHOP', goods, 'EVENTCOIN', price, n, LimitCount=5, **HIDDEN)
for n, goods in enumerate((item(GOLD, 300), item(ROCKET), item(DIAMOND, 5), item(302)), 1):
    product(860 + n, 'STEPREWARD', goods, 'FREE', 0, n, NextShopId=861 + n if n < 4 else 0, **ONCE, **HIDDEN)
product(871, 'PIGGYBANK', item(DIAMOND, 200), 'GOLD', 20_000, look=('Items', 'PiggyBank', 'SHOP_PIGGYBANK'), **HIDDEN)

# ---- Passes: the year of the garden, and the season's contest ----
for group, price in ((101, 300), (102, 300), (1, 250)):
    product(1_000 + group, 'PASS', ('Pass', group, 1), 'DIAMOND', price,
            look=('Items', 'SeasonPass', f'PASS_{group}'), Group=group, LimitType='sellLimitType_PERIOD',
            **IN_SHOP)

# ---- Presents for every day ----
product(901, 'DAILY', item(340), 'FREE', 0, 1, TagTypeA='goodsTagTypeA_FREE', **DAILY, **ALWAYS)
product(902, 'DAILY', item(341), 'GOLD', 700, 2, **DAILY, **ALWAYS)
product(903, 'DAILY', item(342), 'DIAMOND', 30, 3, TagTypeA='goodsTagTypeA_VALUE', ValueRate=150, **DAILY, **ALWAYS)

# ---- Special offers. Baskets follow one another; others come when they can help ----
def offer(id, package, pays, price, order, **others):
    """A package for less than its parts cost one by one; a card shows two of them large."""
    value = worth(item(package)) * (GOLD_FOR_ONE if pays == 'GOLD' else 1)
    assert price < 0.95 * value, f'offer {id}: {price} {pays} for goods worth {value:.0f}'
    main = [goods for goods in PACKAGES[package][1]][:2]
    product(id, 'SPECIAL', item(package), pays, price, order, DiscountRate=int(100 * (1 - price / value)),
            MainProduct=''.join(f'[dataGroupType_ITEM,{goods[1]}]' for goods in main), **others)


LITTLE_BASKET = 909
offer(LITTLE_BASKET, 320, 'GOLD', 300, 9, PopupGroup=1, **ONCE, **ALWAYS)
WELCOME = [(910, 321, 60), (911, 322, 140), (912, 323, 320), (913, 324, 680)]
for n, (id, package, price) in enumerate(WELCOME):
    following = WELCOME[n + 1][0] if n + 1 < len(WELCOME) else 0
    offer(id, package, 'DIAMOND', price, 10 + n, NextShopId=following, PopupGroup=1,
          UnlockTrigger='[NextGoods]' if n else '[StageLevel,8]', TagTypeA='goodsTagTypeA_BIGSALE',
          **(reward(item(GOLD, 500), 'DataGroupTypeGuild', 'TargetIdGuild', 'TargetCountGuild') if n == 3 else {}),
          **ONCE, **ALWAYS)
for n, mode in enumerate(('Normal', 'NightMode', 'Tower', 'Occupy', 'League')):
    offer(920 + n, 325, 'DIAMOND', 35, 20 + n, PopupGroup=2, SubTrigger=f'[Continue,{mode},2]', CloseHours=6, CoolTime=72,
          IsActiveCooltime=True, AfterCoolTimeCheckType='SubTrigger', **HIDDEN)
offer(930, 326, 'GOLD', 900, 30, PopupGroup=3, UnlockTrigger='[StageLevel,15]', CloseHours=24, AutoPopup=1, **ONCE,
      **IN_SHOP)
offer(931, 327, 'DIAMOND', 50, 31, PopupGroup=3, UnlockTrigger='[BuyPrevGoods,930]', CloseHours=48, **ONCE, **IN_SHOP)
offer(932, 328, 'GOLD', 2_400, 32, PopupGroup=2, UnlockTrigger='[StageLevel,18]', SubTrigger='[StarterUnder,3]',
      CloseHours=12, CoolTime=96, IsActiveCooltime=True, AfterCoolTimeCheckType='All', TagTypeA='goodsTagTypeA_SALE',
      **IN_SHOP)
offer(933, 329, 'GOLD', 3_100, 33, PopupGroup=2, UnlockTrigger='[StageLevel,20]', SubTrigger='[IngameItemUnder,3]',
      CloseHours=12, CoolTime=96, IsActiveCooltime=True, AfterCoolTimeCheckType='UnlockTrigger', **IN_SHOP)
LIMITED = dict(PopupGroup=3, LimitType='sellLimitType_PERIOD', TagTypeB='goodsTagTypeB_LIMITED', **ONCE, **IN_SHOP)
offer(70_001, 303, 'DIAMOND', 55, 40, **LIMITED)  # these two with their event
product(70_002, 'SPECIAL', ('Character', id_of('Orchid'), 1), 'DIAMOND', 220, 40, **LIMITED)

# ---- Two guests who like to be invited properly, and everybody's costumes ----
for name, pays, price in (('Hazel', 'GOLD', 6_000), ('Acorn', 'DIAMOND', 250)):
    product(id_of(name), 'SPECIAL', ('Character', id_of(name), 1), pays, price, 50, Alltime=True, **ONCE, **IN_SHOP)
for order, (name, costumes) in enumerate(COSTUMES.items(), 1):
    for n, costume in enumerate(costumes):
        if costume in SEASON_COSTUMES:
            continue
        grade = ANIMALS[name]['grade']
        first = ('GOLD', 1_500 * grade) if grade < 4 else ('DIAMOND', 50 * grade)
        pays, price = first if n == 0 else ('SKINPART', 40 * grade)
        product(id_of(costume), 'SKIN', ('Character', id_of(costume), 1), pays, price, order, **ONCE, **ALWAYS)

table('Shop', rows)
