#!/usr/bin/env python3
"""Draws the program's icons into resources/: run it after a change here (needs rsvg-convert).

A motif is a piece of SVG on a grid of 16 x 16. An icon is a list of motifs, each as it is or as a small
badge in a corner. Dark outlines around light fillings keep them readable on light and on dark desktops.
"""

import pathlib
import subprocess

RESOURCES = pathlib.Path(__file__).parent.parent / "resources"
LINE = "#2f363d"


def ball(light, colour, dark):
    gradient = "ball" + colour.strip("#")
    return f"""
        <radialGradient id="{gradient}" cx="0.38" cy="0.3" r="0.75">
            <stop offset="0" stop-color="{light}"/><stop offset="0.55" stop-color="{colour}"/>
            <stop offset="1" stop-color="{dark}"/>
        </radialGradient>
        <circle cx="8" cy="8" r="6.5" fill="url(#{gradient})" stroke="{dark}"/>"""


def chevrons(*tops):
    return "".join(
        f'<path d="M2.5 {y + 4.2} L8 {y + 1} L13.5 {y + 4.2}" fill="none" stroke="{colour}" stroke-width="{width}"/>'
        for colour, width in ((LINE, 3.4), ("#ffc629", 1.8))
        for y in tops)


def star(cx, cy, r, fill, line=LINE, width=1):
    points = []
    from math import cos, pi, sin
    for i in range(10):
        radius = r if i % 2 == 0 else r * 0.45
        points.append(f"{cx + radius * sin(i * pi / 5):.2f},{cy - radius * cos(i * pi / 5):.2f}")
    return (f'<polygon points="{" ".join(points)}" fill="{fill}" stroke="{line}" stroke-width="{width}" '
            'stroke-linejoin="round"/>')


def medal(star_colour):
    return f"""
        <path d="M4.5 0.5 h2.6 l1.9 5 h-2.6 z" fill="#d43c3c" stroke="{LINE}" stroke-width="0.7"/>
        <path d="M11.5 0.5 h-2.6 l-1.9 5 h2.6 z" fill="#f2f4f6" stroke="{LINE}" stroke-width="0.7"/>
        <circle cx="8" cy="10.2" r="5.2" fill="#3f74c9" stroke="{LINE}" stroke-width="0.9"/>""" + star(
            8, 10.5, 4.2, star_colour, "none", 0)


def text(character, fill, size=14, outline=LINE):
    return (f'<text x="8" y="13" text-anchor="middle" font-family="DejaVu Sans" font-weight="bold" '
            f'font-size="{size}" fill="{fill}" stroke="{outline}" stroke-width="1.6" paint-order="stroke">'
            f'{character}</text>')


SWORD = f"""
    <path d="M15 1 L12.2 1.6 L4.9 8.9 L7.1 11.1 L14.4 3.8 Z" fill="#eef2f6" stroke="{LINE}" stroke-linejoin="round"/>
    <path d="M13.6 2.4 L6.2 9.8" stroke="#9aa7b4" stroke-width="0.7"/>
    <path d="M4.7 11.3 L2 14" stroke="{LINE}" stroke-width="3" stroke-linecap="round"/>
    <path d="M3 8 L8 13" stroke="{LINE}" stroke-width="3.2" stroke-linecap="round"/>
    <path d="M4.7 11.3 L2 14" stroke="#b9713a" stroke-width="1.5" stroke-linecap="round"/>
    <path d="M3 8 L8 13" stroke="#ffc629" stroke-width="1.6" stroke-linecap="round"/>"""

