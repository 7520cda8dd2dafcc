"""The quests, and the looks for the profile that they bring: Quest, Profile.

An achievement is a chain of steps with ids that follow one another; a hundred belongs to each chain.
"""
from goods import (CAN, CHOICE_BOX, DIAMOND, FINE_PRESENT, GARDEN_PRESENT, GOLD, ITEMS, KITE, LITTLE_BUNDLE,
                   LOOK_OF_ITEM, MEDAL, PICNIC_BASKET, PINWHEEL, PRISM, RANDOM_BOX, ROCKET, THREAD, TROWEL, character,
                   endless, item, reward)
from looks import LOOKS, QUEST, look
from rows import table

TITLES = {1: 'ADVENTURE', 2: 'COLLECTION', 3: 'CHALLENGE', 4: 'GUILD', 5: 'GOODS', 6: 'ACHIEVE'}

# A step without a prize of its own takes the next of these: small ones first.
LADDER = [item(GOLD, 200), item(ROCKET), item(GOLD, 400), item(DIAMOND, 5), item(KITE, 2), item(GOLD, 800),
          item(DIAMOND, 10), item(PRISM, 2), item(LITTLE_BUNDLE), item(CHOICE_BOX + 4, 8), item(GARDEN_PRESENT),
          item(CHOICE_BOX + 5, 8), item(FINE_PRESENT)]

