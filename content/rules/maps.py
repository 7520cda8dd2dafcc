"""The stages' maps: ../Stages/FOLDER/NUMBER.txt is written as it looks, and becomes what the game loads.

    idea    Pay the curtain with yellow: what you need stands behind it.
    turns   26
    goals   Cake, BindIce              without a number: all that the board holds
    colours 4 of Red Green Blue Yellow Purple
    gravity Bottom, Left Right         the start, then the buttons
    limits  BombPopcorn 2              so many at once

    K = Curtain Yellow 12
    k = Cake 4
    s = drops Duck then BombPopcorn*1 AnyBasic*9 Good

    .s .  .  .  .  .  .s
    #2 .K .K .K .K .K #2
    #2 .K kK .K kK .K #2

A cell is a word, each sign in it a thing, a digit its level. SIGNS has those that all maps know. What is larger than a
cell fills all its cells. Colours that a map names are always there; only the others are drawn.
"""
import json
import re
from dataclasses import dataclass, field
from functools import cached_property

from plan import COLOURS, DAY, FIELD, NIGHT, TEST, TOWER, difficulty_of
from rows import CONTENT, made

FOLDERS = {'day': (DAY, 'LevelNormal'), 'night': (NIGHT, 'LevelNight'), 'tower': (TOWER, 'LevelTower'),
           'field': (FIELD, 'LevelOccupation'), 'test': (TEST, 'LevelTest')}
HEADS = ('idea', 'turns', 'goals', 'colours', 'gravity', 'limits', 'stars')
SIDES = {'Left': 1, 'Right': 2, 'Top': 4, 'Bottom': 8}
AGAINST = {'Bottom': (0, -1), 'Top': (0, 1), 'Left': (1, 0), 'Right': (-1, 0)}  # The way that fruit comes from.

# ---- What a map may name. Others are the names of elements ----
SIGNS = {**{colour[0]: colour for colour in COLOURS},  # R, G, B, Y and P
         '.': 'Any', '-': 'NoCell', 'o': 'Free',
         '#': 'BlockBasic', 'i': 'BindIce', 'l': 'BindLeaf', 'f': 'Fog', 'c': 'DarkCloud', 't': 'CoverBlock',
         '~': 'PaintSlot', ']': 'Panel Right', '_': 'Panel Bottom', '}': 'PanelIron Right', '=': 'PanelIron Bottom',
         '>': 'Move Right', '<': 'Move Left', '^': 'Move Top', 'v': 'Move Bottom', '!': 'Shown'}
CODES = {'NoCell': 'SOFF', 'Free': 'C_[EMPTY]', 'Fog': 'F', 'CoverBlock': 'CB', 'Panel': 'RMW', 'PanelIron': 'RMW2'}
BY_TABLE = ('BlockCommon', 'ShieldBlock', 'BoxPierrot', 'BlockBrush')
SPECIALS = ('Vertical', 'Horizontal', 'SmallBomb', 'BigBomb', 'Prism')
BIG = ('BigBasic', 'BigColor', 'BigDirection', 'BigColorBomb')
SIZES = {'Biscuit_H': (2, 1), 'Biscuit_V': (1, 2), 'Champagne_L': (2, 1), 'Champagne_R': (2, 1), 'Champagne_U': (1, 2),
         'Champagne_D': (1, 2)}
SPREADS = (*BIG, 'DuckBox', 'RockyRock', 'Curtain', 'HiddenPicture')  # These lie over all cells with their sign.
NUMBERED = ('Curtain', 'HiddenPicture', *(name for name in SIZES if name.startswith('Champagne')))


class MapError(SystemExit):
    """Says what is wrong, and where. Nothing else is printed."""


