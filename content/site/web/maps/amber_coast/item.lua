return {
    name = "Amber_Coast.smf",
    author = "Runa Feld",
    description = "A long beach, and hills behind it. Nobody has it at first: it comes from the web.",
    size = { 10, 10 },
    start = { { 3600, 600 }, { 3600, 4520 }, { 4500, 1900 }, { 4500, 3200 } },
    tidal = 25,
    gravity = 110,
    maxmetal = 1.2,
    extractor = 100,
    wind = { 8, 22 },
}