# title, place of the chain: condition, what it is about, picture, counts of the steps, prizes of single steps
CHAINS = {
    (1, 1): ('STAGE_CLEAR_NORMAL', '', 'StageClear', (3, 8, 15, 25, 35, 45, 52, 60), {}),
    (1, 2): ('NORMAL_3STAR_CLEAR', '', 'ThreeStars', (5, 15, 30, 45, 60),
             {3: character('Daisy'), 5: look('Hat')}),
    (1, 3): ('ZONE_CLEAR', '', 'ZoneClear', (1, 2, 3),
             {1: item(GARDEN_PRESENT), 2: item(FINE_PRESENT), 3: item(PICNIC_BASKET)}),
    (1, 4): ('BLOCK_NORMAL', 'Red', 'Block', (300, 1_000, 3_000, 8_000), {4: look('Strawberry')}),
    (1, 5): ('BLOCK_NORMAL', 'Green', 'Block', (300, 1_000, 3_000, 8_000), {4: look('Lily')}),
    (1, 6): ('BLOCK_NORMAL', 'Blue', 'Block', (300, 1_000, 3_000, 8_000), {4: look('Berries')}),
    (1, 7): ('BLOCK_NORMAL', 'Yellow', 'Block', (300, 1_000, 3_000, 8_000), {4: look('Honey')}),
    (1, 8): ('BLOCK_NORMAL', 'Purple', 'Block', (300, 1_000, 3_000, 8_000), {3: character('Thistle')}),
    (1, 9): ('CREATE_SPECIALCHIP_NORMAL', 'SmallBomb', 'CreateSpecialchip', (20, 80, 250, 600), {}),
    (1, 10): ('CREATE_SPECIALCHIP_NORMAL', 'Prism', 'CreateSpecialchip', (5, 25, 80, 200), {}),
    (1, 11): ('CREATE_SPECIALCHIP_NORMAL', 'BigBomb', 'CreateSpecialchip', (15, 60, 180, 450), {}),
    (1, 12): ('MERGE_SPECIALCHIP_NORMAL', '', 'MergeSpecialchip', (10, 50, 150, 400), {4: look('Crystal')}),
    (1, 13): ('GET_STAR', '', 'Star', (15, 45, 90, 135, 180),
              {2: look('Acorn'), 3: look('Daisies'), 5: look('Arbor')}),

    (2, 1): ('GET_GRADE_CHARACTER', '1', 'Character', (3, 4, 5), {}),
    (2, 2): ('GET_GRADE_CHARACTER', '2', 'Character', (1, 3, 5), {}),
    (2, 3): ('GET_GRADE_CHARACTER', '3', 'Character', (1, 3, 5), {1: item(DIAMOND, 10)}),
    (2, 4): ('GET_GRADE_CHARACTER', '4', 'Character', (1, 3, 5), {1: item(GARDEN_PRESENT)}),
    (2, 5): ('GET_GRADE_CHARACTER', '5', 'Character', (1, 3, 5),
             {1: item(FINE_PRESENT), 3: look('Crown')}),
    (2, 6): ('GET_SKIN', '', 'Skin', (1, 3, 8, 16, 30), {1: item(THREAD, 20), 3: item(THREAD, 60)}),
    (2, 7): ('GET_PROFILE_IMAGE', '', 'ProfileImage', (3, 6, 10), {}),
    (2, 8): ('GET_PROFILE_FRAME', '', 'ProfileFrame', (3, 6, 10), {}),
    (2, 9): ('GET_PHOTO_ALBUM', '', 'PhotoAlbum', (1, 3, 6, 9), {4: look('Dusk')}),
    (2, 10): ('GET_STARREWARD', '', 'StarReward', (5, 15, 30, 48), {}),

    (3, 1): ('STAGE_CLEAR_NIGHT', '', 'StageClear_Night', (3, 10, 25, 45, 60),
             {4: character('Laurel'), 5: look('Moon')}),
    (3, 2): ('CONTINUE_CLEAR_NORMAL', '', 'ContinueClear', (3, 5, 10, 15, 20),
             {4: character('Larkspur'), 5: character('Larkspur_Herald')}),

    (4, 1): ('BLOCK_NIGHT', 'Blue', 'Block', (300, 1_000, 3_000, 8_000), {}),
    (4, 2): ('BLOCK_NIGHT', 'Red', 'Block', (300, 1_000, 3_000, 8_000), {}),
    (4, 3): ('CREATE_SPECIALCHIP_NIGHT', 'BigBomb', 'CreateSpecialchip', (10, 40, 120, 300), {}),
    (4, 4): ('MERGE_SPECIALCHIP_NIGHT', '', 'MergeSpecialchip', (5, 25, 80, 200), {}),

    (5, 1): ('GOLD_USE_SUM', '', 'Use_Gold', (1_000, 5_000, 20_000, 80_000, 250_000), {}),
    (5, 2): ('DIA_USE_SUM', '', 'Use_Diamond', (20, 100, 400, 1_200), {1: item(GOLD, 300)}),
    (5, 3): ('SKINCOIN_USE_SUM', '', 'Use_SkinPart', (50, 200, 600), {}),
    (5, 4): ('ITEM_USE_SUM', str(ROCKET), 'Use_Item', (3, 15, 50), {1: item(ROCKET, 2)}),
    (5, 5): ('ITEM_USE_SUM', str(KITE), 'Use_Item', (3, 15, 50), {1: item(KITE, 2)}),
    (5, 6): ('ITEM_USE_SUM', str(PRISM), 'Use_Item', (3, 15, 50), {1: item(PRISM, 2)}),
    (5, 7): ('ITEM_USE_SUM', str(TROWEL), 'Use_Item', (3, 15, 50), {1: item(TROWEL, 2)}),
    (5, 8): ('ITEM_USE_SUM', str(CAN), 'Use_Item', (3, 15, 50), {1: item(CAN, 2)}),
    (5, 9): ('ITEM_USE_SUM', str(PINWHEEL), 'Use_Item', (3, 15, 50), {1: item(PINWHEEL, 2)}),
    (5, 10): ('KEEP_GOING_NORMAL_SUM', '', 'KeepGoing', (1, 5, 20), {}),
    (5, 11): ('WISHLAMP', '', 'WishLamp', (1, 10, 30, 80), {1: item(RANDOM_BOX, 5), 4: look('Lantern')}),

    (6, 1): ('ACHIEVE_CLEAR_SUM', 'questTitleType_ADVENTURE', 'AllDone', (5, 15, 30, 45), {4: look('Leaves')}),
    (6, 2): ('COLLECT_CLEAR_SUM', 'questTitleType_COLLECTION', 'AllDone', (3, 10, 20, 30), {4: look('Roses')}),
    (6, 3): ('CHALLENGE_CLEAR_SUM', 'questTitleType_CHALLENGE', 'AllDone', (2, 5, 8, 10), {4: look('Lilac')}),
    (6, 4): ('CLAN_CLEAR_SUM', 'questTitleType_GUILD', 'AllDone', (3, 8, 16), {}),
    (6, 5): ('GOODS_CLEAR_SUM', 'questTitleType_GOODS', 'AllDone', (3, 10, 20, 32), {4: look('Train')}),
    (6, 6): ('FULL_CLEAR_ZONE', '', 'ZoneClear', (1, 2, 3), {3: look('Night')}),
    (6, 17): ('NIGHTCLEAR_ZONE', '', 'ZoneClear_Night', (1, 2, 3),
              {1: item(FINE_PRESENT), 3: character('Moonflower')}),
}


