return {
    info = {
        { "shortName", "Larkspur", "The name in scripts" },
        { "version", "0.4", "" },
        { "description", "Attacks early and in small groups", "" },
    },
}
