/*
 * Turns skin files into finished menu pages. `PageTemplates` finds a file through `SkinFile`,
 * keeps its text and hands it with the placeholders to `FillTemplate`, while `MenuValues` fills a
 * second kind of placeholder from values stored by name. `ColorPlaceholders` supplies the colour
 * names as six hex digits, and `WithoutNetwork` puts a content policy at the head of a page's
 * text. The templates remember what they have read, so an object should live no longer than the
 * making of one page.
 */
#include "moxwell/singleplayer/page_builder.h"

#include "moxwell/misc/color_math.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"
#include "moxwell/singleplayer/menu_error.h"

#include <wx/colour.h>
#include <wx/filefn.h>
#include <wx/settings.h>

namespace
{
// The digits are in the order red, green, blue, without a "#" in front.
constexpr std::pair<const char*, const char*> fixed_colors[] = {
    {"clBlack", "000000"},  {"clMaroon", "800000"},     {"clGreen", "008000"},   {"clOlive", "808000"},
    {"clNavy", "000080"},   {"clPurple", "800080"},     {"clTeal", "008080"},    {"clGray", "808080"},
    {"clSilver", "C0C0C0"}, {"clRed", "FF0000"},        {"clLime", "00FF00"},    {"clYellow", "FFFF00"},
    {"clBlue", "0000FF"},   {"clFuchsia", "FF00FF"},    {"clAqua", "00FFFF"},    {"clWhite", "FFFFFF"},
    {"clCream", "FFFBF0"},  {"clMoneyGreen", "C0DCC0"}, {"clSkyBlue", "A6CAF0"}, {"clMedGray", "A0A0A4"},
};

// Looked up at each call of `ColorPlaceholders`, so that a change of the desktop's theme shows in
// the next page that is made.
constexpr std::pair<const char*, wxSystemColour> desktop_colors[] = {
    {"clActiveBorder", wxSYS_COLOUR_ACTIVEBORDER},
    {"clActiveCaption", wxSYS_COLOUR_ACTIVECAPTION},
    {"clAppWorkSpace", wxSYS_COLOUR_APPWORKSPACE},
    {"clBackground", wxSYS_COLOUR_DESKTOP},
    {"clBtnFace", wxSYS_COLOUR_BTNFACE},
    {"clBtnHighlight", wxSYS_COLOUR_BTNHIGHLIGHT},
    {"clBtnShadow", wxSYS_COLOUR_BTNSHADOW},
    {"clBtnText", wxSYS_COLOUR_BTNTEXT},
    {"clCaptionText", wxSYS_COLOUR_CAPTIONTEXT},
    {"clGradientActiveCaption", wxSYS_COLOUR_GRADIENTACTIVECAPTION},
    {"clGradientInactiveCaption", wxSYS_COLOUR_GRADIENTINACTIVECAPTION},
    {"clGrayText", wxSYS_COLOUR_GRAYTEXT},
    {"clHighlight", wxSYS_COLOUR_HIGHLIGHT},
    {"clHighlightText", wxSYS_COLOUR_HIGHLIGHTTEXT},
    {"clHotLight", wxSYS_COLOUR_HOTLIGHT},
    {"clInactiveBorder", wxSYS_COLOUR_INACTIVEBORDER},
    {"clInactiveCaption", wxSYS_COLOUR_INACTIVECAPTION},
    {"clInactiveCaptionText", wxSYS_COLOUR_INACTIVECAPTIONTEXT},
    {"clInfoBk", wxSYS_COLOUR_INFOBK},
    {"clInfoText", wxSYS_COLOUR_INFOTEXT},
    {"clMenu", wxSYS_COLOUR_MENU},
    {"clMenuBar", wxSYS_COLOUR_MENUBAR},
    {"clMenuHighlight", wxSYS_COLOUR_MENUHILIGHT},
    {"clMenuText", wxSYS_COLOUR_MENUTEXT},
    {"clScrollBar", wxSYS_COLOUR_SCROLLBAR},
    {"cl3DDkShadow", wxSYS_COLOUR_3DDKSHADOW},
    {"cl3DLight", wxSYS_COLOUR_3DLIGHT},
    {"clWindow", wxSYS_COLOUR_WINDOW},
    {"clWindowFrame", wxSYS_COLOUR_WINDOWFRAME},
    {"clWindowText", wxSYS_COLOUR_WINDOWTEXT},
};

wxString ParseError(int number, const wxString& page_name, std::size_t position, const wxString& prefix)
{
    return wxString::Format("(%d) En error occured while parsing '%s' at char %zu\n"
                            "Usage : [%s:paramName:index:default(Optional)]",
                            number, page_name, position, prefix);
}
} // namespace

