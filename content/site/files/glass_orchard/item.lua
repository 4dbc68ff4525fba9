return {
    name = "Glass Orchard 0.1",
    game = "Glass Orchard",
    shortname = "GO",
    version = "0.1",
    description = "Brittle armies. It comes from the content site.",
    sides = { "Prism", "Shard" },
    units = {
        { "blower", "Glassblower" },
        { "lens", "Burning Lens" },
    },
}