MOTIFS = {
    "sword": SWORD,
    "swords": f'<g transform="translate(16) scale(-1 1)">{SWORD}</g>{SWORD}',
    "wrench": f"""
        <path d="M11.2 1.2 a4.2 4.2 0 0 0 -4.4 5.6 L1.6 12 a1.6 1.6 0 0 0 2.4 2.4 L9.2 9.2 a4.2 4.2 0 0 0 5.6 -4.4
                 L12.4 7 L9.6 6.4 L9 3.6 Z" fill="#7fb2e8" stroke="{LINE}" stroke-linejoin="round"/>""",
    "clock": f"""
        <circle cx="8" cy="8" r="6.6" fill="#ffffff" stroke="#c77d0a" stroke-width="1.8"/>
        <path d="M8 3.8 V8.2 H11" fill="none" stroke="{LINE}" stroke-width="1.5"/>""",
    "robot": f"""
        <path d="M8 4 V1.5" stroke="{LINE}" stroke-width="1.2"/><circle cx="8" cy="1.7" r="1.4" fill="#ff5a4d" stroke="{LINE}" stroke-width="0.6"/>
        <rect x="0.8" y="6.5" width="14.4" height="4" rx="1" fill="#8fa1b3" stroke="{LINE}"/>
        <rect x="2.5" y="3.8" width="11" height="9" rx="1.8" fill="#cfd9e3" stroke="{LINE}"/>
        <rect x="4.5" y="6" width="2.4" height="2.4" fill="#0d7bd6"/><rect x="9.1" y="6" width="2.4" height="2.4" fill="#0d7bd6"/>
        <path d="M5 10.6 H11" stroke="{LINE}" stroke-width="1.1"/>
        <path d="M5 13 V15.2 M11 13 V15.2" stroke="#8fa1b3" stroke-width="2"/>""",
    "lock": f"""
        <path d="M4.6 8 V5 a3.4 3.4 0 0 1 6.8 0 V8" fill="none" stroke="{LINE}" stroke-width="3.6"/>
        <path d="M4.6 8 V5 a3.4 3.4 0 0 1 6.8 0 V8" fill="none" stroke="#dfe5ea" stroke-width="1.6"/>
        <rect x="2.2" y="7" width="11.6" height="8.2" rx="1" fill="#ffc629" stroke="{LINE}" stroke-width="1.2"/>
        <path d="M8 9.5 V12.5" stroke="{LINE}" stroke-width="2"/>""",
    "eye": f"""
        <path d="M0.8 8 Q8 -0.5 15.2 8 Q8 16.5 0.8 8 Z" fill="#ffffff" stroke="{LINE}" stroke-width="1.2"/>
        <circle cx="8" cy="8" r="3.1" fill="#2f86d6"/><circle cx="8" cy="8" r="1.4" fill="#10202e"/>
        <circle cx="9.1" cy="6.9" r="0.8" fill="#ffffff"/>""",
    "green ball": ball("#c9ffb8", "#3fc32a", "#1c7a10"),
    "red ball": ball("#ffc9c0", "#e23b2e", "#8f1710"),
    "crown": f"""
        <path d="M1.5 4 L4.8 7.6 L8 2 L11.2 7.6 L14.5 4 L13.2 13.5 H2.8 Z" fill="#ffc629" stroke="{LINE}" stroke-linejoin="round"/>
        <path d="M3.2 11.2 H12.8" stroke="#d43c3c" stroke-width="1.4"/>""",
    "warning": f"""
        <path d="M8 1.2 L15 14.4 H1 Z" fill="#f0382b" stroke="#ffffff" stroke-width="1.3" stroke-linejoin="round"/>
        <path d="M8 6 V13" stroke="#ffffff" stroke-width="2" stroke-dasharray="4 1.4"/>""",
    "cog": "".join(f'<rect x="6.3" y="0.8" width="3.4" height="14.4" rx="0.8" fill="#9fb0c0" stroke="{LINE}" '
                   f'transform="rotate({angle} 8 8)"/>' for angle in (0, 45, 90, 135)) + f"""
        <circle cx="8" cy="8" r="4.9" fill="#9fb0c0"/>
        <circle cx="8" cy="8" r="2.1" fill="#ffffff" stroke="{LINE}"/>""",
    "tick": f"""
        <path d="M2.4 8.6 L6.2 12.6 L13.6 3.6" fill="none" stroke="#135c0c" stroke-width="4" stroke-linejoin="round" stroke-linecap="round"/>
        <path d="M2.4 8.6 L6.2 12.6 L13.6 3.6" fill="none" stroke="#4bd136" stroke-width="2.2" stroke-linejoin="round" stroke-linecap="round"/>""",
    "cross": f"""
        <path d="M3.5 3.5 L12.5 12.5 M12.5 3.5 L3.5 12.5" stroke="#ffffff" stroke-width="4.6" stroke-linecap="round"/>
        <path d="M3.5 3.5 L12.5 12.5 M12.5 3.5 L3.5 12.5" stroke="#111111" stroke-width="2.6" stroke-linecap="round"/>""",
    "up": '<path d="M4 10 L8 5.5 L12 10 Z" fill="#808890"/>',
    "down": '<path d="M4 6 L8 10.5 L12 6 Z" fill="#808890"/>',
    "question badge": f'<rect x="1" y="1" width="14" height="14" rx="3" fill="#8a6fc9" stroke="{LINE}"/>' +
                      text("?", "#ffffff", 11, "none").replace('y="13"', 'y="12"'),
    "unknown flag": f'<rect x="0.5" y="0.5" width="15" height="15" fill="#2f6fc4" stroke="#1c3f70"/>' +
                    text("?", "#ffffff", 12, "none").replace('y="13"', 'y="12.4"'),
    "one chevron": chevrons(5.4),
    "two chevrons": chevrons(3.2, 7.4),
    "three chevrons": chevrons(0.8, 5, 9.2),
    "stripes": chevrons(-0.4, 3.2) + "".join(
        f'<path d="M2.5 {y} Q8 {y + 4.6} 13.5 {y}" fill="none" stroke="{colour}" stroke-width="{width}"/>'
        for colour, width in ((LINE, 3.2), ("#ffc629", 1.7)) for y in (9.3, 12)),
    "white medal": medal("#ffffff"),
    "gold medal": medal("#ffd23e"),
    "star": star(8, 8.6, 8, "#ffffff"),
    "1": text("1", "#6db3f2", outline="#1c4f80"),
    "2": text("2", "#6db3f2", outline="#1c4f80"),
}

