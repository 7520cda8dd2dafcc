"""Tables that list what lies in other folders: Sound, FX, PopupType."""
import json

from rows import CONTENT, files_in, table

MADE_AHEAD = ('StageStart', 'Notify', 'NotifyNotice', 'RewardResult')  # popups that must open without a pause

sounds = json.loads((CONTENT / 'sound/out/sounds.json').read_text())
table('Sound', [{'Id': name, 'Volume': 100, 'IsBgm': sound['kind'] == 'music' and bool(sound.get('loop')),
                 'IsLoop': bool(sound.get('loop'))}
                for name, sound in sounds.items()])
table('FX', [{'NameID': name, 'ResourceName': name, 'ResizeType': 'UIMultiplier'} for name in files_in('art/effects')])
kinds = {name: name.removeprefix('Popup') for name in files_in('Popup') if name.startswith('Popup')}
table('PopupType', [{'Id': kind, 'Prefab': name, 'PreCreate': kind in MADE_AHEAD} for name, kind in kinds.items()])
