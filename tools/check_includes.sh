#!/bin/bash
# A lower floor never includes a higher one: see the tree in docs/architecture.md.
cd "$(dirname "$0")/../src"

# usage: floor FOLDERS MAY_INCLUDE
floor() {
    grep -rHnE '^#include "' $1 | grep -vE "#include \"(platform/|$2)" && wrong=yes
}

below='base/|tdf/'
floor 'base tdf' "$below"
below+='|common/'
floor common "$below"
below+='|content/|settings/|lobby/|battle/|ui/ui\.h'
floor 'content settings lobby battle ui/ui.h' "$below"
floor controls "$below|controls/"

cd ../moxwell
below='base/|common/|moxwell/(misc|forms|browser|preferences/(preferences|color_table)\.h)'
floor 'misc forms browser preferences/preferences.* preferences/color_table.h' "$below"
below+='|moxwell/(content/|lobby/(line|record|status_words)|scripts/hooks\.h)'
floor 'content lobby/line.* lobby/record* lobby/status_words.h' "$below"
floor . 'base/|common/|moxwell/'

[ -z "$wrong" ] || { echo "These lines include a higher floor: see the tree in docs/architecture.md."; exit 1; }
