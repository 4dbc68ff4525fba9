#!/bin/bash
# Quennet in a practice world: lobby server, tracker and web site on this machine, sample content and an engine.
# usage: [PROGRAM=tavisk] practice_world.sh [PLAYER]
# Every player has a home and an engine folder below build/practice. The first one starts the servers,
# the last one to leave ends them.
set -e
cd "$(dirname "$0")/.."
player=${1:-ann}
program=${PROGRAM:-quennet}
programs=$PWD/build/${PRESET:-release}
world=$PWD/build/practice
home=$world/$player
engine=$home/orvel
installed=$home/programs-${PRESET:-release}
settings=$home/.$program/quennet.conf
site=$world/site
residents=$world/lobby-residents
port=8200

install_engine() {
    mkdir -p "$1"
    for part in maps mods ai garvik.so orvel.exe version.txt; do
        [ ! -e "$programs/$part" ] || cp -ru "$programs/$part" "$1"
    done
    cp -ru "$programs/practice_maps/." "$1/maps"
}
install_engine "$engine"
mkdir -p -m 700 "$home/.$program"
cp -ru "$programs/site" "$world"
# The lobby's residents have downloaded all there is.
install_engine "$residents"
cp -ru "$site/web/." "$site/players/." "$residents"
# What the site doesn't offer on the web, the others can have from ann alone.
[ "$player" != ann ] || cp -ru "$site/players/." "$engine"
[ -d "$engine/demos" ] || tools/practice_games.sh "$engine" "$site" "$player"

[ -f "$settings" ] || cat >"$settings" <<END
[General]
firstrun=0
SettingsVersion=12
CacheVersion=9
AutoUpdate=0
[Orvel/Paths/default]
GarvikPath=$engine/garvik.so
OrvelBinPath=$engine/orvel.exe
[Server]
Default=Practice
[Server/Servers/Practice]
Host=localhost
Port=$port
Nick=$player
[Channels/AutoJoin/Channel0]
Name=main
[Groups/Default]
END

# The update site has the version in OFFER, or else this build's own. Packing takes a moment: only when it is due.
(
    flock 7
    if [ "$programs/quennet" -nt "$world/update.pub" ] || [ "$(cat "$world/offer")" != "$PRESET $OFFER" ]; then
        key=$("$programs/publish" --key "$world/update.key" --site "$site" ${OFFER:+--version "$OFFER"} \
            "$programs/quennet" "$programs/locale")
        echo "$PRESET $OFFER" >"$world/offer"
        echo "$key" >"$world/update.pub"
    fi
) 7>>"$world/offer"
grep -qxF '[Update]' "$settings" || echo '[Update]' >>"$settings"
sed -i -e '/^PublicKey=/d' -e "/^\[Update\]$/a PublicKey=$(cat "$world/update.pub")" "$settings"

# The player runs a copy, which an update may replace; it stays until there is a newer build.
mkdir -p "$installed"
cp -ru --remove-destination "$programs/$program" "$programs/locale" "$installed"

# All players hold this lock together; whoever gets it alone is the last one here.
exec 8>"$world/players.lock"
flock --shared 8

listens() { (: >"/dev/tcp/localhost/$1") 2>/dev/null; }

# usage: serve PORT PROGRAM [ARGUMENT]...
serve() {
    listens "$1" && return
    "$programs/$2" "${@:3}" >"$world/$2.log" 2>&1 8>&- &
    echo $! >"$world/$2.pid"
    until listens "$1"; do
        kill -0 $! 2>/dev/null || { cat "$world/$2.log" >&2; return; }
        sleep 0.02
    done
}
serve $port lobbyd --port $port --accounts "$world/accounts.txt" --residents "$residents"
serve 8202 webd --site "$site"

leave() {
    [ -z "$screen" ] || kill "$screen" "$manager" 2>/dev/null || true
    flock --exclusive --nonblock 8 || return 0
    for server in lobbyd webd; do
        [ ! -f "$world/$server.pid" ] || kill "$(cat "$world/$server.pid")" 2>/dev/null || true
        rm -f "$world/$server.pid"
    done
}
trap leave EXIT

if [ -z "$DISPLAY$WAYLAND_DISPLAY" ]; then
    picture=$PWD/build/$program.png
    rm -f "$picture" "$home/display"
    mkfifo "$home/display"
    Xvfb -displayfd 3 -screen 0 1280x1024x24 -nolisten tcp 3>"$home/display" 2>/dev/null 8>&- &
    screen=$!
    read -r number <"$home/display"
    export DISPLAY=:$number
    openbox >/dev/null 2>&1 8>&- &
    manager=$!
    echo "No display here: ${program^} runs on the virtual display $DISPLAY. Its window is kept in $picture."
    (
        xdotool search --sync --onlyvisible --name "^${program^}" >/dev/null
        sleep 1
        import -window root "$picture.part.png" && mv "$picture.part.png" "$picture"
    ) 8>&- &
fi

HOME=$home "$installed/$program" 8>&-
