/*
 * Runs Lua scripts through the library, reads values from their tables and hands values to them.
 * No method takes a handle to a script or a table, so each call works on whatever the library has
 * open at that moment. Users must therefore not interleave their calls, and whoever opens a script
 * has to close it. String and integer keys go to separate library functions, which is why most
 * operations come in pairs.
 */
#include "content/garvik_function.h"

// Lua scripts, run by the library. Texts go to them in the encoding of the locale.

bool OrvelGarvikLib::OpenFile(const wxString& name, const wxString& file_modes, const wxString& access_modes)
{
    return Bound(m_garvik->lpOpenFile)(InLocale(name), InLocale(file_modes), InLocale(access_modes));
}

// Takes the script itself as text where OpenFile takes the name of a file. There are no file modes
// to give, as no file is named.
bool OrvelGarvikLib::OpenSource(const wxString& source, const wxString& access_modes)
{
    return Bound(m_garvik->lpOpenSource)(InLocale(source), InLocale(access_modes));
}

bool OrvelGarvikLib::Execute()
{
    return Bound(m_garvik->lpExecute)();
}

wxString OrvelGarvikLib::ErrorLog()
{
    return Bound(m_garvik->lpErrorLog)();
}

// Nothing in these methods calls this by itself, not even after a failed Execute, so the caller
// has to do it on each path.
void OrvelGarvikLib::Close()
{
    Bound(m_garvik->lpClose)();
}

bool OrvelGarvikLib::RootTable()
{
    return Bound(m_garvik->lpRootTable)();
}

bool OrvelGarvikLib::RootTableExpr(const wxString& expression)
{
    return Bound(m_garvik->lpRootTableExpr)(InLocale(expression));
}

// Changes which table the library works on, so a key given afterwards is looked up in another
// place. PopTable is the call for going back, and the caller has to keep the two in balance.
bool OrvelGarvikLib::SubTableStr(const wxString& key)
{
    return Bound(m_garvik->lpSubTableStr)(InLocale(key));
}

bool OrvelGarvikLib::SubTableInt(int key)
{
    return Bound(m_garvik->lpSubTableInt)(key);
}

bool OrvelGarvikLib::SubTableExpr(const wxString& expression)
{
    return Bound(m_garvik->lpSubTableExpr)(InLocale(expression));
}

void OrvelGarvikLib::PopTable()
{
    Bound(m_garvik->lpPopTable)();
}

// Lets a caller tell a missing key from one whose value happens to equal the default passed to a
// getter.
bool OrvelGarvikLib::GetKeyExistsStr(const wxString& key)
{
    return Bound(m_garvik->lpGetKeyExistsStr)(InLocale(key));
}

bool OrvelGarvikLib::GetKeyExistsInt(int key)
{
    return Bound(m_garvik->lpGetKeyExistsInt)(key);
}

// The type is the library's own number, handed on without being checked or translated.
int OrvelGarvikLib::GetStrKeyType(const wxString& key)
{
    return Bound(m_garvik->lpGetStrKeyType)(InLocale(key));
}

int OrvelGarvikLib::GetIntKeyType(int key)
{
    return Bound(m_garvik->lpGetIntKeyType)(key);
}

int OrvelGarvikLib::GetStrKeyListCount()
{
    return Bound(m_garvik->lpGetStrKeyListCount)();
}

// The index is a place in the list of string keys. Integer keys have a list and a count of their
// own.
wxString OrvelGarvikLib::GetStrKeyListEntry(int index)
{
    return Bound(m_garvik->lpGetStrKeyListEntry)(index);
}

int OrvelGarvikLib::GetIntKeyListCount()
{
    return Bound(m_garvik->lpGetIntKeyListCount)();
}

// Index and result are both ints but mean different things: the index is a place in the list, the
// result is the key found there. That key, not the index, goes to the getters by integer key.
int OrvelGarvikLib::GetIntKeyListEntry(int index)
{
    return Bound(m_garvik->lpGetIntKeyListEntry)(index);
}

