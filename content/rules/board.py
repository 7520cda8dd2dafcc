"""The objects of the board and what special chips do: IngameObject, IngameSpecialChipMatch.

An object has a row for each of its levels: Cake, Cake_2, Cake_3 … Pictures, effects and sounds are found by the name
of the element or of its family.
"""
import json
import re

from plan import COLOURS, TUBES
from rows import CONTENT, files_in, table

SPECIALS = ('Vertical', 'Horizontal', 'BigBomb', 'SmallBomb', 'Prism')  # Two rockets, the bomb, the kite, the prism.

# ---- What objects can do. Each is a flag of the row ----
FALLS, MATCHES, BREAKS, MOVES = 'IsGravity', 'IsMatchAble', 'IsDamage', 'IsMoveAble'
AIMED, SPLASHES, WEARS = 'IsBreakToBoosterItem', 'IsSendSplashDamage', 'IsDamageToCoverBlock'
TURNS, TWICE = 'IsChangeDueToPrism', 'IsOverlapDamage'
CHIP = (FALLS, MATCHES, BREAKS, MOVES, AIMED, SPLASHES, WEARS, TURNS)
SPECIAL = (FALLS, MATCHES, BREAKS, MOVES, AIMED, WEARS)  # Prisms and taps need MATCHES.
STANDS = (BREAKS, AIMED, WEARS)  # These never leave their cell.
DROPS = (FALLS, BREAKS, AIMED, WEARS)
CARRIED = (FALLS, BREAKS, MOVES, WEARS)  # These break only where they are needed, by the container's rules.

ANY = ('All',)  # Every neighbour that breaks hurts it.
CHIPS, COVER, BRUSH = 'ChipContainer', 'CoverContainer', 'ChipBrush'  # Large blocks have containers of their own.

