"""The objects of the board and what special chips do: IngameObject, IngameSpecialChipMatch.

An object has a row for each of its levels: Cake, Cake_2, Cake_3 … Pictures, effects and sounds are found by the name
of the element or of its family.
"""
import re

from rows import CONTENT, files_in, table

COLOURS = ('Red', 'Green', 'Blue', 'Yellow', 'Purple')
TUBES = ('Red', 'Green', 'Blue', 'Yellow', 'Pink')
SPECIALS = ('Vertical', 'Horizontal', 'BigBomb', 'SmallBomb', 'Prism')  # rockets, bomb, kite, prism

# ---- What objects can do. Each is a flag of the row ----
FALLS, MATCHES, BREAKS, MOVES = 'IsGravity', 'IsMatchAble', 'IsDamage', 'IsMoveAble'
AIMED, SPLASHES, WEARS = 'IsBreakToBoosterItem', 'IsSendSplashDamage', 'IsDamageToCoverBlock'
TURNS, TWICE = 'IsChangeDueToPrism', 'IsOverlapDamage'
CHIP = (FALLS, MATCHES, BREAKS, MOVES, AIMED, SPLASHES, WEARS, TURNS)
SPECIAL = (FALLS, BREAKS, MOVES, AIMED, WEARS)
STANDS = (BREAKS, AIMED, WEARS)  # on its cell
DROPS = (FALLS, BREAKS, AIMED, WEARS)
CARRIED = (FALLS, MOVES, WEARS)  # to where it is needed; nothing else harms it

ANY = ('All',)  # neighbours whose end hurts it
PLAIN, CONTAINER, COVER = 'ChipNormal', 'ChipNormalContainer', 'CoverContainer'
BIG, BRUSH = 'BigBlockContainer', 'ChipNormalBrush'

