#pragma once

#include <wx/string.h>
#include <wx/weakref.h>
#include <wx/window.h>

#include <memory>
#include <vector>

class TLuaOption;
using LuaOptionList = std::vector<std::unique_ptr<TLuaOption>>;

inline constexpr const char* ModOptionPrefix = "GAME/MODOPTIONS/";
inline constexpr const char* MapOptionPrefix = "GAME/MAPOPTIONS/";
/// The key of the section that has the options without one.
inline constexpr const char* DefaultSectionKey = "__defaultSection__";

/// An option that a game or a map declares, with its row in the battle room. This class itself stands for a type that
/// we don't know. Options have a value before they have a row, and may be destroyed in any order.
class TLuaOption
{
public:
    TLuaOption() = default;
    TLuaOption(const TLuaOption&) = delete;
    virtual ~TLuaOption();

    /// The row, made at the first call: in the box of its section, or else in the parent.
    wxWindow& GetComponent(wxWindow& parent, const LuaOptionList& own_list);
    /// Throws `std::invalid_argument` for a text that a check box can't take.
    virtual void SetValue(const wxString& text);
    /// The same for what the editor has already, or had before the player went on.
    void NoteValue(const wxString& text);
    void setToDefault() { SetValue(DefaultValue); }
    /// As a script tag has it.
    virtual wxString toString() const { return Value; }
    /// As the quick look has it.
    virtual wxString ShownValue() const { return toString(); }
    virtual bool IsSection() const { return false; }
    /// A host sends the value.
    virtual void OnChange();
    void Enable(bool enable = true);
    void Disable() { Enable(false); }
    virtual void OnDescriptionButtonClick() const;

    /// What was last set from outside.
    wxString Value;
    wxString DefaultValue;
    wxString TagPrefix;
    wxString Key;
    wxString Name;
    wxString Description;
    wxString Section;
    bool Changed = false;

protected:
    virtual wxWindow* MakeComponent(wxWindow& parent);
    /// A caption, the editor that `MakeEditor` gives, and the "?" button.
    wxWindow* MakeRow(wxWindow& parent);
    virtual wxWindow* MakeEditor(wxWindow&) { return nullptr; }
    /// Puts `Text` into the editor.
    virtual void ShowText() {}
    /// The value as the player or `SetValue` left it; the default until then.
    const wxString& Text() const { return m_has_text ? m_text : DefaultValue; }
    void SetText(const wxString& text);
    /// For the editor: the player has chosen this value.
    void Edit(const wxString& text);

    wxWeakRef<wxWindow> m_editor;

private:
    wxWeakRef<wxWindow> m_component;
    wxWeakRef<wxWindow> m_caption;
    wxString m_text;
    bool m_has_text = false;
};

class TLuaOptionSection : public TLuaOption
{
public:
    void SetValue(const wxString&) override {}
    bool IsSection() const override { return true; }

private:
    wxWindow* MakeComponent(wxWindow& parent) override;
};

/// `DefaultValue` is "-1" or "0".
class TLuaOptionBool : public TLuaOption
{
public:
    void SetValue(const wxString& text) override;
    wxString toString() const override;
    wxString ShownValue() const override;

private:
    wxWindow* MakeComponent(wxWindow& parent) override { return MakeRow(parent); }
    wxWindow* MakeEditor(wxWindow& row) override;
    void ShowText() override;
};

class TLuaOptionString : public TLuaOption
{
public:
    wxString toString() const override;

    /// 0: no limit.
    int MaxLength = 0;

private:
    wxWindow* MakeComponent(wxWindow& parent) override { return MakeRow(parent); }
    wxWindow* MakeEditor(wxWindow& row) override;
    void ShowText() override;
};

class TLuaOptionNumber : public TLuaOption
{
public:
    wxString toString() const override { return Text(); }
    /// Snaps to the step first.
    void OnChange() override;

    double MinValue = 0;
    double MaxValue = 0;
    double StepValue = 0;

private:
    wxWindow* MakeComponent(wxWindow& parent) override { return MakeRow(parent); }
    wxWindow* MakeEditor(wxWindow& row) override;
    void ShowText() override;
};

class TLuaOptionList : public TLuaOption
{
public:
    wxString toString() const override;
    wxString nameToString() const;
    wxString ShownValue() const override { return nameToString(); }
    void OnDescriptionButtonClick() const override;

    std::vector<wxString> ItemNames;
    std::vector<wxString> ItemKeys;
    std::vector<wxString> ItemDescriptions;

private:
    /// The first item, when no key is the value.
    size_t SelectedIndex() const;
    wxWindow* MakeComponent(wxWindow& parent) override { return MakeRow(parent); }
    wxWindow* MakeEditor(wxWindow& row) override;
    void ShowText() override;
};

/// Fills the battle room's `ModOptionList` and fixed controls, or its `MapOptionList`.
void LoadLuaOptions(bool for_mod, const wxString& map_name = {});
/// Takes the options and their rows away.
void UnLoadLuaOptions(LuaOptionList& options);
