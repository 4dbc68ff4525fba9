/*
 * Parses the text of a start script into a tree of Sections, searches it and writes it back.
 * Reader moves through the text from front to back: its methods share m_position and leave it
 * behind what they have consumed, and ReadBody and ReadSection call each other for nested
 * sections. Searches go through the lists in order and take the first match. Writing puts a
 * section's entries before its inner sections, so comments and the original mixture of the two are
 * lost.
 */
#include "script.h"

#include <algorithm>
#include <stdexcept>

#include <strings.h>

namespace
{
class Reader
{
public:
    explicit Reader(const std::string& text) : m_text(text) {}

    /// Entries and sections up to the end of the enclosing section, or of the text.
    void ReadBody(Section& section, int depth)
    {
        // Each nested section is one more level of recursion, so this bounds the stack. The top of
        // the text is depth 0 and the body of GAME depth 1.
        if (depth > 20)
            Fail("the sections are nested too deeply");
        // SkipBlanks has to come first: when it returns true, m_position stands on a character.
        while (SkipBlanks() && m_text[m_position] != '}')
        {
            if (m_text[m_position] == '[')
                ReadSection(section, depth);
            else
                ReadEntry(section);
        }
        // The loop stops in front of a '}' or at the end of the text. Inside a section only the
        // brace is right; at the top only the end is.
        if (depth > 0)
            Expect('}');
        else if (m_position < m_text.size())
            Fail("'}' without a section");
    }

private:
    [[noreturn]] void Fail(const std::string& fault) const
    {
        const auto line = 1 + std::count(m_text.begin(), m_text.begin() + static_cast<long>(m_position), '\n');
        throw std::runtime_error("line " + std::to_string(line) + ": " + fault);
    }

    void ReadSection(Section& parent, int depth)
    {
        Expect('[');
        Section section;
        section.name = ReadUntil(']');
        SkipBlanks();
        Expect('{');
        ReadBody(section, depth + 1);
        // A repeated section is still read to its end, so faults in it throw, and is then dropped.
        // The case of the name doesn't matter: [player0] after [PLAYER0] is a repetition.
        if (!parent.FindSection(section.name))
            parent.sections.push_back(std::move(section));
    }

    void ReadEntry(Section& section)
    {
        // Nothing is trimmed, and comments aren't recognised in here: "Name = Ann;" has the key
        // "Name " and the value " Ann".
        const std::string key = ReadUntil('=');
        std::string value = ReadUntil(';');
        if (!section.Find(key))
            section.entries.emplace_back(key, std::move(value));
    }

    /// The text up to a sign on the same line, and the sign.
    std::string ReadUntil(char end)
    {
        const size_t start = m_position;
        // Stopping at a line end as well makes Expect report a missing sign on the line where it
        // is missing, instead of swallowing the next entry.
        m_position = std::min(m_text.find_first_of(std::string("\r\n") + end, start), m_text.size());
        std::string text = m_text.substr(start, m_position - start);
        Expect(end);
        return text;
    }

    void Expect(char character)
    {
        if (m_position == m_text.size() || m_text[m_position] != character)
            Fail(std::string("'") + character + "' expected");
        ++m_position;
    }

    /// Also skips comments. False at the end of the text.
    bool SkipBlanks()
    {
        while (m_position < m_text.size())
        {
            if (m_text.compare(m_position, 2, "//") == 0)
                m_position = std::min(m_text.find('\n', m_position), m_text.size());
            else if (m_text.compare(m_position, 2, "/*") == 0)
                m_position = std::min(m_text.find("*/", m_position + 2), m_text.size() - 2) + 2;
            else if (std::string(" \t\r\n").find(m_text[m_position]) != std::string::npos)
                ++m_position;
            else
                return true;
        }
        return false;
    }

    // A reference, so the text has to outlive the reader; ReadScript uses the reader within one
    // statement.
    const std::string& m_text;
    size_t m_position = 0;
};

// Values are written without any escaping. One that came from Reader holds neither ';' nor a line
// break, so it reads back unchanged.
void Write(const Section& section, const std::string& indent, std::string& text)
{
    text += indent + "[" + section.name + "]\n" + indent + "{\n";
    for (const auto& [key, value] : section.entries)
        text += indent + "\t" + key + "=" + value + ";\n";
    for (const Section& inner : section.sections)
        Write(inner, indent + "\t", text);
    text += indent + "}\n";
}
} // namespace

bool SameName(const std::string& a, const std::string& b)
{
    return strcasecmp(a.c_str(), b.c_str()) == 0;
}

// The pointer leads into the list of entries and may dangle once Set has added a new one.
const std::string* Section::Find(const std::string& key) const
{
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return SameName(entry.first, key); });
    return found == entries.end() ? nullptr : &found->second;
}

const Section* Section::FindSection(const std::string& wanted) const
{
    const auto found = std::ranges::find_if(sections, [&](const Section& s) { return SameName(s.name, wanted); });
    return found == sections.end() ? nullptr : &*found;
}

int Section::Number(const std::string& key, std::optional<int> fallback) const
{
    const std::string* text = Find(key);
    // The fallback is for a missing entry only. One that is there but empty, or like "5x", throws
    // even with a fallback.
    if (!text && fallback)
        return *fallback;
    if (!text)
        throw std::runtime_error(name + ": " + key + " is missing");
    const std::optional<int> number = ReadNumber<int>(*text);
    if (!number)
        throw std::runtime_error(name + ": " + key + " is no whole number");
    return *number;
}

std::string Section::Text(const std::string& key) const
{
    const std::string* text = Find(key);
    // An empty value counts as missing, so callers can rely on getting some text.
    if (!text || text->empty())
        throw std::runtime_error(name + ": " + key + " is missing");
    return *text;
}

void Section::Set(const std::string& key, const std::string& value)
{
    const auto found = std::ranges::find_if(entries, [&](const auto& entry) { return SameName(entry.first, key); });
    if (found == entries.end())
        entries.emplace_back(key, value);
    else
        found->second = value;
}

std::vector<Section::Numbered> Section::FindNumbered(const std::string& prefix) const
{
    std::vector<Numbered> found;
    for (const Section& section : sections)
    {
        // The prefix has to stand at the start, so "TEAM" doesn't find ALLYTEAM1. What follows it
        // must be a number and nothing else.
        if (section.name.size() < prefix.size() || !SameName(section.name.substr(0, prefix.size()), prefix))
            continue;
        if (const std::optional<int> number = ReadNumber<int>(section.name.substr(prefix.size())))
            found.push_back({*number, &section});
    }
    // Sorts by value, not as text: PLAYER10 comes after PLAYER2.
    std::ranges::sort(found, {}, &Numbered::number);
    return found;
}

Section ReadScript(const std::string& text)
{
    Section root;
    Reader(text).ReadBody(root, 0);
    // Other sections beside GAME have to parse but are then ignored. The result is a copy, as the
    // root goes with this function.
    const Section* game = root.FindSection("GAME");
    if (!game)
        throw std::runtime_error("the section GAME is missing");
    return *game;
}

std::string WriteScript(const Section& game)
{
    std::string text;
    Write(game, "", text);
    return text;
}
