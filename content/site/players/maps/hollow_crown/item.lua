return {
    name = "Hollow_Crown.smf",
    author = "ann",
    description = "A ring of peaks around a lake. Only ann has it, and the others get it from her.",
    size = { 8, 8 },
    start = { { 500, 500 }, { 3596, 3596 }, { 3596, 500 }, { 500, 3596 } },
    gravity = 120,
    maxmetal = 2,
    extractor = 80,
    wind = { 2, 18 },
}