PLACES = {
    "top left": "scale(0.72)",
    "bottom right": "translate(6.1 6.1) scale(0.62)",
    "bottom left": "translate(0 6.4) scale(0.6)",
}


def badge(motif, place="bottom right"):
    return f'<g transform="{PLACES[place]}">{MOTIFS[motif]}</g>'


ICONS = {
    "moderator": ["wrench"],
    "moderator_away": ["wrench", badge("clock")],
    "moderator_battle": [badge("wrench", "top left"), badge("sword")],
    "moderator_ingame": [badge("wrench", "top left"), badge("swords")],
    "bot": ["robot"],
    "bot_battle": [badge("robot", "top left"), badge("sword")],
    "bot_ingame": [badge("robot", "top left"), badge("swords")],
    "away": ["clock"],
    "battle": ["sword"],
    "ingame": ["swords"],
    "sort_up": ["up"],
    "sort_down": ["down"],
    "rank_unknown": ["question badge"],
    "rank0": ["one chevron"],
    "rank1": ["two chevrons"],
    "rank2": ["three chevrons"],
    "rank3": ["stripes"],
    "rank4": ["white medal"],
    "rank5": ["gold medal"],
    "rank6": ["star"],
    "open_game": ["green ball"],
    "open_pw_game": ["green ball", badge("lock")],
    "open_full_pw_game": ["green ball", badge("eye", "bottom left"), badge("lock")],
    "open_full_game": ["green ball", badge("eye", "bottom left")],
    "closed_game": ["red ball"],
    "closed_pw_game": ["red ball", badge("lock")],
    "closed_full_pw_game": ["red ball", badge("eye", "bottom left"), badge("lock")],
    "closed_full_game": ["red ball", badge("eye", "bottom left")],
    "missing": ["cross"],
    "present": ["tick"],
    "spectator": ["eye"],
    "host": ["crown"],
    "host_spectator": ["crown", badge("eye")],
    "side_0": ["1"],
    "side_1": ["2"],
    "channel_options": ["cog"],
    "unknown_flag": ["unknown flag"],
    "unsynced": [f'<g transform="translate(4.6 4.6) scale(0.72)">{MOTIFS["warning"]}</g>'],
}


TILE = f'<rect x="0.6" y="0.6" width="14.8" height="14.8" rx="3" fill="{{}}" stroke="{LINE}" stroke-width="0.8"/>'


