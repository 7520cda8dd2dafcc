"""The lessons of the friends: a script for each lesson, and the row that says when it comes.

Each new thing on the board is shown through a hole in the dim, once, as its first stage starts. Nights can be played in
any order, so a later one explains what the player hasn't met before. The first stages ask for the swipe that their maps
mark.
"""
from figures import id_of
from goods import GOLD, ROCKET, TROWEL
from maps import MAPS
from plan import known_at, DAY, NEW_BY_NIGHT, NIGHT
from rows import made, table
from shop import FIRST_OFFER

MAKES = {1: 'LEARN_SWIPE', 2: 'LEARN_ROCKET', 3: 'LEARN_KITE', 4: 'LEARN_BOMB', 5: 'LEARN_PRISM', 6: 'LEARN_PAIR'}
CLOVER, FIRST_GUEST, FIRST_ZONE = id_of('Clover'), id_of('Sunny'), 10_001  # who comes with the first stars
WAYS = {'Top': ('Up', 0, -1), 'Bottom': ('Down', 0, 1), 'Left': ('Left', -1, 0), 'Right': ('Right', 1, 0)}


def say(key, who='Maple', waits=True, place='Up', aside=0):
    rise = '44/Top' if place == 'Bottom' else '0/Max'  # the box stands clear of the screen's lower edge
    return 'Message', f'{key}/{who}/{waits}/0/{place}/{int(waits)}/{aside}/{rise}/'


def holes(boxes):
    """Boxes are x, y, width, height; the game counts from the lower left cell."""
    return 'IngameDimChip', ''.join(f'{x}/{y + height - 1}/{width}/{height}/^' for x, y, width, height in boxes)


# Where a message of three lines and its speaker stand: left, right, lower and upper edge, from the board's middle.
CELL = 73
SPEECH = {'Bottom': [(-247, 247, -340, -192), (-223, -91, -192, 22)],
          'Up': [(-247, 247, 40, 188), (-223, -91, 188, 392)]}


def away_from(stage, boxes):
    """Below or above, and beside the middle if it must be: where the message covers least of what it speaks of."""
    def covered(place, aside):
        area = 0
        for left, right, low, high in SPEECH[place]:
            for x, y, width, height in boxes:
                start, top = (x - stage.width / 2) * CELL, (stage.height / 2 - y) * CELL
                across = min(right + aside, start + width * CELL) - max(left + aside, start)
                area += max(across, 0) * max(min(high, top) - max(low, top - height * CELL), 0)
        return area
    places = [(place, aside * CELL) for aside in (0, 1, -1, 2, -2, 3, -3) for place in SPEECH]
    place, aside = min(places, key=lambda at: covered(*at))
    return {'place': place, 'aside': aside}


def lesson_of_stage(id):
    """The first 100 are all others."""
    return 100 + id


def lesson_of_swipe(stage, key):
    (x, y), side = next(iter(stage.moves.items()))
    way, dx, dy = WAYS[side]
    moved = next(thing.name for thing in stage.things_at(x, y))
    cells = {(x, y), (x + dx, y + dy)} | {(thing.x, thing.y) for thing in stage.things if thing.name == moved}
    boxes = [(*cell, 1, 1) for cell in sorted(cells)]
    place = away_from(stage, boxes)
    tap = [('IngameWaitControl', ''), ('ActiveDim', '1/'), holes([(x + dx, y + dy, 1, 1)]),
           say('LEARN_ROCKET_USE', waits=False, **place), ('IngameTouchEvent', f'{x + dx}/{y + dy}/'),
           ('ActiveDim', '0/')] if key == 'LEARN_ROCKET' else []
    return [('ActiveDim', '1/'), holes(boxes), say(key, waits=False, **place),
            ('IngameDragEvent', f'{x}/{y}/{way}/'), ('ActiveDim', '0/'), *tap, ('MessageClose', '')]


def box_of(thing):
    """Its cells. A fence stands between two."""
    side = thing.kind.side if thing.name.startswith('Panel') else ''
    return thing.x, thing.y, thing.width + (side == 'Right'), thing.height + (side == 'Bottom')


def lesson_of_thing(stage, new):
    boxes = [(x, y, 1, 1) for x, y in sorted(stage.shown)]
    if not boxes:
        things = [box_of(thing) for name in new for thing in stage.things if thing.name == name]
        boxes = [(x, y, width, height) for x, y, width, height in things
                 if stage.is_open(x + width - 1, y + height - 1)][:1]
    if not boxes:
        return [say(f'LEARN_{new[0].upper()}')]
    return [('ActiveDim', '1/'), holes(boxes), say(f'LEARN_{new[0].upper()}', **away_from(stage, boxes)),
            ('ActiveDim', '0/')]


