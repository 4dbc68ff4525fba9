return {
    name = "Ash_Steps.smf",
    author = "Teo Brand",
    description = "Terraces around a cold volcano. It comes from the content site.",
    size = { 8, 8 },
    start = { { 500, 500 }, { 3600, 3600 }, { 3600, 500 }, { 500, 3600 } },
}