def face(x, y, size, fill="#ffd83b"):
    return f"""
        <g transform="translate({x} {y}) scale({size / 16})">
            <circle cx="8" cy="8" r="7.2" fill="{fill}" stroke="{LINE}" stroke-width="1.2"/>
            <circle cx="5.4" cy="6.2" r="1.25" fill="{LINE}"/><circle cx="10.6" cy="6.2" r="1.25" fill="{LINE}"/>
            <path d="M4 9.6 Q8 14.2 12 9.6" fill="none" stroke="{LINE}" stroke-width="1.4" stroke-linecap="round"/>
        </g>"""


def globe(x, y, size):
    return f"""
        <g transform="translate({x} {y}) scale({size / 16})">
            <circle cx="8" cy="8" r="7.2" fill="#3f8fe0" stroke="#173e6b" stroke-width="1"/>
            <path d="M3 4.4 Q5.6 2 8 3 Q8.6 5 6.4 6.2 Q6.6 8.4 4.6 8.2 Q3.4 7 1.6 7.4 Q1.8 5.6 3 4.4 Z
                     M9.4 6.4 Q12 5 14.2 6.2 Q14.8 9.4 12.2 12.4 Q10.4 12.4 10.6 10 Q8.6 8.6 9.4 6.4 Z
                     M5 10.6 Q7 10 7.6 11.8 Q7.4 14 6.4 14.2 Q5 13 5 10.6 Z" fill="#5fc24a"/>
            <path d="M3.4 5 A6 6 0 0 1 8 2.2" fill="none" stroke="#ffffff" stroke-opacity="0.7" stroke-width="1"/>
        </g>"""


def bubble(x, y, mirrored=False):
    flip = "scale(-1 1) translate(-5.4 0)" if mirrored else ""
    return f"""
        <g transform="translate({x} {y}) {flip}">
            <path d="M0.9 0.4 H4.6 Q5.2 0.4 5.2 1 V2.8 Q5.2 3.4 4.6 3.4 H2.6 L1.2 4.8 V3.4 H0.9 Q0.3 3.4 0.3 2.8 V1
                     Q0.3 0.4 0.9 0.4 Z" fill="#ffffff" stroke="{LINE}" stroke-width="0.5"/>
            <path d="M1.4 1.9 H4.1" stroke="{LINE}" stroke-width="0.6" stroke-dasharray="0.6 0.45"/>
        </g>"""


