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
if [ "$(id -u)" != 0 ]; then
    as_root=(sudo)
    # Debian's installer leaves it out when root gets a password.
    if ! command -v sudo >/dev/null; then
        echo "Packages are missing, and without sudo only root can install them: ${missing[*]}" >&2
        echo 'As root: "apt install sudo" and "/sbin/adduser '"$(id -un)"' sudo". Then log in anew.' >&2
        exit 1
    fi
fi
echo "installing ${missing[*]}"
"${as_root[@]}" apt-get update
"${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
    apt-get install -y --no-install-recommends -o Dpkg::Progress-Fancy=1 "${missing[@]}"
