"""python3 -B picture.py day/41 … OUT.json: the picture of a map, or of several, as a template for build/preview.

"day" stands for all maps of that folder, and "objects" for one sheet of all that can stand on a cell."""
import json
import math
import random
import sys
from pathlib import Path

from board import ROWS, SPRITES
from maps import MAPS

CELL = 100  # Pixels; sprites of the board are drawn for this size.
LOOKS = {'MailBox': 'MailBox_Empty', 'Oyster': 'Oyster_Empty', 'Candle': 'Candle_Out', 'PaintSlot': 'RugMiddle',
         'DirectionRocket': 'DirectionRocket_D',
         'Merge_Door': 'Merge_Door', 'PanelIron': 'WallIron', 'Panel': 'WallWood'}
LAYERS = (('PaintSlot', 'CoverBlock', 'HiddenCoverTile', 'HiddenPicture'), (), ('Bind',), ('Panel', 'Wall'),
          ('Fog', 'DarkCloud', 'Curtain'))  # From the ground up. The empty layer is for all else.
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


def fill(stage):
    """A fruit for each cell, without a match."""
    colours, chance = list(stage.colours[0]) + stage.colours[2], random.Random(stage.id)
    found = {(thing.x, thing.y): thing.name for thing in stage.things}
    for y in range(stage.height):
        for x in range(stage.width):
            pairs = [(found.get((x + a, y + b)), found.get((x + 2 * a, y + 2 * b)))
                     for a, b in ((-1, 0), (0, -1), (1, 0), (0, 1))] + [(found.get((x - 1, y)), found.get((x + 1, y)))]
            free = [colour for colour in colours if (colour, colour) not in pairs]
            found.setdefault((x, y), chance.choice(free or colours))
            if found[x, y] not in colours:
                found[x, y] = chance.choice(free or colours)  # Fruit lies below everything else on its cell.
    return found


def picture(stage):
    parts = []

    def put(sprite, x, y, order, **others):
        place = [round((x - (stage.width - 1) / 2) * CELL, 1), round(((stage.height - 1) / 2 - y) * CELL, 1)]
        parts.append({'position': place, **others,
                      'SpriteRenderer': {'sprite': sprite, 'sortingOrder': order, 'sortingLayer': 'IngameChip'}})
    fruits = fill(stage)
    for y in range(stage.height):
        for x in range(stage.width):
            if not stage.is_open(x, y):
                continue
            put(f'Board/Cell{"Dark" if (x + y) % 2 else "Light"}', x, y, 0)
            names = [thing.name for thing in stage.things_at(x, y)]
            if all(layer_of(name) != 1 for name in names):
                put(SPRITES[fruits[x, y]], x, y, 2)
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


def sheet(stages):
    columns = math.ceil(math.sqrt(len(stages)))
    size = 1 / columns
    return {'name': 'maps', 'children': [
        {**picture(stage), 'scale': picture(stage)['scale'] * size * 0.95,
         'position': [(i % columns - (columns - 1) / 2) * 1280 * size, ((columns - 1) / 2 - i // columns) * 720 * size]}
        for i, stage in enumerate(stages)]}


def objects():
    """Four pictures of each: free, bound, dimmed and under fog, none larger than a thumbnail."""
    holders = ('ChipContainer', 'CoverContainer')
    names = dict.fromkeys(row['ChipPrefab'] for row in ROWS if row['ContainerPrefab'] in holders)
    wide = ('HiddenPicture_', 'RockyRock', 'Biscuit', 'Champagne')
    names = [name for name in names if not name.startswith(wide)]

    def cell(i, *parts):
        return {'position': [(i % 32 - 15.5) * 40, (8.5 - i // 32) * 40], 'scale': 0.52, 'children': parts}

    def sprite(name, order=0, **others):
        return {'scale': 0.73, 'SpriteRenderer': {'sprite': name, 'sortingLayer': 'IngameChip', 'sortingOrder': order,
                                                  **others}}
    parts = []
    for i, name in enumerate(names):
        view = {'use': 'Object/' + name}
        dimmed = sprite(SPRITES[name], color='#4d4d4d') if name in SPRITES else view
        parts += [cell(4 * i, view), cell(4 * i + 1, view, sprite('Covers/BindIce_1', 5)), cell(4 * i + 2, dimmed),
                  cell(4 * i + 3, view, sprite('Covers/Fog_1', 5))]
    return {'name': 'objects', 'children': parts}


if __name__ == '__main__':
    *names, file = sys.argv[1:]
    wanted = [stage for name in names for stage in MAPS if stage.name == name or stage.folder == name]
    Path(file).write_text(json.dumps(objects() if names == ['objects'] else sheet(wanted)))
