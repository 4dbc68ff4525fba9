#!/bin/bash
# Quennet in a practice world: a lobby server on this machine, sample maps and games, and an engine.
# usage: practice_world.sh [PLAYER]
# Every player has a home and an engine folder below build/practice. The first one starts the lobby
# server, the last one to leave ends it.
set -e
cd "$(dirname "$0")/.."
player=${1:-ann}
programs=$PWD/build/${PRESET:-release}
world=$PWD/build/practice
home=$world/$player
engine=$home/orvel
settings=$home/.quennet/quennet.conf
port=8200

mkdir -p "$engine"
mkdir -p -m 700 "$home/.quennet"
for part in maps mods ai garvik.so orvel.exe version.txt; do
    [ ! -e "$programs/$part" ] || cp -ru "$programs/$part" "$engine"
done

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

# All players hold this lock together; whoever gets it alone is the last one here.
exec 8>"$world/players.lock"
flock --shared 8
if ! (: >/dev/tcp/localhost/$port) 2>/dev/null; then
    "$programs/lobbyd" --port $port --accounts "$world/accounts.txt" >"$world/lobbyd.log" 2>&1 8>&- &
    echo $! >"$world/lobbyd.pid"
fi

leave() {
    [ -z "$screen" ] || kill "$screen" "$manager" 2>/dev/null || true
    if flock --exclusive --nonblock 8 && [ -f "$world/lobbyd.pid" ]; then
        kill "$(cat "$world/lobbyd.pid")" 2>/dev/null || true
        rm "$world/lobbyd.pid"
    fi
}
trap leave EXIT

if [ -z "$DISPLAY$WAYLAND_DISPLAY" ]; then
    picture=$PWD/build/quennet.png
    rm -f "$picture" "$home/display"
    mkfifo "$home/display"
    Xvfb -displayfd 3 -screen 0 1280x1024x24 -nolisten tcp 3>"$home/display" 2>/dev/null 8>&- &
    screen=$!
    read -r number <"$home/display"
    export DISPLAY=:$number
    openbox >/dev/null 2>&1 8>&- &
    manager=$!
    echo "No display here: Quennet runs on the virtual display $DISPLAY. Its window is kept in $picture."
    (
        xdotool search --sync --onlyvisible --name '^Quennet' >/dev/null
        sleep 1
        import -window root "$picture.part.png" && mv "$picture.part.png" "$picture"
    ) 8>&- &
fi

HOME=$home "$programs/quennet" 8>&-
