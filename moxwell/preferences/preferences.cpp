#include "moxwell/preferences/preferences.h"

#include <algorithm>

namespace
{
/// Whatever size the registry holds, the chat stays readable and on the screen.
constexpr int MinFontSize = 4;
constexpr int MaxFontSize = 96;
/// "Fixedsys" at 8 points is as large as other fonts at 10.
constexpr int FixedsysExtraPoints = 2;
} // namespace

bool TLogin::BelongsTo(const wxString& host, const wxString& port) const
{
    return host.IsSameAs(ServerIP, false) && port == ServerPort;
}

bool TLogin::IsSameAccount(const TLogin& other) const
{
    return BelongsTo(other.ServerIP, other.ServerPort) && Username == other.Username;
}

wxFont TChatFont::ToFont() const
{
    const int size = std::clamp(Size, MinFontSize, MaxFontSize);
    if (Name.IsSameAs(TChatFont().Name, false))
        return wxFontInfo(size + FixedsysExtraPoints).Family(wxFONTFAMILY_TELETYPE);
    return wxFontInfo(size).FaceName(Name);
}
