"""How the objects of the board look: for each view that nobody wrote in ../Object, one made from a base by kind with the
sprite of its name; and the clips that differ by direction alone."""
import json

from board import ROWS, SPRITES
from rows import files_in, made

SIDES = {'left': 90, 'right': -90, 'up': 0, 'down': 180}  # turned by these from upwards
WRITTEN = set(files_in('Object'))
UNDER = ('CoverBlock', 'HiddenCoverTile', 'HiddenPicture')  # lie under the fruit


def write(address, content):
    made(address).write_text(json.dumps(content, separators=(',', ':')))


def view(name, element):
    sprite = SPRITES[name]
    if element == 'HiddenCoverTile':
        return {'name': name, 'use': 'Object/Tile', 'sprite': sprite}
    if element in UNDER:
        return {'name': name, 'use': 'Object/Cover', 'sprite': sprite}
    white = SPRITES.get(name + '_Hit')
    return {'name': name, 'use': 'Object/Chip', 'sprite': sprite, 'white': white} if white else \
           {'name': name, 'use': 'Object/Block', 'sprite': sprite}


for name, element in {row['ChipPrefab']: row['Element'] for row in ROWS if row['ContainerPrefab']}.items():
    if name in SPRITES and name not in WRITTEN:
        write(f'Object/{name}.json', view(name, element))


def shown(side, state=''):
    """Of the pictures of one thing for all sides, this one alone."""
    names = [other + '_' + light for other in SIDES for light in ('on', 'off')] if state else SIDES
    return {'body/shape/' + name: {'active': [[0, int(name == side + state)]]} for name in names}


def clip(address, objects, **others):
    write(f'Clips/{address}.clip', {**others, 'objects': objects})


REST = {'scale': [[0, 1]], 'turn': [[0, 0]]}
HIT = {'scale': [[0, 1.06], [0.1, 1]], 'turn': [[0, 0], [0.03, 5, 'out'], [0.07, -4], [0.1, 0]]}
TURN = {'scale': [[0, 0.86], [0.1, 1.08, 'out'], [0.2, 1]], 'turn': [[0, -24], [0.12, 5, 'out'], [0.2, 0]]}
for side, angle in SIDES.items():
    # Signposts and eggs wake while the board falls their way.
    clip(f'Way/OB_on_{side}', {'body/shape': REST, **shown(side, '_on')})
    clip(f'Way/OB_off_{side}', {'body/shape': REST, **shown(side, '_off')})
    # Large wheels have one arrow, which is turned.
    for state, others in (('on', 'off'), ('off', 'on')):
        clip(f'Wheel/OB_{state}_{side}', {
            f'body/shape/{state}': {'active': [[0, 1]]}, f'body/shape/{others}': {'active': [[0, 0]]},
            f'body/shape/{state}/arrow': {'turn': [[0, angle]], 'scale': [[0, 0.8], [0.12, 1.08, 'out'], [0.2, 1]]}})
    # Carrots turn with the board.
    clip(f'Rocket/OB_idle_{side}', {'body/shape': REST, **shown(side)})
    clip(f'Rocket/OB_hit_{side}', {'body/shape': HIT, **shown(side)})
    clip(f'Rocket/OB_change_{side}', {'body/shape': TURN, **shown(side)})
    clip(f'Rocket/OB_remove_{side}', {'body/shape': {'scale': [[0, 1.1], [0.06, 0.2]], 'active': [[0, 1], [0.06, 0]]}})
# Flames lean the way in which the board falls, and stand up again; so do candles that aren't lit, a little.
for side, (angle, height) in {'left': (38, 1), 'right': (-38, 1), 'top': (0, 1.35), 'bottom': (0, 0.7)}.items():
    for kind, leaning, part in (('Candle', 'body/shape/flame', 1), ('CandleOut', 'body/shape', 0.25)):
        lean, tall = angle * part, 1 + (height - 1) * part
        clip(f'{kind}/OB_gravity_{side}', {leaning: {
            'turn': [[0, 0], [0.12, lean, 'out'], [0.3, -lean / 3], [0.45, 0]],
            'scale': [[0, 1, 1, 1], [0.12, 1, tall, 1], [0.45, 1, 1, 1]]}})
