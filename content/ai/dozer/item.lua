return {
    info = {
        { "shortName", "Dozer", "The name in scripts" },
        { "version", "1.0", "" },
        { "description", "Flattens everything, slowly", "" },
    },
    options = {
        { type = "number", key = "patience", name = "Patience", desc = "Minutes until the first attack", default = 8, min = 0, max = 30, step = 1 },
    },
}
