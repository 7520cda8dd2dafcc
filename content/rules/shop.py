"""Everything that is for sale: Shop."""
from animals import SEASON_COSTUMES
from constants import BOOSTERS, STARTERS
from figures import ANIMALS, COSTUMES, id_of
from goods import (BLUE_CHEST, CHOICE_BOX, DIAMOND, ENDLESS_PRICES, FIELD_HEART, FINE_PRESENT, GARDEN_HAMPER,
                   GARDEN_PRESENT, GARDENERS_TOOLS, GOLD, GOLD_FOR_ONE, GOOD_STARTS, HEART, KITE, LITTLE_BASKET,
                   LITTLE_BUNDLE, LOOK_OF_ITEM, MEDAL, MIDSUMMER_WAGON, NIGHT_HEART, NIGHT_OWLS_HAMPER, PACKAGES,
                   PINWHEEL, PRICES, PRISM, RANDOM_BOX, ROCKET, ROYAL_CHEST, SECOND_WIND, SUNNY_BASKET, THREAD,
                   TODAYS_SURPRISE, TOWER_TICKET, TRAVELLERS_BUNDLE, WELCOME_BASKET, character, endless, item, reward,
                   worth)
from looks import LOOKS, look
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
        about = next(f'PROFILE_{kind}_TITLE' for kind, (_, looks) in LOOKS.items() if goods[1] in looks)
    rows.append({'Id': id, 'TitleLocale': text, 'InfoLocale': about, 'ThumbnailAtlas': atlas, 'Thumbnail': picture,
                 'ConfirmImgAtlas': atlas, 'ConfirmImg': picture, 'ShopCategoryType': 'shopCategoryType_' + category,
                 **reward(goods, id='TargetId', count='TargetCount'), 'ShopGoodsType': 'shopGoodsType_' + pays,
                 'Price': price,
                 'Order': order or len(rows), **others})


def priced(id):
    """Goods with what they cost."""
    count, pays, price = PRICES[id]
    return item(id, count), pays, price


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
EVERYDAY_PACKAGES = {GOOD_STARTS: 3_200, GARDENERS_TOOLS: 4_200}  # in gold
for n, (goods, pays, price) in enumerate((
        *((item(package), 'GOLD', price) for package, price in EVERYDAY_PACKAGES.items()),
        *((endless(HEART, minutes), 'DIAMOND', ENDLESS_PRICES[minutes]) for minutes in (60, 180)),
        *map(priced, (THREAD, RANDOM_BOX, *range(CHOICE_BOX + 1, CHOICE_BOX + 5))),
        (look('Cup'), 'GOLD', 2_000), (look('Ribbon'), 'GOLD', 4_000),
        (look('Orchard'), 'DIAMOND', 60), (look('Butterfly'), 'GOLD', 3_000),
        (look('Mill'), 'DIAMOND', 90)), 1):
    product(700 + n, 'ITEM', goods, pays, price, n, **(ONCE if goods[0] == 'Profile' else {}), **ALWAYS)

# ---- What other screens sell ----
for id in (*STARTERS, *BOOSTERS):
    product(30_000 + id, 'STARTER' if id in STARTERS else 'INGAME', *priced(id), **HIDDEN)
product(801, 'HEART', *priced(HEART), **HIDDEN)
product(802, 'NHEART', *priced(NIGHT_HEART), **HIDDEN)
for order, price in enumerate((10, 20, 40), 1):
    product(810 + order, 'TOWERTICKET', item(TOWER_TICKET), 'DIAMOND', price, order, **HIDDEN)
product(821, 'OCCUPYTICKET', item(FIELD_HEART, 5), 'DIAMOND', 15, **HIDDEN)
product(831, 'PASSCOIN', item(MEDAL, 200), 'DIAMOND', 40, **HIDDEN)
product(832, 'PASSCOIN', item(MEDAL, 600), 'DIAMOND', 110, **HIDDEN)
for n, (goods, price) in enumerate(((item(LITTLE_BUNDLE), 240), (item(FINE_PRESENT), 720),
                                    (item(THREAD, 40), 480), (item(KITE, 3), 200), (item(PINWHEEL, 2), 280),
                                    (character('Willow_Festival'), 2_400)), 1):
    product(840 + n, 'PASSSHOP', goods, 'PASSCOIN', price, n, Group=1, LimitCount=1 if goods[0] == 'Character' else 5,
            **HIDDEN)
for n, (goods, price) in enumerate(((item(PRISM, 2), 15), (item(GOLD, 500), 10)), 1):
    product(850 + n, 'EVENTSHOP', goods, 'EVENTCOIN', price, n, LimitCount=5, **HIDDEN)
for n, goods in enumerate((item(GOLD, 300), item(ROCKET), item(DIAMOND, 5), item(GARDEN_PRESENT)), 1):
    product(860 + n, 'STEPREWARD', goods, 'FREE', 0, n, NextShopId=861 + n if n < 4 else 0, **ONCE, **HIDDEN)
product(871, 'PIGGYBANK', item(DIAMOND, 200), 'GOLD', 20_000, look=('Items', 'PiggyBank', 'SHOP_PIGGYBANK'), **HIDDEN)

# ---- Passes: the year of the garden, and the season's contest ----
for group, price in ((101, 300), (102, 300), (1, 250)):
    product(1_000 + group, 'PASS', ('Pass', group, 1), 'DIAMOND', price,
            look=('Items', 'SeasonPass', f'PASS_{group}'), Group=group, LimitType='sellLimitType_PERIOD',
            **IN_SHOP)

