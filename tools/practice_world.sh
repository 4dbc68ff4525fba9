#!/bin/bash
# One of the programs in a practice world: lobby server, tracker and web site on this machine, sample content and an engine.
# usage: [PROGRAM=tavisk|moxwell] practice_world.sh [PLAYER [ARGUMENT]...]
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
site=$world/site
residents=$world/lobby-residents
port=8200

# Players who come at the same moment set up the world one after the other.
mkdir -p "$world"
exec 7>"$world/setup.lock"
flock 7

install_engine() {
    mkdir -p "$1"
    for part in maps mods ai garvik.so orvel.exe version.txt; do
        [ ! -e "$programs/$part" ] || cp -ru "$programs/$part" "$1"
    done
    cp -ru "$programs/practice_maps/." "$1/maps"
    # No engine can use it: it is there for the tests.
    rm -r "$1/maps/broken_ridge"
}
install_engine "$engine"
cp -ru "$programs/site" "$world"
# The lobby's residents have downloaded all there is.
install_engine "$residents"
cp -ru "$site/web/." "$site/players/." "$residents"
# What the site doesn't offer on the web, the others can have from ann alone.
[ "$player" != ann ] || cp -ru "$site/players/." "$engine"
# Who has played before has a name here. Single players are called so.
grep -qs '^name=' "$engine/orvel.cfg" || echo "name=$player" >>"$engine/orvel.cfg"
# ... and replays, logs of the chat, and friends.
[ -d "$engine/demos" ] || tools/practice_games.sh "$engine" "$site" "$player"
[ -d "$engine/lobby" ] || cp -r content/player/. "$engine"

# usage: write_settings PROGRAM
write_settings() {
    settings=$home/.$1/quennet.conf
    mkdir -p -m 700 "$home/.$1"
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
[ChatLog]
chatlog_enable=1
[Groups/Friends/Members]
0=Mira
1=Pip
[Groups/Friends/Opts]
HLColor=#40A0E0
[Groups/Friends/Opts/ActionsList]
highlight=1
[Hosting/Preset/Rich start/0]
startmetal=5000
startenergy=5000
[Hosting/Preset/Rich start/2]
startpostype=0
[Hosting/Preset/Rich start/3]
mapname=Salt_Flats.smf
numrects=0
END
}

# usage: offer_update PROGRAM ARGUMENT_OF_PUBLISH...
# The update site has the version in OFFER, or else this build's own. Packing takes a moment: only when it is due.
offer_update() {
    local key
    if [ "$programs/$1" -nt "$world/$1.offer" ] || [ "$(cat "$world/$1.offer" 2>/dev/null)" != "$PRESET $OFFER" ]; then
        key=$("$programs/publish" --key "$world/update.key" --site "$site" ${OFFER:+--version "$OFFER"} "${@:2}")
        echo "$key" >"$world/update.pub"
        echo "$PRESET $OFFER" >"$world/$1.offer"
    fi
}

# usage: set_entry FILE SECTION KEY VALUE
set_entry() {
    [ ! -f "$1" ] || sed -i 's/\r$//' "$1"
    grep -qsxF "[$2]" "$1" || echo "[$2]" >>"$1"
    sed -i -e "/^$3=/d" -e "/^\[$2\]$/a $3=$4" "$1"
}

# The player runs a copy, which an update may replace; it stays until there is a newer build.
install_quennet() {
    write_settings "$program"
    offer_update quennet "$programs/quennet" "$programs/locale"
    set_entry "$settings" Update PublicKey "$(cat "$world/update.pub")"
    mkdir -p "$installed"
    cp -ru --remove-destination "$programs/$program" "$programs/locale" "$installed"
}

# usage: first_preference NAME TEXT
first_preference() {
    local key=$home/.config/registry/hkey_current_user/software/moxwell/preferences
    mkdir -p "$key"
    [ -f "$key/${1,,}.value" ] || printf 'text\n%s' "$2" >"$key/${1,,}.value"
}

# Moxwell lies in the engine's folder.
install_moxwell() {
    installed=$engine
    write_settings tavisk
    first_preference Username "$player"
    first_preference LastOpenMap Twin_Rivers.smf
    set_entry "$engine/Moxwell.ini" Settings HostLadderBattles 1
    # It would complain at every start about the map without a picture.
    rm -r "$engine/maps/night_moor"
    if [ -n "$OFFER" ]; then
        offer_update moxwell --moxwell http://localhost:8080 "$programs/moxwell" "$programs/moxwell_browser.so"
        set_entry "$engine/Moxwell.ini" Settings UpdatePublicKey "$(cat "$world/update.pub")"
    else
        rm -f "$site/Moxwell_update_v3.txt" "$world/moxwell.offer"
    fi
    for part in moxwell moxwell_browser.so OrvelDownloader.exe tavisk tavisk.exe locale lobby; do
        [ ! -e "$programs/$part" ] || cp -dru --remove-destination "$programs/$part" "$engine"
    done
}

if [ "$program" = moxwell ]; then install_moxwell; else install_quennet; fi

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
flock --unlock 7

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
        # Not the "Loading" splash. The search fails, too, when any window goes away while it looks.
        until xdotool search --onlyvisible --name "^${program^}( [^L]|$)" >/dev/null 2>&1; do
            kill -0 "$screen" || exit
            sleep 0.2
        done
        sleep 1
        import -window root "$picture.part.png" && mv "$picture.part.png" "$picture"
    ) 8>&- &
fi

HOME=$home XDG_CONFIG_HOME=$home/.config "$installed/$program" "${@:2}" 8>&-

# Moxwell starts itself again after an update, and for single player.
runs() { [ -n "$(find /proc/[0-9]*/exe -lname "$1" 2>/dev/null)" ]; }
while [ "$program" = moxwell ] && runs "$installed/$program"; do sleep 1; done
