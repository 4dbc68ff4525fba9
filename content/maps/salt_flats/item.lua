return {
    name = "Salt_Flats.smf",
    author = "Teo Brandvik",
    description = "As flat as a table. Nowhere to hide.",
    size = { 12, 6 },
    start = { { 700, 1536 }, { 5444, 1536 } },
    gravity = 100,
    maxmetal = 0.8,
    extractor = 120,
    wind = { 10, 30 },
}
