#!/usr/bin/env python3
"""Makes the enumerations of the game service from src/protocol/Enums.txt.

  protocol_enums.py TABLE OUT_DIR TEMPLATE.proto.in…

writes OUT_DIR/Enums.h and Enums.cpp, the types with their names, and a schema for each template, in which the line
@enumerations@ stands for the enumerations of that schema.
"""
import pathlib
import sys
from collections import namedtuple

Enumeration = namedtuple('Enumeration', 'schema name members')
Member = namedtuple('Member', 'name number wire_name')


def read(table):
    enumerations = []
    for number, line in enumerate(table.read_text().splitlines(), 1):
        words = line.split()
        if not words or words[0].startswith('#'):
            continue
        if line[0].isspace() and len(words) == 3 and enumerations:
            enumerations[-1].members.append(Member(words[0], int(words[1]), words[2]))
        elif not line[0].isspace() and len(words) == 2:
            enumerations.append(Enumeration(*words, []))
        else:
            sys.exit(f'{table}:{number}: expected "schema enumeration" or an indented "member number name", found: {line}')
    return enumerations


def header(enumerations):
    yield """// The enumerations of the game service, made from src/protocol/Enums.txt.
#pragma once

#include <cstdint>

class EnumTable; // engine/base/Reflect.h: ParseEnum, EnumText and the rest work on the enumerations below
"""
    for enumeration in enumerations:
        yield f'\nenum class {enumeration.name} : int32_t {{\n'
        yield from (f'    {member.name} = {member.number},\n' for member in enumeration.members)
        yield '};\n'
        yield f'const EnumTable& EnumTableOf({enumeration.name});\n'
        yield f'const EnumTable& SchemaNamesOf({enumeration.name}); // as texts of the service and of tables hold them\n'


def source(enumerations):
    yield '#include "protocol/Enums.h"\n\n#include "engine/base/Reflect.h"\n'
    for enumeration in enumerations:
        for function, names in (('EnumTableOf', [member.name for member in enumeration.members]),
                                ('SchemaNamesOf', [member.wire_name for member in enumeration.members])):
            entries = ', '.join(f'{{"{name}", {member.number}}}' for name, member in zip(names, enumeration.members))
            yield f"""
const EnumTable& {function}({enumeration.name}) {{
    static const EnumTable table{{"{enumeration.name}", {{{entries}}}}};
    return table;
}}
"""


def schema(template, enumerations):
    text = ''.join(
        f'enum {enumeration.name} {{\n'
        + ''.join(f'  {member.wire_name} = {member.number};\n' for member in enumeration.members)
        + '}\n'
        for enumeration in enumerations if enumeration.schema == template.name.removesuffix('.proto.in'))
    return template.read_text().replace('@enumerations@\n', text)


def write(path, text):
    """Leaves an equal file alone, so that nothing is compiled again for it."""
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


def main():
    table, out, *templates = map(pathlib.Path, sys.argv[1:])
    enumerations = read(table)
    out.mkdir(parents=True, exist_ok=True)
    write(out / 'Enums.h', ''.join(header(enumerations)))
    write(out / 'Enums.cpp', ''.join(source(enumerations)))
    for template in templates:
        write(out / template.name.removesuffix('.in'), schema(template, enumerations))


main()