# Larger pictures: the size in pixels and the drawing.
PICTURES = {
    "connect": (16, """
        <path d="M10.8 0.8 L2.8 9 H7 L5.2 15.2 L13.2 6.6 H8.8 Z" fill="#FFF435" stroke="#000000"
              stroke-linejoin="round"/>
        <path d="M6.4 13 L11.6 7.4" stroke="#9F9821"/>"""),
    "program": (48, TILE.format("#2c5f94") + f'<g transform="translate(1.9 1.9) scale(0.76)">{MOTIFS["swords"]}</g>'),
    "settings_editor": (48, TILE.format("#e58a1f") + f'<g transform="translate(2.2 2.2) scale(0.72)">{MOTIFS["cog"]}</g>'),
    "pages/chat": (32, bubble(1, 0.4) + bubble(9.4, 1.6, True) + face(0.3, 5.4, 9.4) + face(7.2, 7.2, 8.6, "#ffb43b")),
    "pages/multiplayer": (32, globe(0.4, 0.4, 15.2)),
    "pages/singleplayer": (32, f"""
        <path d="M0.8 15.4 Q0.8 9.4 5 9.4 Q9.2 9.4 9.2 15.4 Z" fill="#3f8fe0" stroke="{LINE}" stroke-width="0.6"/>
        <circle cx="5" cy="5.8" r="3.3" fill="#f4c99b" stroke="{LINE}" stroke-width="0.6"/>
        <path d="M1.7 5.6 Q1.6 2 5 2 Q8.4 2 8.3 5.6 Q6.8 4 5 4.2 Q3 4.4 1.7 5.6 Z" fill="#7a4a22"/>
        <rect x="8.6" y="5.6" width="6.9" height="5.6" rx="0.6" fill="#dfe5ea" stroke="{LINE}" stroke-width="0.6"/>
        <rect x="9.5" y="6.5" width="5.1" height="3.8" fill="#2fb4ff"/>
        <path d="M12 11.4 V14 M9.8 14.4 H14.4" stroke="{LINE}" stroke-width="1.1"/>"""),
    "pages/options": (32, f"""
        <g transform="rotate(-45 8 8)">
            <path d="M7.4 -1.6 H8.6 L8.9 7 H7.1 Z" fill="#dfe5ea" stroke="{LINE}" stroke-width="0.6"/>
            <rect x="6.1" y="7" width="3.8" height="9.6" rx="1.5" fill="#e2483b" stroke="{LINE}" stroke-width="0.6"/>
            <path d="M7.4 8.6 V15 M8.7 8.6 V15" stroke="#8f1710" stroke-width="0.5"/>
        </g>""" + MOTIFS["wrench"].replace("/>", ' stroke-width="0.7"/>')),
    "pages/replays": (32, f"""
        <rect x="1.2" y="6.6" width="13.6" height="8.4" rx="0.6" fill="#39434d" stroke="#8b98a5" stroke-width="0.6"/>
        <path d="M3 9.6 H13 M3 12 H10" stroke="#dfe5ea" stroke-width="0.7"/>
        <g transform="rotate(-14 1.4 6.4)">
            <rect x="1.2" y="3.4" width="13.6" height="2.9" fill="#ffffff" stroke="{LINE}" stroke-width="0.6"/>
            <path d="M2.4 6.2 L4.2 3.5 H6.4 L4.6 6.2 Z M6.8 6.2 L8.6 3.5 H10.8 L9 6.2 Z M11.2 6.2 L13 3.5 H14.7 L13.2 6.2 Z" fill="{LINE}"/>
        </g>"""),
    "pages/downloads": (32, globe(2.9, 2.9, 10.2) + f"""
        <g fill="none" stroke-linejoin="round">
            <g stroke="{LINE}" stroke-width="2.3"><path d="M1.5 9 A6.8 6.8 0 0 1 11.6 2.3"/><path d="M14.5 7 A6.8 6.8 0 0 1 4.4 13.7"/></g>
            <g stroke="#ffc629" stroke-width="1.3"><path d="M1.5 9 A6.8 6.8 0 0 1 11.6 2.3"/><path d="M14.5 7 A6.8 6.8 0 0 1 4.4 13.7"/></g>
        </g>
        <path d="M10.6 0.2 L14.2 3.4 L9.8 4.8 Z M5.4 15.8 L1.8 12.6 L6.2 11.2 Z" fill="#ffc629" stroke="{LINE}" stroke-width="0.5"/>"""),
    # Black: the tabs give them their colour.
    "tabs/close": (16, '<path d="M4 4 L12 12 M12 4 L4 12" stroke="#000000" stroke-width="2"/>'),
    "tabs/left": (16, '<path d="M10.5 3.5 V12.5 L5 8 Z"/>'),
    "tabs/right": (16, '<path d="M5.5 3.5 V12.5 L11 8 Z"/>'),
    "tabs/window_list": (16, '<path d="M4 4 H12 V5.6 H4 Z M4 7.5 H12 L8 11.8 Z"/>'),
    "multiplayer/battle_list": (12, SWORD),
    "multiplayer/room": (12, MOTIFS["swords"]),
    "multiplayer/map": (12, f"""
        <rect x="0.6" y="0.6" width="14.8" height="14.8" rx="1.5" fill="#f1dfae" stroke="{LINE}" stroke-width="1.1"/>
        <path d="M3 13 Q3.5 8 8.5 8.4" fill="none" stroke="#5b3d1a" stroke-width="1.6" stroke-dasharray="1.8 1.5"/>
        <path d="M8.4 2.8 L13.2 7.6 M13.2 2.8 L8.4 7.6" stroke="#e01f12" stroke-width="2"/>"""),
    "multiplayer/options": (12, '<path d="M2.7 0.7 H10 L13.3 4 V15.3 H2.7 Z" fill="#d9dbde" stroke="#6b7078" stroke-width="1.3"/>'
                                '<path d="M5.3 6 H10.7 M5.3 8.7 H10.7 M5.3 11.4 H10.7" stroke="#6b7078" stroke-width="1.1"/>'),
    "options/orvel": (12, '<rect x="0.7" y="0.7" width="14.6" height="14.6" rx="2.5" fill="#f08a1d" stroke="#9c5206"/>'
                          '<path d="M4.5 13 V8 a3.5 3.5 0 0 1 7 0 V13" fill="none" stroke="white" stroke-width="2.2"/>'),
    "options/p2p": (12, ball("#bfe0ff", "#3d8be0", "#1b4f8f") +
                        '<g fill="none" stroke="#eaf4ff" stroke-width="0.9"><ellipse cx="8" cy="8" rx="2.8" ry="6"/>'
                        '<path d="M2.5 5.8 H13.5 M2.5 10.2 H13.5"/></g>'),
    "options/chat": (12, face(0, 0, 16)),
    "options/general": (16, face(1.2, 3.2, 12.8) + f'<g transform="translate(3.4 -0.6) scale(0.56)">{MOTIFS["crown"]}</g>'),
}


