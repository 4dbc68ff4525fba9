/*
 * Turns TDF text into an ordered list of entries and back. Parse walks the lines with a stack of
 * open sections and appends one entry for each key, under its full path. Lookups go through a map
 * from the lower-case path to the first entry with it, so whatever adds or removes entries has to
 * keep that map in step. GetScript builds a temporary tree of nodes from the entries, which brings
 * scattered parts of one section together, and writes it out.
 */
#include "moxwell/content/tdf_parser.h"

#include <wx/arrstr.h>

#include <algorithm>
#include <unordered_set>

namespace
{
constexpr std::size_t shortest_entry = 5;
/// Real scripts have three levels. Without a limit a hostile one would take memory by the square of its length.
constexpr std::size_t most_levels = 32;

bool IsControl(wxUniChar letter)
{
    return letter < ' ';
}

wxString Trimmed(const wxString& line)
{
    const auto is_printed = [](wxUniChar letter) { return letter > ' '; };
    const auto first = std::find_if(line.begin(), line.end(), is_printed);
    // Without this, a line of blanks only would give a range whose end lies before its beginning.
    if (first == line.end())
        return {};
    return {first, std::find_if(line.rbegin(), line.rend(), is_printed).base()};
}

/// From the first beginning of a comment to the last end of one.
void RemoveBlockComment(wxString& text)
{
    const std::size_t begin = text.find("/*");
    const std::size_t end = text.rfind("*/");
    if (begin != text.npos && end != text.npos && end >= begin + 2)
        text.erase(begin, end + 2 - begin);
}

wxString ValueOf(const wxString& line)
{
    // "Name=Bob; x" gives "Bob". A line without "=" or ";", or with ";" first, gives an empty
    // value.
    const std::size_t equals = line.find('=');
    const std::size_t end = line.find(';');
    return equals < end && end != line.npos ? line.substr(equals + 1, end - equals - 1) : wxString();
}

/// Names and values come from other players, too: none may end its own entry and begin another.
wxString Without(std::wstring_view letters, const wxString& text)
{
    wxString clean;
    for (const wxUniChar letter : text)
        if (!IsControl(letter) && letters.find(static_cast<wchar_t>(letter)) == letters.npos)
            clean += letter;
    return clean;
}

/// A key or a section, with all that is below it.
class Node
{
public:
    explicit Node(wxString name = {}) : m_name(std::move(name)) {}

    /// Of two values for one path the first stays.
    void Add(const wxString& path, const wxString& value)
    {
        // The null escape letter turns off wxSplit's default, the backslash, which would otherwise
        // join two names when it stands before a "/".
        const wxArrayString names = wxSplit(path, '/', '\0');
        if (names.empty() || names.size() > most_levels)
            return;
        Node* node = this;
        for (const wxString& name : names)
            node = &node->Child(Without(L"=;{}[]\\", name));
        // Entries come in their order, so keeping the first value here agrees with what
        // ReadKeyValue finds.
        if (!node->m_value)
            node->m_value = &value;
    }

    void WriteChildren(wxString& text, std::size_t depth) const
    {
        const wxString indent('\t', depth);
        for (const Node& child : m_children)
        {
            // A node without children is the end of some path, so it has a value. A node with
            // children is written as a section, and a value of its own is left out.
            if (child.m_children.empty())
            {
                if (!child.m_name.empty())
                    text << indent << child.m_name << '=' << Without(L";", *child.m_value) << ";\r\n";
                continue;
            }
            text << indent << '[' << child.m_name << "]\r\n" << indent << "{\r\n";
            child.WriteChildren(text, depth + 1);
            text << indent << "}\r\n";
        }
    }

private:
    /// The engine doesn't see blanks around a name.
    Node& Child(const wxString& name)
    {
        // "GAME" and " game " lead to the same child, which keeps the spelling that came first.
        const auto [place, is_new] = m_places.emplace(Trimmed(name).Lower(), m_children.size());
        // The reference holds only until the next child is added here, for the vector may then
        // move its nodes. Add is done with it by then.
        return is_new ? m_children.emplace_back(name) : m_children[place->second];
    }

    wxString m_name;
    // Points into the parser's entries: the tree must be written before they change.
    const wxString* m_value = nullptr;
    std::vector<Node> m_children;
    std::unordered_map<wxString, std::size_t> m_places;
};
} // namespace

