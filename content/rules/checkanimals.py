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
        ids = [row.get('Id') for row in TABLES[table] if row.get(column) == id_of(name)]
        if not ids or number not in (0, *ids):
            other = f'brings it by {ids[0]}' if ids else 'does not bring it'
            yield f'animals.py: {name} comes by {way} {number or ""}'.rstrip() + f', and {place} {other}'