def remove_mark(outline):
    return "".join(f'<path d="M3 3 L13 13 M13 3 L3 13" stroke="{colour}" stroke-width="{width}" stroke-linecap="round"/>'
                   for colour, width in ((outline, 5.6), ("#f0281b", 3)))


def marker(fill):
    return f'<circle cx="8" cy="8" r="6.9" fill="{fill}" stroke="#000000" stroke-width="1.4"/>'


def arrows(upper_outline, lower_outline):
    return "".join(f'<path d="{path}" fill="#3fd32a" stroke="{outline}" stroke-linejoin="round"/>' for path, outline in
                   (("M1 5.5 L6 0.6 L11 5.5 Z", upper_outline), ("M1 8.5 L6 13.4 L11 8.5 Z", lower_outline)))


def green_arrow(shaft, head):
    return "".join(f'<path d="{shaft}" fill="none" stroke="{colour}" stroke-width="{width}"/>'
                   f'<path d="{head}" fill="{colour}" stroke="{colour}" stroke-width="{width - 2.2}" stroke-linejoin="round"/>'
                   for colour, width in (("#135c0c", 3.8), ("#4bd136", 2.3)))


def thumbnail_frame(drawing):
    return (98, f'<g transform="scale({16 / 98})">{drawing}</g>')


# What is drawn on a map, and around one in the grid of maps.
PICTURES |= {
    "map/remove": (12, remove_mark("#000000")),
    "map/remove_hover": (12, remove_mark("#ffffff")),
    "map/start": (16, marker("#5fe04a")),
    "map/start_random": (16, marker("#9db597")),
    "map/player": (16, "".join(f'<path d="M8 0.4 L10.2 5 H5.8 Z" fill="#ff9a1f" stroke="{LINE}" stroke-width="0.6" '
                               f'transform="rotate({angle} 8 8)"/>' for angle in range(0, 360, 45)) +
                   f'<circle cx="8" cy="8" r="4.2" fill="#ffe23e" stroke="{LINE}" stroke-width="0.8"/>'),
    "map/bot": (16, MOTIFS["robot"]),
    "map/arrows": (16, arrows("#000000", "#000000")),
    "map/arrows_up": (16, arrows("#ffffff", "#000000")),
    "map/arrows_down": (16, arrows("#000000", "#ffffff")),
    "map/missing": (64, """
        <path d="M1 3.4 L5.7 2 L10.3 3.4 L15 2 V12.6 L10.3 14 L5.7 12.6 L1 14 Z" fill="#eceee6" stroke="#7d858c"
              stroke-width="0.35" stroke-linejoin="round"/>
        <path d="M5.7 2.2 L10.3 3.6 V13.8 L5.7 12.4 Z" fill="#d7dbd0"/>""" +
                    text("?", "#7d858c", 9, "none").replace('y="13"', 'y="11.3"')),
    "map/refresh": (22, green_arrow("M12.7 9.6 A5 5 0 1 1 11.4 4.4", "M14.2 1.6 V7 H8.8 Z")),
    "map/download": (22, green_arrow("M8 1 V7", "M3.8 6.4 H12.2 L8 11.2 Z") +
                     f'<path d="M1.8 11 V14.2 H14.2 V11" fill="none" stroke="{LINE}" stroke-width="1.5"/>'),
    "map/map_select_1": thumbnail_frame('<rect width="98" height="98" rx="10.5"/>'),
    "map/map_select_2": thumbnail_frame("""
        <rect x="0.5" y="0.5" width="97" height="97" rx="10" fill="none" stroke="#000000"/>
        <rect x="1.5" y="1.5" width="95" height="95" rx="9" fill="none" stroke="#000000" opacity="0.031"/>"""),
}

