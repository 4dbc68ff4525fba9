#!/usr/bin/env python3
"""Draws the pictures of Moxwell's lists and buttons into resources/moxwell/, from the motifs of draw_icons.py.

The pictures of a list are numbered as the program numbers them.
"""

from draw_icons import LINE, MOTIFS, PICTURES, TILE, badge, ball, globe, render, render_sheet, star

GREEN = ("#c9ffb8", "#3fc32a", "#1c7a10")
YELLOW = ("#fff8c4", "#ffcf24", "#a87a00")
RED = ("#ffc9c0", "#e23b2e", "#8f1710")
GREY = ("#f4f6f8", "#a9b3bd", "#5f6a75")


def letters(characters, fill, size, y=11.6):
    return (f'<text x="8" y="{y}" text-anchor="middle" font-family="DejaVu Sans" font-weight="bold" '
            f'font-size="{size}" fill="{fill}">{characters}</text>')


def film(colours):
    """A replay's battle is a piece of film where a normal one is a ball."""
    holes = "".join(f'<rect x="{x}" y="{y}" width="1" height="2" fill="#ffffff"/>'
                    for x in (2, 13) for y in (3, 7, 11))
    return (f'<rect x="0.5" y="1.5" width="15" height="13" rx="1.5" fill="#39434d" stroke="#8b98a5"/>'
            f'<rect x="4" y="3" width="8" height="10" fill="{colours[1]}"/>{holes}')


def battle_states(shape, letter=""):
    """Open, full, in progress."""
    return [shape(colours) + letters(letter, ink, 10)
            for colours, ink in ((GREEN, "#0b2e06"), (YELLOW, "#332500"), (RED, "#ffffff"))]


def round_(colours):
    return ball(*colours)


def person(shirt):
    return f"""
        <path d="M2.2 15 Q2.2 9.2 8 9.2 Q13.8 9.2 13.8 15 Z" fill="{shirt}" stroke="{LINE}" stroke-linejoin="round"/>
        <circle cx="8" cy="5.2" r="3.6" fill="#f4c99b" stroke="{LINE}"/>"""


def cup(metal):
    return f"""
        <path d="M4 3 H1.6 Q1.4 7.4 5 7.6 M12 3 H14.4 Q14.6 7.4 11 7.6" fill="none" stroke="{metal}" stroke-width="1.4"/>
        <path d="M4 1.5 H12 V5.5 Q12 9 9 9.8 V12 H11.5 V14.5 H4.5 V12 H7 V9.8 Q4 9 4 5.5 Z" fill="{metal}"
              stroke="{LINE}" stroke-width="0.9" stroke-linejoin="round"/>"""


def grade(number):
    if number == 0:
        return star(8, 8.6, 7.4, "#dfe5ea", "#7d858c")
    hue = (number - 1) * 13
    return TILE.format(f"hsl({hue}, 78%, 62%)") + letters(number, "#15191d", 9 if number > 9 else 11, 11.8)


def power(colours):
    return ball(*colours) + ('<path d="M5.9 5.5 A3.4 3.4 0 1 0 10.1 5.5 M8 3.9 V8" fill="none" stroke="#ffffff" '
                             'stroke-width="1.4" stroke-linecap="round"/>')


def side(colour, letter):
    return (f'<path d="M2 1.5 H14 V8 Q14 12.6 8 15 Q2 12.6 2 8 Z" fill="{colour}" stroke="{LINE}" '
            'stroke-linejoin="round"/>' + letters(letter, "#ffffff", 9, 10.8))


def chevron(path):
    return f'<path d="{path}" fill="none" stroke="#808890" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/>'


NAT = f"""
    <rect x="1" y="3" width="14" height="10.5" fill="#d9694a" stroke="{LINE}"/>
    <path d="M1.5 6.5 H14.5 M1.5 10 H14.5 M5.5 3.5 V6.5 M10.5 3.5 V6.5 M8 6.5 V10 M3 6.5 V10 M13 6.5 V10 M5.5 10 V13
             M10.5 10 V13" stroke="#fbe3d6" stroke-width="0.9"/>"""
LADDER = "".join(f'<path d="M4.5 1.4 V14.6 M11.5 1.4 V14.6 M4.5 4 H11.5 M4.5 8 H11.5 M4.5 12 H11.5" stroke="{colour}" '
                 f'stroke-width="{width}" stroke-linecap="round"/>' for colour, width in ((LINE, 2.8), ("#e9b064", 1.3)))