OBJECTS = {  # Element: kind, abilities, neighbours that hurt it, container, other columns.
    **{colour: ('Normal', CHIP, (), CHIPS, {}) for colour in COLOURS},
    **{special: ('SpecialChip', SPECIAL, (), CHIPS, {}) for special in SPECIALS},
    # Blocks: crates, seed bags of one colour, star chests that only special chips open, and what falls.
    'BlockCommon': ('Block', (), (), CHIPS, {}),
    'BlockBasic': ('Block', STANDS, ANY, CHIPS, {}),
    'BlockSpecial': ('Block', STANDS, (), CHIPS, {}),
    **{'Block' + colour: ('Block', STANDS, (colour,), CHIPS, {}) for colour in COLOURS},
    'BlockDropBasic': ('Block', DROPS, ANY, CHIPS, {}),
    'BlockDropSpecial': ('Block', DROPS, (), CHIPS, {}),
    'BlockDropJewelbox': ('Block', DROPS, ANY, CHIPS, {}),
    'BlockPierrot': ('Block', STANDS, ANY, CHIPS, {}),
    'ShieldBlock': ('Block', STANDS, ANY, CHIPS, {}),
    'Cake': ('Block', STANDS, ANY, CHIPS, dict(MissionType='DamageChip')),
    'Sandwich': ('Block', STANDS, ANY, CHIPS, {}),
    'Stone': ('Block', STANDS, ANY, CHIPS, {}),
    'RockyRock': ('Block', STANDS + (TWICE,), ANY, CHIPS, {}),
    'Biscuit_H': ('Block', STANDS, ANY, CHIPS, {}),
    'Biscuit_V': ('Block', STANDS, ANY, CHIPS, {}),
    # Boxes and the like hand something out.
    'BoxPierrot': ('Block', STANDS, ANY, CHIPS, dict(GenerateType='Break', GenerateElement=['BlockPierrot:2'])),
    'BoxGift': ('Block', STANDS, ANY, CHIPS,
                dict(GenerateType='Break',
                     GenerateElement=['Vertical:2', 'Horizontal:2', 'SmallBomb:3', 'BigBomb:2', 'Prism:1'])),
    **{'Gen' + colour: ('Block', STANDS, ANY, CHIPS, dict(GenerateType='Break', GenerateElement=[colour + ':3']))
       for colour in COLOURS},
    'Firework': ('Block', STANDS, ANY, CHIPS, dict(GenerateType='Break', GenerateElement=['FireworkRocket:3'])),
    'FireworkRocket': ('Block', STANDS, (), CHIPS, {}),
    **{tube: ('Block', STANDS, ANY, CHIPS, {}) for tube in TUBES.values()},
    **{'Potion' + colour: ('Block', DROPS, (colour,), CHIPS, {}) for colour in COLOURS},
    'BombPopcorn': ('Block', DROPS, ANY, CHIPS, {}),
    'SmallDirection': ('Block', STANDS, ANY, CHIPS, {}),
    'DragonEgg': ('Block', STANDS, ANY, CHIPS, {}),
    'DirectionRocket': ('Block', DROPS, ANY, CHIPS, dict(IsRemoveAniWait=True)),  # Nothing falls into its shot.
    'OrderRemove': ('Block', STANDS, ANY, CHIPS, {}),
    'Candle': ('Block', STANDS, ANY, CHIPS, {}),
    'MailBox': ('Block', STANDS, ANY, CHIPS, dict(MissionType='DamageChip')),
    'Oyster': ('Block', STANDS, ANY, CHIPS, dict(MissionType='DamageChip')),
    # Things that must be brought together.
    'MagnetS': ('Magnet', CARRIED, (), CHIPS, dict(MissionType='Merge', MissionElements=['MagnetS', 'MagnetN'])),
    'MagnetN': ('Magnet', CARRIED, (), CHIPS, dict(MissionType='Merge', MissionElements=['MagnetS', 'MagnetN'])),
    'Merge_Key': ('Block', CARRIED, (), CHIPS, dict(MissionType='Merge', MissionElements=['Merge_Door'])),
    'Merge_Door': ('Block', (BREAKS, WEARS), (), CHIPS,
                   dict(MissionType='Merge', MissionElements=['Merge_Door', 'Merge_Key'])),
    # Several cells large, or in groups.
    **{big: ('BigBlock', STANDS + (TWICE,), ANY, big, dict(MissionType='DamageChip'))
       for big in ('BigBasic', 'BigColor', 'BigDirection')},
    'BigColorBomb': ('BigBlock', STANDS + (TWICE,), ANY, 'BigColorBomb',
                     dict(MissionType='DamageChip', FinalActionId=40, IsRemoveAniWait=True,
                          BreakSfx='prism-charge')),  # It goes off later.
    'DuckBox': ('BigBlock', STANDS + (TWICE,), ANY, 'DuckBox',
                dict(GenerateType='BigBlockDamage', GenerateElement=['Duck:1'])),
    'Duck': ('Block', DROPS, ANY, CHIPS, {}),
    **{'Champagne_' + way: ('Block', (), (), CHIPS, {}) for way in 'UDLR'},
    'GroupNormal': ('Block', STANDS, ANY, CHIPS, dict(MissionType='LifeZero', OptionPrefab='GroupNormalEdge')),
    'GroupMine': ('Block', STANDS, ANY, CHIPS,
                  dict(MissionType='LifeZero', OptionPrefab='GroupMineEdge', GroupElements=['GroupMine', 'GroupMine_Empty'])),
    'GroupMine_Empty': ('Block', STANDS, ANY, CHIPS,
                        dict(OptionPrefab='GroupMineEdge', GroupElements=['GroupMine', 'GroupMine_Empty'])),
    **{'Knot_' + kind: ('Block', STANDS, ANY, CHIPS, dict(OptionPrefab='KnotEdge_' + kind)) for kind in 'PY'},
    # Over chips, under them and between cells.
    'BindIce': ('Block', (MATCHES, BREAKS, AIMED), (), CHIPS, {}),
    'BindLeaf': ('Block', (BREAKS, AIMED), ANY, CHIPS, {}),
    'Fog': ('Block', (BREAKS,), ANY, COVER, {}),
    'DarkCloud': ('Block', (BREAKS,), ANY, COVER, {}),
    'CoverBlock': ('Block', (BREAKS,), (), COVER, {}),
    'HiddenCoverTile': ('Block', (BREAKS,), (), COVER, {}),
    'HiddenPicture': ('Block', (), (), COVER, dict(MissionType='FindHidden')),
    'Curtain': ('Block', (), (), COVER, dict(OptionPrefab='ConditionCounter')),
    'BlockBrush': ('BrushChip', (FALLS, BREAKS, MOVES), (), BRUSH, dict(MissionType='SlotPaint')),
    **{wall: ('Wall', (BREAKS,), (), '', {}) for wall in ('WallIronH', 'WallIronV', 'WallWoodH', 'WallWoodV')},
    # These are goals alone: any of several things counts.
    'NormalAll': ('Normal', (), (), '', dict(MissionElements=list(COLOURS))),
    'HorizVert': ('SpecialChip', (), (), '', dict(MissionElements=['Vertical', 'Horizontal'])),
    'TotalBomb': ('SpecialChip', (), (), '', dict(MissionElements=list(SPECIALS))),
    'BlockColor': ('Block', (), (), '', dict(MissionElements=['Block' + colour for colour in COLOURS])),
    'BiscuitAll': ('Block', (), (), '', dict(MissionElements=['Biscuit_H', 'Biscuit_V'])),
    'PotionAll': ('Block', (), (), '', dict(MissionElements=['Potion' + colour for colour in COLOURS])),
    'TubeAll': ('Block', (), (), '', dict(MissionElements=[*TUBES.values()])),
}