def earlier_things(stage):
    """Things here that other nights explain, by their lesson."""
    here = {thing.name for thing in stage.things}
    here |= {name for drops in stage.supplies.values() for name, *_ in drops.once + drops.weighed}
    return {lesson_of_stage(NIGHT + number): things for number, things in NEW_BY_NIGHT.items()
            if number < stage.id - NIGHT and here & set(things)}


def lesson_of_earlier_things(stage):
    for id, things in earlier_things(stage).items():
        steps = lesson_of_thing(stage, things)
        yield 'JumpCondition', f'{len(steps) + 1}/TutorialCompleted/{id}/'
        yield from steps
        yield 'TutorialSkip', id


def point_at(target, key, who='Maple', presses=True, place='Left', rise=0):
    """The player presses it, or goes on with a tap anywhere."""
    guide = 'Tap' if presses else 'None'
    return 'FocusTarget', f'{guide}/{target}/{key}/{who}/{int(presses)}/Bottom/0/{rise}/1/{place}/'


def lesson_of_gravity(stage, key):
    boxes = [(x, y, 1, 1) for x, y in sorted(stage.shown)]
    return [('IngameControlLock', '1/1/1/1/'), ('IngameWaitControl', ''), ('ActiveDim', '1/'), holes(boxes),
            ('IngameControlUnLock', 'Left/'), point_at('Stage_Gravity_Left', key, place='Up'), ('ActiveDim', '0/')]


def lesson(id, name, steps, trigger, condition='', **more):
    text = ''.join(f'{step},{fields}\n' for step, fields in steps)
    made(f'Tutorial/{name}.csv').write_text('TutorialType,Script\n' + text, encoding='utf-8')
    return dict(Id=id, ScriptName=name, TriggerType=trigger, ConnectId=condition, EnableSkip=True, **more)


def press(target):
    """Without a word, so nothing is dimmed either."""
    return 'TargetClick', f'{target}/Tap/'


def leave(target):
    """What else is on the screen looks as if it took taps."""
    return ('DimTargetClick', f'{target}/Tap/'), ('ActiveDim', '0/')


