// Start, end, errors and the engine's configuration

#include "call.h"

#include <charconv>

namespace
{
/// The number at the start of a configuration's value, or the caller's default.
template <typename Number>
Number GetNumber(const char* key, Number default_value)
{
    // A key without a value becomes an empty text, which the parser below can't read, so the
    // default stays.
    const std::string text = library.GetConfig().Get(TextOrEmpty(key)).value_or("");
    Number number = default_value;
    // On failure `number` is left as it was, so "abc" or a value out of range gives the default.
    // Reading stops at the first character that doesn't fit: "12px" gives 12.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

/// The shortest text that gives the same number.
template <typename Number>
void SetNumber(const char* key, Number value)
{
    char text[64];
    // The float 0.1 becomes "0.1", with a point whatever the locale. No int or float needs 64
    // characters, so the error code isn't looked at. The text has no terminating zero, hence
    // `end.ptr` below.
    const std::to_chars_result end = std::to_chars(text, text + sizeof text, value);
    library.GetConfig().Set(TextOrEmpty(key), std::string(text, end.ptr));
}
} // namespace

int Garvik::Init(int flag, int id)
{
    const auto scan = []
    {
        library.Scan();
        // Set after the scan, so a scan that throws doesn't mark the library as ready.
        library.is_ready = true;
        return 1;
    };
    return CallAnyTime({__func__, flag, id}, scan);
}

void Garvik::UnInit()
{
    // A new `Library` replaces the whole state at once, including errors not yet taken and a
    // configuration file set earlier.
    CallAnyTime(__func__, [] { library = Library(); });
}

const char* Garvik::GetNextError()
{
    const auto take_error = []
    {
        // An empty text tells the caller that no error is left; `front` on an empty queue would be
        // undefined.
        if (library.errors.empty())
            return std::string();
        // Copied before `pop_front` destroys the original. Errors come out oldest end first, one
        // for each call.
        const std::string error = library.errors.front();
        library.errors.pop_front();
        return error;
    };
    return CallAnyTime(__func__, take_error);
}

const char* Garvik::GetWritableDataDirectory()
{
    return Call(__func__, [] { return library.data_folder.string(); });
}

const char* Garvik::GetOrvelVersion()
{
    return CallAnyTime(__func__, ReadVersion);
}

void Garvik::SetOrvelConfigFile(const char* path)
{
    // Made absolute now, so a later change of the working directory doesn't make the path point
    // elsewhere.
    CallAnyTime({__func__, path}, [&] { library.config_file = std::filesystem::absolute(TextOrEmpty(path)); });
}

const char* Garvik::GetOrvelConfigFile()
{
    return Call(__func__, [] { return library.GetConfig().GetPath().string(); });
}

void Garvik::SetOrvelConfigFloat(const char* key, float value)
{
    Call({__func__, key, value}, [&] { SetNumber(key, value); });
}

float Garvik::GetOrvelConfigFloat(const char* key, float default_value)
{
    return Call({__func__, key, default_value}, [&] { return GetNumber(key, default_value); });
}

int Garvik::GetOrvelConfigInt(const char* key, int default_value)
{
    // The int default picks the int parser, which stops at a point: a stored "2.5" gives 2 here
    // and 2.5 from `GetOrvelConfigFloat`.
    return Call({__func__, key, default_value}, [&] { return GetNumber(key, default_value); });
}

const char* Garvik::GetOrvelConfigString(const char* key, const char* default_value)
{
    const auto get = [&] { return library.GetConfig().Get(TextOrEmpty(key)).value_or(TextOrEmpty(default_value)); };
    return Call({__func__, key, default_value}, get);
}

void Garvik::SetOrvelConfigString(const char* key, const char* value)
{
    Call({__func__, key, value}, [&] { library.GetConfig().Set(TextOrEmpty(key), TextOrEmpty(value)); });
}

void Garvik::SetOrvelConfigInt(const char* key, int value)
{
    Call({__func__, key, value}, [&] { SetNumber(key, value); });
}