# Objects have as many levels as the art has pictures, except for these. Things that stay when they are done have the
# level 0, last, so that the first row of an element is its level 1. Large blocks have a level for each of their pieces,
# and one for a lid.
LEVELS = {'Candle': range(1, 3), 'MailBox': (1, 2, 3, 0), 'Oyster': range(1, 4), 'DragonEgg': range(1, 4),
          'GroupNormal': (1, 2, 3, 0), 'GroupMine': (1, 2, 0), 'DuckBox': range(1, 18),
          **dict.fromkeys(('BigBasic', 'BigColor', 'BigDirection', 'BigColorBomb'), range(1, 10))}
OWN_VIEWS = ('DragonEgg', 'GroupNormal', 'GroupMine', 'Candle')  # One view for each of these levels.
STAY = ('MailBox', 'Oyster')  # These can be hit again and again.

# ---- How they look and sound ----
SOUNDS = {  # By the beginning of the element's name.
    'BlockBasic': 'crate', 'BlockDrop': 'wood', 'BlockSpecial': 'crate', 'Block': 'leaf', 'Box': 'crate',
    'Big': 'wood', 'Biscuit': 'biscuit', 'Cake': 'biscuit', 'Sandwich': 'biscuit', 'Potion': 'potion', 'Tube': 'tube',
    'BombPopcorn': 'popcorn', 'Candle': 'candle', 'Curtain': 'curtain', 'Champagne': 'champagne',
    'Firework': 'firework', 'Magnet': 'magnet', 'Oyster': 'oyster', 'MailBox': 'mailbox', 'Merge': 'door',
    'DarkCloud': 'cloud', 'Fog': 'fog', 'DragonEgg': 'egg', 'Duck': 'duck', 'Knot': 'knot', 'BindIce': 'ice',
    'BindLeaf': 'leaf', 'Stone': 'stone', 'Rocky': 'stone', 'Shield': 'wood', 'Wall': 'stone', 'Gen': 'leaf',
    'Group': 'leaf', 'Cover': 'glass', 'Hidden': 'glass', 'Direction': 'leaf', 'Small': 'wood', 'Order': 'glass',
}
ACTS = {'Stone': 'Stone_Spread', 'BombPopcorn': 'BombPopcorn_Pop', 'DirectionRocket': 'DirectionRocket_Fire',
        **{'Champagne_' + way: 'Champagne_Fire' for way in 'UDLR'}}
