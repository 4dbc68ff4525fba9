#pragma once

#include "moxwell/customizer/resize_handle.h"
#include "moxwell/forms/form.h"

#include <vector>

class PropertyList;
class wxChoice;
class wxMenu;
class wxMenuItem;
class wxTreeCtrl;
class wxTreeItemId;

/// The power user's window: changes any control of the program, and saves the changes as a script.
class TCustomizeGUIForm : public Form<wxFrame>
{
public:
    TCustomizeGUIForm();

    /// Lists the control's form, and selects the control.
    void Select(wxWindow& control);
    /// Selects what lies at a point of the screen in the chosen form.
    void Pick(const wxPoint& point);
    /// Ends the recording, unless the file can't be written.
    void SaveRecording(const wxString& path);

    wxChoice* FormSelectionComboBox = nullptr;
    wxTreeCtrl* VDTControls = nullptr;
    PropertyList* PropertiesListEditor = nullptr;

private:
    /// Which of the commands that write a script is under way.
    enum class Saving
    {
        Nothing,
        Profile,
        Recording
    };

    // The tree and the controls: customize_gui_form.cpp

    void FormShow() override;
    void FormClose() override { HideResizer(); }
    void MakeControlsPanel();
    void MakePropertiesPanel();
    wxMenu* MakeControlMenu();

    void RefreshFormListButtonClick();
    wxWindow* ChosenForm() const;
    void ListFormControls();
    void AddControlNode(const wxTreeItemId& parent, wxWindow& control);
    /// None also when it has been deleted.
    wxWindow* SelectedControl() const;
    void VDTControlsClick();

    void Move1Click();
    void SetMoving(wxWindow* control);
    void FinishMove(const wxWindow* parent);
    void DisplayResizer1Click();
    void HideResizer();
    void ResizerControlControlResize(const wxRect& bounds);

    void AddFormClick();
    void AddTabClick();
    void AddNamedControl(const wxString& class_name);
    void Delete1Click();

    // The history: customize_gui_form_history.cpp

    wxMenu* MakeFileMenu();
    void SetSaving(Saving saving);
    void Resetchanges1Click();
    void Saveprofile1Click();
    void Save1Click();
    void ExportChanges1Click();
    void Save2Click();

    wxMenuItem* Saveprofile1 = nullptr;
    wxMenuItem* Save1 = nullptr;
    wxMenuItem* ExportChanges1 = nullptr;
    wxMenuItem* Save2 = nullptr;
    wxMenuItem* Move1 = nullptr;
    wxMenuItem* DisplayResizer1 = nullptr;
    ResizeHandle ResizerControl;

    /// Those of `FormSelectionComboBox`.
    std::vector<wxWeakRef<wxWindow>> m_forms;
    /// The tree is being filled: its changes of the selection are not the player's.
    bool m_listing = false;
    /// It waits for its new parent to be selected.
    wxWeakRef<wxWindow> m_moving;
    size_t m_recording_start = 0;
    wxString m_profile_load_code;
};

inline TCustomizeGUIForm* CustomizeGUIForm = nullptr;
