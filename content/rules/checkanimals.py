"""Checks that each animal comes by the way that animals.py names."""
from animals import WAYS, way_of
from figures import id_of
from rows import TABLES

BRING = {  # For each way: the table and the column that bring the animal, and the place where they are written.
    'STAR': ('StarAdventure', 'RewardId', 'STEPS in places.py'),
    'ACHIEVE': ('Quest', 'RewardId', 'CHAINS in quests.py'),
    'SHOP': ('Shop', 'TargetId', 'shop.py'), 'OFFER': ('Shop', 'TargetId', 'shop.py'),
    'PASS': ('ItemPackage', 'ItemId', 'PACKAGES in goods.py'),
    'BOXREWARD': ('ItemPackage', 'ItemId', 'PACKAGES in goods.py'),
    'SUMMON': ('CharacterGet', 'GroupId', 'SUMMONS in animals.py'),
    'COLLECTION': ('Collection', 'RewardID', 'COLLECTIONS in animals.py'),
}


def messages():
    for name in WAYS:
        way, number = way_of(name)
        if way == 'DEFAULT':
            continue
        if way not in BRING:
            yield f'animals.py: {name} comes by {way}; there are DEFAULT, {", ".join(BRING)}'
            continue
        table, column, place = BRING[way]
        if not any(row.get(column) == id_of(name) and number in (0, row.get('Id')) for row in TABLES[table]):
            yield f'animals.py: {name} comes by {way} {number or ""}'.rstrip() + f', and {place} does not bring it'