PAINTS = dict(zip(COLOURS, ('e0223f', '3fae3f', '2f77e6', 'ffc31a', '9a45dc')))
SENDS = {**{tube: f'Tube_Fly#{PAINTS[colour]}' for colour, tube in TUBES.items()}, 'Firework': 'Rocket_Fly',
         **dict.fromkeys(('BoxPierrot', 'BoxGift', 'DuckBox', *('Gen' + colour for colour in COLOURS)), 'Piece_Fly')}
EFFECTS = set(files_in('art/effects'))
FAMILY = re.compile(f'(Block|Gen|Tube|Potion)({"|".join(COLOURS)}|Pink)$'
                    '|(Biscuit|Knot|Champagne)_.$|(GroupMine)_Empty')
SPRITES = {path.stem: f'{path.parent.name}/{path.stem}' for atlas in ('Chips', 'Blocks', 'Covers', 'Board')
           for path in (CONTENT / 'art/out' / atlas).glob('*.png')}
ICONS = {'BlockBasic': 'BlockBasic_1', 'BlockDropBasic': 'BlockDropBasic_1', 'BlockSpecial': 'BlockSpecial_2',
         'BombPopcorn': 'BombPopcorn_1', 'Stone': 'Stone_1',  # Shown as on the board.
         'PotionAll': 'PotionRandom',
         'WallIronH': 'WallIronH_1', 'WallIronV': 'WallIronV_1',
         'WallWoodH': 'WallWoodH_1', 'WallWoodV': 'WallWoodV_1',
         'Candle': 'Candle_Lit', 'MailBox': 'MailBox_Letter', 'Oyster': 'Oyster_Pearl',
         'SmallDirection': 'SmallDirection_D',
         'DirectionRocket': 'DirectionRocket_D', 'DragonEgg': 'DragonEgg_U_3'}


def family(element):
    match = FAMILY.match(element)
    name = next(filter(None, match.groups())) if match else element
    return {'Block': 'BlockColor', 'BoxPierrot': 'BoxGift'}.get(name, name)


def drawn_levels(element):
    return 0 if element.startswith('Wall') else sum(f'{element}_{n}' in SPRITES for n in range(1, 10))


def icon_of(element):
    names = (ICONS.get(element), element + '_Icon', element, f'{element}_{drawn_levels(element)}')
    return next((SPRITES[name] for name in names if name in SPRITES), None)


def effect(element, ending):
    """Its own, or that of its family in its colour."""
    if (own := f'{element}_{ending}') in EFFECTS:
        return own
    paint = next(('#' + paint for colour, paint in PAINTS.items()
                  if element.endswith(colour) or element == TUBES[colour]), '')
    return shared + paint if (shared := f'{family(element)}_{ending}') in EFFECTS else None


def sound(element, ending):
    return next((f'{name}-{ending}' for start, name in SOUNDS.items() if element.startswith(start)), None)


def view_of(element, level):
    if drawn_levels(element) or element in OWN_VIEWS or level == 0:
        return f'{element}_{level}'
    return element


