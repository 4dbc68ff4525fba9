#pragma once

#include "common/unanswered_changes.h"
#include "lobby/user_status.h"

#include <wx/string.h>

#include <map>
#include <optional>

/// Tells a player's own changes, which the server repeats to him, from those that somebody else has made. He may have
/// changed the same thing again since: taking the echo over would undo that.
///
/// A subject is one thing that can be changed: his own battle status; as founder also an option, a start box, the map,
/// all restrictions together.
class EchoFilter
{
public:
    static constexpr const char* map = "map";
    static constexpr const char* lock = "lock";
    static constexpr const char* restrictions = "restrictions";
    static constexpr const char* own_status = "own status";
    static wxString Box(int ally) { return wxString::Format("box %d", ally); }

    // The values of those subjects. No box, and no restriction at all, are the empty text.
    static wxString Flag(bool flag) { return flag ? "1" : "0"; }
    static wxString Edges(int left, int top, int right, int bottom);
    static wxString Limit(const wxString& unit, int count);
    /// Without the bonus, which only the host grants.
    static wxString Status(UserBattleStatus status);

    void NoteSent(const wxString& subject, const wxString& value);

    /// Takes note of what the server says. False when the founder knows better.
    bool TakeNews(const wxString& subject, const wxString& value);
    /// The same for an echo that only matters when it is the last one: true while newer changes are under way.
    bool TakeOvertaken(const wxString& subject, const wxString& value);
    /// Whether the others know another value of it. False when they know none.
    bool HasOtherValue(const wxString& subject, const wxString& value) const;

private:
    bool IsNoEcho(const wxString& subject, const wxString& value);

    UnansweredChanges m_unanswered;
    std::map<wxString, std::optional<wxString>> m_last_heard;
    std::map<wxString, wxString> m_newest; ///< sent, or changed by somebody else since
};
