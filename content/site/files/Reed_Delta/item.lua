return {
    name = "Reed_Delta.smf",
    author = "Ilse Marsh",
    description = "A river that falls apart before the sea. It comes from the content site.",
    size = { 8, 8 },
    start = { { 500, 600 }, { 3600, 600 }, { 500, 2400 }, { 3600, 2400 } },
}
