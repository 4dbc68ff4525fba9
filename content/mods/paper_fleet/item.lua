return {
    name = "Paper Fleet 0.3",
    game = "Paper Fleet",
    shortname = "PF",
    version = "0.3",
    description = "Boats, folded. For small, open maps.",
    sides = { "Kites", "Tides" },
    units = {
        { "dock", "Folding Dock" },
        { "skiff", "Skiff" },
        { "junk", "Junk" },
    },
    validmaps = { "Twin_Rivers.smf", "Salt_Flats.smf" },
    options = {
        { type = "list", key = "paper", name = "Paper", desc = "What the boats are made of", default = "news", items = {
            { "news", "Newspaper", "Cheap and soon wet" },
            { "card", "Card", "Slow but lasting" },
        } },
        { type = "bool", key = "rain", name = "Rain", default = false },
    },
}
