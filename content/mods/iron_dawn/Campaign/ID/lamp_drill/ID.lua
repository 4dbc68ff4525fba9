return {
    name = "Lamp Drill",
    shortdesc = "Learn to walk before you march. Nobody shoots back.",
    iscampaign = false,
    template = {
        Briefing = "Every recruit begins here. Build a factory, build a walker, and find the targets in the dark.",
    },
    nextmissionlist = {
        warmap = "drill.html",
        { name = "Drill", script = "Campaign/ID/lamp_drill/Drill.txt" },
    },
}
