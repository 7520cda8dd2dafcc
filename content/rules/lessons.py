"""What friends teach: a script for each lesson, and the row that says when it comes.

Each new thing on the board is shown through a hole in the dim, once, as its first stage starts. The first stages ask for
the swipe that their maps mark.
"""
from maps import MAPS
from plan import known_at, DAY, NIGHT
from rows import made, table

MAKES = {1: 'LEARN_SWIPE', 2: 'LEARN_ROCKET', 3: 'LEARN_KITE', 4: 'LEARN_BOMB', 5: 'LEARN_PRISM', 6: 'LEARN_PAIR'}
WAYS = {'Top': ('Up', 0, -1), 'Bottom': ('Down', 0, 1), 'Left': ('Left', -1, 0), 'Right': ('Right', 1, 0)}


def say(key, who='Clover', waits=True, place='Up'):
    return 'Message', f'{key}/{who}/{waits}/0/{place}/{int(waits)}/0/0/Max/'


def holes(boxes):
    """Boxes are x, y, width, height; the game counts from the lower left cell."""
    return 'IngameDimChip', ''.join(f'{x}/{y + height - 1}/{width}/{height}/^' for x, y, width, height in boxes)


def away_from(stage, boxes):
    middle = sum(y + height / 2 for _, y, _, height in boxes) / len(boxes)
    return 'Bottom' if middle < stage.height / 2 else 'Up'


def lesson_of_swipe(stage, key):
    (x, y), side = next(iter(stage.moves.items()))
    way, dx, dy = WAYS[side]
    moved = next(thing.name for thing in stage.things_at(x, y))
    cells = {(x, y), (x + dx, y + dy)} | {(thing.x, thing.y) for thing in stage.things if thing.name == moved}
    boxes = [(*cell, 1, 1) for cell in sorted(cells)]
    return [('ActiveDim', '1/'), holes(boxes), say(key, waits=False, place=away_from(stage, boxes)),
            ('IngameDragEvent', f'{x}/{y}/{way}/'), ('MessageClose', ''), ('ActiveDim', '0/')]


def lesson_of_thing(stage, new):
    boxes = [(x, y, 1, 1) for x, y in sorted(stage.shown)]
    if not boxes:
        things = [thing for name in new for thing in stage.things if thing.name == name][:1]
        boxes = [(thing.x, thing.y, thing.width, thing.height) for thing in things]
    if not boxes:
        return [say(f'LEARN_{new[0].upper()}')]
    return [('ActiveDim', '1/'), holes(boxes), say(f'LEARN_{new[0].upper()}', place=away_from(stage, boxes)),
            ('ActiveDim', '0/')]


def lesson_of_goal():
    return [('IngameWaitControl', ''), ('ActiveDim', '1/'),
            ('FocusTarget', 'None/Stage_Mission/LEARN_GOAL/Clover/0/Right/0/0/1/Left/'),
            ('FocusTarget', 'None/Stage_TurnCount/LEARN_TURNS/Clover/0/Right/0/0/1/Left/'), ('ActiveDim', '0/')]


def lesson(id, name, steps, trigger, condition='', **more):
    text = ''.join(f'{step},{fields}\n' for step, fields in steps)
    made(f'Tutorial/{name}.csv').write_text('TutorialType,Script\n' + text, encoding='utf-8')
    return dict(Id=id, ScriptName=name, TriggerType=trigger, ConnectId=condition, EnableSkip=True, **more)


def lessons():
    yield lesson(1, 'FirstStage', [
        ('WaitZoneLoading', ''), ('ActiveDim', '1/'), ('FocusZone', 'Tap/LEARN_FIRST_STAGE/Maple/'), ('ActiveDim', '0/'),
        ('WaitPopup', 'StageStart/'), ('TargetClick', 'Popup_Stage_Start/Tap/')], 'CompleteIntro')
    for stage in MAPS:
        if stage.id // 1_000_000 * 1_000_000 not in (DAY, NIGHT):
            continue
        new = known_at(stage.id)[1]
        steps = lesson_of_swipe(stage, MAKES[stage.id]) if stage.id in MAKES else \
            lesson_of_thing(stage, new) if new else []
        if stage.id == 1:
            steps += lesson_of_goal()
        if steps:
            yield lesson(100 + stage.id, f'Stage_{stage.id}', [('IngameWaitReadyToPlay', ''), *steps], 'LevelStart',
                         stage.id)


table('Tutorial', lessons())
