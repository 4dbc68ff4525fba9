#pragma once

#include "moxwell/scripts/interpreter.h"

#include <vector>

class wxMenu;
class wxMenuItem;
class wxWindow;

/// What a `lobbyscript.GUI` does: changes the program's windows, which it names by their component paths. The methods
/// run on the main thread; the object may die on any, so it holds nothing of the toolkit.
class TGUI
{
public:
    // Those that add to a menu give the id of the new item, or 0.
    int AddItemToMenu(const wxString& menu, const wxString& caption, const ScriptArguments& arguments,
                      const ScriptFunction& function);
    int AddSubmenuToMenu(const wxString& menu, const wxString& caption);
    int AddSeparatorToMenu(const wxString& menu);
    void SetMenuItemState(int id, bool checked, bool enabled);
    void RemoveFromMenu(int id);
    static bool AddDropDownButton(const wxString& caption, const wxString& button_name, const wxString& menu_name,
                                  const wxString& parent);

    static void DisplaySimpleNotification(const wxString& title, const wxString& message, int display_time);
    static void DisplayNotification(const wxString& title, const wxString& message, const ScriptArguments& arguments,
                                    const ScriptFunction& function, int display_time);

    static ScriptValue GetControlProperties(const wxString& component, const wxString& property_path);
    bool SetControlProperties(const wxString& component, const wxString& property_path, const ScriptValue& properties);
    bool AddTab(const wxString& caption, const wxString& name, const wxString& tabs);
    bool AddForm(const wxString& name, const wxString& caption, int style);
    bool AddControl(const wxString& name, const wxString& parent, const wxString& class_name);
    static void DeleteControl(const wxString& name);
    void StackLayoutChanges(bool record);
    static void AddEvent(const wxString& component, const wxString& event, const wxString& module,
                         const wxString& function);

    static bool AddToRichEdit(const wxString& target, const wxString& message, int color);
    static ScriptValue GetRichEditList();
    static ScriptValue GetColors();

    static void AddPlayerIconType(const wxString& name, const ScriptValue& icons);
    static void SetPlayerIconId(const wxString& player, const wxString& icon_type, int icon_id);
    static void SetBattleVisible(int battle_id, int visible);

private:
    void Record(wxWindow& added) const;
    wxMenu* FindScriptMenu(const wxString& name) const;
    /// None when the id is unknown or its item gone.
    std::optional<size_t> FindItem(int id) const;
    int KeepItem(wxMenuItem& item, const ScriptFunction& function = {}, const ScriptArguments& arguments = {});

    /// For each id that the script was given, from 1 on: the index of its item among those of all scripts.
    std::vector<size_t> m_menu_items;
    /// Changes of the layout go into the customizer's history.
    bool m_recording = false;
};