OBJECTS = {  # element: kind, abilities, whose splashes hurt it, container, others
    **{colour: ('Normal', CHIP, (), PLAIN, {}) for colour in COLOURS},
    **{special: ('SpecialChip', SPECIAL, (), PLAIN, {}) for special in SPECIALS},
    # Blocks: crates, seed bags of one colour, star chests that only special chips open, and what falls.
    'BlockCommon': ('Block', (), (), PLAIN, {}),
    'BlockBasic': ('Block', STANDS, ANY, PLAIN, {}),
    'BlockSpecial': ('Block', STANDS, (), PLAIN, {}),
    **{'Block' + colour: ('Block', STANDS, (colour,), PLAIN, {}) for colour in COLOURS},
    'BlockDropBasic': ('Block', DROPS, ANY, PLAIN, {}),
    'BlockDropSpecial': ('Block', DROPS, (), PLAIN, {}),
    'BlockDropJewelbox': ('Block', DROPS, ANY, PLAIN, {}),
    'BlockPierrot': ('Block', STANDS, ANY, PLAIN, {}),
    'ShieldBlock': ('Block', STANDS, ANY, PLAIN, {}),
    'Cake': ('Block', STANDS, ANY, PLAIN, {}),
    'Sandwich': ('Block', STANDS, ANY, PLAIN, {}),
    'Stone': ('Block', STANDS, ANY, PLAIN, {}),
    'RockyRock': ('Block', STANDS + (TWICE,), ANY, CONTAINER, {}),
    'Biscuit_H': ('Block', STANDS, ANY, PLAIN, {}),
    'Biscuit_V': ('Block', STANDS, ANY, PLAIN, {}),
    # Boxes and the like hand something out.
    'BoxPierrot': ('Block', STANDS, ANY, PLAIN, dict(GenerateType='Break', GenerateElement=['BlockPierrot:1'])),
    'BoxGift': ('Block', STANDS, ANY, PLAIN,
                dict(GenerateType='Break',
                     GenerateElement=['Vertical:2', 'Horizontal:2', 'SmallBomb:3', 'BigBomb:2', 'Prism:1'])),
    **{'Gen' + colour: ('Block', STANDS, ANY, CONTAINER, dict(GenerateType='Damage', GenerateElement=[colour + ':3']))
       for colour in COLOURS},
    'Firework': ('Block', STANDS, ANY, PLAIN, dict(GenerateType='Break', GenerateElement=['FireworkRocket:3'])),
    'FireworkRocket': ('Block', STANDS, (), PLAIN, {}),
    **{'Tube' + colour: ('Block', STANDS, ANY, PLAIN, {}) for colour in TUBES},
    **{'Potion' + colour: ('Block', DROPS, (colour,), PLAIN, {}) for colour in COLOURS},
    'BombPopcorn': ('Block', DROPS, ANY, PLAIN, {}),
    'SmallDirection': ('Block', STANDS, ANY, CONTAINER, {}),
    'DragonEgg': ('Block', STANDS, ANY, CONTAINER, {}),
    'DirectionRocket': ('Block', DROPS, ANY, PLAIN, {}),
    'OrderRemove': ('Block', STANDS, ANY, CONTAINER, {}),
    'Candle': ('Block', STANDS, ANY, CONTAINER, {}),
    'MailBox': ('Block', STANDS, ANY, CONTAINER, dict(MissionType='DamageChip')),
    'Oyster': ('Block', STANDS, ANY, CONTAINER, dict(MissionType='DamageChip')),
    # What is brought together.
    'MagnetS': ('Magnet', CARRIED, (), CONTAINER, dict(MissionType='Merge', MissionElements=['MagnetS', 'MagnetN'])),
    'MagnetN': ('Magnet', CARRIED, (), CONTAINER, dict(MissionType='Merge', MissionElements=['MagnetS', 'MagnetN'])),
    'Merge_Key': ('Block', CARRIED, (), CONTAINER, dict(MissionType='Merge')),
    'Merge_Door': ('Block', (WEARS,), (), CONTAINER, dict(MissionType='Merge')),
    # Several cells large, or in groups.
    **{big: ('BigBlock', STANDS + (TWICE,), ANY, BIG, {}) 
       for big in ('BigBasic', 'BigColor', 'BigDirection', 'DuckBox')},
    'BigColorBomb': ('BigBlock', STANDS + (TWICE,), ANY, BIG, dict(FinalActionId=40)),
    'Duck': ('Block', DROPS, (), PLAIN, {}),
    **{'Champagne_' + way: ('Block', (), (), PLAIN, dict(OptionPrefab='ConditionCounter')) for way in 'UDLR'},
    'GroupNormal': ('Block', STANDS, ANY, CONTAINER, dict(OptionPrefab='GroupNormalEdge')),
    'GroupMine': ('Block', STANDS, ANY, CONTAINER,
                  dict(OptionPrefab='GroupMineEdge', GroupElements=['GroupMine', 'GroupMine_Empty'])),
    'GroupMine_Empty': ('Block', STANDS, ANY, CONTAINER,
                        dict(OptionPrefab='GroupMineEdge', GroupElements=['GroupMine', 'GroupMine_Empty'])),
    'Knot_P': ('Block', STANDS, ANY, CONTAINER, dict(OptionPrefab='KnotEdge')),
    'Knot_Y': ('Block', STANDS, ANY, CONTAINER, dict(OptionPrefab='KnotEdge')),
    # Over chips, under them and between cells.
    'BindIce': ('Block', (MATCHES, BREAKS, AIMED), (), PLAIN, {}),
    'BindLeaf': ('Block', (BREAKS, AIMED), ANY, PLAIN, {}),
    'Fog': ('Block', (BREAKS,), ANY, COVER, {}),
    'DarkCloud': ('Block', (BREAKS,), ANY, COVER, {}),
    'CoverBlock': ('Block', (BREAKS,), (), COVER, {}),
    'HiddenCoverTile': ('Block', (BREAKS,), (), COVER, {}),
    'HiddenPicture': ('Block', (), (), COVER, dict(MissionType='FindHidden')),
    'Curtain': ('Block', (), (), COVER, dict(OptionPrefab='ConditionCounter')),
    'BlockBrush': ('BrushChip', (FALLS, MOVES), (), BRUSH, dict(MissionType='SlotPaint')),
    **{wall: ('Wall', (BREAKS,), (), 'Barrier', {}) for wall in ('WallIronH', 'WallIronV', 'WallWoodH', 'WallWoodV')},
    # Only goals: any of several.
    'NormalAll': ('Normal', (), (), '', dict(MissionElements=list(COLOURS))),
    'HorizVert': ('SpecialChip', (), (), '', dict(MissionElements=['Vertical', 'Horizontal'])),
    'TotalBomb': ('SpecialChip', (), (), '', dict(MissionElements=list(SPECIALS))),
    'BlockColor': ('Block', (), (), '', dict(MissionElements=['Block' + colour for colour in COLOURS])),
    'BiscuitAll': ('Block', (), (), '', dict(MissionElements=['Biscuit_H', 'Biscuit_V'])),
    'PotionAll': ('Block', (), (), '', dict(MissionElements=['Potion' + colour for colour in COLOURS])),
    'TubeAll': ('Block', (), (), '', dict(MissionElements=['Tube' + colour for colour in TUBES])),
}

