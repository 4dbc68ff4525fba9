#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

/// What a client sent can't be carried out; the text tells it why.
class Refusal : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

/// The parameters of a command, taken from the front: words end at a blank, sentences at a tab. What is missing or of
/// the wrong kind is a `Refusal` that names it.
class Arguments
{
public:
    explicit Arguments(std::string_view text) : m_rest(text) {}

    std::string Word(const char* name);
    int Number(const char* name);
    int Number(const char* name, int lowest, int highest);
    std::string Sentence(const char* name);

    /// Everything that is left.
    std::string Text(const char* name = "text");
    /// The same; may be empty.
    std::string Rest();
    std::string OptionalWord();
    bool AtEnd() const { return m_rest.empty(); }

private:
    std::string_view Take(char separator);

    std::string_view m_rest;
};
