#pragma once

#include <map>
#include <random>
#include <string>
#include <vector>

/// What a server could say, or nearly: patterns whose gaps are filled at random, and every fourth line spoilt. It gives
/// the same lines in every run.
class LineMutator
{
public:
    /// For the letter behind a "%", the texts that may stand there.
    using Gaps = std::map<char, std::vector<std::string>>;

    LineMutator(std::vector<std::string> patterns, Gaps gaps) : m_patterns(std::move(patterns)), m_gaps(std::move(gaps))
    {
    }

    std::string Next()
    {
        std::string line;
        for (const char* letter = OneOf(m_patterns).c_str(); *letter; ++letter)
            line += *letter == '%' ? OneOf(m_gaps.at(*++letter)) : std::string(1, *letter);
        for (size_t faults = Random(4) ? 0 : 1 + Random(3); faults > 0 && !line.empty(); --faults)
            Spoil(line);
        return line;
    }

private:
    size_t Random(size_t count) { return std::uniform_int_distribution<size_t>(0, count - 1)(m_random); }
    const std::string& OneOf(const std::vector<std::string>& texts) { return texts[Random(texts.size())]; }

    void Spoil(std::string& line)
    {
        const size_t place = Random(line.size());
        switch (Random(4))
        {
        case 0:
            line[place] = static_cast<char>(Random(256));
            break;
        case 1:
            line.erase(place, 1 + Random(10));
            break;
        case 2:
            line.insert(place, std::string(1 + Random(300), static_cast<char>(Random(256))));
            break;
        default:
            line.resize(place);
        }
    }

    const std::vector<std::string> m_patterns;
    const Gaps m_gaps;
    std::mt19937 m_random{20260101};
};