// Splits the stored value, widens the list if it is too short, and joins it again. With "a"
// stored, setting field 2 to "x" gives "a::x". An unknown name starts from an empty value. A ":"
// within the new field would count as a separator when the value is next split.
void MenuValues::SetField(const wxString& name, std::size_t index, const wxString& field)
{
    wxString& value = m_values[name];
    std::vector<wxString> fields = ParseDelimited(value, ":");
    fields.resize(std::max(fields.size(), index + 1));
    fields[index] = field;
    value = JoinStringList(fields, ":");
}

// Collects the filled text in `filled`, while `done` marks how far the page has been used up.
// Values that were put in are not searched again, so a stored value that looks like a placeholder
// stays plain text. With "b:c" stored as "n", "[P:n:1:z]" becomes "c".
std::optional<wxString> MenuValues::FillInto(wxString& page, const wxString& prefix, const wxString& page_name) const
{
    const wxString beginning = '[' + prefix + ':';
    wxString filled;
    std::optional<wxString> error;
    std::size_t done = 0;
    for (std::size_t at; !error && (at = FindPlaceholder(page, beginning, done)) != wxString::npos;)
    {
        const std::size_t inside = at + beginning.size();
        const std::size_t end = page.find(']', inside);
        // Without a closing bracket the content is empty, so it has no ":" and ends in error 1
        // below.
        const wxString content = end == wxString::npos ? wxString() : page.substr(inside, end - inside);
        wxString behind_name, default_value;
        const wxString name = content.BeforeFirst(':', &behind_name);
        int index = 0;
        // The default is all that follows the second ":", so "n:0:x:y" has the default "x:y". An
        // empty index, as in "n::x", is no number and gives error 2.
        if (!content.Contains(":"))
            error = ParseError(1, page_name, at - done + 1, prefix.Lower());
        else if (!behind_name.BeforeFirst(':', &default_value).ToInt(&index))
            error = ParseError(2, page_name, at - done + 1, "Lobby:LoadParam");
        else
        {
            filled.append(page, done, at - done).append(FieldOf(name, index, default_value));
            done = end + 1;
        }
    }
    // Swaps just the part that was dealt with. After an error `done` still lies before the broken
    // placeholder, which therefore stays with the text behind it.
    page.replace(0, done, filled);
    return error;
}

// The default stands in for an unknown name alone. A known name with too few fields, or a negative
// index, gives an empty text.
wxString MenuValues::FieldOf(const wxString& name, int index, const wxString& default_value) const
{
    const auto found = m_values.find(name);
    if (found == m_values.end())
        return default_value;
    const std::vector<wxString> fields = ParseDelimited(found->second, ":");
    return index >= 0 && index < std::ssize(fields) ? fields[index] : wxString();
}

wxString PageTemplates::Fill(const wxString& file, const std::vector<Placeholder>& placeholders)
{
    if (!m_files.contains(file))
    {
        // A name that leads out of the folder comes back as an empty path and so ends in the same
        // error as a missing file.
        const wxString path = SkinFile(m_folder, file);
        if (path.empty() || GetFileSize(path) < 0)
            throw MenuError("Cannot open file \"" + m_folder + file + "\".");
        m_files[file] = ReadTextFile(path);
    }
    return FillTemplate(m_files[file], placeholders);
}

wxString SkinFile(const wxString& folder, const wxString& name)
{
    // ".." counts just as a whole part of the path, so "a..b.html" is allowed. A null character
    // would end the path early for the system's file functions, which would then open another name
    // than the one checked here.
    const bool leads_out = Contains("..", ParseDelimited(name, "/", "\\")) || name.find(L'\0') != wxString::npos;
    return leads_out ? wxString() : FileBelow(folder, name);
}

std::vector<Placeholder> ColorPlaceholders()
{
    std::vector<Placeholder> colors;
    for (const auto& [name, digits] : fixed_colors)
        colors.push_back({name, digits});
    // `GetRGB` has red in the lowest byte, so the number is turned round first. "%06X" keeps
    // leading zeros: pure blue is "0000FF", not "FF".
    for (const auto& [name, color] : desktop_colors)
        colors.push_back(
            {name, wxString::Format("%06X", ColorToStandardRGB(wxSystemSettings::GetColour(color).GetRGB()))});
    return colors;
}

wxString WithoutNetwork(const wxString& page)
{
    // `default-src` covers each kind of resource that has no entry of its own. Frames have one, so
    // they may use "lobby:" but not "file:". Inline scripts and `eval` stay allowed for the pages'
    // own code.
    const wxString policy = "<meta http-equiv=\"Content-Security-Policy\" content=\"default-src file: data: "
                            "'unsafe-inline' 'unsafe-eval'; frame-src lobby:\">";
    // Before anything that could load something, but behind the document type, which counts only at the very top.
    const wxString text = wxString(page).Trim(false);
    // In "<!DOCTYPE html><html>" the ">" is at 14, so the policy goes in at 15. Without a document
    // type it goes to the very front.
    const std::size_t type_end = text.Left(9).IsSameAs("<!doctype", false) ? text.find('>') : wxString::npos;
    return wxString(text).insert(type_end == wxString::npos ? 0 : type_end + 1, policy);
}
