"""Pictures, frames and backgrounds: from the start, with a season, for sale, or else for an achievement.

Players have them by these ids.
"""
DEFAULT, SHOP, PASS, QUEST = 'DEFAULT', 'SHOP', 'PASS', 'ACHIEVE'
LOOKS = {
    'IMAGE': ('Picture_', {1: ('Bee', DEFAULT), 2: ('Ladybird', DEFAULT), 3: ('Strawberry', QUEST),
                           4: ('Lily', QUEST), 5: ('Acorn', QUEST), 6: ('Hat', QUEST), 7: ('Cup', SHOP),
                           8: ('Cupcake', PASS), 9: ('Train', QUEST), 10: ('Butterfly', SHOP), 11: ('Lantern', QUEST),
                           12: ('Moon', QUEST)}),
    'FRAME': ('Frame_', {10_001: ('Paper', DEFAULT), 10_002: ('Twigs', DEFAULT), 10_003: ('Ribbon', SHOP),
                         10_004: ('Daisies', QUEST), 10_005: ('Berries', QUEST), 10_006: ('Honey', QUEST),
                         10_007: ('Leaves', QUEST), 10_008: ('Roses', QUEST), 10_009: ('Lilac', QUEST),
                         10_010: ('Night', QUEST), 10_011: ('Crystal', QUEST), 10_012: ('Crown', QUEST)}),
    'BACKGROUND': ('Background_', {20_001: ('Meadow', DEFAULT), 20_002: ('Lake', DEFAULT), 20_003: ('Orchard', SHOP),
                                   20_004: ('Autumn', PASS), 20_005: ('Mill', SHOP), 20_006: ('Arbor', QUEST),
                                   20_007: ('Dusk', QUEST), 20_008: ('Lanterns', PASS)}),
}
LOOK_IDS = {name: id for _, looks in LOOKS.values() for id, (name, _) in looks.items()}


def look(name):
    return 'Profile', LOOK_IDS[name], 1
