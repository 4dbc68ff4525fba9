#include "moxwell/ladder/ladder_reply.h"

#include "moxwell/misc/split.h"

#include <algorithm>
#include <stdexcept>

namespace
{
constexpr const char* not_available = "n/a";

struct FaultyLine : std::exception
{
};

constexpr struct NumberKey
{
    const char* name;
    int TLadder::*member;
    bool is_byte;
} number_keys[] = {
    {"min_players_per_allyteam", &TLadder::MinPlayersPerAllyTeam, false},
    {"max_players_per_allyteam", &TLadder::MaxPlayersPerAllyTeam, false},
    {"startpos", &TLadder::StartPos, true},
    {"gamemode", &TLadder::GameMode, true},
    {"dgun", &TLadder::DGun, true},
    {"ghost", &TLadder::Ghost, true},
    {"diminish", &TLadder::Diminish, true},
};

constexpr struct RangeKey
{
    const char* name;
    int TLadder::*minimum;
    int TLadder::*maximum;
    int lowest;
    int highest;
} range_keys[] = {
    {"metal", &TLadder::MetalMin, &TLadder::MetalMax, 0, 10000},
    {"energy", &TLadder::EnergyMin, &TLadder::EnergyMax, 0, 10000},
    {"units", &TLadder::UnitsMin, &TLadder::UnitsMax, 10, 5000},
};

std::vector<wxString> LinesOf(wxString reply)
{
    reply.Replace("\r\n", "\n");
    return SplitAtChar(reply, '\n');
}

std::optional<int> ToNumber(const wxString& text)
{
    int number = 0;
    return text.ToInt(&number) ? std::optional(number) : std::nullopt;
}

int RequireNumber(const wxString& text)
{
    if (const std::optional<int> number = ToNumber(text))
        return *number;
    throw FaultyLine();
}

void ReadRange(const RangeKey& key, const wxString& value, TLadder& ladder)
{
    if (ToNumber(value) == TLadder::AnyAmount)
    {
        ladder.*key.minimum = TLadder::AnyAmount;
        return;
    }
    ladder.*key.minimum = std::max(key.lowest, RequireNumber(value.BeforeFirst(' ')));
    ladder.*key.maximum = std::min(key.highest, RequireNumber(value.AfterFirst(' ').BeforeFirst(' ')));
}

void ReadSetting(const wxString& key, const wxString& written_value, TLadder& ladder)
{
    const wxString value = written_value == "any" ? wxString("-1") : written_value;
    if (key == "mod")
        ladder.Mod = value;
    if (key == "restricted")
        ladder.Restricted = value == "none" ? std::vector<wxString>() : SplitAtChar(value, ',');
    for (const NumberKey& known : number_keys)
        if (key == known.name)
            ladder.*known.member = known.is_byte ? uint8_t(RequireNumber(value)) : RequireNumber(value);
    for (const RangeKey& known : range_keys)
        if (key == known.name)
            ReadRange(known, value, ladder);
}

/// Walks through a reply of lines that are a key, a blank and a value.
class KeyLines
{
public:
    explicit KeyLines(const wxString& reply) : m_lines(LinesOf(reply)) {}

    /// Goes to the next line that isn't empty.
    bool Next()
    {
        while (m_next < m_lines.size())
            if (const wxString& line = m_lines[m_next++]; !line.empty())
            {
                key = line.BeforeFirst(' ', &value);
                return true;
            }
        return false;
    }

    int CountLeft() const { return static_cast<int>(m_lines.size() - m_next); }

    /// The following lines as they are, with nothing between them.
    wxString TakeText(int count)
    {
        if (count > CountLeft())
            throw FaultyLine();
        wxString text;
        for (; count > 0; --count)
            text += m_lines[m_next++];
        return text;
    }

    wxString key;
    wxString value;

private:
    const std::vector<wxString> m_lines;
    size_t m_next = 0;
};

wxString RulesOrNone(const wxString& rules)
{
    return rules.empty() ? wxString("No rules set for this ladder.") : rules;
}
} // namespace

LadderMessage::LadderMessage(const wxString& reply)
{
    word = wxString(reply).Trim().BeforeFirst(' ', &text);
}

bool ReadLadderDetails(const wxString& reply, TLadder& ladder)
try
{
    wxString rules;
    for (KeyLines lines(reply); lines.Next();)
        if (lines.key == "rules")
            rules = lines.value + lines.TakeText(lines.CountLeft());
        else
            ReadSetting(lines.key, lines.value, ladder);
    ladder.Rules = RulesOrNone(rules);
    return true;
}
catch (const FaultyLine&)
{
    return false;
}

std::optional<std::vector<LadderPtr>> ReadAllLadderDetails(const wxString& reply)
try
{
    std::vector<LadderPtr> ladders;
    LadderPtr open;
    for (KeyLines lines(reply); lines.Next();)
    {
        wxString rest;
        const wxString first_word = lines.value.BeforeFirst(' ', &rest);
        if (lines.key == "ladder")
            open = std::make_shared<TLadder>(RequireNumber(first_word), rest);
        else if (!open)
            throw FaultyLine();
        else if (lines.key != "rules")
            ReadSetting(lines.key, lines.value, *open);
        else
        {
            open->Rules = RulesOrNone(rest + lines.TakeText(std::max(RequireNumber(first_word), 1) - 1));
            if (ladders.empty() || ladders.back() != open)
                ladders.push_back(open);
        }
    }
    return ladders;
}
catch (const FaultyLine&)
{
    return std::nullopt;
}

std::vector<LadderStanding> ReadLadderRanking(const wxString& reply)
{
    const auto number = [](const wxString& word) { return word == not_available ? 0 : ToNumber(word); };
    std::vector<LadderStanding> standings;
    for (KeyLines lines(reply); lines.Next();)
    {
        const wxString rating = lines.value.BeforeFirst(' ');
        const wxString rank = lines.value.AfterFirst(' ').BeforeFirst(' ');
        standings.push_back({lines.key, rating != not_available, number(rating), number(rank)});
    }
    return standings;
}

std::vector<wxString> ReadLadderMaps(const wxString& reply)
{
    std::vector<wxString> maps = LinesOf(reply);
    std::erase(maps, wxString());
    return maps;
}
