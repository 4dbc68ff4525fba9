return {
    name = "Clay Core 1.0",
    game = "Clay Core",
    shortname = "CC",
    version = "1.0",
    description = "What all games of clay are made of.",
    sides = { "Kiln", "River" },
    units = {
        { "wheel", "Potter's Wheel" },
        { "golem", "Golem" },
    },
}