# Pictures that the program recolours by their exact colours: the tabs of the chat, and the sample of a colour.
PIXEL_COLOURS = {
    "k": "#000000", "y": "#ffe400", "d": "#a49300", "w": "#fffdea", "r": "#ff0000",
    "a": "#f9f9f9", "b": "#d3d3d3", "c": "#a0a0a0", "s": "#00b4ff", "g": "#00ff2a",
    "L": "#ffb6aa", "R": "#ff2400", "D": "#b00000",
    "1": "#010101", "2": "#020202",
}
PIXEL_PICTURES = {
    "chat/closed": """
        .kk......kk.
        kLRk....kLRk
        kRRRk..kRRRk
        .kRRRkkRRRk.
        ..kRRRRRRk..
        ...kRRRRk...
        ...kRRRRk...
        ..kRRRRRRk..
        .kRRRkkRRDk.
        kRRDk..kRRDk
        kRDk....kRDk
        .kk......kk.""",
    "chat/server": """
        kkkk........
        kabk........
        kabkkkkkkkkk
        kcckkaaaaabk
        kabkkassssbk
        kabkkassssbk
        kgbkkassssbk
        kabkkabbbbck
        kabkkkkkkkkk
        kabk..kbbk..
        kabk.kbbbbk.
        kkkk.kkkkkk.""",
    "chat/channel": """
        ..kkkkkkkk..
        ..kwykkwyk..
        kkkwykkwykkk
        kwwwywwwywwk
        kyyyyyyyyydk
        kkkwykkwykkk
        kkkwykkwykkk
        kwwwywwwywwk
        kyyyyyyyyydk
        kkkydkkydkkk
        ..kydkkydk..
        ..kkkkkkkk..""",
    "chat/user": """
        ....kkkk....
        ..kkwwyykk..
        .kwwyyyyyyk.
        .kwykyykyyk.
        kwyykyykyydk
        kwyyyyyyyydk
        kyyyyyyyyydk
        kyyryyyyrydk
        .kyyrrrryyk.
        .kyyyyyyddk.
        ..kkyyddkk..
        ....kkkk....""",
    # A colour takes the place of 1, a lighter one the place of 2.
    "swatch": """
        ................
        ................
        ...kkkkkkkkkk...
        ..k2222222222k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2111111112k..
        ..k2222222222k..
        ...kkkkkkkkkk...
        ................
        ................""",
}


def render(svg, size, name, grid=16):
    render_sheet(svg, size, size, name, grid / size)


def render_sheet(svg, width, height, name, units_per_pixel=1):
    path = RESOURCES / f"{name}.png"
    path.parent.mkdir(parents=True, exist_ok=True)
    document = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{height}" '
                f'viewBox="0 0 {width * units_per_pixel:g} {height * units_per_pixel:g}">{svg}</svg>')
    subprocess.run(["rsvg-convert", "-o", path], input=document.encode(), check=True)


def pixels(rows):
    return "".join(f'<rect x="{x}" y="{y}" width="1" height="1" fill="{PIXEL_COLOURS[colour]}"/>'
                   for y, row in enumerate(rows.split()) for x, colour in enumerate(row) if colour != ".")


def main():
    for name, parts in ICONS.items():
        render("".join(MOTIFS.get(part, part) for part in parts), 16, f"icons/{name}")
    for name, (size, drawing) in PICTURES.items():
        render(drawing, size, name)
    for name, rows in PIXEL_PICTURES.items():
        size = len(rows.split())
        render(pixels(rows), size, name, size)


if __name__ == "__main__":
    main()
