#!/bin/bash
# Lets the engine play a few games, so that a new player of the practice world has replays to look at.
# usage: practice_games.sh ENGINE_FOLDER SITE_FOLDER PLAYER
set -e
cd "$1"
site=$2
me=$3
colours=("0.85 0.2 0.15" "0.15 0.4 0.9" "0.95 0.75 0.1" "0.2 0.7 0.3")

# usage: script MAP GAME MEMBER...
# A member is NICK,COUNTRY,RANK,SIDE. Spectators have no side; bots have the country AI, and come last.
script() {
    local number=0 people=0 nick country rank side
    echo "[GAME] { Mapname=$1; GameType=$2; IsHost=1; HostIP=localhost; HostPort=0; MyPlayerName=$me;"
    echo "StartPosType=1;"
    [[ $2 != Iron* ]] || echo "[modoptions] { startmetal=1000; startenergy=1000; maxunits=500; gamemode=0; fog=1; }"
    for member in "${@:3}"; do
        IFS=, read -r nick country rank side <<<"$member"
        if [ "$country" = AI ]; then
            echo "[AI$number] { Name=$nick; ShortName=$nick; Host=0; Team=$number; }"
        else
            echo "[PLAYER$number] { Name=$nick; CountryCode=$country; Rank=$rank; Spectator=$((${#side} == 0)); Team=$number; }"
            people=$((people + 1))
        fi
        [ -z "$side" ] ||
            echo "[TEAM$number] { TeamLeader=0; AllyTeam=$((number % 2)); Side=$side; Handicap=0; RGBColor=${colours[number]}; }"
        number=$((number + 1))
    done
    echo "[ALLYTEAM0] { NumAllies=0; } [ALLYTEAM1] { NumAllies=0; } NumPlayers=$people; }"
}

# usage: play HOURS_AGO SECONDS MAP GAME MEMBER...
play() {
    ORVEL_SECONDS=0 ORVEL_PRETEND_HOURS_AGO=$1 ORVEL_PRETEND_SECONDS=$2 ./orvel.exe <(script "${@:3}")
}

# One map is only borrowed: its replay shows what happens when a map is missing.
cp "$site/web/maps/amber_coast.zip" maps/borrowed.zip
play 2 1471 Twin_Rivers.smf "Iron Dawn 1.2" "$me,de,1,Sun" Marit,no,5,Moon Teo,se,3,Sun Ilse,at,4,Moon &
play 23 612 Salt_Flats.smf "Paper Fleet 0.3" "$me,de,1,Tides" Dozer,AI,0,Kites &
play 50 3958 Heron_Marsh.smf "Iron Dawn 1.2" Marit,no,5,Moon Teo,se,3,Sun "$me,de,1," &
play 171 2204 Amber_Coast.smf "Iron Dawn 1.2" Runa,is,6,Sun "$me,de,0,Moon" Larkspur,AI,0,Sun &
wait
rm maps/borrowed.zip
