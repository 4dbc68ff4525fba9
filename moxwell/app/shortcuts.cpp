// The keys that work in every window of the program.

#include "common/writing_line.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/chat/my_tab_sheet.h"
#include "moxwell/customizer/customize_gui_form.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/component.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/lobby/records.h"
#include "moxwell/lobby/remote_helpers.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/preferences/preferences.h"
#include "moxwell/windows/debug_form.h"
#include "moxwell/windows/help_form.h"
#include "moxwell/windows/notifications_form.h"

#include <wx/textctrl.h>

#include <algorithm>

namespace
{
bool IsPointingAtOwnStartRect()
{
    // A negative index means that no start box is selected.
    return TBattleForm::IsHosting() && BattleForm->IsActive() && BattleForm->IsMouseOverMapImage() &&
           BattleForm->GetSelectedStartRect() >= 0;
}

/// In the chat's line, or in an option.
bool IsHostWriting()
{
    const wxWindow* const focused = wxWindow::FindFocus();
    // The chat line counts as soon as it holds text, focused or not. While it is empty, digits may
    // go to a start box even if it has the focus. Any other control that takes text counts
    // whenever it is focused.
    return !BattleForm->InputEdit->IsEmpty() || (focused && focused != BattleForm->InputEdit && TakesText(*focused));
}

/// True when the key was for the start box below the mouse.
bool EditStartRect(int key)
{
    const bool is_digit = key >= '0' && key <= '9';
    if (!(is_digit || key == WXK_DELETE) || !IsPointingAtOwnStartRect() || IsHostWriting())
        return false;
    // The digit's character code becomes its value: '3' - '0' passes 3.
    if (is_digit)
        BattleForm->OnNumberPressedOverStartRect(key - '0');
    else
        BattleForm->OnDeletePressedOverStartRect();
    return true;
}

void ReloadPictures()
{
    if (!Confirm("Reload button image list dynamically?"))
        return;
    if (!MainForm->LoadImagesDynamically())
        MessageDlg("Failed to images! Make sure you have all the images in \\Graphics folder!", MessageKind::Error);
    BattleForm->VDTBattleClients->Refresh();
}

void SwitchBetweenLobbyAndRoom()
{
    // With neither window active nothing happens, but the key still counts as used.
    if (MainForm->IsActive())
        BattleForm->Present();
    else if (BattleForm->IsActive())
        MainForm->Present();
}

bool MayHost()
{
    return MainForm->AreWeLoggedIn() && !TBattleForm::IsBattleActive() && !HostBattleForm->IsShown();
}

void TurnTabs(int step)
{
    const int count = MainForm->TabCount();
    // Adding count keeps the remainder from going negative: with 4 tabs, a step of -1 from tab 0
    // gives (0 - 1 + 4) % 4 = 3, and a step of 1 from tab 3 gives 8 % 4 = 0. There must be at
    // least one tab.
    MainForm->ChangeActivePageAndUpdate((MainForm->ActiveTabIndex() + step + count) % count);
}

/// Null while the focus is elsewhere.
wxTextCtrl* FocusedChatInput()
{
    auto* const input = dynamic_cast<wxTextCtrl*>(wxWindow::FindFocus());
    const Component* const component = input ? FindComponent(input) : nullptr;
    // The input is recognised by its component name, so renaming such a control would switch off
    // completion with Tab in it.
    return component && component->Name == "InputEdit" ? input : nullptr;
}

TMainForm::ClientList CompletionCandidates()
{
    const TMyTabSheet& tab = MainForm->ActiveTab();
    // Without the preference, or on a local tab, all clients are offered, even while the battle
    // room is active. Otherwise the active battle room offers those of the current battle, or
    // nobody without one, and elsewhere it is the clients of the tab.
    if (!CurrentPreferences.AutoCompletionFromCurrentChannel || tab.IsLocal())
        return AllClients.Items();
    if (!BattleForm->IsActive())
        return tab.Clients.InOrder();
    return CurrentBattle ? CurrentBattle->Clients : TMainForm::ClientList();
}

struct Shortcut
{
    int modifiers;
    int key;
    // A plain function pointer, so the lambdas in the table can't capture anything.
    void (*action)();
    /// Without one it always applies.
    bool (*condition)() = nullptr;
};

constexpr int control_and_shift = wxMOD_CONTROL | wxMOD_SHIFT;

// The first matching row wins. No two rows share both key and modifiers at present, so their order
// doesn't matter; rows that differ only in their condition would make it matter.
const Shortcut shortcuts[] = {
    {control_and_shift, WXK_F5, ReloadPictures},
    {control_and_shift, WXK_F6, [] { ShowModalOnce(*DebugForm); }},
    {control_and_shift, WXK_F7, [] { BattleForm->ChangeMapToNoMap("Test map"); }},
    {control_and_shift, WXK_F8, [] { CustomizeGUIForm->Present(); }},
    {wxMOD_NONE, WXK_F1, [] { HelpForm->Present(); }},
    {wxMOD_NONE, WXK_F2, SwitchBetweenLobbyAndRoom},
    {control_and_shift, 'H', [] { MainForm->menuHostBattleClick(); }, MayHost},
    {control_and_shift, 'M', [] { OnlineMapsForm->Present(); }},
    {control_and_shift, 'N', [] { NotificationsForm->Present(); }},
    {wxMOD_ALT, WXK_LEFT, [] { TurnTabs(-1); }},
    {wxMOD_ALT, WXK_RIGHT, [] { TurnTabs(1); }},
    {wxMOD_CONTROL, WXK_TAB, [] { TurnTabs(1); }},
    {wxMOD_NONE, WXK_TAB, [] { MainForm->TryToAutoCompleteClientName(*FocusedChatInput(), CompletionCandidates()); },
     // An empty line has nothing to complete, and the focus has to get out of it.
     [] { return FocusedChatInput() && !FocusedChatInput()->IsEmpty(); }},
};
} // namespace

// MoxwellApp::FilterEvent calls this before the focused window sees the key, and true keeps the
// key from that window.
bool TMainForm::ApplicationEvents1ShortCut(const wxKeyEvent& key)
{
    // Any key counts as activity, whether or not it turns out to be a shortcut.
    LastActivityTick = Clock::now();
    AutoSetBack();
    // HasModifiers looks at Ctrl and Alt but not at Shift. Start boxes come before the table.
    if (!key.HasModifiers() && EditStartRect(key.GetKeyCode()))
        return true;

    // Modifiers must match exactly: Ctrl+Shift+Tab is not Ctrl+Tab. The condition is asked last,
    // only for the right key, and the action follows at once. The Tab row relies on that when it
    // dereferences FocusedChatInput.
    const auto shortcut = std::ranges::find_if(shortcuts,
                                               [&key](const Shortcut& row) {
                                                   return row.key == key.GetKeyCode() &&
                                                          row.modifiers == key.GetModifiers() &&
                                                          (!row.condition || row.condition());
                                               });
    if (shortcut == std::end(shortcuts))
        return false;
    shortcut->action();
    return true;
}
