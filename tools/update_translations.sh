#!/bin/bash
# Brings the texts of the sources into every language of locale/. What is new there waits for its translation.
set -e
cd "$(dirname "$0")/.."

template=$(mktemp)
trap 'rm "$template"' EXIT
git ls-files 'src/*.cpp' 'src/*.h' | xgettext --files-from=- --output="$template" --language=C++ --from-code=UTF-8 \
    --keyword=_ --keyword=wxTRANSLATE --keyword=wxPLURAL:1,2 --keyword=wxGETTEXT_IN_CONTEXT:1c,2 \
    --add-location=file --sort-by-file --package-name=quennet
sed -i 's/charset=CHARSET/charset=UTF-8/' "$template"
for language in locale/*.po; do
    # The sources are in English: its file stays empty.
    [ "$language" = locale/en.po ] ||
        msgmerge --quiet --update --backup=none --add-location=file --sort-by-file --no-fuzzy-matching "$language" "$template"
done
