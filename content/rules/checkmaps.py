"""python3 -B checkmaps.py: what is wrong with the stages' maps, a line each: map, cell, rule and what was found."""
import sys
from collections import Counter

from board import ROWS, SPECIALS
from maps import AGAINST, BIG, MAPS
from places import STAGES
from plan import COLOURS, COME_WITH, TUBES, difficulty_of, known_at

LEVELS = {}
for row in ROWS:
    LEVELS.setdefault(row['Element'], set()).add(row['Grade'])
NAMES = {row['ObjectNameID']: row for row in ROWS}
GROUND = ('NoCell', 'Free', 'Wall', 'Wall2', 'PaintSlot', 'Panel', 'PanelIron')  # These have no row.
FLOORS = ('CoverBlock', 'HiddenCoverTile', 'PaintSlot')  # These lie under the fruit, one in a cell.
OVER = ('Fog', 'DarkCloud', 'Curtain', 'BindIce', 'BindLeaf')
COUNTED = (*COLOURS, 'MailBox', 'Oyster')  # There is no end of these.
PICTURES = {row['ObjectNameID'].removeprefix('hidden').removeprefix('_') for row in ROWS
            if row['ObjectNameID'].startswith('hidden')}
MOVES = {'Left': (-1, 0), 'Right': (1, 0), 'Top': (0, -1), 'Bottom': (0, 1)}


def places_of(stage):
    """All that a map brings, with what its drops hold, and the first cell of each."""
    places = dict.fromkeys((name for name, *_ in stage.limits), None) | ({'Gravity': None} if stage.gravity[1] else {})
    for cell, drops in stage.supplies.items():
        places |= dict.fromkeys((entry[0] for entry in drops.once + drops.weighed if entry[0] != 'AnyBasic'), cell)
    return places | {thing.name: (thing.x, thing.y) for thing in reversed(stage.things)}


def check_format(stage):
    if stage.folder != 'test' and (stage.width > 11 or stage.height > 9):
        yield f'{stage.width} x {stage.height} cells; there is room for 11 x 9'
    if not 1 <= len(stage.goals) <= 4 or len(stage.limits) > 4:
        yield f'{len(stage.goals)} goals and {len(stage.limits)} limits; there is room for one to four, and four'
    if not stage.turns:
        yield 'no turns'
    if sorted(set(stage.stars)) != stage.stars or len(stage.stars) != 3:
        yield f'the star scores {stage.stars} do not rise'
    for name, _ in stage.goals:
        if name not in NAMES:
            yield f'the goal {name} is no object'
    for name in stage.colours[0] + stage.colours[2]:
        if name not in COLOURS:
            yield f'the colour {name} is none of {", ".join(COLOURS)}'
    if stage.folder in ('day', 'night') and stage.number not in STAGES:
        yield f'the last zone ends with stage {STAGES[-1]}: ZONES in places.py needs another one'


def check_rows(stage):
    for thing in stage.things:
        levels = LEVELS.get(thing.name)
        if thing.name in GROUND or thing.name == 'Curtain' or thing.name.startswith('Champagne'):
            continue
        if levels is None:
            yield thing, f'there is no {thing.name}'
        elif not set(range(1, thing.level + 1)) <= levels:
            yield thing, f'{thing.name} has no level {thing.level}; the highest is {max(levels)}'
        for name, _ in thing.kind.colours:
            if name not in LEVELS:
                yield thing, f'there is no {name}'
    for cell, drops in stage.supplies.items():
        for name, level, *_ in drops.once + drops.weighed:
            if name not in ('AnyBasic', 'PotionRandom') and level not in LEVELS.get(name, ()):
                yield cell, f'there is no {name} of level {level} to fall in'


def check_cells(stage):
    for y in range(stage.height):
        for x in range(stage.width):
            names = [thing.name for thing in stage.things_at(x, y)]
            floors = [name for name in names if name in FLOORS]
            tops = [name for name in names if name not in FLOORS + GROUND + OVER + ('HiddenPicture',)]
            if len(floors) > 1:
                yield (x, y), f'{" and ".join(floors)} lie on one cell'
            if floors and any(name in ('MailBox', 'BlockCommon') or name.startswith('Gen') for name in names):
                yield (x, y), f'{floors[0]} lies below {tops[0]}, which never goes'
            if len(tops) > 1:
                yield (x, y), f'{" and ".join(tops)} stand on one cell'
            for name in ('Curtain', 'HiddenPicture'):
                if names.count(name) > 1:
                    yield (x, y), f'{name} and {name} lie on one cell'
            for hole in {'NoCell', 'Wall', 'Wall2'} & set(names):
                if len(names) > 1:
                    yield (x, y), f'{names[1 - names.index(hole)]} stands where there is no cell'
    for thing in stage.things:
        if thing.name in (*BIG, 'DuckBox', 'RockyRock') and (thing.width != thing.height or thing.width < 2):
            yield thing, f'{thing.name} is {thing.width} x {thing.height} cells large; it must be a square'
        if thing.name not in ('Curtain', 'HiddenPicture'):
            for bind in stage.things:
                if bind.name in ('BindIce', 'BindLeaf') and (bind.x, bind.y) in thing.cells[1:]:
                    yield bind, f'{bind.name} holds all of {thing.name}, and lies on its upper left cell alone'
        if thing.name in BIG and sum(count for _, count in thing.kind.colours) not in (0, thing.level):
            yield thing, f'{thing.name} has {thing.level} levels for other numbers of pieces'
        if thing.name == 'BigColorBomb' and 'Purple' in dict(thing.kind.colours):
            yield thing, 'there are no purple lamps'


