return {
    name = "First Light",
    shortdesc = "Lead the Lamp Walkers out of the valley before the sun is up. Two battles.",
    template = {
        Briefing = "The Moon has held the valley all winter. Its outpost at the ford sleeps until dawn, " ..
            "and our walkers are slow. <em>We leave now.</em>",
    },
    nextmissionlist = {
        warmap = "ford.html",
        { name = "Ford", script = "Campaign/ID/first_light/Ford.txt" },
    },
}
