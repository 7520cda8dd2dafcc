#!/usr/bin/env python3
"""Makes what the protocol compiler leaves out.

  protocol.py SCHEMA_DIR OUT_DIR

reads SCHEMA_DIR/Enums.txt and the schemas beside it, and writes into OUT_DIR
  Enums.h, Enums.cpp  the enumerations with their names
  Messages.h          the short name of every message
  *.proto             from each *.proto.in, in which the line @enumerations@ stands for those of that schema
"""
import pathlib
import re
import sys
from collections import namedtuple

Enumeration = namedtuple('Enumeration', 'schema wire_name name members')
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
            schema, wire_name = words
            enumerations.append(Enumeration(schema, wire_name, wire_name[0].upper() + wire_name[1:], []))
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


def names_in_code(enumeration):
    """Where the name in the schema doesn't lead to the member, tables find it by that name too."""
    yield from ((member.name, member.number) for member in enumeration.members)
    for member in enumeration.members:
        prefix, *words = member.wire_name.split('_')
        if prefix == enumeration.wire_name and ''.join(words).lower() != member.name.lower():
            yield member.wire_name, member.number


def source(enumerations):
    yield '#include "protocol/Enums.h"\n\n#include "engine/base/Reflect.h"\n'
    for enumeration in enumerations:
        for function, names in (('EnumTableOf', names_in_code(enumeration)),
                                ('SchemaNamesOf', [(member.wire_name, member.number) for member in enumeration.members])):
            entries = ', '.join(f'{{"{name}", {number}}}' for name, number in names)
            yield f"""
const EnumTable& {function}({enumeration.name}) {{
    static const EnumTable table{{"{enumeration.name}", {{{entries}}}}};
    return table;
}}
"""


def schema(template, enumerations):
    text = ''.join(
        f'enum {enumeration.wire_name} {{\n'
        + ''.join(f'  {member.wire_name} = {member.number};\n' for member in enumeration.members)
        + '}\n'
        for enumeration in enumerations if enumeration.schema == template.name.removesuffix('.proto.in'))
    return template.read_text().replace('@enumerations@\n', text)


def short_names(schemas):
    yield """// Every message of the game service by its short name. Code that uses more than the name also includes the message's
// schema, such as protocol/PCommon.pb.h. Enumerations cross over by conversion: set_type(Schema::DataGroupType(type)) and
// DataGroupType(reward.type()).
#pragma once

namespace Morv::Zentil::Proto::Service::Model {}
namespace Schema = Morv::Zentil::Proto::Service::Model;
"""
    for path in schemas:
        text = path.read_text()
        messages = re.findall(r'^message (\w+)', text, re.MULTILINE)
        if not messages:
            continue
        package = re.search(r'^package (.+);', text, re.MULTILINE)[1].replace('.', '::')
        yield f'\n// {path.name.split(".")[0]}.pb.h\nnamespace {package} {{\n'
        yield from (f'class {message};\n' for message in messages)
        yield '}\n'
        yield from (f'using {package}::{message};\n' for message in messages)


def write(path, text):
    """Leaves an equal file alone, so that nothing is compiled again for it."""
    if not path.exists() or path.read_text() != text:
        path.write_text(text)


def main():
    schemas, out = map(pathlib.Path, sys.argv[1:])
    out.mkdir(parents=True, exist_ok=True)
    enumerations = read(schemas / 'Enums.txt')
    write(out / 'Enums.h', ''.join(header(enumerations)))
    write(out / 'Enums.cpp', ''.join(source(enumerations)))
    write(out / 'Messages.h', ''.join(short_names(sorted(schemas.glob('*.proto*')))))
    for template in schemas.glob('*.proto.in'):
        write(out / template.name.removesuffix('.in'), schema(template, enumerations))


main()
