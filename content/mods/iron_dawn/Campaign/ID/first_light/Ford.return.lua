return {
    template = {
        Briefing = "The ford is ours, and nobody has warned the ridge. Between us and it lie the salt flats: " ..
            "no cover, and one hour of darkness left.",
    },
    nextmissionlist = {
        warmap = "ridge.html",
        { name = "Ridge", script = "Campaign/ID/first_light/Ridge.txt" },
    },
}
