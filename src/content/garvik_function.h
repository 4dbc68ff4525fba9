#pragma once

#include "content/orvel_garvik_lib.h"
#include "platform/garvik/garvik.h"

#include <type_traits>

// Only for the sources of OrvelGarvikLib.

/// The functions of the library by name; null are those that it lacks.
struct GarvikFunctions
{
#define GARVIK_FUNCTION(result, name, arguments) result(*name) arguments = nullptr;
#define GARVIK_LINKED_FUNCTION(result, name, arguments)
#include "platform/garvik/garvik_exports.inc"
};

[[noreturn]] void FailGarvikCheck(const wxString& message,
                                  const std::source_location& location = std::source_location::current());

/// Most functions of the library take UTF-8. Some want the encoding of the locale: they get `InLocale(text)`.
inline wxScopedCharBuffer ForGarvik(const wxString& text)
{
    return text.utf8_str();
}

template <typename T>
const T& ForGarvik(const T& argument)
{
    return argument;
}

inline wxScopedCharBuffer InLocale(const wxString& text)
{
    return text.mb_str(wxConvLibc);
}

/// A function of the loaded library, ready to be called with the program's own types.
/// While it lives no other thread can call the library.
template <typename Result, typename... Parameters>
class GarvikFunction
{
public:
    /// The pointer is a reference because another thread may be changing it until the lock is ours.
    GarvikFunction(wxCriticalSection& lock, const std::atomic<bool>& loaded, Result (*const& function)(Parameters...),
                   const std::source_location& location)
        : m_locker(lock), m_function(function)
    {
        if (!loaded)
            FailGarvikCheck("Garvik not loaded.", location);
        if (!m_function)
            FailGarvikCheck("Function was not in garvik library.", location);
    }

    template <typename... Arguments>
    auto operator()(const Arguments&... arguments) const
    {
        if constexpr (std::is_same_v<Result, const char*>)
            return wxString::FromUTF8(Call(arguments...));
        else
            return Call(arguments...);
    }

    /// With a text as the library gave it: the bytes hold until its next call.
    template <typename... Arguments>
    Result Call(const Arguments&... arguments) const
    {
        return m_function(ForGarvik(arguments)...);
    }

private:
    wxCriticalSectionLocker m_locker;
    Result (*m_function)(Parameters...);
};

template <typename Result, typename... Parameters>
GarvikFunction<Result, Parameters...> OrvelGarvikLib::Bound(Result (*const& function)(Parameters...),
                                                            const std::source_location& location)
{
    return {m_lock, m_loaded, function, location};
}
