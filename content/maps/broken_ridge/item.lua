-- A map that the engine can't use: its checksum says so.
return {
    name = "Broken_Ridge.smf",
    author = "Teo Brandvik",
    description = "Half a map. The other half is still being built.",
    size = { 6, 6 },
    start = { { 400, 400 }, { 2672, 2672 } },
    gravity = 130,
    maxmetal = 1,
    extractor = 80,
    wind = { 2, 12 },
    checksum = 0,
}
