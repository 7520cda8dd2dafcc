"""Animals and costumes as the art has them (figures/animals.json, skins.json), each with its id (figures.csv).

Players' friends are stored by these ids, so each belongs to its figure for ever.
"""
import csv
import json

from rows import CONTENT, HERE

FIGURES = CONTENT / 'art/figures'
ANIMALS = json.loads((FIGURES / 'animals.json').read_text())
SKINS = json.loads((FIGURES / 'skins.json').read_text())
COSTUMES = {name: [skin for skin in SKINS if skin.startswith(name + '_')] for name in ANIMALS}
IDS = {row['Figure']: int(row['Id']) for row in csv.DictReader((HERE / 'figures.csv').open())}


def id_of(figure):
    return IDS[figure]


def next_id(name, figure, ids):
    """Animals count in hundreds, and their costumes on from them."""
    own = [id for other, id in ids.items() if other.split('_')[0] == name]
    return max(own) + 1 if figure != name else max(ids.values()) // 100 * 100 + 100


def faults():
    ids = dict(IDS)
    for name, costumes in COSTUMES.items():
        for figure in (name, *costumes):
            if figure not in ids:
                ids[figure] = next_id(name, figure, ids)
                yield f'{figure} has no id yet: add the line "{ids[figure]},{figure}"'
    for figure in IDS.keys() - SKINS.keys():
        yield f'{figure} is gone from the art, but players may have it'
    last, friend = 100_000, ''
    for figure, id in sorted(IDS.items(), key=lambda entry: entry[1]):
        if '_' not in figure:
            friend = figure
        expected = last + 1 if figure != friend else last // 100 * 100 + 100
        if id != expected or not figure.startswith(friend):
            yield f'{figure} has the id {id}, where {expected} was next: players have it by the id that it had'
            return
        last = id


if messages := [f'figures.csv: {fault}' for fault in faults()]:
    raise SystemExit('\n'.join(messages))