# As many levels as the art has pictures of, but for these. A letter box that is done has the level 0; large blocks have
# a level for each of their pieces.
LEVELS = {'Candle': range(1, 3), 'MailBox': (1, 2, 3, 0), 'Oyster': range(1, 4), 'DuckBox': range(1, 17),
          **dict.fromkeys(('BigBasic', 'BigColor', 'BigDirection', 'BigColorBomb'), range(1, 10))}

# ---- How they look and sound ----
SOUNDS = {  # by the beginning of the element's name
    'BlockBasic': 'crate', 'BlockDrop': 'wood', 'BlockSpecial': 'crate', 'Block': 'leaf', 'Box': 'crate',
    'Big': 'wood', 'Biscuit': 'biscuit', 'Cake': 'biscuit', 'Sandwich': 'biscuit', 'Potion': 'potion', 'Tube': 'tube',
    'BombPopcorn': 'popcorn', 'Candle': 'candle', 'Curtain': 'curtain', 'Champagne': 'champagne',
    'Firework': 'firework', 'Magnet': 'magnet', 'Oyster': 'oyster', 'MailBox': 'mailbox', 'Merge': 'door',
    'DarkCloud': 'cloud', 'Fog': 'fog', 'DragonEgg': 'egg', 'Duck': 'duck', 'Knot': 'knot', 'BindIce': 'ice',
    'BindLeaf': 'leaf', 'Stone': 'stone', 'Rocky': 'stone', 'Shield': 'wood', 'Wall': 'stone', 'Gen': 'leaf',
    'Group': 'leaf', 'Cover': 'glass', 'Hidden': 'glass', 'Direction': 'leaf', 'Small': 'wood', 'Order': 'glass',
}
SPECIAL_SOUNDS = {'Vertical': 'rocket', 'Horizontal': 'rocket', 'SmallBomb': 'kite-fly', 'BigBomb': 'bomb-big',
                  'Prism': 'prism-charge'}
EFFECTS = set(files_in('art/effects'))
FAMILY = re.compile('(Block|Gen|Tube|Potion)(Red|Green|Blue|Yellow|Purple|Pink)$'
                    '|(Biscuit|Knot|Champagne)_.$|(GroupMine)_Empty')
SPRITES = {path.stem: f'{path.parent.name}/{path.stem}' for atlas in ('Chips', 'Blocks', 'Covers', 'Board')
           for path in (CONTENT / 'art/out' / atlas).glob('*.png')}
ICONS = {'PotionAll': 'PotionRandom', 'WallIronH': 'WallIronH_1', 'WallIronV': 'WallIronV_1',
         'WallWoodH': 'WallWoodH_1', 'WallWoodV': 'WallWoodV_1',
         'Candle': 'Candle_Lit', 'MailBox': 'MailBox_Letter', 'Oyster': 'Oyster_Pearl',
         'SmallDirection': 'SmallDirection_U',
         'DirectionRocket': 'DirectionRocket_U', 'DragonEgg': 'DragonEgg_U_3'}


def family(element):
    match = FAMILY.match(element)
    name = next(filter(None, match.groups())) if match else element
    return 'BlockColor' if name == 'Block' else name


def drawn_levels(element):
    return 0 if element.startswith('Wall') else sum(f'{element}_{n}' in SPRITES for n in range(1, 10))


def icon_of(element):
    names = (ICONS.get(element), element + '_Icon', element, f'{element}_{drawn_levels(element)}')
    return next((SPRITES[name] for name in names if name in SPRITES), None)


def effect(element, ending):
    return next((name for name in (f'{element}_{ending}', f'{family(element)}_{ending}') if name in EFFECTS), None)


def sound(element, ending):
    return next((f'{name}-{ending}' for start, name in SOUNDS.items() if element.startswith(start)), None)


def object_rows(element, number):
    kind, abilities, hurt_by, container, others = OBJECTS[element]
    special = element in SPECIALS
    drawn = drawn_levels(element)
    for level in LEVELS.get(element, range(1, (drawn or 1) + 1)):
        yield {
            'ObjectNameID': element if level == 1 else f'{element}_{level}',
            'ObjectNameString': 'OBJECT_' + element.upper(), 'Ikey': number,
            'Type': kind, 'Element': element, 'Grade': level, 'SizeRatio': 1,
            **dict.fromkeys(abilities, True), 'RecvSplashDamageType': hurt_by,
            'ContainerPrefab': container, 'ChipPrefab': f'{element}_{level}' if drawn else element,
            'MissionType': 'BreakChip', 'MissionIcon': icon_of(element),
            'DamageFx': effect(element, 'Hit'), 'BreakFx': effect(element, 'Break'),
            'SpecialMatchFx': 'Special_Born' if special else None, 'FeverChangeFx': 'Special_Born' if special else None,
            'StarterItemChangeFx': 'Chip_Change' if special else None,
            'TrailEndFx': 'Prism_Mark' if kind == 'Normal' and container else None,
            'DamageSfx': sound(element, 'hit') if kind not in ('Normal', 'SpecialChip') else None,
            'BreakSfx': SPECIAL_SOUNDS.get(element) or (sound(element, 'break') if kind != 'Normal' else None),
            'MissionCountSfx': 'count', 'SpecialMatchSfx': 'special-born' if special else None, **others}


