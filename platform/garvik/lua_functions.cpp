// The Lua parser. A key is a text or a whole number, and each function exists for both.

#include "call.h"

#include <algorithm>
#include <limits>

namespace
{
LuaParser& Parser()
{
    return library.lua_parser;
}

// The parser's templates choose by_name for a std::string and by_number for an int, so a key of
// text goes through here before it reaches them.
std::string Text(const char* text)
{
    return TextOrEmpty(text);
}

/// Lua's own numbers of its types.
int GetType(const LuaValue* value)
{
    // An absent entry has no type at all, unlike nil, which is 0. The number 2 is left out because
    // LuaValue has no such kind: a double stands at index 2 and yields 3.
    constexpr int none = -1;
    constexpr int types[] = {0, 1, 3, 4, 5}; // in the order of LuaValue: nil, boolean, number, string, table
    return value ? types[value->index()] : none;
}

// There is no conversion: the default also comes back when the key holds another type, so the text
// "5" is no number here and the number 1 is no truth.
template <typename Type, typename Key>
Type GetValue(const Key& key, Type default_value)
{
    const LuaValue* value = Parser().Find(key);
    const Type* typed = value ? std::get_if<Type>(value) : nullptr;
    return typed ? *typed : default_value;
}

template <typename Key>
int GetInt(const Key& key, int default_value)
{
    using Limits = std::numeric_limits<int>;
    // Casting a double beyond the range of int is undefined, so clamping comes first: 1e12 gives
    // 2147483647. The cast then cuts the fraction, and 2.9 gives 2.
    return static_cast<int>(std::clamp<double>(GetValue<double>(key, default_value), Limits::min(), Limits::max()));
}

// The entries are sorted maps, so an index counts in the order of the keys and isn't a key itself:
// with the keys 3 and 10, index 1 gives 10, while -1 and 2 throw.
template <typename Entries>
auto GetKey(const Entries& entries, int index)
{
    if (index < 0 || index >= static_cast<int>(entries.size()))
        throw std::out_of_range("there are only " + std::to_string(entries.size()));
    return std::next(entries.begin(), index)->first;
}

int OpenSource(std::string source, std::string name)
{
    Parser().Open(std::move(source), std::move(name));
    return 1;
}

std::string ReadScript(const std::string& name)
{
    const int file = Garvik::OpenFileVFS(name.c_str());
    if (file == 0)
        throw std::runtime_error("there is no such file");
    std::string source(Garvik::FileSizeVFS(file), '\0');
    Garvik::ReadFileVFS(file, source.data(), static_cast<int>(source.size()));
    Garvik::CloseFileVFS(file);
    return source;
}
} // namespace

void Garvik::lpClose()
{
    Call(__func__, [] { Parser() = LuaParser(); });
}

int Garvik::lpOpenFile(const char* name, const char* file_modes, const char* access_modes)
{
    // The file is read before the parser is opened afresh, so when it's missing, the tables built
    // so far and the last result stay.
    const auto open = [&] { return OpenSource(ReadScript(TextOrEmpty(name)), TextOrEmpty(name)); };
    return Call({__func__, name, file_modes, access_modes}, open);
}

int Garvik::lpOpenSource(const char* source, const char* access_modes)
{
    return Call({__func__, source, access_modes}, [&] { return OpenSource(TextOrEmpty(source), "source"); });
}

// Execute throws when the script fails, so 1 comes back only after its table has become the
// current one.
int Garvik::lpExecute()
{
    const auto execute = []
    {
        Parser().Execute();
        return 1;
    };
    return Call(__func__, execute);
}

// Only Execute writes this text. It's empty after a run that succeeded, and a failed lookup leaves
// it alone.
const char* Garvik::lpErrorLog()
{
    return Call(__func__, [] { return Parser().GetError(); });
}

// Values added from here on go into the new table until lpEndTable. In the outermost table only
// keys of text become globals of the script; whole numbers count within a table that was started.
void Garvik::lpAddTableInt(int key, int override)
{
    Call({__func__, key, override}, [&] { Parser().AddTable(key, override != 0); });
}

void Garvik::lpAddTableStr(const char* key, int override)
{
    Call({__func__, key, override}, [&] { Parser().AddTable(Text(key), override != 0); });
}

void Garvik::lpEndTable()
{
    Call(__func__, [&] { Parser().EndTable(); });
}

void Garvik::lpAddIntKeyIntVal(int key, int value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(key, double(value)); });
}

void Garvik::lpAddStrKeyIntVal(const char* key, int value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(Text(key), double(value)); });
}

void Garvik::lpAddIntKeyBoolVal(int key, int value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(key, value != 0); });
}

void Garvik::lpAddStrKeyBoolVal(const char* key, int value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(Text(key), value != 0); });
}

