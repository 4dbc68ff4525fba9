#!/bin/bash
# One of the programs in a practice world: lobby server, tracker and web site on this machine, sample content and an engine.
# usage: [PROGRAM=tavisk|moxwell] practice_world.sh [PLAYER [ARGUMENT]...]
# Every player has a home and an engine folder below build/practice. The first one starts the servers,
# the last one to leave ends them. PRESET=dev has a world of its own, build/practice-dev: only programs with the
# sanitizers on can load its content library.
set -e
cd "$(dirname "$0")/.."
player=${1:-ann}
program=${PROGRAM:-quennet}
preset=${PRESET:-release}
programs=$PWD/build/$preset
world=$PWD/build/practice
[ "$preset" = release ] || world+=-$preset
home=$world/$player
engine=$home/orvel
installed=$home/programs-$preset
site=$world/site
residents=$world/lobby-residents
port=8200
# As for the tests: else the sanitizers stop at the toolkit's own leaks.
export ASAN_OPTIONS=intercept_tls_get_addr=0 LSAN_OPTIONS=suppressions=$PWD/tests/toolkit_leaks.txt

# Players who come at the same moment set up the world one after the other.
mkdir -p "$world"
exec 7>"$world/setup.lock"
flock 7

# Over running programs, too: those keep the files that they have opened.
install_engine() {
    mkdir -p "$1"
    for part in maps mods ai garvik.so orvel.exe version.txt; do
        [ ! -e "$programs/$part" ] || cp -ru --remove-destination "$programs/$part" "$1"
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
HLColor=#BFE3B4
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
    name_web_sites "$settings"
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

# usage: name_web_sites FILE
# On port 80, where the programs look for them, only root could serve.
name_web_sites() {
    local name
    for name in PortTest TrackerWeb Version Updates Website NewsSite ContentSite ReplaySite LadderSite PortalSite \
        GameSite OtherGameSite; do
        set_entry "$1" Endpoints $name :8080
    done
}

# The player runs a copy, which an update may replace; it stays until there is a newer build.
install_program() {
    cmake --install "$programs" --component "$program" --prefix "$programs/installed/$program" >/dev/null
    mkdir -p "$installed"
    cp -dru --remove-destination "$programs/installed/$program/." "$installed"
    # What he has installed already isn't offered again, though it still says that it is the old version.
    [ "$(identify_update)" != "$(cat "$home/$program.update" 2>/dev/null)" ] || OFFER=
}
identify_update() { echo "$OFFER $(stat -c %i "$installed/$program")"; }

install_quennet() {
    install_program
    write_settings "$program"
    offer_update quennet "$programs/quennet" "$programs/locale"
    set_entry "$settings" Update PublicKey "$(cat "$world/update.pub")"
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
    install_program
    write_settings tavisk
    first_preference Username "$player"
    first_preference LastOpenMap Twin_Rivers.smf
    set_entry "$engine/Moxwell.ini" Settings HostLadderBattles 1
    name_web_sites "$engine/Moxwell.ini"
    # It would complain at every start about the map without a picture.
    rm -r "$engine/maps/night_moor"
    if [ -n "$OFFER" ]; then
        offer_update moxwell --moxwell http://localhost:8080 "$programs/moxwell" "$programs/moxwell_browser.so"
        set_entry "$engine/Moxwell.ini" Settings UpdatePublicKey "$(cat "$world/update.pub")"
    else
        rm -f "$site/Moxwell_update_v3.txt" "$world/moxwell.offer"
    fi
}

if [ "$program" = moxwell ]; then install_moxwell; else install_quennet; fi

# All players hold this lock together; whoever gets it alone is the last one here.
exec 8>"$world/players.lock"
flock --shared 8

leave() {
    [ -z "$screen" ] || kill "$screen" "$manager" 2>/dev/null || true
    flock --exclusive --nonblock 8 || return 0
    for server in lobbyd webd; do
        exec 9<>"$world/$server.pid"
        flock --nonblock 9 || { kill "$(cat "$world/$server.pid")" && flock 9; } || true
    done
}
trap leave EXIT

listens() { (: >"/dev/tcp/localhost/$1") 2>/dev/null; }
fail() {
    echo "$1"
    echo "The practice world needs the ports 8080 and 8200 to 8202 of this machine. Those of two builds can't run at once."
    exit 1
} >&2

# usage: serve "PORT..." PROGRAM [ARGUMENT]...
# A server locks the file with its process id for as long as it runs. A session of its own keeps the first player's
# Ctrl+C from it.
serve() {
    exec 9<>"$world/$2.pid"
    flock --nonblock 9 || return 0
    local port
    for port in $1; do
        ! listens "$port" || fail "Another program listens on port $port."
    done
    setsid "$programs/$2" "${@:3}" >"$world/$2.log" 2>&1 8>&- &
    echo $! >"$world/$2.pid"
    exec 9>&-
    for port in $1; do
        until listens "$port"; do
            kill -0 $! 2>/dev/null || fail "$(cat "$world/$2.log")"
            sleep 0.02
        done
    done
}
serve $port lobbyd --port $port --accounts "$world/accounts.txt" --residents "$residents"
serve "8080 8202" webd --site "$site"
flock --unlock 7

if [ -z "$DISPLAY$WAYLAND_DISPLAY" ]; then
    picture=$PWD/build/$program.png
    rm -f "$picture" "$home/display"
    mkfifo "$home/display"
    # Without -noreset it would begin anew, and lose the window manager, when a search is for a moment its only client.
    setsid Xvfb -displayfd 3 -screen 0 1280x1024x24 -nolisten tcp -noreset 3>"$home/display" 2>/dev/null 8>&- &
    screen=$!
    read -r number <"$home/display"
    export DISPLAY=:$number
    setsid openbox >/dev/null 2>&1 8>&- &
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

log=$home/$program.log
echo "${program^} opens. Its messages are in $log."
copy=$(identify_update)
HOME=$home XDG_CONFIG_HOME=$home/.config "$installed/$program" "${@:2}" >"$log" 2>&1 8>&- &
running=$!
# Whatever ends us ends the program first: it still stores its settings, and needs display and servers until then.
trap 'kill $running 2>/dev/null || true' INT HUP TERM
while wait "$running"; code=$?; kill -0 "$running" 2>/dev/null; do :; done
[ $code = 0 ] || { echo "${program^} has ended with code $code:"; tail -n 5 "$log"; } >&2

[ "$(identify_update)" = "$copy" ] || identify_update >"$home/$program.update"
# Moxwell starts itself again after an update, and for single player.
while [ "$program" = moxwell ] && running=$(pidof "$installed/$program"); do sleep 1; done
exit $code
