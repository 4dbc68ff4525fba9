#include "moxwell/preferences/window_keys.h"

#include "moxwell/battle/battle_form.h"
#include "moxwell/battle/battle_state.h"
#include "moxwell/battlelist/battle_list_view.h"
#include "moxwell/chat/highlighting_form.h"
#include "moxwell/customizer/template_editor_form.h"
#include "moxwell/downloads/online_maps_form.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/virtual_draw_tree.h"
#include "moxwell/hosting/host_battle_form.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/maps/map_list_form.h"
#include "moxwell/preferences/stored_place.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/windows/notifications_form.h"
#include "moxwell/windows/tips_form.h"

namespace
{
using Values = std::vector<StoredValue>;

/// Keeps a damaged size of a panel or column within what a screen can hold.
constexpr int MaxExtent = 10000;

Values Joined(const std::vector<Values>& groups)
{
    Values all;
    for (const Values& group : groups)
        all.insert(all.end(), group.begin(), group.end());
    return all;
}

Values Placement(wxTopLevelWindow& window)
{
    StoredPlace& place = StoredPlace::Of(window);
    return Joined({place.PositionValues(), place.SizeValues(), {place.StateValue()}});
}

StoredValue Extent(const wxString& name, wxWindow* panel, std::function<int()> get)
{
    return StoredNumber(name, std::move(get),
                        [panel](int extent)
                        {
                            if (extent > 0 && extent <= MaxExtent)
                                SetDockedExtent(panel, extent);
                        });
}

StoredValue Extent(const wxString& name, wxWindow* panel)
{
    return Extent(name, panel, [panel] { return GetDockedExtent(panel); });
}

StoredValue Checked(const wxString& name, wxCheckBox* box, TrueIs truth = TrueIs::One)
{
    return StoredFlag(
        name, truth, [box] { return box->GetValue(); }, [box](bool checked) { SetChecked(box, checked); });
}

StoredValue ActivePage(const wxString& name, wxNotebook* pages)
{
    return StoredNumber(
        name, [pages] { return pages->GetSelection(); },
        [pages](int page)
        {
            if (page >= 0 && page < static_cast<int>(pages->GetPageCount()))
                pages->SetSelection(page);
        });
}

StoredValue ChosenItem(const wxString& name, wxRadioBox* group)
{
    return StoredNumber(
        name, [group] { return group->GetSelection(); },
        [group](int item)
        {
            if (item >= 0 && item < static_cast<int>(group->GetCount()) && group->IsItemShown(item))
                SetItemIndex(group, item);
        });
}

StoredValue Position(const wxString& name, wxSlider* bar, int least = 0, int most = INT_MAX)
{
    return StoredNumber(
        name, [bar] { return bar->GetValue(); },
        [=](int position)
        { SetPosition(bar, std::clamp(std::clamp(position, least, most), bar->GetMin(), bar->GetMax())); });
}

StoredValue Text(const wxString& name, wxTextCtrl* edit)
{
    return StoredText(
        name,
        [edit]
        {
            wxString text = edit->GetValue();
            text.Replace("\n", "\r\n");
            return text;
        },
        [edit](wxString text)
        {
            text.Replace("\r\n", "\n");
            SetText(edit, text);
        });
}

/// It changes places with the column that is there.
void MoveColumn(VirtualDrawTree& list, int column, int position)
{
    std::vector<int> order = list.GetColumnOrder();
    if (position < 0 || position >= std::ssize(order))
        return;
    std::swap(*std::ranges::find(order, column), order[position]);
    list.SetColumnOrder(order);
}

Values Columns(VirtualDrawTree& list)
{
    Values values;
    for (int column = 0; column < list.GetColumnCount(); ++column)
    {
        values.push_back(StoredNumber(
            wxString("Column") << column, [&list, column] { return list.GetColumnWidth(column); },
            [&list, column](int width)
            {
                if (width > 0 && width <= MaxExtent)
                    list.SetColumnWidth(column, width);
            }));
        values.push_back(StoredNumber(
            wxString("ColumnPosition") << column,
            [&list, column]
            {
                const std::vector<int> order = list.GetColumnOrder();
                return static_cast<int>(std::ranges::find(order, column) - order.begin());
            },
            [&list, column](int position) { MoveColumn(list, column, position); }));
    }
    return values;
}

Values MainFormValues()
{
    return Joined(
        {Placement(*MainForm),
         {Extent("Splitter1", MainForm->UsersPanel),
          Extent("Splitter2", MainForm->ChatPanel, [] { return MainForm->BattleList->FullChatHeight(); }),
          Checked("EnableFilters", MainForm->EnableFilters), ActivePage("FiltersActiveTab", MainForm->FiltersTabs),
          ActivePage("ReplayFiltersActiveTab", ReplaysForm->FiltersTabs)},
         Columns(*MainForm->VDTBattles)});
}

Values BattleFormValues()
{
    const StoredValue map_width = StoredNumber("Splitter3", [] { return GetDockedExtent(BattleForm->MapPanel); }, {});
    const StoredValue keep_ratio = StoredFlag(
        "KeepMinimapRatio", TrueIs::One, [] { return BattleForm->mnuKeepRatio->IsChecked(); },
        [](bool keep)
        {
            BattleForm->mnuKeepRatio->Check(keep);
            BattleForm->MinimapPanelResize();
        });
    const StoredValue side = StoredNumber(
        "Side", [] { return BattleForm->GetMySide(); },
        [](int stored) { BattleForm->ChangeSide(stored >= 0 && stored < MaxSides ? stored : 0, false); });
    return Joined({Placement(*BattleForm),
                   {Extent("Splitter4", BattleForm->TopPanel), Extent("Splitter2", BattleForm->PlayersPanel), map_width,
                    keep_ratio, StoredText("OrvelSettingsProfile", BattleForm->ChosenSettingsProfile), side},
                   Columns(*BattleForm->VDTBattleClients)});
}

Values HostBattleFormValues()
{
    THostBattleForm* form = HostBattleForm;
    const StoredValue password = StoredSecret(
        "Password", [form] { return form->PasswordEdit->GetValue(); },
        [form](const wxString& text) { SetText(form->PasswordEdit, text); });
    const StoredValue mod = StoredText(
        "Mod", [form] { return form->ModsComboBox->GetStringSelection(); },
        [form](const wxString& name)
        { SetItemIndex(form->ModsComboBox, std::max(form->ModsComboBox->FindString(name), 0)); });
    return {Text("Port", form->PortEdit),
            Text("Description", form->TitleEdit),
            Checked("DescriptionAutoSend", form->AutoSendDescCheckbox),
            password,
            mod,
            ChosenItem("NATTechnique", form->NATRadioGroup),
            Position("NbPlayer", form->PlayersTracker)};
}

/// It opens in the middle of the screen.
Values MapListFormValues()
{
    StoredPlace& place = StoredPlace::Of(*MapListForm);
    return Joined({place.SizeValues(), {place.StateValue()}});
}

/// It opens in the middle of the window that opens it.
Values ReplaysFormValues()
{
    StoredPlace& place = StoredPlace::Of(*ReplaysForm);
    Values position = place.PositionValues();
    for (StoredValue& value : position)
        value.set = [](const RegistryValue&) {};
    return Joined({position,
                   place.SizeValues(),
                   {Checked("FiltersEnabled", ReplaysForm->EnableFilters, TrueIs::AllBits),
                    Extent("Spliter1", ReplaysForm->BottomPanel)}});
}

Values TemplateEditorValues()
{
    return {Text("LayoutGlobal", TemplateEditorForm->ProfileTemplate),
            Text("LayoutProperty", TemplateEditorForm->LayoutPropertyChange),
            Text("RecordProperty", TemplateEditorForm->RecordPropertyChange)};
}

Values HighlightingFormValues()
{
    return {StoredNumber(
        "CustomColor", [] { return HighlightingForm->CustomColor; },
        [](int color) { HighlightingForm->CustomColor = color; })};
}
} // namespace