TTDFParser::TTDFParser(const wxString& text) : m_text(text)
{
    Parse(text);
}

wxString TTDFParser::ReadKeyValue(const wxString& path) const
{
    const auto found = m_first_places.find(path.Lower());
    return found == m_first_places.end() ? wxString() : m_entries[found->second].value;
}

std::vector<std::pair<wxString, wxString>> TTDFParser::GetEntries() const
{
    std::vector<std::pair<wxString, wxString>> entries;
    for (const Entry& entry : m_entries)
        entries.emplace_back(entry.path, entry.value);
    return entries;
}

std::vector<wxString> TTDFParser::GetSubKeys(const wxString& path) const
{
    // The "/" keeps "GAME" from matching "GAME2/x". An empty path gets none, so that it matches
    // every entry.
    const wxString prefix = path.empty() ? path : path.Lower() + '/';
    std::vector<wxString> names;
    std::unordered_set<wxString> seen;
    for (const Entry& entry : m_entries)
    {
        if (!entry.lower_case_path.starts_with(prefix))
            continue;
        // For "GAME", the entry "GAME/PLAYER0/Name" gives "PLAYER0", in the spelling of its first
        // entry.
        const wxString name = entry.path.substr(prefix.length()).BeforeFirst('/');
        if (seen.insert(name.Lower()).second)
            names.push_back(name);
    }
    return names;
}

void TTDFParser::AddOrChangeKeyValue(const wxString& path, const wxString& value)
{
    if (const auto found = m_first_places.find(path.Lower()); found != m_first_places.end())
        m_entries[found->second].value = value;
    else
        Append(path, value);
}

void TTDFParser::RemoveKey(const wxString& path)
{
    const wxString key = path.Lower();
    if (const auto found = m_first_places.find(key); found != m_first_places.end())
        m_entries.erase(m_entries.begin() + static_cast<std::ptrdiff_t>(found->second));
    else
        std::erase_if(m_entries,
                      [prefix = key + '/'](const Entry& entry) { return entry.lower_case_path.starts_with(prefix); });

    // Erasing moves the later entries forward, so the places in the map are stale and are counted
    // anew.
    m_first_places.clear();
    for (std::size_t place = 0; place < m_entries.size(); ++place)
        m_first_places.emplace(m_entries[place].lower_case_path, place);
}

wxString TTDFParser::GetScript() const
{
    Node root;
    for (const Entry& entry : m_entries)
        root.Add(entry.path, entry.value);
    wxString text;
    root.WriteChildren(text, 0);
    return text.empty() ? wxString("\r\n") : text;
}

void TTDFParser::Parse(wxString text)
{
    RemoveBlockComment(text);
    std::vector<wxString> open_sections; // the path of each, with its last "/"
    // Without an escape letter, a backslash at the end of a line can't swallow the line break.
    for (const wxString& written_line : wxSplit(text, '\n', '\0'))
    {
        const wxString line = Trimmed(written_line);
        if (line.starts_with("//"))
            continue;
        const bool opens = line.starts_with("[");
        const bool closes = line.starts_with("}");
        // A "}" with no section open, or a section inside 32 others, ends the parsing. Sections
        // still open at the end of the text are accepted.
        m_corrupted = (closes && open_sections.empty()) || (opens && open_sections.size() == most_levels);
        if (m_corrupted)
            return;

        const wxString path = open_sections.empty() ? wxString() : open_sections.back();
        // "[GAME]" pushes "GAME/", and "[PLAYER0]" inside it "GAME/PLAYER0/", so the top of the
        // stack is the full prefix for a key.
        if (opens)
            open_sections.push_back(path + (line.Contains("]") ? line.substr(1).BeforeFirst(']') : "") + '/');
        else if (closes)
            open_sections.pop_back();
        else if (line.length() >= shortest_entry && !open_sections.empty())
            Append(path + (line.Contains("=") ? line.BeforeFirst('=') : ""), ValueOf(line));
    }
}

void TTDFParser::Append(const wxString& path, const wxString& value)
{
    m_entries.push_back({path.Lower(), path, value});
    // Does nothing when the path is already there, which keeps the first entry the visible one.
    m_first_places.emplace(m_entries.back().lower_case_path, m_entries.size() - 1);
}
