#!/bin/bash
# Installs what is missing of the named packages, or of those in packages.txt. Silent and quick when nothing is.
set -e
cd "$(dirname "$0")/.."

wanted=("$@")
[ $# -gt 0 ] || mapfile -t wanted <packages.txt
missing=()
for package in "${wanted[@]}"; do
    [ "$(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null)" = installed ] || missing+=("$package")
done
[ ${#missing[@]} -gt 0 ] || exit 0

as_root=()
[ "$(id -u)" = 0 ] || as_root=(sudo)
echo "installing ${missing[*]}"
"${as_root[@]}" apt-get update -qq
"${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
    apt-get install -qq -y --no-install-recommends "${missing[@]}" >/dev/null
