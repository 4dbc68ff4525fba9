#!/usr/bin/env python3
"""Renders the flags into resources/flags/ from Debian's iso-flags-svg (public domain; needs rsvg-convert and ImageMagick).

Three codes that lobby servers send have no flag there, and one has that of another country; they are drawn here.
"""

import pathlib
import subprocess

SOURCE = pathlib.Path("/usr/share/iso-flags-svg/country-squared")
FLAGS = pathlib.Path(__file__).parent.parent / "resources" / "flags"

CODES = """
    AD AE AF AG AI AL AM AN AO AR AS AT AU AW AX AZ BA BB BD BE BF BG BH BI BJ BM BN BO BR BS BT BV BW BY BZ CA CC CD
    CF CG CH CI CK CL CM CN CO CR CS CU CV CX CY CZ DE DJ DK DM DO DZ EC EE EG EH ER ES ET FAM FI FJ FK FM FO FR GA GB
    GD GE GF GH GI GL GM GN GP GQ GR GS GT GU GW GY HK HM HN HR HT HU ID IE IL IN IO IQ IR IS IT JM JO JP KE KG KH KI KM
    KN KP KR KW KY KZ LA LB LC LI LK LR LS LT LU LV LY MA MC MD ME MG MH MK ML MM MN MO MP MQ MR MS MT MU MV MW MX MY MZ
    NA NC NE NF NG NI NL NO NP NR NU NZ OM PA PE PF PG PH PK PL PM PN PR PS PT PW PY QA RE RO RS RU RW SA SB SC SD SE SG
    SH SI SJ SK SL SM SN SO SR ST SV SY SZ TC TD TF TG TH TJ TK TL TM TN TO TR TT TV TW TZ UA UG UM US UY UZ VA VC VE VG
    VI VN VU WF WS YE YT ZA ZM ZW""".split()

DRAWN = {
    "AN": """
        <rect width="16" height="16" fill="#ffffff"/><rect x="6" width="4" height="16" fill="#dc171d"/>
        <rect y="5.5" width="16" height="5" fill="#012a87"/>
        <g fill="#ffffff"><circle cx="3" cy="8" r="0.8"/><circle cx="5.5" cy="7" r="0.8"/><circle cx="8" cy="9" r="0.8"/>
        <circle cx="10.5" cy="7" r="0.8"/><circle cx="13" cy="8" r="0.8"/></g>""",
    "CS": """
        <rect width="16" height="16" fill="#ffffff"/><rect width="16" height="5.33" fill="#0c4076"/>
        <rect y="10.67" width="16" height="5.33" fill="#d72828"/>""",
    "FAM": """
        <rect width="16" height="16" fill="#7d4fb5"/>
        <path d="M8 13.6 L2.8 8 A3 3 0 0 1 8 4.8 A3 3 0 0 1 13.2 8 Z" fill="#ffd83b"/>""",
    "VI": """
        <rect width="16" height="16" fill="#ffffff"/>
        <path d="M8 3.2 L9.2 5 L12.8 3.6 L11.8 9 L9.8 10.2 L10.6 13 H5.4 L6.2 10.2 L4.2 9 L3.2 3.6 L6.8 5 Z" fill="#f0b91f"/>
        <rect x="6.3" y="6" width="3.4" height="4" fill="#c8202f"/><rect x="6.3" y="6" width="3.4" height="1.5" fill="#1f4fa3"/>
        <path d="M1.2 6 L2.2 10 L3.2 6 M13.9 6 V10" fill="none" stroke="#1f4fa3" stroke-width="1"/>""",
}


def main():
    FLAGS.mkdir(parents=True, exist_ok=True)
    for code in CODES:
        picture = FLAGS / f"{code}.png"
        if code in DRAWN:
            svg = f'<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16">{DRAWN[code]}</svg>'.encode()
        else:
            svg = (SOURCE / f"{code.lower()}.svg").read_bytes()
        subprocess.run(["rsvg-convert", "-w", "16", "-h", "16", "-o", picture], input=svg, check=True)
        # A white flag needs an edge on a white list.
        subprocess.run(["convert", picture, "-fill", "none", "-stroke", "#00000050", "-draw", "rectangle 0,0 15,15",
                        "-strip", f"PNG32:{picture}"], check=True)


if __name__ == "__main__":
    main()