@dataclass(frozen=True)
class Kind:
    """The meaning of a sign."""
    name: str
    level: int = 0  # 0 if the map gives none.
    side: str = ''
    number: int = 0  # The number of its group, or its place in an order.
    colours: tuple = ()  # (name, count): these fill it, or pay for it.

    @staticmethod
    def read(text):
        name, *words = text.split()
        level, side, number, colours = 0, '', 0, []
        for before, word in zip([''] + words, words):
            if before in ('Group', 'Order'):
                number = int(word)
            elif word.isdecimal():
                level = int(word)
            elif word in SIDES:
                side = word
            elif word not in ('Group', 'Order'):
                colour, _, count = word.partition('*')
                colours.append((colour, int(count or 1)))
        return Kind(name, level, side, number, tuple(colours))


@dataclass
class Thing:
    """One thing on the board, from its upper left cell on."""
    kind: Kind
    x: int
    y: int
    level: int
    width: int = 1
    height: int = 1
    sequence: int = 0  # Tells it from others of its kind.

    @property
    def name(self):
        return self.kind.name

    @property
    def cells(self):
        return [(self.x + i, self.y + j) for j in range(self.height) for i in range(self.width)]

    def items(self, move):
        """The codes of the map entry. Level, size and direction hold for all that stands in one entry."""
        kind, name = self.kind, self.name
        if name in BY_TABLE:
            codes = ['NB', f'TableID.{name}']
        elif name == 'BoxGift':
            units = '/'.join(unit for unit, _ in kind.colours)
            codes = ['T', f'boxID.{name}'] + [f'Units.{units}'] * bool(units)
        elif name in BIG:
            pieces = ''.join(f'.C_[{colour.upper()}].{count}' for colour, count in kind.colours)
            codes = ['BigBlock' + pieces, f'TableID.{name}']
        else:
            codes = [CODES.get(name, name)]
        if self.level > 1:
            codes.append(f'lv.{self.level}')
        if name in ('RockyRock', 'DuckBox'):
            codes.append(f'Scale.{self.width}')
        elif name in BIG or name in NUMBERED:
            codes += [f'Width.{self.width}', f'Height.{self.height}']
        if self.sequence or kind.number:
            codes.append(f'{"SEQ" if self.sequence or name == "OrderRemove" else "GID"}.{self.sequence or kind.number}')
        if name in NUMBERED and kind.colours:
            codes.append(f'Unit.{kind.colours[0][0]}')
        if kind.side:
            codes.append(f'Direction.{kind.side}')
        return codes + ([f'recommend_direction.{move}'] if move else [])


@dataclass
class Drops:
    """Things that come onto the board at a cell: some once, then others by their weight."""
    once: list = field(default_factory=list)  # (name, level)
    weighed: list = field(default_factory=list)  # (name, level, weight)
    look: str = ''

    @staticmethod
    def read(text):
        drops = Drops()
        words = text.split()[1:]
        if words and words[-1] in ('Good', 'Bad'):
            drops.look = words.pop()
        for word in words:
            found = re.fullmatch(r'(\w+?)(?:\+(\d+))?(?:\*(\d+))?', word)
            name, level, weight = found.groups()
            if weight:
                drops.weighed.append((name, int(level or 1), int(weight)))
            elif name != 'then':
                drops.once.append((name, int(level or 1)))
        return drops


