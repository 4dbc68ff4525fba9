return {
    template = {
        Briefing = "The walkers stand on the ridge and put out their lamps. For the first time since autumn, " ..
            "the sun rises over a free valley.",
    },
    nextmissionlist = {
        warmap = "sunrise.html",
        { name = "Ford", script = "Campaign/ID/first_light/Ford.txt" },
    },
}