// The default travels to the library with the key, and no test for the key is made here. The other
// getters with a default do the same.
int OrvelGarvikLib::GetStrKeyIntVal(const wxString& key, int default_value)
{
    return Bound(m_garvik->lpGetStrKeyIntVal)(InLocale(key), default_value);
}

int OrvelGarvikLib::GetIntKeyIntVal(int key, int default_value)
{
    return Bound(m_garvik->lpGetIntKeyIntVal)(key, default_value);
}

bool OrvelGarvikLib::GetStrKeyBoolVal(const wxString& key, bool default_value)
{
    return Bound(m_garvik->lpGetStrKeyBoolVal)(InLocale(key), default_value);
}

bool OrvelGarvikLib::GetIntKeyBoolVal(int key, bool default_value)
{
    return Bound(m_garvik->lpGetIntKeyBoolVal)(key, default_value);
}

float OrvelGarvikLib::GetStrKeyFloatVal(const wxString& key, float default_value)
{
    return Bound(m_garvik->lpGetStrKeyFloatVal)(InLocale(key), default_value);
}

float OrvelGarvikLib::GetIntKeyFloatVal(int key, float default_value)
{
    return Bound(m_garvik->lpGetIntKeyFloatVal)(key, default_value);
}

wxString OrvelGarvikLib::GetStrKeyStrVal(const wxString& key, const wxString& default_value)
{
    // The default is converted as well as the key, because it too is a text that the library
    // receives.
    return Bound(m_garvik->lpGetStrKeyStrVal)(InLocale(key), InLocale(default_value));
}

wxString OrvelGarvikLib::GetIntKeyStrVal(int key, const wxString& default_value)
{
    return Bound(m_garvik->lpGetIntKeyStrVal)(key, InLocale(default_value));
}

// Like SubTableStr and PopTable, this and EndTable work on a place that the library remembers, so
// each table begun needs its own EndTable.
void OrvelGarvikLib::AddTableStr(const wxString& key, bool flag)
{
    Bound(m_garvik->lpAddTableStr)(InLocale(key), flag);
}

void OrvelGarvikLib::AddTableInt(int key, bool flag)
{
    Bound(m_garvik->lpAddTableInt)(key, flag);
}

void OrvelGarvikLib::EndTable()
{
    Bound(m_garvik->lpEndTable)();
}

void OrvelGarvikLib::AddStrKeyIntVal(const wxString& key, int value)
{
    Bound(m_garvik->lpAddStrKeyIntVal)(InLocale(key), value);
}

void OrvelGarvikLib::AddIntKeyIntVal(int key, int value)
{
    Bound(m_garvik->lpAddIntKeyIntVal)(key, value);
}

void OrvelGarvikLib::AddStrKeyBoolVal(const wxString& key, bool value)
{
    Bound(m_garvik->lpAddStrKeyBoolVal)(InLocale(key), value);
}

void OrvelGarvikLib::AddIntKeyBoolVal(int key, bool value)
{
    Bound(m_garvik->lpAddIntKeyBoolVal)(key, value);
}

void OrvelGarvikLib::AddStrKeyFloatVal(const wxString& key, float value)
{
    Bound(m_garvik->lpAddStrKeyFloatVal)(InLocale(key), value);
}

void OrvelGarvikLib::AddIntKeyFloatVal(int key, float value)
{
    Bound(m_garvik->lpAddIntKeyFloatVal)(key, value);
}

// Both texts are converted. In AddIntKeyStrVal only the value is, as the key there is a number.
void OrvelGarvikLib::AddStrKeyStrVal(const wxString& key, const wxString& value)
{
    Bound(m_garvik->lpAddStrKeyStrVal)(InLocale(key), InLocale(value));
}

void OrvelGarvikLib::AddIntKeyStrVal(int key, const wxString& value)
{
    Bound(m_garvik->lpAddIntKeyStrVal)(key, InLocale(value));
}