header = (CONTENT.parent / 'src/util/Elements.h').read_text()
elements = re.search(r'enum class ChipElement : int \{(.*?)\}', header, re.S).group(1)
NUMBERS = {name: n for n, name in enumerate(re.findall(r'\w+', re.sub('//.*', '', elements)))}
table('IngameObject', [row for element in OBJECTS for row in object_rows(element, NUMBERS[element])])

# ---- What goes off: shape, first chip, second chip, and its measures ----
LONG = 12  # cells: beyond any edge
LINE = dict(Line=1, Range=LONG, DelayDamage=0.03, SplashRange1=3, DelaySplashTime1=0.05, StartFxDelay=0)
WIDE = {**LINE, 'Line': 3, 'SplashRange1': 5}
FLIGHT = dict(Range=1, Count=1, FxFly='Kite_Fly', FxFlyMoveTime=0.7, SplashRange1=2, DelaySplashTime1=0.05)
BLAST = dict(Range=2, SplashRange1=3, SplashRange2=4, DelaySplashTime1=0.05, DelaySplashTime2=0.05, FxName='Bomb_Big')
TRAIL = dict(Range=1, PrismTrailMoveTime=0.25, PrismTargetChangeTime=0.15, DelayAfterFX=0.2)
KITE_ALONE, BOMB_ALONE = 12, 13  # also set off by abilities

MATCHES_OF = {
    10: ('Vertical', 'Vertical', '', LINE), 11: ('Horizontal', 'Horizontal', '', LINE),
    KITE_ALONE: ('DiamondKite', 'SmallBomb', '', FLIGHT),
    BOMB_ALONE: ('Square', 'BigBomb', '', BLAST),
    14: ('PrismTrail', 'Prism', '', TRAIL),
    20: ('Cross', 'Vertical', 'Vertical', LINE), 21: ('Cross', 'Vertical', 'Horizontal', LINE),
    22: ('Cross', 'Horizontal', 'Horizontal', LINE),
    23: ('Cross', 'Vertical', 'BigBomb', WIDE), 24: ('Cross', 'Horizontal', 'BigBomb', WIDE),
    25: ('DiamondKite', 'SmallBomb', 'Vertical', {**FLIGHT, 'GenerateElement': 'Vertical'}),
    26: ('DiamondKite', 'SmallBomb', 'Horizontal', {**FLIGHT, 'GenerateElement': 'Horizontal'}),
    27: ('DiamondKite', 'SmallBomb', 'BigBomb', {**FLIGHT, 'GenerateElement': 'BigBomb'}),
    28: ('DiamondKite', 'SmallBomb', 'SmallBomb', {**FLIGHT, 'Count': 3}),
    29: ('Square', 'BigBomb', 'BigBomb', {**BLAST, 'Range': 4, 'SplashRange1': 5, 'SplashRange2': 6}),
    30: ('PrismTrail', 'Prism', 'Vertical', TRAIL), 31: ('PrismTrail', 'Prism', 'Horizontal', TRAIL),
    32: ('PrismTrail', 'Prism', 'SmallBomb', TRAIL), 33: ('PrismTrail', 'Prism', 'BigBomb', TRAIL),
    34: ('PrismAllClear', 'Prism', 'Prism', dict(StartFx='Prism_Sweep', StartFxDelay=0.4, DelayCombineTime=0.6)),
    40: ('Dynamite', 'BigColorBomb', '', dict(DelayCombineTime=0.3)),
}
DESTROYS = {'Vertical': 'rocket', 'Horizontal': 'rocket', 'Cross': 'rocket', 'Square': 'bomb-big',
            'DiamondKite': 'kite-fly', 'PrismTrail': 'prism-charge',
            'PrismAllClear': 'prism-sweep', 'Dynamite': 'bomb-big'}
table('IngameSpecialChipMatch', [{'Id': id, 'DamageType': shape, 'Element1': first, 'Element2': second, **measures,
                                  'CombineSFx': 'special-born' if second else None, 'DestroySFx': DESTROYS[shape]}
                                 for id, (shape, first, second, measures) in MATCHES_OF.items()])