def object_rows(element, number):
    kind, abilities, hurt_by, container, others = OBJECTS[element]
    special, fruit = element in SPECIALS, kind == 'Normal' and container
    icon, flies = icon_of(element), SENDS.get(element)
    for level in LEVELS.get(element, range(1, (drawn_levels(element) or 1) + 1)):
        # Fruit bursts when it is hit: the break comes later, when the next chips fall. The last hit of others is
        # shown by the break alone.
        hit = effect(element, 'Break') if fruit else effect(element, 'Hit') if level > 1 or element in STAY else None
        yield {
            'ObjectNameID': element if level == 1 else f'{element}_{level}',
            'ObjectNameString': 'OBJECT_' + element.upper() if fruit or special else None,  # Asked for by quests.
            'Ikey': number,
            'Type': kind, 'Element': element, 'Grade': level, 'SizeRatio': 1,
            'BindSizeRatio': 0.88 if fruit or special else None,  # Leaves room for the ice.
            **dict.fromkeys(abilities, True), 'RecvSplashDamageType': hurt_by,
            'ContainerPrefab': container, 'ChipPrefab': view_of(element, level),
            'MissionType': 'BreakChip', 'MissionIcon': icon, 'MissionPlyIcon': icon,
            'DamageFx': hit, 'BreakFx': None if fruit else effect(element, 'Break'),
            'DamageFx_33': effect(element, 'Hit_33') if hit else None, 'BreakFx_33': effect(element, 'Break_33'),
            'ApplyFx': ACTS.get(element), 'TrailFx': flies,
            'SpecialMatchFx': 'Special_Born' if special else None, 'FeverChangeFx': 'Special_Born' if special else None,
            'StarterItemChangeFx': 'Chip_Change' if special else None, 'TrailEndFx': 'Prism_Mark' if fruit else None,
            'TouchSfx': 'select' if MOVES in abilities else None,
            'MoveEndSfx': f'land-{number % 4 + 1}' if FALLS in abilities else None,  # A falling row is a chord.
            'DamageSfx': None if fruit or special else sound(element, 'hit'),
            'BreakSfx': None if fruit or special else sound(element, 'break'),  # Special chips have DestroySFx below.
            'MissionCountSfx': 'count', 'SpecialMatchSfx': 'special-born' if special else None,
            'GenerateStartSfx': 'swap' if flies else None, 'GenerateEndSfx': 'land-2' if flies else None,
            **sizes_of(element, level), **others}


def sizes_of(element, level):
    """A tub is drawn for 2 x 2 cells; the larger ones hold more ducks."""
    side = 2 if level <= 4 else 3 if level <= 9 else 4
    return {'OriginalSize': (2, 2), 'ViewSize': (side, side)} if element == 'DuckBox' else {}


def picture_rows():
    """Hidden pictures: the board looks them up by their size in cells."""
    plain = next(object_rows('HiddenPicture', NUMBERS['HiddenPicture']))
    for size in ('11', '12', '21', '22', '23', '24', '32', '33', '36', '42', '44', '46', '48', '55', '63', '64', '66',
                 '69', '77', '84', '88', '96', '99', '105'):
        ending = '' if size == '11' else '_' + size
        yield plain | {'ObjectNameID': 'hidden' + ending, 'ChipPrefab': 'HiddenPicture' + ending}


header = (CONTENT.parent / 'src/util/ChipElement.h').read_text()
elements = re.search(r'#define CHIP_ELEMENTS(.*?)\n\n', header, re.S).group(1)
NUMBERS = {name: n for n, name in enumerate(re.findall(r'\w+', elements))}
if unknown := OBJECTS.keys() - NUMBERS.keys():
    raise SystemExit(f'board.py: src/util/ChipElement.h has no {", ".join(sorted(unknown))}')
ROWS = [row for element in OBJECTS for row in object_rows(element, NUMBERS[element])] + list(picture_rows())
HEARD = json.loads((CONTENT / 'sound/out/sounds.json').read_text())
for row in ROWS:
    view, heard = row['ChipPrefab'], row['BreakSfx']
    if row['ContainerPrefab'] and view not in SPRITES and not (CONTENT / f'Object/{view}.json').exists():
        raise SystemExit(f'board.py: {view} has no picture: draw it in art/sprites/Blocks.mjs, then build the content')
    if row['Type'] == 'Block' and row.get(BREAKS) and heard not in HEARD:
        raise SystemExit(f'board.py: SOUNDS gives {row["Element"]} {f"the unknown {heard}" if heard else "none"}')
table('IngameObject', ROWS)

# ---- What goes off: shape, first chip, second chip, and its measures ----
LONG = 12  # Cells; longer than any board.
LINE = dict(Line=1, Range=LONG, DelayDamage=0.03, SplashRange1=3, DelaySplashTime1=0.05, StartFxDelay=0,
            BreakActionBundle='HitChips', SplashActionBundle='LineSplash')
