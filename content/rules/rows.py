"""Writes tables for the game: out/Table/NAME.csv, a column for each key of the rows."""
import csv
import pathlib

HERE = pathlib.Path(__file__).parent
CONTENT = HERE.parent


def text_of(value):
    if value is None or value is False:
        return ''
    if value is True:
        return '1'
    if isinstance(value, (list, tuple)):
        return ','.join(text_of(entry) for entry in value)
    return f'{value:g}' if isinstance(value, float) else str(value)


def made(address):
    """The file that the game loads by this address."""
    file = HERE / 'out' / address
    file.parent.mkdir(parents=True, exist_ok=True)
    return file


TABLES = {}  # The rows of each table, by its name.


def table(name, rows):
    """Rows are dictionaries; what a row leaves out stays empty."""
    rows = TABLES[name] = list(rows)
    columns = list(dict.fromkeys(column for row in rows for column in row))
    with open(made(f'Table/{name}.csv'), 'w', newline='', encoding='utf-8') as file:
        writer = csv.writer(file, lineterminator='\n')
        if columns:
            writer.writerow(columns)
        writer.writerows([text_of(row.get(column)) for column in columns] for row in rows)


CONSTANTS = {}  # of the table Const, which make.py writes last


def constants(**values):
    """Adds rows to the table Const."""
    twice = CONSTANTS.keys() & values.keys()
    assert not twice, f'named twice: {twice}'
    CONSTANTS.update(values)


def files_in(folder, extension='.json'):
    return sorted(file.stem for file in (CONTENT / folder).glob('*' + extension))
