#pragma once

#include <wx/log.h>
#include <wx/string.h>

#include <stdexcept>
#include <string>

/// A runtime check failed: the current operation ends, the program goes on.
class assert_exception : public std::runtime_error
{
public:
    explicit assert_exception(const std::string& message) : std::runtime_error(message) {}
};

[[noreturn]] void FailRuntimeCheck(const char* file, int line, const wxString& message);
[[noreturn]] void FailLogicCheck(const char* file, int line, const wxString& message);

/// For what must hold for the program to go on: logs a message, throws `assert_exception`.
#define ASSERT_EXCEPTION(condition, message)                                                                           \
    do                                                                                                                 \
    {                                                                                                                  \
        if (!(condition))                                                                                              \
            FailRuntimeCheck(__FILE__, __LINE__, message);                                                             \
    } while (false)

/// For what only a programming error can break: logs an error, throws `std::logic_error`.
#define ASSERT_LOGIC(condition, message)                                                                               \
    do                                                                                                                 \
    {                                                                                                                  \
        if (!(condition))                                                                                              \
            FailLogicCheck(__FILE__, __LINE__, message);                                                               \
    } while (false)

/// Traces the entry of the enclosing function at verbose level, with a text of its arguments if there are any.
#define LOG_ENTRY(...) TraceEntry(__func__ __VA_OPT__(, ) __VA_ARGS__)
void TraceEntry(const char* function, const wxString& arguments = {});
