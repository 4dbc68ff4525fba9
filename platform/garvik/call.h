#pragma once

#include "library.h"

#include <sstream>
#include <stdexcept>
#include <string>
#include <type_traits>

/// Appends a line to the file "trace.txt" beside the library, if there is one.
void Trace(const std::string& line);
void ReportError(const std::string& text);
/// Holds a text until the next call.
const char* KeepText(std::string text);

inline const char* TextOrEmpty(const char* text)
{
    return text ? text : "";
}

/// A call as it's traced, and named in messages: `GetMapName 4`.
class CallText
{
public:
    template <typename... Arguments>
    CallText(const char* function, Arguments... arguments)
    {
        std::ostringstream text;
        text << function;
        (Write(text << ' ', arguments), ...);
        m_text = text.str();
    }

    const std::string& Get() const { return m_text; }

private:
    static void Write(std::ostream& text, const char* argument) { text << '"' << TextOrEmpty(argument) << '"'; }
    static void Write(std::ostream& text, int argument) { text << argument; }
    static void Write(std::ostream& text, float argument) { text << argument; }

    std::string m_text;
};

/// The body of every function that the library offers. No exception gets out: it becomes a pending error, and the
/// caller gets "" or 0.
template <typename Body>
auto CallAnyTime(const CallText& call, const Body& body)
{
    Trace(call.Get());

    using Result = std::invoke_result_t<Body>;
    constexpr bool gives_text = std::is_convertible_v<Result, std::string>;
    try
    {
        if constexpr (gives_text)
            return KeepText(body());
        else
            return body();
    }
    catch (const std::exception& error)
    {
        ReportError(call.Get() + ": " + error.what());
    }
    if constexpr (gives_text)
        return "";
    else
        return Result();
}

/// The same for what needs Init first.
template <typename Body>
auto Call(const CallText& call, const Body& body)
{
    const auto checked_body = [&]
    {
        if (!library.is_ready)
            throw std::runtime_error("Init comes first");
        return body();
    };
    return CallAnyTime(call, checked_body);
}

/// An element of the list that a count announced.
template <typename Element>
const Element& ElementAt(const std::vector<Element>& list, int index)
{
    if (index < 0 || index >= static_cast<int>(list.size()))
        throw std::out_of_range("there are only " + std::to_string(list.size()));
    return list[index];
}

template <typename Element>
int Count(const std::vector<Element>& list)
{
    return static_cast<int>(list.size());
}