std::vector<StoredKey> WindowKeys()
{
    return {
        {"Forms\\MainForm", MainFormValues()},
        {"Forms\\BattleForm", BattleFormValues()},
        {"Forms\\OnlineMapsForm", Placement(*OnlineMapsForm)},
        {"Forms\\NotificationsForm", {Checked("CheckBox1", NotificationsForm->CheckBox1)}},
        {"Forms\\HostBattleForm", HostBattleFormValues()},
        {"Forms\\MapListForm", MapListFormValues()},
        {"Forms\\ReplaysForm", ReplaysFormValues()},
        {"Forms\\TipsForm", {Checked("ShowTips", TipsForm->chkShowTips)}},
        {"Forms\\HighlightingForm", HighlightingFormValues()},
        {"Forms\\TemplateEditor", TemplateEditorValues()},
    };
}

void ApplyWindowPlaces()
{
    for (wxTopLevelWindow* window :
         std::initializer_list<wxTopLevelWindow*>{MainForm, BattleForm, OnlineMapsForm, MapListForm, ReplaysForm})
    {
        StoredPlace::Of(*window).ApplyBounds();
        if (window != MainForm)
            StoredPlace::Of(*window).ApplyState();
    }
}

StoredKey BattleDefaultsKey()
{
    return {"Forms\\BattleForm\\Default",
            {ChosenItem("StartPos", BattleForm->StartPosRadioGroup),
             ChosenItem("GameEnd", BattleForm->GameEndRadioGroup),
             Position("StartMetal", BattleForm->MetalTracker, 0, 10000),
             Position("StartEnergy", BattleForm->EnergyTracker, 0, 10000),
             Position("MaxUnits", BattleForm->UnitsTracker, 10, 5000)}};
}
