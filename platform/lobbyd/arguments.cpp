/*
 * Cuts the text of a command into parameters from the front. `m_rest` is a view of what hasn't
 * been read, and each reading method shortens it, so parameters must be asked for in the order
 * they are sent. Results are copies, but the text given to the constructor must outlive the
 * object.
 */
#include "lobbyd/arguments.h"

#include <charconv>
#include <cstdint>

std::string_view Arguments::Take(char separator)
{
    const size_t end = m_rest.find(separator);
    const std::string_view taken = m_rest.substr(0, end);
    // Just one separator goes: "a  b" with two blanks gives "a", an empty word and "b", and `Word`
    // refuses the empty one.
    m_rest.remove_prefix(end == std::string_view::npos ? m_rest.size() : end + 1);
    return taken;
}

std::string Arguments::Word(const char* name)
{
    const std::string_view word = Take(' ');
    if (word.empty())
        throw Refusal("the " + std::string(name) + " is missing");
    return std::string(word);
}

int Arguments::Number(const char* name)
{
    const std::string word = Word(name);
    // Hashes come as signed or as unsigned numbers of 32 bits.
    long long number = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // The end must be the word's end, so "12x" is refused and not read as 12.
    if (error != std::errc() || end != word.data() + word.size() || number < INT32_MIN || number > UINT32_MAX)
        throw Refusal("the " + std::string(name) + " must be a number, not '" + word + "'");
    // 4294967295 becomes -1, so both spellings of a hash give the same int.
    return static_cast<int>(number);
}

int Arguments::Number(const char* name, int lowest, int highest)
{
    // The range is tested after that conversion: 4294967295 counts as -1.
    const int number = Number(name);
    if (number < lowest || number > highest)
        throw Refusal("the " + std::string(name) + " must be " + std::to_string(lowest) + " to " +
                      std::to_string(highest));
    return number;
}

std::string Arguments::Sentence(const char* name)
{
    const std::string_view sentence = Take('\t');
    if (sentence.empty())
        throw Refusal("the " + std::string(name) + " is missing");
    return std::string(sentence);
}

std::string Arguments::Text(const char* name)
{
    if (AtEnd())
        throw Refusal("the " + std::string(name) + " is missing");
    return Rest();
}

std::string Arguments::Rest()
{
    const std::string rest(m_rest);
    m_rest = {};
    return rest;
}

std::string Arguments::OptionalWord()
{
    // Empty at the end of the text, but also when a blank comes next.
    return std::string(Take(' '));
}