void Garvik::lpAddIntKeyFloatVal(int key, float value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(key, double(value)); });
}

void Garvik::lpAddStrKeyFloatVal(const char* key, float value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(Text(key), double(value)); });
}

void Garvik::lpAddIntKeyStrVal(int key, const char* value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(key, Text(value)); });
}

void Garvik::lpAddStrKeyStrVal(const char* key, const char* value)
{
    Call({__func__, key, value}, [&] { Parser().AddValue(Text(key), Text(value)); });
}

int Garvik::lpRootTable()
{
    return Call(__func__, [&] { return int(Parser().GoToRoot()); });
}

int Garvik::lpRootTableExpr(const char* expression)
{
    // GoToRoot has to succeed first, as Enter needs a current table. When the expression fails,
    // the root stays the current table, not the one from before the call.
    return Call({__func__, expression},
                [&] { return int(Parser().GoToRoot() && Parser().Enter(TextOrEmpty(expression))); });
}

// On 0 the current table is the same as before, so only a 1 calls for an lpPopTable.
int Garvik::lpSubTableInt(int key)
{
    return Call({__func__, key}, [&] { return int(Parser().EnterKey(key)); });
}

int Garvik::lpSubTableStr(const char* key)
{
    return Call({__func__, key}, [&] { return int(Parser().EnterKey(Text(key))); });
}

int Garvik::lpSubTableExpr(const char* expression)
{
    return Call({__func__, expression}, [&] { return int(Parser().Enter(TextOrEmpty(expression))); });
}

void Garvik::lpPopTable()
{
    Call(__func__, [&] { Parser().Leave(); });
}

// A value that can't be carried over, such as a function, leaves its key with nil: this gives 1
// and lpGetIntKeyType 0. For an absent key they give 0 and -1.
int Garvik::lpGetKeyExistsInt(int key)
{
    return Call({__func__, key}, [&] { return int(Parser().Find(key) != nullptr); });
}

int Garvik::lpGetKeyExistsStr(const char* key)
{
    return Call({__func__, key}, [&] { return int(Parser().Find(Text(key)) != nullptr); });
}

int Garvik::lpGetIntKeyType(int key)
{
    return Call({__func__, key}, [&] { return GetType(Parser().Find(key)); });
}

int Garvik::lpGetStrKeyType(const char* key)
{
    return Call({__func__, key}, [&] { return GetType(Parser().Find(Text(key))); });
}

int Garvik::lpGetIntKeyListCount()
{
    return Call(__func__, [&] { return int(Parser().GetTable().by_number.size()); });
}

int Garvik::lpGetIntKeyListEntry(int index)
{
    return Call({__func__, index}, [&] { return GetKey(Parser().GetTable().by_number, index); });
}

int Garvik::lpGetStrKeyListCount()
{
    return Call(__func__, [&] { return int(Parser().GetTable().by_name.size()); });
}

// Names are sorted by their bytes, not as the script wrote them: "B" comes before "a".
const char* Garvik::lpGetStrKeyListEntry(int index)
{
    return Call({__func__, index}, [&] { return GetKey(Parser().GetTable().by_name, index); });
}

int Garvik::lpGetIntKeyIntVal(int key, int default_value)
{
    return Call({__func__, key, default_value}, [&] { return GetInt(key, default_value); });
}

int Garvik::lpGetStrKeyIntVal(const char* key, int default_value)
{
    return Call({__func__, key, default_value}, [&] { return GetInt(Text(key), default_value); });
}

int Garvik::lpGetIntKeyBoolVal(int key, int default_value)
{
    // The default is made a bool first, which also tells GetValue what to look for. A default of 7
    // therefore comes back as 1.
    return Call({__func__, key, default_value}, [&] { return int(GetValue(key, default_value != 0)); });
}

int Garvik::lpGetStrKeyBoolVal(const char* key, int default_value)
{
    return Call({__func__, key, default_value}, [&] { return int(GetValue(Text(key), default_value != 0)); });
}

float Garvik::lpGetIntKeyFloatVal(int key, float default_value)
{
    return Call({__func__, key, default_value}, [&] { return float(GetValue<double>(key, default_value)); });
}

float Garvik::lpGetStrKeyFloatVal(const char* key, float default_value)
{
    return Call({__func__, key, default_value}, [&] { return float(GetValue<double>(Text(key), default_value)); });
}

const char* Garvik::lpGetIntKeyStrVal(int key, const char* default_value)
{
    return Call({__func__, key, default_value}, [&] { return GetValue<std::string>(key, TextOrEmpty(default_value)); });
}

const char* Garvik::lpGetStrKeyStrVal(const char* key, const char* default_value)
{
    return Call({__func__, key, default_value},
                [&] { return GetValue<std::string>(Text(key), TextOrEmpty(default_value)); });
}
