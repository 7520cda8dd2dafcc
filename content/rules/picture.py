"""python3 -B picture.py day/41 OUT.json: the picture of a map, as a template that build/preview draws."""
import json
import sys
from pathlib import Path

from board import SPRITES
from maps import MAPS

CELL = 100  # as the board's sprites count
LOOKS = {'MailBox': 'MailBox_Empty', 'Oyster': 'Oyster_Empty', 'Candle': 'Candle_Out', 'PaintSlot': 'RugMiddle',
         'Merge_Door': 'Merge_Door', 'PanelIron': 'WallIron', 'Panel': 'WallWood'}
LAYERS = (('PaintSlot', 'CoverBlock', 'HiddenCoverTile', 'HiddenPicture'), (), ('Bind',), ('Panel', 'Wall'),
          ('Fog', 'DarkCloud', 'Curtain'))  # from the ground up; the second is all else
PLACES = {'Left': (-0.5, 0), 'Right': (0.5, 0), 'Top': (0, 0.5), 'Bottom': (0, -0.5)}


def layer_of(name):
    return next((i for i, names in enumerate(LAYERS) if names and name.startswith(names)), 1)


def sprite_of(thing):
    name, side = thing.name, thing.kind.side
    if name.startswith('Panel'):
        return SPRITES[f'{LOOKS[name]}{"V" if side in ("Left", "Right") else "H"}_1']
    if name == 'HiddenPicture':
        return SPRITES[name + ('' if thing.width == thing.height == 1 else f'_{thing.width}{thing.height}')]
    names = (LOOKS.get(name), f'{name}_{side[:1].replace("T", "U").replace("B", "D")}', f'{name}_{thing.level}',
             f'{name}_{side[:1].replace("T", "U").replace("B", "D")}_{thing.level}', name)
    return next((SPRITES[look] for look in names if look in SPRITES), None)


def picture(stage):
    parts = []

    def put(sprite, x, y, order, **others):
        place = [round((x - (stage.width - 1) / 2) * CELL, 1), round(((stage.height - 1) / 2 - y) * CELL, 1)]
        parts.append({'position': place, **others,
                      'SpriteRenderer': {'sprite': sprite, 'sortingOrder': order, 'sortingLayer': 'IngameChip'}})
    fruits = list(stage.colours[0]) + stage.colours[2]
    for y in range(stage.height):
        for x in range(stage.width):
            if not stage.is_open(x, y):
                continue
            put(f'Board/Cell{"Dark" if (x + y) % 2 else "Light"}', x, y, 0)
            names = [thing.name for thing in stage.things_at(x, y)]
            if all(layer_of(name) != 1 for name in names):
                put(SPRITES[fruits[(x * 2 + y * 3 + x * y) % len(fruits)]], x, y, 2)
    for thing in stage.things:
        sprite = sprite_of(thing)
        if thing.name in ('NoCell', 'Free', 'Wall', 'Wall2') or not sprite:
            continue
        order = 1 + layer_of(thing.name)
        if thing.name == 'Curtain':
            for x, y in thing.cells:
                put(sprite, x, y, order)
            continue
        dx, dy = PLACES[thing.kind.side] if thing.name.startswith('Panel') else (0, 0)
        large = thing.width / 2 if thing.name.startswith(('Big', 'Duck', 'Rocky')) else 1
        put(sprite, thing.x + (thing.width - 1) / 2 + dx, thing.y + (thing.height - 1) / 2 - dy, order,
            **({'scale': large} if large != 1 else {}))
    for (x, y), side in stage.moves.items():
        dx, dy = PLACES[side]
        put('Board/HintArrow', x + dx, y - dy, 7, rotation={'Top': 0, 'Left': 90, 'Bottom': 180, 'Right': -90}[side])
    scale = min(0.73, 1200 / CELL / stage.width, 640 / CELL / stage.height)
    return {'name': stage.name, 'scale': round(scale, 3), 'children': parts}


if __name__ == '__main__':
    wanted = next(stage for stage in MAPS if stage.name == sys.argv[1])
    Path(sys.argv[2]).write_text(json.dumps(picture(wanted)))