def quest_id(title, chain, step):
    return 1_000_000 * title + 100 * chain + step - 1


def chain_rows(title, chain):
    condition, about, icon, counts, prizes = CHAINS[title, chain]
    for step, count in enumerate(counts, 1):
        prize = prizes.get(step) or LADDER[min(2 * (step - 1) + chain % 3, len(LADDER) - 1)]
        yield quest_id(title, chain, step), step, condition, about, icon, count, prize


def picture_of(about, icon):
    """The chip or the item itself, where a quest is about one."""
    if icon == 'Use_Item':
        return '/'.join(LOOK_OF_ITEM[int(about)][:2])
    return 'Chips/' + about if about and icon in ('Block', 'CreateSpecialchip') else 'Quest_' + icon


def text_of(condition, about, count):
    """Few languages can put a name, or both one and many, into the same sentence: each has its own."""
    if condition == 'ITEM_USE_SUM':
        about = ITEMS[int(about)][0]
    elif about.startswith('questTitleType'):  # The condition says it already.
        about = ''
    return '_'.join(filter(None, ['QUEST', condition, about.upper(), count == 1 and 'ONE']))


def row(id, step, condition, about, icon, count, prize, category='ACHIEVE', title=None, group=0):
    return {'Id': id, 'QuestDesc': text_of(condition, about, count), 'Group': group,
            'QuestCategoryType': 'questCategoryType_' + category,
            'QuestTitleType': title and 'questTitleType_' + title,
            'QuestConditionType': 'questConditionType_' + condition,
            'ConnectId': about, 'QuestGoalCount': count, 'Step': step, **reward(prize), 'Icon': picture_of(about, icon),
            'Active': True}


# ---- Quests of the passes. What is about a colour counts chips of it ----
# Nothing here asks for stages: once all are cleared, play still counts.
EVERY_DAY = [  # four a day: no two of a day may count the same
    [('PASS_NORMAL_BLOCK', '', 'Block', 400), ('PASS_NORMAL_BLOCK', 'Red', 'Block', 120),
     ('PASS_SPECIAL_BLOCK', 'SmallBomb', 'CreateSpecialchip', 6), ('PASS_USE_HEART', '', 'Use_Heart', 1)],
    [('PASS_NORMAL_BLOCK', '', 'Block', 500), ('PASS_NORMAL_BLOCK', 'Green', 'Block', 120),
     ('PASS_SPECIAL_BLOCK', 'BigBomb', 'CreateSpecialchip', 5), ('PASS_NORMAL_BLOCK', 'Yellow', 'Block', 120)],
    [('PASS_NORMAL_BLOCK', '', 'Block', 600), ('PASS_NORMAL_BLOCK', 'Blue', 'Block', 150),
     ('PASS_SPECIAL_BLOCK', 'Prism', 'CreateSpecialchip', 2), ('PASS_NORMAL_BLOCK', 'Green', 'Block', 150)],
]
TIMED = [('PASS_SPECIAL_BLOCK', '', 'CreateSpecialchip', 12), ('PASS_NORMAL_BLOCK', 'Red', 'Block', 200),
         ('PASS_NORMAL_BLOCK', 'Blue', 'Block', 200), ('PASS_SPECIAL_BLOCK', 'SmallBomb', 'CreateSpecialchip', 8)]