class StageMap:
    def __init__(self, folder, number, text):
        self.folder, self.number, self.name = folder, number, f'{folder}/{number}'
        base, self.category = FOLDERS[folder]
        self.id = base + number
        self.heads, self.kinds, self.rows = {}, {sign: Kind.read(text) for sign, text in SIGNS.items()}, []
        self.drops = {}
        for line in text.splitlines():
            line = line.partition(' ; ')[0].rstrip()
            head = re.match(rf'({"|".join(HEADS)}) +(.+)', line)
            sign = re.match(r'(\S) = ([A-Za-z]\w+.*)', line)
            if head:
                self.heads[head[1]] = head[2]
            elif sign and sign[2].startswith('drops'):
                self.drops[sign[1]] = Drops.read(sign[2])
            elif sign:
                self.kinds[sign[1]] = Kind.read(sign[2])
            elif line:
                self.rows.append(line.split())
        self.height, self.width = len(self.rows), max(map(len, self.rows), default=0)
        self.read_cells()

    def fail(self, what, x=None, y=None):
        place = '' if x is None else f', column {x + 1}, row {y + 1}'
        raise MapError(f'{self.name}{place}: {what}')

    def read_cells(self):
        self.things, self.moves, self.shown, self.supplies = [], {}, set(), {}
        cells = {}  # sign: {cell: level}
        for y, row in enumerate(self.rows):
            if len(row) != self.width:
                self.fail(f'"{" ".join(row)}" is no row of {self.width} cells, no "s = Thing", and begins with none of '
                          + ', '.join(HEADS))
            for x, word in enumerate(row):
                signs = re.findall(r'(\D)(\d*)', word)
                if ''.join(sign + level for sign, level in signs) != word:
                    self.fail(f'"{word}" begins with a level', x, y)
                for sign, level in signs:
                    if sign in self.drops:
                        if (x, y) in self.supplies:
                            self.fail('two things say what falls in here', x, y)
                        self.supplies[x, y] = self.drops[sign]
                    elif sign not in self.kinds:
                        self.fail(f'"{sign}" stands for nothing: say "{sign} = Thing" above the board', x, y)
                    else:
                        cells.setdefault(sign, {})[x, y] = int(level or 0)
        for sign, places in cells.items():
            kind = self.kinds[sign]
            if kind.name == 'Move':
                self.moves |= dict.fromkeys(places, kind.side)
            elif kind.name == 'Shown':
                self.shown |= set(places)
            elif kind.name != 'Any':
                self.place(kind, places)
        self.things.sort(key=lambda thing: (thing.y, thing.x))
        for name in NUMBERED:
            group = [thing for thing in self.things if thing.name.split('_')[0] == name.split('_')[0]]
            for number, thing in enumerate(group, 1):
                thing.sequence = number

    def place(self, kind, places):
        left = dict(places)
        while left:
            x, y = min(left, key=lambda cell: (cell[1], cell[0]))
            width, height = SIZES.get(kind.name, (1, 1))
            if kind.name in SPREADS:
                while (x + width, y) in left:
                    width += 1
                while all((x + i, y + height) in left for i in range(width)):
                    height += 1
            thing = Thing(kind, x, y, places[x, y] or kind.level, width, height)
            if kind.name in BIG:
                thing.level = thing.level or sum(count for _, count in kind.colours) or width * height
            elif kind.name == 'DuckBox':
                thing.level = thing.level or width * height
            thing.level = thing.level or 1
            for cell in thing.cells:
                if left.pop(cell, None) is None:
                    self.fail(f'{kind.name} needs {width} x {height} cells', *cell)
            self.things.append(thing)

    # ---- The head of a map ----
    @cached_property
    def goals(self):
        """(name, count); a count of 0: all that the board holds."""
        entries = [entry.split() for entry in self.heads.get('goals', '').split(',') if entry.strip()]
        return [(name, int(count[0]) if count else 0) for name, *count in entries]

    @cached_property
    def limits(self):
        entries = [entry.split() for entry in self.heads.get('limits', '').split(',') if entry.strip()]
        return [(name, int(count), bool(goal)) for name, count, *goal in entries]

    @cached_property
    def gravity(self):
        start, *buttons = re.split(r'[ ,]+', self.heads.get('gravity', 'Bottom'))
        return start, buttons

    @cached_property
    def named_colours(self):
        """The colours that must be there: of goals, of placed fruit, and of things that a colour pays or breaks."""
        names = [name for name, _ in self.goals] + [thing.name for thing in self.things]
        names += [colour for thing in self.things for colour, _ in thing.kind.colours]
        found = {colour for colour in COLOURS for name in names if name.endswith(colour)}
        return [colour for colour in COLOURS if colour in found]

    @cached_property
    def colours(self):
        """The colours that are always there, the number of others, and the colours from which they are drawn."""
        count, of, listed = self.heads.get('colours', ' '.join(COLOURS[:4])).rpartition(' of ')
        listed = listed.split()
        if not of:
            return listed, 0, []
        fixed = [colour for colour in listed if colour in self.named_colours]
        more = max(0, int(count) - len(fixed))
        return fixed, more, [colour for colour in listed if colour not in fixed] if more else []

    @cached_property
    def turns(self):
        turns = self.heads.get('turns', '0')
        return int(turns) if turns.isdecimal() else self.fail(f'"{turns}" turns are no number')

    @cached_property
    def stars(self):
        measured = [int(score) for score in self.heads.get('stars', '').split()]
        return measured or [self.turns * n for n in (250, 500, 800)]

    def things_at(self, x, y):
        return [thing for thing in self.things if (x, y) in thing.cells]

    def is_open(self, x, y):
        inside = 0 <= x < self.width and 0 <= y < self.height
        return inside and not any(thing.name in ('NoCell', 'Wall', 'Wall2') for thing in self.things_at(x, y))

    def sides_of_supply(self, x, y):
        """The directions of gravity in which fruit enters at the cell."""
        def is_first(step):
            place = x + step[0], y + step[1]
            while 0 <= place[0] < self.width and 0 <= place[1] < self.height:
                if self.is_open(*place):
                    return False
                place = place[0] + step[0], place[1] + step[1]
            return True
        return [side for side in {self.gravity[0], *self.gravity[1]} if is_first(AGAINST[side])]

    # ---- The map as the game loads it ----
    def data(self):
        def key(x, y):
            return x | y << 16
        entries = []
        moves = dict(self.moves)
        for thing in self.things:
            move = moves.pop((thing.x, thing.y), None) if thing.name in (*COLOURS, *SPECIALS) else None
            entries.append({'id': key(thing.x, thing.y), 'data': thing.items(move)})
        fixed, more, drawn = self.colours
        start, buttons = self.gravity
        supplies = []
        for (x, y), drops in sorted(self.supplies.items(), key=lambda supply: (supply[0][1], supply[0][0])):
            sides = self.sides_of_supply(x, y)
            supplies.append({'id': key(x, y), 'l': 'Right' in sides, 'r': 'Left' in sides, 'u': 'Bottom' in sides,
                             'd': 'Top' in sides, 'view': drops.look,
                             'seq': ','.join(f'{name}:{level}' for name, level in drops.once),
                             'rand': ','.join(f'{name}:{level}:{weight}' for name, level, weight in drops.weighed)})
        return {
            'mapData': entries,
            'SetupData': {
                'MapWidth': self.width, 'MapHeight': self.height, 'MapMove': self.turns,
                'MapLevel': ('Normal', 'Hard', 'VeryHard').index(difficulty_of(self.number)) + 1,
                **{f'StarScore{n}': score for n, score in enumerate(self.stars, 1)},
                'GravityKind': ','.join(side[0] for side in buttons), 'StartGravityType': SIDES[start],
                'MissionInfos': four([{'itemID': name, 'count': count} for name, count in self.goals]),
                'FixedChips': ','.join(fixed), 'RandomChipCount': more, 'RandomChips': ','.join(drawn)},
            'genData': {'regenData': four([{'elementID': name, 'count': count, 'isMission': goal}
                                       for name, count, goal in self.limits]),
                        'supplyData': supplies}}


def four(slots):
    return slots + [{}] * (4 - len(slots))


def read_maps():
    maps = []
    for folder in FOLDERS:
        files = (CONTENT / 'Stages' / folder).glob('*.txt')
        for file in sorted(files, key=lambda file: int(file.stem)):
            maps.append(StageMap(folder, int(file.stem), file.read_text(encoding='utf-8')))
    return maps


MAPS = read_maps()
for stage in MAPS:
    made(f'{stage.category}/{stage.id}.json').write_text(json.dumps(stage.data(), separators=(',', ':')))