def check_gimmicks(stage):
    count = Counter(thing.name for thing in stage.things)
    orders = {thing.kind.number for thing in stage.things if thing.name == 'OrderRemove'}
    if orders != set(range(1, len(orders) + 1)):
        yield None, f'the orders {sorted(orders)} have gaps'
    for one, other in (('Merge_Key', 'Merge_Door'), ('MagnetN', 'MagnetS')):
        if count[one] != count[other]:
            alone = one if count[one] > count[other] else other
            last = [thing for thing in stage.things if thing.name == alone][-1]
            yield last, f'{count[one]} {one} for {count[other]} {other}'
    knots = {thing.kind.number for thing in stage.things if thing.name.startswith('Knot')}
    for thing in stage.things:
        if thing.name.startswith('Group') and thing.kind.number in knots:
            yield thing, f'{thing.name} has the group {thing.kind.number} of a knot: they would wait for each other'
    tiles = {cell for thing in stage.things if thing.name == 'HiddenCoverTile' for cell in thing.cells}
    for thing in stage.things:
        name = thing.name
        if name == 'HiddenPicture':
            if f'{thing.width}{thing.height}' not in PICTURES | {'11'}:
                yield thing, f'there is no picture of {thing.width} x {thing.height} cells'
            if not tiles & set(thing.cells):
                yield thing, 'the picture lies under no tile'
        if name in ('Fog', 'DarkCloud') and thing.level > 1:
            yield thing, f'{name} has one level alone'
        if name.startswith(('Group', 'Knot')) and not thing.kind.number:
            yield thing, f'{name} belongs to no group'
        if name.startswith('Gen') and thing.level != 3:
            yield thing, f'{name} begins with {thing.level} hits in place of 3'
        if name == 'Candle' and thing.level < 2:
            yield thing, 'the candle is lit from the start'
        if (name == 'Curtain' or name.startswith('Champagne')) and not (thing.kind.colours and thing.level <= 99):
            yield thing, f'{name} counts {thing.level} of {thing.kind.colours or "nothing"}; it has two digits'


def held(stage, goal):
    """How many the board can bring for a goal; more than enough, when they keep coming."""
    elements = NAMES[goal].get('MissionElements') or [NAMES[goal]['Element']]
    total = 0
    for thing in stage.things:
        if thing.name in elements:
            total += thing.level if thing.name in (*BIG, 'Cake') else 1
        if thing.name == 'BoxPierrot' and 'BlockPierrot' in elements or thing.name == 'DuckBox' and 'Duck' in elements:
            total += thing.level if thing.name == 'DuckBox' else 2
    for drops in stage.supplies.values():
        if any(name in elements or name == 'PotionRandom' and goal == 'PotionAll' for name, *_ in drops.weighed):
            return 10_000
        total += sum(name in elements for name, _ in drops.once)
    return total


def elements_of(goal):
    return set(NAMES[goal].get('MissionElements') or [NAMES[goal]['Element']])


def taken(stage, goal):
    """How many curtains and bottles take before the goal does."""
    return sum(thing.level for thing in stage.things if (thing.name == 'Curtain' or thing.name.startswith('Champagne'))
               and thing.kind.colours and thing.kind.colours[0][0] in elements_of(goal))