def lessons():
    yield lesson(1, 'FirstStage', [
        ('WaitZoneLoading', ''), ('ActiveDim', '1/'), ('FocusZone', 'Tap/LEARN_FIRST_STAGE/Maple/'), ('ActiveDim', '0/'),
        ('WaitPopup', 'StageStart/'), ('TargetClick', 'Popup_Stage_Start/Tap/')], 'CompleteIntro')
    for stage in MAPS:
        if stage.id // 1_000_000 * 1_000_000 not in (DAY, NIGHT):
            continue
        new = known_at(stage.id)[1]
        steps = lesson_of_swipe(stage, MAKES[stage.id]) if stage.id in MAKES else \
            lesson_of_gravity(stage, 'LEARN_GRAVITY') if 'Gravity' in new else \
            lesson_of_thing(stage, new) if new else list(lesson_of_earlier_things(stage))
        if steps:
            yield lesson(lesson_of_stage(stage.id), f'Stage_{stage.id}', [('IngameWaitReadyToPlay', ''), *steps],
                         'LevelStart', [stage.id, *earlier_things(stage)])

    # ---- The first tool; the others tell themselves what they do ----
    ready, dim, light = ('IngameWaitReadyToPlay', ''), ('ActiveDim', '1/'), ('ActiveDim', '0/')
    yield lesson(21, 'Trowel', [
        ready, ('Reward', ''), dim, point_at('Stage_Booster_0', 'LEARN_TROWEL'), holes([(0, 0, 1, 1)]),
        say('LEARN_TROWEL_USE', waits=False, place='Bottom'), ('IngameTouchEvent', '0/0/'), light,
        ('MessageClose', '')],
        'LevelStart', 8, DataGroupType='Item', RewardId=TROWEL, RewardCount=1)
    yield lesson(11, 'StartRocket', [
        ('WaitPopup', 'StageStart/'), ('Reward', ''), dim,
        point_at('Popup_Stage_StartItem1', 'LEARN_TAKE_ALONG', 'Maple', place='Right'), light],
        'LevelPopupOpen', 10, DataGroupType='Item', RewardId=ROCKET, RewardCount=1)
    yield lesson(15, 'StartPoints', [
        ('WaitPopup', 'StageStart/'), dim,
        point_at('Popup_Stage_StartItem4', 'LEARN_START_POINTS', 'Maple', presses=False, place='Right'), light],
        'LevelPopupOpen', 24)

    # ---- Friends ----
    yield lesson(12, 'NewFriend', [
        ('WaitPopup', 'StageStart/'), dim,
        point_at('Popup_Stage_SelectCharacter', 'LEARN_NEW_FRIEND', 'Maple'), light],  # and chooses freely
        'LevelPopupOpen', 4)
    yield lesson(25, 'TakeAlong', [
        ('WaitPopup', 'StageStart/'), dim,  # the player may keep whom he has chosen
        point_at('Popup_Stage_SelectCharacter', 'LEARN_TAKE_FRIEND', 'Maple', presses=False), light],
        'GetZentilLevelPopupOpen', FIRST_GUEST)
    yield lesson(26, 'Grow', [
        ('Reward', ''), dim, ('CharacterSelect', f'{CLOVER}/LEARN_CHARMS/Clover/Bottom/Right/Tap/0/120/'),
        point_at('Character_LevelUp', 'LEARN_GROW', 'Clover', place='Up'), light],
        'FirstOpenMenu', f'Character,dataGroupType_CHARACTERPART,{CLOVER},4',
        DataGroupType='Item', RewardId=GOLD, RewardCount=100)
    yield lesson(27, 'Costume', [
        ('WaitPopup', 'PurchaseSkinInfo/'), dim,
        point_at('Popup_Purchase_Skin_Equip', 'LEARN_COSTUME', '', place='Bottom', rise=-54), light],
        'GetReward', 'Skin')

    # ---- In the garden ----
    def way_to(button, key, screen):
        hand = 64  # which comes from above there
        # The dim stays, or the new screen would flash.
        return [('WaitZoneLoading', ''), dim, point_at(button, key, 'Maple', place='Up', rise=hand),
                ('WaitScene', screen + '/')]

    yield lesson(30, 'Shop', [
        *way_to('Lobby_Shop', 'LEARN_SHOP', 'Shop'), ('Reward', ''), dim,
        ('ShopBuy', f'{FIRST_OFFER}/LEARN_BASKET/Maple/Left/0/80/'), light,
        ('WaitPopup', 'PurchaseConfirm/'), press('Popup_Purchase_PurchaseConfirm_Buy'),
        ('WaitPopup', 'PurchaseComplete/'), press('Popup_Purchase_PurchaseComplete_Okay'), *leave('Shop_Close')],
        'OverClearLevelMode', '[Normal,12]', Order=30, DataGroupType='Item', RewardId=GOLD, RewardCount=300)
    yield lesson(31, 'Stars', [
        *way_to('Lobby_StarAdventure', 'LEARN_STARS', 'StarAdventure'), dim,
        say('LEARN_SPEND_STARS', 'Maple', waits=False, place='Right'),
        ('StarAdventureReward', '6/100/LEARN_STAR_STEP/Maple/0/0/'), light, *leave('StarAdventure_Close')],
        'OverClearLevelMode', '[Normal,7]', Order=31)
    yield lesson(32, 'Lamp', [
        ('JumpCondition', '99/AlreadySelectWishLamp/0/'),  # who has found it already needs none of this
        *way_to('Lobby_WishLamp', 'LEARN_LAMP', 'WishLamp'), dim,
        point_at('WishLamp_WorldMap', 'LEARN_WISH_PLACE', 'Maple', place='Right'), light,
        ('WaitPopup', 'Worldmap/'), ('WorldMapSelect', f'{FIRST_ZONE}//Bottom/Tap/0/0/'),
        ('WaitSecond', '0.6'), ('JumpCondition', '5/AlreadySelectWishLamp/0/'), dim,
        point_at('WishLamp_CharacterSelect', 'LEARN_WISH_FRIENDS', '', place='Bottom'), light,
        ('WishLamp', ''), press('WishLamp_Select_Close'), dim, point_at('WishLamp_Wish', 'LEARN_WISH', 'Maple', place='Up'), light],
        'OverClearLevelMode', '[Normal,22]', Order=32)
    yield lesson(33, 'Night', [
        ('WaitZoneLoading', ''), dim, say('LEARN_NIGHT', 'Maple', place='Center'),
        point_at('Lobby_Heart', 'LEARN_NIGHT_HEARTS', 'Maple', presses=False, place='BottomRight'),
        ('FocusZone', 'Tap/LEARN_NIGHT_STAGE/Maple/'), light, ('WaitPopup', 'StageStart/')],
        'EnterNightLobby')


table('Tutorial', lessons())