WIDE = {**LINE, 'Line': 3, 'SplashRange1': 5}
FLIGHT = dict(Range=1, Count=1, FxFly='Kite_Fly', FxFlyMoveTime=0.6, SplashRange1=2, DelaySplashTime1=0.05,
              SplashActionBundle='KiteSplash')
BLAST = dict(Range=2, SplashRange1=3, SplashRange2=4, DelaySplashTime1=0.05, DelaySplashTime2=0.05, FxName='Bomb_Big',
             DelayAfterFX=0.05, BreakActionBundle='HitChips', SplashActionBundle='BombSplash',
             DestroySFx_Delay=0.13)  # Seconds; heard with the flash.
TRAIL = dict(Range=1, PrismTrailMoveTime=0.25, PrismTargetChangeTime=0.02, DelayAfterFX=0.1)
TWO_BOMBS = 29
KITE_ALONE, THREE_KITES = 12, 28  # Friends set these off. With a shape of another kind they would hit no cell.

MATCHES_OF = {
    10: ('Vertical', 'Vertical', '', LINE), 11: ('Horizontal', 'Horizontal', '', LINE),
    KITE_ALONE: ('DiamondKite', 'SmallBomb', '', FLIGHT),
    13: ('Square', 'BigBomb', '', BLAST),
    14: ('PrismTrail', 'Prism', '', TRAIL),
    20: ('Cross', 'Vertical', 'Vertical', LINE), 21: ('Cross', 'Vertical', 'Horizontal', LINE),
    22: ('Cross', 'Horizontal', 'Horizontal', LINE),
    23: ('Cross', 'Vertical', 'BigBomb', WIDE), 24: ('Cross', 'Horizontal', 'BigBomb', WIDE),
    25: ('DiamondKite', 'SmallBomb', 'Vertical', {**FLIGHT, 'GenerateElement': 'Vertical'}),
    26: ('DiamondKite', 'SmallBomb', 'Horizontal', {**FLIGHT, 'GenerateElement': 'Horizontal'}),
    27: ('DiamondKite', 'SmallBomb', 'BigBomb', {**FLIGHT, 'GenerateElement': 'BigBomb'}),
    THREE_KITES: ('DiamondKite', 'SmallBomb', 'SmallBomb', {**FLIGHT, 'Count': 3}),
    TWO_BOMBS: ('Square', 'BigBomb', 'BigBomb', {**BLAST, 'Range': 4, 'SplashRange1': 5, 'SplashRange2': 6, 'FxName': 'Bomb_Pair'}),
    30: ('PrismTrail', 'Prism', 'Vertical', TRAIL), 31: ('PrismTrail', 'Prism', 'Horizontal', TRAIL),
    32: ('PrismTrail', 'Prism', 'SmallBomb', TRAIL), 33: ('PrismTrail', 'Prism', 'BigBomb', TRAIL),
    34: ('PrismAllClear', 'Prism', 'Prism', dict(FxName='Prism_Sweep', StartFxDelay=0.25, DelayCombineTime=0.6,
                                                     BreakActionBundle='HitChips')),
    40: ('Dynamite', 'BigColorBomb', '', dict(DelayCombineTime=0.3, DestroySFx_Delay=1.8)),
}
DESTROYS = {'Vertical': 'rocket', 'Horizontal': 'rocket', 'Cross': 'rocket', 'Square': 'bomb-big',
            'DiamondKite': 'bomb-small', 'PrismTrail': 'prism-charge',
            'PrismAllClear': 'prism-sweep', 'Dynamite': 'bomb-big'}
table('IngameSpecialChipMatch', [{'Id': id, 'DamageType': shape, 'Element1': first, 'Element2': second, **measures,
                                  'CombineSFx': 'special-born' if second else None,
                                  'DestroySFx': 'bomb-pair' if id == TWO_BOMBS else
                                                'bomb-big' if measures is WIDE else DESTROYS[shape]}
                                 for id, (shape, first, second, measures) in MATCHES_OF.items()])
