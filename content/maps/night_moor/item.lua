return {
    name = "Night_Moor.smf",
    author = "Ilse Quandt",
    description = "Nobody has drawn a picture of it yet.",
    size = { 10, 10 },
    start = { { 600, 600 }, { 4520, 4520 }, { 600, 4520 } },
    tidal = 5,
    gravity = 120,
    maxmetal = 1,
    extractor = 100,
    wind = { 0, 8 },
}
