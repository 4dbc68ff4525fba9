#pragma once

#include "content/igarvik.h"
#include "settings/engine_profile.h"

#include <map>
#include <set>

class IBattle;

/// An engine of the player's that he doesn't play with now, but some replays need it. He keeps his own one in use.
class OtherEngine
{
public:
    /// Looks at what it has. `index` is its name in the settings.
    explicit OtherEngine(const wxString& index);

    const EngineProfile& GetProfile() const { return m_profile; }
    bool HasMapOf(const IBattle& battle) const;
    bool HasModOf(const IBattle& battle) const;

    /// Copies what it lacks for the battle from the player's own engine, which has it. Tells him when that fails.
    bool TakeContentOf(const IBattle& battle);

private:
    using Hashes = std::map<wxString, wxString>;

    static bool Has(const Hashes& content, const wxString& name, const wxString& hash);
    /// With the games that it needs, also when it is there already: they may have come later.
    bool Take(IGarvik::MediaType type, const wxString& name, bool is_there);

    EngineProfile m_profile;
    /// By the names of all that it has.
    Hashes m_maps;
    Hashes m_mods;
    std::set<wxString> m_checked_needs;
};
