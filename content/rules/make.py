"""Makes the tables that follow rules, and the maps of the stages. Plain lists are written by hand: ../Table/*.csv.

What several tables need stands in one place: items in goods.py, animals in animals.py, places in places.py.
"""
import importlib
import shutil
import sys

from rows import CONSTANTS, HERE, table

if __name__ == '__main__':
    shutil.rmtree(HERE / 'out', ignore_errors=True)
    (HERE / 'out').mkdir()
    for module in sorted(file.stem for file in HERE.glob('*.py')):
        if module != 'make':
            importlib.import_module(module)
    table('Const', [{'ID': id, 'Value': value} for id, value in CONSTANTS.items()])
    faults = [fault for check in ('checkanimals', 'checkmaps') for fault in importlib.import_module(check).messages()]
    sys.exit('\n'.join(faults) if faults else 0)
