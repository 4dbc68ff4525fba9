/*
 * Takes a "lobby:" link apart and hands out its pieces as text, whole numbers or fractions. The
 * text is split once, on construction; a field is checked only when a command asks for it, and a
 * check that fails ends in Refuse, which throws. So a caller can use what it gets without testing
 * it, but should ask for its fields before it changes anything.
 */
#include "moxwell/singleplayer/menu_command.h"

#include "moxwell/misc/text.h"
#include "moxwell/singleplayer/menu_error.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace
{
const wxString scheme = "lobby:";

/// What the usage errors call the commands that have one.
const std::map<wxString, const char*> usage_names = {
    {"saveparambyindex:", "saveparambyindex"},
    {"saveparam:", "saveparam"},
    {"savesettings:", "savesettings"},
    {"sortmapsby:", "sortmapsby"},
    {"changeside:", "changeside"},
    {"changeid:", "changeid"},
    {"changeteam:", "changeally"},
    {"changehandicap:", "changehandicap"},
    {"changestartpos:", "changestartpos"},
    {"changeluaoption:", "changeluaoption"},
    {"selectmap:", "selectmap"},
};
} // namespace

std::optional<MenuCommand> MenuCommand::FromLink(const wxString& url)
{
    const wxString target = URLDecode(url);
    const std::size_t found = target.find(scheme);
    if (found == wxString::npos)
        return std::nullopt;
    return MenuCommand(target.substr(found + scheme.size()));
}

MenuCommand::MenuCommand(const wxString& text) : m_text(text)
{
    // Without a colon BeforeFirst gives the whole text and empties the argument. For
    // "changeside:2:1" the word is "changeside:" and the fields are "2" and "1".
    m_word = text.BeforeFirst(':', &m_argument).Lower();
    if (text.Contains(":"))
        m_word += ':';
    m_fields = ParseDelimited(m_argument, ":");
}

void MenuCommand::RequireFields(std::size_t count) const
{
    if (m_fields.size() != count)
        Refuse();
}

wxString MenuCommand::Field(std::size_t index) const
{
    if (index >= m_fields.size())
        Refuse();
    return m_fields[index];
}

wxString MenuCommand::Rest(std::size_t index) const
{
    // Field refuses a missing first field. With the fields "a", "b" and "c", Rest(1) gives "b:c".
    wxString rest = Field(index);
    while (++index < m_fields.size())
        rest += ':' + m_fields[index];
    return rest;
}

int MenuCommand::Integer(std::size_t index, int lowest, int highest) const
{
    // For an empty list Index allows 0 to -1, so every number is refused.
    int value = 0;
    if (!Field(index).ToInt(&value) || value < lowest || value > highest)
        Refuse();
    return value;
}

double MenuCommand::Fraction(std::size_t index) const
{
    double value = 0;
    // NaN has to be refused here, as clamp would let it through.
    if (!Field(index).ToCDouble(&value) || !std::isfinite(value))
        Refuse();
    return std::clamp(value, 0.0, 1.0);
}

void MenuCommand::Refuse() const
{
    if (const auto found = usage_names.find(m_word); found != usage_names.end())
        throw MenuError(wxString::Format("Invalid %s usage : %s", found->second, m_text));
    throw MenuError("Unknown lobby command : '" + m_text + "'");
}