OPEN_LOCK = MOTIFS["lock"].replace("M4.6 8 V5 a3.4 3.4 0 0 1 6.8 0 V8", "M4.6 8 V4.6 a3.2 3.2 0 0 1 6.4 -0.8").replace(
    "#ffc629", "#b9c4ce")
MAGNIFIER = f"""
    <path d="M10 10 L14.2 14.2" stroke="{LINE}" stroke-width="3.2" stroke-linecap="round"/>
    <path d="M10 10 L14.2 14.2" stroke="#b9713a" stroke-width="1.7" stroke-linecap="round"/>
    <circle cx="6.4" cy="6.4" r="4.9" fill="#cfeaff" stroke="{LINE}" stroke-width="2"/>
    <circle cx="6.4" cy="6.4" r="4.9" fill="none" stroke="#b9c4ce" stroke-width="0.9"/>"""

LISTS = {
    "battle": (battle_states(round_) + battle_states(round_, "P") + battle_states(film) + battle_states(film, "P") +
               [badge("lock"), NAT] + battle_states(round_, "L") + [LADDER, "", ""] + battle_states(film, "L")),
    "player": [person("#3f8fe0"), MOTIFS["sword"], MOTIFS["swords"], MOTIFS["clock"], MOTIFS["wrench"], MOTIFS["crown"]],
    "cup": [cup("#ffc629"), cup("#cfd9e3"), cup("#cd8445")],
    "ready": [ball(*RED), ball(*GREEN)],
    "sync": [MOTIFS["question badge"], MOTIFS["tick"], MOTIFS["warning"]],
    "grade": [grade(number) for number in range(11)],
    "misc": [MOTIFS["lock"], OPEN_LOCK],
}

BUTTONS = {
    "host": MOTIFS["swords"],
    "replays": PICTURES["pages/replays"][1],
    "single_player": PICTURES["pages/singleplayer"][1],
    "options": MOTIFS["cog"],
    "search": MAGNIFIER,
    "help": ball("#bfe0ff", "#3d8be0", "#1b4f8f") + letters("?", "#ffffff", 10),
}

ICONS = {
    "side_arm": side("#3f74c9", "A"),
    "side_core": side("#c9473f", "C"),
    "side": side("#7d8893", ""),
    "search": MAGNIFIER,
    "arrow_up": chevron("M3.5 10.2 L8 5.8 L12.5 10.2"),
    "arrow_down": chevron("M3.5 5.8 L8 10.2 L12.5 5.8"),
}

PROGRAM = TILE.format("#1f7a6b") + globe(2.2, 2.2, 11.6) + badge("swords")


def splash():
    """498 x 243. The program writes its progress and its version on the dark band at the foot."""
    stars = "".join(f'<circle cx="{n * 197 % 498}" cy="{n * n * 37 % 170}" r="{0.5 + n % 3 * 0.35}" fill="#ffffff" '
                    f'opacity="{0.25 + n % 5 * 0.12:.2f}"/>' for n in range(70))
    return f"""
        <defs><linearGradient id="sky" x2="0" y2="1"><stop stop-color="#0c1f2b"/><stop offset="1" stop-color="#1f7a6b"/>
        </linearGradient></defs>
        <rect width="498" height="243" fill="url(#sky)"/>{stars}
        <path d="M0 196 L52 168 L96 188 L160 160 L228 192 L300 170 L352 186 L428 158 L498 190 V243 H0 Z" fill="#14483f"/>
        <path d="M0 208 L78 192 L150 207 L250 194 L340 208 L420 193 L498 206 V243 H0 Z" fill="#0e332e"/>
        <rect y="220" width="498" height="23" fill="#0a171d"/>
        <g transform="translate(44 46) scale(6)">{PROGRAM}</g>
        <g font-family="DejaVu Sans"><text x="164" y="102" font-size="56" font-weight="bold" fill="#ffffff">Moxwell</text>
        <text x="168" y="130" font-size="17" fill="#bfe6dd">The lobby for Orvel battles</text></g>"""


def main():
    for name, pictures in LISTS.items():
        for number, picture in enumerate(pictures):
            render(picture, 16, f"moxwell/lists/{name}{number}")
    for number, colours in enumerate((GREY, YELLOW, GREEN)):
        render(power(colours), 20, f"moxwell/lists/connect{number}")
    for name, picture in BUTTONS.items():
        render(picture, 20, f"moxwell/buttons/{name}")
    for name, picture in ICONS.items():
        render(picture, 16, f"moxwell/icons/{name}")
    render(PROGRAM, 48, "moxwell/program")
    render(PICTURES["map/missing"][1], 256, "moxwell/no_map")
    render_sheet(splash(), 498, 243, "moxwell/splash")


if __name__ == "__main__":
    main()
