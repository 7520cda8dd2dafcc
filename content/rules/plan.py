"""The new things of each stage, and how hard it is: for the stages' rows, the checker of maps, and their authors.

A new thing comes alone, is practised on the next stage beside one old friend, and mixes from then on.
"""
DAY, NIGHT, TOWER, FIELD, TEST = 0, 1_000_000, 2_000_000, 3_000_000, 8_000_000  # Added to the number of a stage.
COLOURS = ('Red', 'Green', 'Blue', 'Yellow', 'Purple')
TUBES = {**{colour: 'Tube' + colour for colour in COLOURS}, 'Purple': 'TubePink'}  # Each paints in its colour.

# Things by their names on the board. A wall is 'Panel' or 'PanelIron', lawn 'PaintSlot', a turning board 'Gravity'.
NEW_BY_DAY = {
    1: [], 2: ['Vertical', 'Horizontal'], 3: ['SmallBomb'], 4: ['BigBomb'], 5: ['Prism'], 6: [],  # Stage 6 teaches pairs.
    7: ['BlockBasic'], 9: ['BindIce'], 11: ['CoverBlock'], 13: ['Fog'], 16: ['PaintSlot'], 18: ['Panel'],
    21: ['Gravity', 'Wall2'], 23: ['MailBox'], 26: ['MagnetN', 'MagnetS'], 28: ['Block' + c for c in COLOURS],
    31: ['BigBasic'], 33: ['Merge_Key', 'Merge_Door'], 36: ['DuckBox', 'Duck'], 38: ['BombPopcorn'],
    41: ['Curtain'], 43: [*TUBES.values()], 46: ['Stone'],
    48: ['HiddenPicture', 'HiddenCoverTile'], 51: ['DirectionRocket'], 53: ['Knot_P', 'Knot_Y'], 56: ['OrderRemove'],
    58: ['Champagne_' + way for way in 'UDLR'],
}
NEW_BY_NIGHT = {
    1: ['BindLeaf'], 3: ['DarkCloud'], 6: ['PanelIron'], 8: ['Cake'], 11: ['Oyster'], 13: ['BoxGift'],
    16: ['BoxPierrot', 'BlockPierrot'], 18: ['BlockDropBasic'], 21: ['BlockSpecial'], 23: ['Biscuit_H', 'Biscuit_V'],
    26: ['RockyRock'], 28: ['BlockBrush'], 31: ['SmallDirection'], 33: ['Gen' + c for c in COLOURS],
    36: ['Potion' + c for c in COLOURS] + ['PotionRandom'], 38: ['BigColor'], 41: ['Sandwich'], 43: ['DragonEgg'],
    46: ['GroupNormal'], 48: ['BigDirection'], 51: ['Candle'], 53: ['GroupMine', 'GroupMine_Empty'], 56: ['Firework'],
    58: ['BigColorBomb'],
}
COME_WITH = {  # Things without which a new one makes no sense.
    'Stone': ['CoverBlock'], 'BlockBrush': ['PaintSlot'], 'SmallDirection': ['Gravity'], 'DragonEgg': ['Gravity'],
    'BigDirection': ['Gravity'], 'Panel': ['BlockBasic'], 'PanelIron': ['BlockBasic'], 'Gravity': ['BlockBasic'],
}
LAST_DAY_OF_FIRST_NIGHT = 20  # Night opens after it, so that all its things are known there.


def known_at(id):
    """Things that may stand on the stage, and those that are new on it."""
    number = id % 1_000_000
    if id // 1_000_000 > 1:
        return {thing for new in (*NEW_BY_DAY.values(), *NEW_BY_NIGHT.values()) for thing in new}, []
    is_night = id >= NIGHT
    new = (NEW_BY_NIGHT if is_night else NEW_BY_DAY).get(number, [])
    last_day = max(number, LAST_DAY_OF_FIRST_NIGHT) if is_night else number
    known = {thing for stage, things in NEW_BY_DAY.items() if stage <= last_day for thing in things}
    if is_night:
        known |= {thing for stage, things in NEW_BY_NIGHT.items() if stage <= number for thing in things}
    return known, new


def difficulty_of(number):
    if number in (40, 60):
        return 'VeryHard'
    return 'Hard' if number >= 15 and number % 5 == 0 else 'Normal'
