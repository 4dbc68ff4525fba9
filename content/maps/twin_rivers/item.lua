return {
    name = "Twin_Rivers.smf",
    author = "Marit Oss",
    description = "Two rivers, three banks. Whoever holds the middle one holds the metal.",
    size = { 8, 8 },
    start = { { 512, 512 }, { 3584, 3584 }, { 3584, 512 }, { 512, 3584 } },
    tidal = 20,
    gravity = 130,
    maxmetal = 1.5,
    extractor = 90,
    wind = { 5, 25 },
    options = {
        { type = "section", key = "water", name = "Water", desc = "What the rivers do" },
        { type = "bool", key = "flood", name = "Flood", desc = "The rivers rise after ten minutes", section = "water", default = false },
        { type = "number", key = "current", name = "Current", desc = "How fast ships drift", section = "water",
          default = 0.5, min = 0, max = 2, step = 0.25 },
    },
}