BATTLE_PASS = 1
BATTLE = {  # advanced by the season itself; four each fill their page
    'PASS_DAILY': [('PASS_SPECIAL_BLOCK', '', 'CreateSpecialchip', 12), ('PASS_NORMAL_BLOCK', 'Red', 'Block', 100),
                   ('PASS_NORMAL_BLOCK', 'Green', 'Block', 100), ('PASS_USE_HEART', '', 'Use_Heart', 1)],
    'PASS_WEEKLY': [('PASS_NORMAL_BLOCK', '', 'Pass_Weekly', 3_000), ('PASS_SPECIAL_BLOCK', 'Prism', 'Pass_Weekly', 15),
                    ('PASS_SPECIAL_BLOCK', 'SmallBomb', 'Pass_Weekly', 40), ('PASS_DAILY_CLEAR', '', 'Pass_Weekly', 15)],
    'PASS_MONTHLY': [('PASS_NORMAL_BLOCK', '', 'Pass_Monthly', 10_000), ('PASS_SPECIAL_BLOCK', '', 'Pass_Monthly', 400),
                     ('PASS_DAILY_CLEAR', '', 'Pass_Monthly', 60), ('PASS_WEEKLY_CLEAR', '', 'Pass_Monthly', 10)],
}
MEDALS = {'PASS_DAILY': 15, 'PASS_WEEKLY': 45, 'PASS_MONTHLY': 75}


def pass_rows():
    def quest(id, quest, medals, category, group=0, step=1):
        condition, about, icon, count = quest
        return row(id, step, condition, about, icon, count, item(MEDAL, medals), category, group=group)

    yield quest(8_000_000, ('PASS_NORMAL_BLOCK', '', 'Block', 250), 10, 'PASS_BASE')
    for n, timed in enumerate(TIMED):
        yield quest(8_000_100 + 100 * n, timed, 25, 'PASS_TIME')
    for day in range(1, 8):
        for slot, daily in enumerate(EVERY_DAY[day % len(EVERY_DAY)], 1):
            yield quest(8_001_000 + 1_000 * day + 100 * slot, daily, 15 + 5 * (slot > 2), 'PASS_DAILY',
                        1_000 * day + slot)
    yield quest(8_100_000, ('PASS_NORMAL_BLOCK', '', 'Block', 250), 10, 'PASS_BASE', BATTLE_PASS)
    for n, (category, quests) in enumerate(BATTLE.items(), 1):
        for place, battle in enumerate(quests):
            yield quest(8_100_000 + 1_000 * n + 100 * place, battle, MEDALS[category], category, BATTLE_PASS)


achievements = [row(*step, title=TITLES[title]) for title, chain in CHAINS for step in chain_rows(title, chain)]
table('Quest', achievements + list(pass_rows()))

QUEST_FOR = {quest['RewardId']: quest['Id'] for quest in achievements if quest['DataGroupType'] == 'Profile'}


def look_rows():
    for kind, (prefix, looks) in LOOKS.items():
        for id, (name, way) in looks.items():
            quest = QUEST_FOR.pop(id, 0)
            assert (way == QUEST) == bool(quest), f'{name}: expected one way to it, found {way} and the quest {quest}'
            yield {'Id': id, 'Locale': f'LOOK_{name.upper()}', 'ProfileType': 'profileType_' + kind,
                   'GetType': 'getType_' + way, 'TargetTableId': quest, 'LockDesc': 'HINT_' + way,
                   'Atlas': 'Profile', 'Icon': prefix + name, 'Order': id, 'Active': True}


looks = list(look_rows())
table('Profile', looks)
LOOK_OF_PROFILE = {row['Id']: (row['Atlas'], row['Icon'], row['Locale']) for row in looks}
assert not QUEST_FOR, f'no such looks: {QUEST_FOR}'