def check_goals(stage):
    for name in {colour for thing in stage.things for colour, _ in thing.kind.colours} & NAMES.keys() - set(COUNTED):
        if taken(stage, name) > held(stage, name):
            yield None, f'curtains and bottles wait for {taken(stage, name)} {name}; the board has {held(stage, name)}'
    known = set()
    for name, count in stage.goals:
        if name not in NAMES:
            continue
        if name in ('BlockCommon', 'HiddenCoverTile') or name.startswith('Gen'):
            yield None, f'{name} is no goal, since nobody can take it'
        if name not in COUNTED and known & elements_of(name):
            yield None, f'{name} stands in another goal too, which counts it first'
        known |= elements_of(name)
        before, there = taken(stage, name), held(stage, name)
        if name not in COUNTED and before and (count or there) + before > there:
            yield None, f'curtains and bottles take {before} {name}: too few are left for the goal'
        if name in COUNTED and not count:
            yield None, f'the goal {name} needs a number'
        elif name == 'BlockBrush':  # The lawn.
            if not any(thing.name in ('PaintSlot', 'BlockBrush') for thing in stage.things):
                yield None, 'nothing begins the lawn'
        elif name not in COUNTED and held(stage, name) < max(count, 1):
            yield None, f'the goal is {count or "all"} {name}; the board has {held(stage, name)}'
    for name in ('MailBox', 'Oyster'):
        place = places_of(stage).get(name)
        if place and stage.folder != 'test' and name not in dict(stage.goals) and not taken(stage, name):
            yield place, f'nothing asks for what {name} gives'
    for name in COLOURS:
        there = stage.heads.get('colours', '') + TUBES[name] * any(thing.name == TUBES[name] for thing in stage.things)
        if name in stage.named_colours and name not in there and TUBES[name] not in there:
            yield None, f'{name} is asked for, and not among the colours'


def check_move(stage):
    fruit = {(thing.x, thing.y): thing.name for thing in stage.things if thing.name in COLOURS + SPECIALS}
    bound = {cell for thing in stage.things if thing.name in OVER for cell in thing.cells}
    for (x, y), side in stage.moves.items():
        colour, (dx, dy) = fruit.get((x, y)), MOVES[side]
        there = x + dx, y + dy
        if colour is None or (x, y) in bound:
            yield (x, y), 'the recommended move begins on no free fruit'
            continue
        if not stage.is_open(*there) or there in bound:
            yield (x, y), f'the recommended move leads to {"a bound fruit" if there in bound else "no cell"}'
            continue
        if colour in SPECIALS:
            continue
        after = {cell: name for cell, name in fruit.items() if cell not in ((x, y), there)} | {there: colour}
        if fruit.get(there):
            after[x, y] = fruit[there]
        if not makes_match(after, there, colour):
            yield (x, y), f'the recommended move of {colour} makes no match with the fruit that the map places'


def makes_match(fruit, cell, colour):
    def run(dx, dy):
        x, y = cell[0] + dx, cell[1] + dy
        count = 0
        while fruit.get((x, y)) == colour:
            x, y, count = x + dx, y + dy, count + 1
        return count
    if run(1, 0) + run(-1, 0) >= 2 or run(0, 1) + run(0, -1) >= 2:
        return True
    return any(all(fruit.get((cell[0] + i, cell[1] + j)) == colour for i, j in ((dx, 0), (0, dy), (dx, dy)))
               for dx in (-1, 1) for dy in (-1, 1))


def check_supplies(stage):
    for cell in stage.supplies:
        if not stage.sides_of_supply(*cell):
            yield cell, 'nothing can fall in here: cells lie above it'


def check_teaching(stage):
    known, new = known_at(stage.id)
    places = places_of(stage)
    names = places.keys() - {'NoCell', 'Free', *COLOURS, *SPECIALS, 'PotionAll'}
    for name in sorted(names - known):
        yield places[name], f'{name} comes before its stage'
    if new and stage.folder in ('day', 'night'):
        if not names & set(new) and not set(new) & set(SPECIALS) and 'PaintSlot' not in new:
            yield None, f'{new[0]} is new here, and not on the map'
        others = names - set(new) - {friend for name in new for friend in COME_WITH.get(name, ())}
        if others:
            yield places[min(others)], f'{new[0]} is new and must come alone; here are {", ".join(sorted(others))} too'
        if difficulty_of(stage.number) != 'Normal':
            yield None, f'{new[0]} is new on a {difficulty_of(stage.number)} stage'
        if not stage.moves:
            yield None, f'{new[0]} is new, and no first move is recommended: write >, <, ^ or v after a fruit'


def messages():
    for stage in MAPS:
        for what in check_format(stage):
            yield f'{stage.name}: {what}'
        for check in (check_rows, check_cells, check_gimmicks, check_goals, check_move, check_supplies, check_teaching):
            for place, what in check(stage) if check != check_teaching or stage.folder != 'test' else ():
                x, y = (place.x, place.y) if hasattr(place, 'x') else place or (None, None)
                yield f'{stage.name}{"" if x is None else f", column {x + 1}, row {y + 1}"}: {what}'
    numbers = {folder: {stage.number for stage in MAPS if stage.folder == folder} for folder in ('day', 'night')}
    for number in sorted(numbers['day'] ^ numbers['night']):
        one, other = ('day', 'night') if number in numbers['day'] else ('night', 'day')
        yield f'{other}/{number}: missing; each stage has a map by day and one by night'


if __name__ == '__main__':
    found = list(messages())
    print('\n'.join(found))
    sys.exit(bool(found))
