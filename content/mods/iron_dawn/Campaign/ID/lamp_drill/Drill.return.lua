return {
    template = {
        Briefing = "Well done, recruit. The sergeant has put up new targets, should you want another round.",
    },
    nextmissionlist = {
        warmap = "drill.html",
        { name = "Drill", script = "Campaign/ID/lamp_drill/Drill.txt" },
    },
}
