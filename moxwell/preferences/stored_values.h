#pragma once

// How Moxwell's choices lie in the registry: tables of values, each of which knows where it lives in the program.

#include "moxwell/misc/registry.h"

#include <functional>
#include <optional>
#include <vector>

/// The key of everything that "Reset registry data" removes, below the current user.
inline const wxString MoxwellKey = "\\Software\\Moxwell";

struct StoredValue
{
    wxString name;
    /// Nothing when there is nothing to write.
    std::function<std::optional<RegistryValue>()> get;
    /// Ignores what it can't convert.
    std::function<void(const RegistryValue&)> set;
};

struct StoredKey
{
    /// Below `MoxwellKey`: "Forms\\MainForm".
    wxString path;
    std::vector<StoredValue> values;
    /// They have a meaning only together: when one of them has changed, all are written.
    bool is_one_value = false;

    /// A value that is missing or doesn't convert costs only itself.
    void Read() const;
    /// What has changed here since, or is missing. False at the first value that can't be written.
    bool Write() const;
    /// For what the player asks to have stored, whatever another window has stored since.
    bool WriteAll() const;
};

/// What stands for true. Each flag has its own, and other programs read some of them.
enum class TrueIs
{
    One = 1,
    AllBits = -1,
};

template <typename Value>
using Getter = std::function<Value()>;
template <typename Value>
using Setter = std::function<void(Value)>;

/// Without a setter it is only written.
StoredValue StoredNumber(const wxString& name, Getter<std::optional<int>> get, Setter<int> set);
StoredValue StoredFlag(const wxString& name, TrueIs truth, Getter<bool> get, Setter<bool> set);
StoredValue StoredText(const wxString& name, Getter<wxString> get, Setter<wxString> set);
/// Sealed for this user. A text in the clear is read as it is.
StoredValue StoredSecret(const wxString& name, Getter<wxString> get, Setter<wxString> set);

// The same for a variable, which must outlive the table.

StoredValue StoredNumber(const wxString& name, int& number);
StoredValue StoredFlag(const wxString& name, TrueIs truth, bool& flag);
StoredValue StoredText(const wxString& name, wxString& text);
StoredValue StoredSecret(const wxString& name, wxString& text);
