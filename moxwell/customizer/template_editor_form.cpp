#include "moxwell/customizer/template_editor_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"

namespace
{

constexpr const char* default_profile =
    "import lobbyscript\n"
    "\n"
    "api = lobbyscript.Callback()\n"
    "gui = lobbyscript.GUI()\n"
    "\n"
    "opList = []\n"
    "newControlList = []\n"
    "\n"
    "def addOperationToList(control,property,subprop,oldValue):\n"
    "\top = dict()\n"
    "\top['Control'] = control\n"
    "\top['Property'] = property\n"
    "\top['SubProperty'] = subprop\n"
    "\top['OldValue'] = oldValue\n"
    "\topList.append(op)\n"
    "\n"
    "def changeControlProp(control,prop,subProp,value, undo = True):\n"
    "\tp = gui.GetControlProperties(control,prop)\n"
    "\n"
    "\tif undo:\n"
    "\t\tif subProp == 'Align':\n"
    "\t\t\t#  if the align changes we must save the previous pos and size\n"
    "\t\t\taddOperationToList(control,prop,'Top',p['Top'])\n"
    "\t\t\taddOperationToList(control,prop,'Left',p['Left'])\n"
    "\t\t\taddOperationToList(control,prop,'Width',p['Width'])\n"
    "\t\t\taddOperationToList(control,prop,'Height',p['Height'])\n"
    "\t\t\n"
    "\t\taddOperationToList(control,prop,subProp,p[subProp])\n"
    "\n"
    "\tp[subProp] = value\n"
    "\treturn gui.SetControlProperties(control,prop,p)\n"
    "\n"
    "def loadLayout():\n"
    "\tgui.StackLayoutChanges(True)\n"
    "${loadProfileContent}\n"
    "\tgui.StackLayoutChanges(False)\n"
    "\t\n"
    "def unloadLayout():\n"
    "\tglobal opList\n"
    "\tglobal newControlList\n"
    "\t\n"
    "\tfor i in range(len(opList)):\n"
    "\t\top = opList.pop()\n"
    "\t\tchangeControlProp(op['Control'],op['Property'],op['SubProperty'],op['OldValue'],False)\n"
    "\t\n"
    "\tfor controlName in newControlList:\n"
    "\t\tgui.DeleteControl(controlName)\n"
    "\n"
    "${unloadProfileContent}\n"
    "\t\n"
    "\topList = []\n"
    "\tnewControlList = []";

constexpr const char* default_property_change =
    "\tchangeControlProp(\"$control\",\"$subprop\",\"$propname\",\"$newvalue\");";

wxTextCtrl* NewTemplate(wxWindow* parent, const wxString& name, int lines, const wxString& text)
{
    wxTextCtrl* memo = NewMemo(parent, name, lines, {}, wxTE_DONTWRAP | wxTE_PROCESS_TAB);
    memo->SetFont(wxFontInfo(memo->GetFont().GetPointSize() - 1).Family(wxFONTFAMILY_TELETYPE));
    memo->ChangeValue(text);
    return memo;
}

} // namespace

TTemplateEditorForm::TTemplateEditorForm() : Form("TemplateEditorForm", "Template editor", {760, 560})
{
    wxPanel* profile = NewGroupBox(this, "ProfileGroupBox", "Layout profile template");
    ProfileTemplate = NewTemplate(profile, "ProfileTemplate", 8, default_profile);
    LayoutPropertyChange = NewTemplate(profile, "LayoutPropertyChange", 2, default_property_change);
    SetContent(profile, Column({Grow(ProfileTemplate), LayoutPropertyChange}));

    wxPanel* record = NewGroupBox(this, "RecordGroupBox", "Record template");
    RecordPropertyChange = NewTemplate(record, "RecordPropertyChange", 2, default_property_change);
    SetContent(record, Column({RecordPropertyChange}));

    SetContent(this, Column({Grow(profile), record}));
}
