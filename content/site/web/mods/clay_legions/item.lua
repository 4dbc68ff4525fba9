return {
    name = "Clay Legions 2.1",
    game = "Clay Legions",
    shortname = "CL",
    version = "2.1",
    description = "Armies from the kiln. It needs Clay Core, which is downloaded after it.",
    depends = { "Clay Core 1.0" },
    sides = { "Kiln", "River" },
    units = {
        { "wheel", "Potter's Wheel" },
        { "legionary", "Legionary" },
        { "urn", "Fire Urn" },
    },
    options = {
        { type = "bool", key = "glaze", name = "Glaze", desc = "Units withstand the rain", default = true },
    },
}
