#!/usr/bin/env python3
"""Draws the pictures of the default single-player skin, and the war map of the sample campaign."""

import math
import random
from pathlib import Path

CONTENT = Path(__file__).resolve().parent.parent / "content"


def save(name, width, height, shapes):
    head = (f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {width} {height}" width="{width}" height="{height}" '
            'preserveAspectRatio="none">')
    (CONTENT / name).write_text("\n".join([head, *shapes, "</svg>\n"]))


def gradient(name, stops, kind="linearGradient", place='x2="0" y2="1"'):
    text = "".join(f'<stop offset="{at}" stop-color="{colour}" stop-opacity="{alpha}"/>' for at, colour, alpha in stops)
    return f'<{kind} id="{name}" {place}>{text}</{kind}>'


def points(line):
    return " ".join(f"{x:.0f},{y:.0f}" for x, y in line)


def ridge(seed, heights, roughness):
    """A skyline through these heights, broken up by halving."""
    lot = random.Random(seed)
    line = [(1600 * i / (len(heights) - 1), height) for i, height in enumerate(heights)]
    for _ in range(4):
        middles = [((a[0] + b[0]) / 2, (a[1] + b[1]) / 2 + lot.uniform(-roughness, roughness))
                   for a, b in zip(line, line[1:])]
        line = sorted(line + middles)
        roughness *= 0.5
    return points(line + [(1600, 900), (0, 900)])


def walker(x, ground, scale, colour):
    """A Lamp Walker that looks to the left, its feet at this height."""
    return f'''<g transform="translate({x} {ground}) scale({scale})" fill="{colour}">
<path d="M-84-204-620-120-600 10-84-194z" fill="url(#beam)"/>
<g fill="none" stroke="{colour}" stroke-linejoin="round" stroke-linecap="round">
<path d="M-24-160-78-112M24-160 84-118M-6-160-22-92M14-160 44-96" stroke-width="15"/>
<path d="M-78-112-92 8M84-118 112 8M-22-92-40 8M44-96 40 8" stroke-width="8"/>
<path d="M34-226v-62M48-222v-34" stroke-width="2.5"/></g>
<path d="M-76-214-44-232h84l26 22v32l-28 26h-76l-18-26-20-6zM-20-230l6-14h30l8 14z"/>
<circle cx="-78" cy="-112" r="11"/><circle cx="84" cy="-118" r="11"/>
<circle cx="-80" cy="-199" r="40" fill="url(#glow)"/><ellipse cx="-79" cy="-199" rx="6" ry="11" fill="#fff3d6"/>
<circle cx="34" cy="-290" r="3" fill="#ff6a4d"/></g>'''


def draw_dawn():
    lot = random.Random(7)
    shapes = [
        gradient("sky", [(0, "#090e1c", 1), (0.3, "#161d3c", 1), (0.52, "#472f57", 1), (0.67, "#b0524f", 1),
                         (0.78, "#ff9f55", 1)]),
        gradient("glow", [(0, "#ffdf9e", 0.9), (0.3, "#ffa95c", 0.35), (1, "#ff8a4d", 0)], "radialGradient", ""),
        gradient("beam", [(0, "#ffd894", 0), (1, "#ffd894", 0.4)], place='x2="1"'),
        gradient("shade", [(0, "#090e1c", 0.8), (0.62, "#090e1c", 0)], place='x2="1"'),
        '<rect width="1600" height="900" fill="url(#sky)"/>',
    ]
    for _ in range(110):
        x, y = lot.uniform(0, 1600), lot.uniform(0, 430)
        shapes.append(f'<circle cx="{x:.0f}" cy="{y:.0f}" r="{lot.uniform(0.5, 1.4):.1f}" fill="#fff" '
                      f'opacity="{lot.uniform(0.3, 0.9) * (1 - y / 450):.2f}"/>')
    shapes += [
        '<path d="M1392 96a34 34 0 1 0 36 50 30 30 0 0 1-36-50z" fill="#dfe4f5" opacity=".85"/>',
        '<circle cx="1190" cy="600" r="470" fill="url(#glow)"/>',
        '<circle cx="1190" cy="600" r="104" fill="#ffe3ab"/>',
        f'<polygon points="{ridge(1, [560, 600, 545, 610, 585, 625, 650, 590, 540], 34)}" fill="#9a4c5c"/>',
        f'<polygon points="{ridge(2, [610, 660, 690, 640, 690, 675, 700, 660, 630], 30)}" fill="#60344f"/>',
        walker(905, 730, 0.36, "#33233f"),
        f'<polygon points="{ridge(3, [720, 690, 740, 750, 722, 726, 750, 730, 700], 14)}" fill="#33233f"/>',
        walker(1330, 772, 1.15, "#100f22"),
        f'<polygon points="{ridge(4, [790, 810, 800, 820, 815, 795, 768, 770, 745], 10)}" fill="#100f22"/>',
        '<rect width="1600" height="900" fill="url(#shade)"/>',
    ]
    save("skin/dawn.svg", 1600, 900, shapes)


def hill(seed, x, y, radius, rings, stretch=1.4):
    """The contour lines of a hill, from its foot to its top."""
    lot = random.Random(seed)
    waves = [(count, lot.uniform(0.05, 0.3) / count, lot.uniform(0, math.tau)) for count in range(2, 7)]
    for ring in range(rings):
        line = []
        for angle in (math.tau * step / 90 for step in range(90)):
            reach = radius * (1 - ring / rings)
            reach *= 1 + sum(size * math.sin(count * angle + shift + ring * 0.15) for count, size, shift in waves)
            line.append((x + stretch * reach * math.cos(angle), y + reach * math.sin(angle)))
        yield f'<polygon points="{points(line)}"/>'


def draw_contours():
    save("skin/contours.svg", 960, 600,
         ['<g fill="none" stroke="#222c45" stroke-width="4">', *hill(3, 520, 280, 440, 8), "</g>"])


def draw_war_map():
    rivers = "M250-10C330 110 200 200 270 320S400 470 330 650M470-10C420 100 500 190 450 300S350 390 342 428"
    shapes = ['<rect width="900" height="640" fill="#18233a"/>',
              '<g fill="#ffd9a0" fill-opacity=".035" stroke="#ffd9a0" stroke-opacity=".16">']
    for seed, place in enumerate([(700, 190, 150, 8), (70, 120, 95, 4), (90, 560, 105, 4), (690, 545, 110, 4)]):
        shapes += hill(seed, *place)
    grid = "".join(f"M{at} 0v640M0 {at}h900" for at in range(100, 900, 100))
    shapes += ["</g>",
               f'<path d="{rivers}" fill="none" stroke="#24466e" stroke-width="22" stroke-linecap="round"/>',
               f'<path d="{rivers}" fill="none" stroke="#3a6ea3" stroke-width="8" stroke-linecap="round"/>',
               f'<path d="{grid}" stroke="#fff" stroke-opacity=".05"/>',
               '<path d="M90 400Q190 400 279 333T520 300 700 192" fill="none" stroke="#ffb454" stroke-width="3" '
               'stroke-dasharray="2 10" stroke-linecap="round"/>',
               '<path d="M78 410l12-22 12 22z" fill="#ffb454"/>',
               '<path d="M840 560l10 40-10-8-10 8z" fill="#9ba7c2"/>']
    save("mods/iron_dawn/SPTheme/IE/valley.svg", 900, 640, shapes)


if __name__ == "__main__":
    draw_dawn()
    draw_contours()
    draw_war_map()