# ---- Presents for every day ----
product(901, 'DAILY', item(TODAYS_SURPRISE), 'FREE', 0, 1, TagTypeA='goodsTagTypeA_FREE', **DAILY, **ALWAYS)
product(902, 'DAILY', item(BLUE_CHEST), 'GOLD', 700, 2, **DAILY, **ALWAYS)
product(903, 'DAILY', item(ROYAL_CHEST), 'DIAMOND', 30, 3, TagTypeA='goodsTagTypeA_VALUE', ValueRate=150, **DAILY,
        **ALWAYS)

# ---- Special offers. Baskets follow one another; others come when they can help ----
def offer(id, package, pays, price, order, **others):
    """A package for less than it costs every day, or its parts one by one; a card shows two of them large."""
    value = EVERYDAY_PACKAGES.get(package) or worth(item(package)) * (GOLD_FOR_ONE if pays == 'GOLD' else 1)
    assert price < 0.95 * value, f'offer {id}: {price} {pays} for goods worth {value:.0f}'
    main = [goods for goods in PACKAGES[package][1]][:2]
    product(id, 'SPECIAL', item(package), pays, price, order, DiscountRate=int(100 * (1 - price / value)),
            MainProduct=''.join(f'[dataGroupType_ITEM,{goods[1]}]' for goods in main), **others)


FIRST_OFFER = 909  # with which one learns to buy
offer(FIRST_OFFER, LITTLE_BASKET, 'GOLD', 300, 9, PopupGroup=1, UnlockTrigger='[StageLevel,12]', **ONCE, **ALWAYS)
WELCOME = [(910, WELCOME_BASKET, 60), (911, SUNNY_BASKET, 140), (912, GARDEN_HAMPER, 320),
           (913, MIDSUMMER_WAGON, 680)]
for n, (id, package, price) in enumerate(WELCOME):
    following = WELCOME[n + 1][0] if n + 1 < len(WELCOME) else 0
    offer(id, package, 'DIAMOND', price, 10 + n, NextShopId=following, PopupGroup=1,
          UnlockTrigger='[NextGoods]' if n else '[StageLevel,8]', TagTypeA='goodsTagTypeA_BIGSALE',
          **ONCE, **ALWAYS)
for n, mode in enumerate(('Normal', 'NightMode', 'Tower', 'Occupy', 'League')):
    offer(920 + n, SECOND_WIND, 'DIAMOND', 35, 20 + n, PopupGroup=2, SubTrigger=f'[Continue,{mode},2]', CloseHours=6,
          CoolTime=72, IsActiveCooltime=True, AfterCoolTimeCheckType='SubTrigger', **HIDDEN)
offer(930, TRAVELLERS_BUNDLE, 'GOLD', 900, 30, PopupGroup=3, UnlockTrigger='[StageLevel,15]', CloseHours=24,
      AutoPopup=1, **ONCE, **IN_SHOP)
offer(931, NIGHT_OWLS_HAMPER, 'DIAMOND', 50, 31, PopupGroup=3, UnlockTrigger='[BuyPrevGoods,930]', CloseHours=48,
      **ONCE, **IN_SHOP)
offer(932, GOOD_STARTS, 'GOLD', 2_400, 32, PopupGroup=2, UnlockTrigger='[StageLevel,18]', SubTrigger='[StarterUnder,3]',
      CloseHours=12, CoolTime=96, IsActiveCooltime=True, AfterCoolTimeCheckType='All', TagTypeA='goodsTagTypeA_SALE',
      **IN_SHOP)
offer(933, GARDENERS_TOOLS, 'GOLD', 3_100, 33, PopupGroup=2, UnlockTrigger='[StageLevel,20]',
      SubTrigger='[IngameItemUnder,3]', CloseHours=12, CoolTime=96, IsActiveCooltime=True,
      AfterCoolTimeCheckType='UnlockTrigger', **IN_SHOP)
LIMITED = dict(PopupGroup=3, LimitType='sellLimitType_PERIOD', TagTypeB='goodsTagTypeB_LIMITED', **ONCE, **IN_SHOP)
offer(70_001, FINE_PRESENT, 'DIAMOND', 55, 40, **LIMITED)  # these two with their event
product(70_002, 'SPECIAL', character('Orchid'), 'DIAMOND', 220, 40, BgTexture='Offer_Evening', **LIMITED)

# ---- Two guests who like to be invited properly, and everybody's costumes ----
for name, pays, price in (('Hazel', 'GOLD', 6_000), ('Acorn', 'DIAMOND', 250)):
    product(id_of(name), 'SPECIAL', character(name), pays, price, 50, BgTexture='Offer_Meadow', Alltime=True, **ONCE,
            **IN_SHOP)
for order, (name, costumes) in enumerate(COSTUMES.items(), 1):
    for n, costume in enumerate(costumes):
        if costume in SEASON_COSTUMES:
            continue
        grade = ANIMALS[name]['grade']
        first = ('GOLD', 1_500 * grade) if grade < 4 else ('DIAMOND', 50 * grade)
        pays, price = first if n == 0 else ('SKINPART', 40 * grade)
        product(id_of(costume), 'SKIN', character(costume), pays, price, order, **ONCE, **ALWAYS)

table('Shop', rows)
