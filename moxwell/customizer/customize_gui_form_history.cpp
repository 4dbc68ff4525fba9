// The customizer's menu "File": takes the history back, or writes it as a script.

#include "base/replace_file.h"
#include "base/safe_text.h"
#include "moxwell/customizer/customize_gui_form.h"
#include "moxwell/customizer/layout_history.h"
#include "moxwell/customizer/property_list.h"
#include "moxwell/customizer/template_editor_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/menus.h"
#include "moxwell/misc/files.h"

#include <wx/filedlg.h>
#include <wx/filename.h>

namespace
{

bool WriteScript(const wxString& path, const wxString& text)
{
    if (ReplaceFile(path, text.utf8_string()))
        return true;
    MessageDlg("Cannot create file \"" + path + "\".", MessageKind::Error);
    return false;
}

wxString LayoutCode()
{
    return History.ScriptText(TemplateEditorForm->LayoutPropertyChange->GetValue());
}

} // namespace

wxMenu* TCustomizeGUIForm::MakeFileMenu()
{
    wxMenu* menu = Own(*this, "File1", new wxMenu);
    wxMenu* profile = AddSubmenu(menu, "LayoutProfile1", "Layout Profile");
    Saveprofile1 = AddMenuItem(profile, "Saveprofile1", "Save profile", [this] { Saveprofile1Click(); });
    Save1 = AddMenuItem(profile, "Save1", "Save", [this] { Save1Click(); });
    AddMenuItem(menu, "Resetchanges1", "Reset changes ( Unstable )", [this] { Resetchanges1Click(); });
    AddMenuItem(menu, "emplateEditor1", "Template Editor", [] { TemplateEditorForm->Present(); });
    AddSeparator(menu);
    ExportChanges1 = AddMenuItem(menu, "ExportChanges1", "Start recording", [this] { ExportChanges1Click(); });
    Save2 = AddMenuItem(menu, "Save2", "Save", [this] { Save2Click(); });
    SetSaving(Saving::Nothing);
    return menu;
}

void TCustomizeGUIForm::SetSaving(Saving saving)
{
    Saveprofile1->Enable(saving == Saving::Nothing);
    ExportChanges1->Enable(saving == Saving::Nothing);
    Save1->Enable(saving == Saving::Profile);
    Save2->Enable(saving == Saving::Recording);
}

void TCustomizeGUIForm::Resetchanges1Click()
{
    const wxWeakRef<wxWindow> selected = SelectedControl();
    History.Undo();
    m_recording_start = 0;
    if (HasPath(selected))
        Select(*selected);
    else
        RefreshFormListButtonClick();
}

void TCustomizeGUIForm::Saveprofile1Click()
{
    PropertiesListEditor->CommitChangesFromEditor();
    m_profile_load_code = LayoutCode();
    Resetchanges1Click();
    SetSaving(Saving::Profile);
    MessageDlg("Layout has been unloaded, save the profile when you will have restored de default layout properly.",
               MessageKind::Information);
}

void TCustomizeGUIForm::Save1Click()
{
    PropertiesListEditor->CommitChangesFromEditor();
    const wxString name = InputBox("Save profile", "Profile name :", "");
    if (name.empty())
        return;
    const wxString folder = ProgramFile("lobby\\Python\\scripts\\layouts\\");
    wxFileName::Mkdir(folder, wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
    const wxString text =
        ProfileText(TemplateEditorForm->ProfileTemplate->GetValue(), m_profile_load_code, LayoutCode());
    if (!WriteScript(folder + SafeFileName(name) + ".py", text))
        return;
    SetSaving(Saving::Nothing);
    History.Clear();
}

void TCustomizeGUIForm::ExportChanges1Click()
{
    m_recording_start = History.Count();
    SetSaving(Saving::Recording);
}

void TCustomizeGUIForm::Save2Click()
{
    PropertiesListEditor->CommitChangesFromEditor();
    const wxString path = wxFileSelector("Save", ProgramFile("lobby\\Python"), "recording.py", "py",
                                         "Python files|*.py", wxFD_SAVE | wxFD_OVERWRITE_PROMPT, this);
    if (!path.empty())
        SaveRecording(path);
}

void TCustomizeGUIForm::SaveRecording(const wxString& path)
{
    const wxString text = History.ScriptText(TemplateEditorForm->RecordPropertyChange->GetValue(), m_recording_start);
    if (WriteScript(path, text))
        SetSaving(Saving::Nothing);
}
