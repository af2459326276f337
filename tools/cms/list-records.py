#!/usr/bin/env python3
"""Writes the list of every record class declared in src/: no database or save holds those of former versions."""
import pathlib, re, sys

includes, records = [], []
source = pathlib.Path(sys.argv[1])
for header in sorted([*source.glob('content/data/**/*.h'), *source.glob('save/records/**/*.h')]):
    found = []
    outer = ''
    space = ''
    for line in header.read_text(encoding='utf8').split('\n'):
        if inner := re.match(r'namespace (?:mirrowen::)?(\w+) {$', line):
            space = '' if inner[1] == 'mirrowen' else inner[1] + '::'
        if line.startswith('}') and not line.startswith('};'):
            space = ''
        if declared := re.match(r'(?:class|struct) (\w+)[^;]*$', line):
            outer = declared[1]
        if record := re.match(r'(\s+)MIRROWEN_RECORD\((\w+),', line):
            found.append(space + outer + '::' + record[2] if len(record[1]) > 2 else space + record[2])
    if found:
        includes.append(f'#include "{header.relative_to(source)}"')
        records += found
print('#include <vector>', *includes, 'namespace mirrowen {', 'extern const std::vector<const RecordType*> declaredRecords = {',
      *(f'    &{record}::Record,' for record in records), '};', '}  // namespace mirrowen', sep='\n')
