/*
 * Keeps the events the player wants to hear of, lets him edit them in two windows, and answers
 * whether an event is among them. NotificationLists holds the entries, and the list box shows them
 * in the same order. The second window picks a kind, fills in its fields and hands them to
 * AddNotification through the global NotificationsForm, so both windows must exist by then.
 * Loading or adding leaves the box as it was until UpdateNotificationList is called.
 */
#include "moxwell/windows/notifications_form.h"

#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/text.h"
#include "moxwell/windows/edited_lists.h"

namespace
{
constexpr char FieldSeparator = '|';

struct Field
{
    wxString label;
    wxString preset;
};

struct KindTexts
{
    wxString choice;
    /// With a "%s" for each field.
    wxString format;
    std::vector<Field> fields;
};

// Indexed by NotificationKind, whose numbers are also in the file, so a new kind must go at the
// end. Each format needs one "%s" per field, and more than two fields don't fit the two edits of
// the other window.
const std::array<KindTexts, NotificationKindCount> Kinds = {{
    {"<player> joins <channel>", "Player <%s> joins channel <%s>", {{"Player", "player"}, {"Channel", "#main"}}},
    {"Player joins battle user is participating in", "Player joins a battle user is participating in", {}},
    {"Player joins battle user is hosting", "Player joins battle user is hosting", {}},
    {"<player> changes his status to in-battle", "Player <%s> joins a battle", {{"Player", "player"}}},
    {"Battle opens using specified mod", "Battle opens using <%s> as a mod", {{"Mod", "mod"}}},
}};

// A mod entry holds for any name that contains it, whatever the case: "ba" covers "BAR 2", but
// "BAR 2" doesn't cover "ba". Other kinds need equal fields, case included, and an entry without
// fields fits whatever is asked. The caller has checked the entry's field count, so entry[0]
// exists.
bool Matches(NotificationKind kind, const std::vector<wxString>& entry, const std::vector<wxString>& asked)
{
    if (kind == NotificationKind::BattleOpensWithMod)
        return asked.size() == 1 && asked[0].Upper().Contains(entry[0].Upper());
    return entry.empty() || entry == asked;
}

/// Nothing when the entry lacks a field.
std::optional<wxString> Describe(const KindTexts& kind, const wxString& entry)
{
    const std::vector<wxString> fields = SplitAtChar(entry, FieldSeparator);
    if (fields.size() < kind.fields.size())
        return std::nullopt;
    // The format is cut at each "%s", which leaves one piece more than there are fields: "Player
    // <", "> joins channel <" and ">", with ann and #main between them, give "Player <ann> joins
    // channel <#main>".
    const std::vector<wxString> around = ParseDelimited(kind.format, "%s");
    wxString text = around[0];
    for (size_t field = 0; field < kind.fields.size(); ++field)
        text << fields[field] << around[field + 1];
    return text;
}
} // namespace

TNotificationsForm::TNotificationsForm() : Form("NotificationsForm", "Notification Manager", {520, 340})
{
    NotificationListBox = NewListBox(this, "NotificationListBox");
    wxSizer* buttons = Column({NewButton(this, "SpeedButton1", "Add", [this] { SpeedButton1Click(); }),
                               NewButton(this, "SpeedButton2", "Remove", [this] { SpeedButton2Click(); }),
                               NewButton(this, "SpeedButton3", "Clear", [this] { SpeedButton3Click(); })});
    CheckBox1 = NewCheckBox(this, "CheckBox1", "Notify on private messages");
    CheckBox1->SetValue(true);
    SetContent(this, Column({Grow(Row({Tall(Grow(NotificationListBox)), Tall(buttons)})),
                             Row({CheckBox1, Spring(), NewButton(this, "Button1", "Close", [this] { Close(); })})}));
}

bool TNotificationsForm::FindNotification(NotificationKind kind, const std::vector<wxString>& fields) const
{
    const auto index = static_cast<size_t>(kind);
    for (const wxString& text : NotificationLists[index])
    {
        const std::vector<wxString> entry = SplitAtChar(text, FieldSeparator);
        if (entry.size() != Kinds[index].fields.size())
            return false;
        if (Matches(kind, entry, fields))
            return true;
    }
    return false;
}

bool TNotificationsForm::AddNotification(NotificationKind kind, const std::vector<wxString>& fields)
{
    // Such an entry would end every search, and hide those behind it.
    const auto is_unfit = [](const wxString& field) { return field.empty() || field.Contains(FieldSeparator); };
    const auto index = static_cast<size_t>(kind);
    // The search goes by Matches, so a mod entry is refused when a shorter one covers it, while
    // "ba" is still accepted after "BAR".
    if (fields.size() != Kinds[index].fields.size() || std::ranges::any_of(fields, is_unfit) ||
        FindNotification(kind, fields))
        return false;
    NotificationLists[index].push_back(JoinStringList(fields, FieldSeparator));
    return true;
}

void TNotificationsForm::UpdateNotificationList()
{
    NotificationListBox->Clear();
    for (size_t kind = 0; kind < NotificationKindCount; ++kind)
    {
        for (const wxString& entry : NotificationLists[kind])
        {
            const std::optional<wxString> text = Describe(Kinds[kind], entry);
            if (!text)
            {
                MessageDlg("Error: invalid notification syntax. Please report this error!", MessageKind::Error);
                return;
            }
            NotificationListBox->Append(*text);
        }
    }
}

void TNotificationsForm::LoadNotificationListFromFile(const wxString& path)
{
    NotificationLists = {};
    bool is_damaged = false;
    for (const wxString& line : ReadListFile(path))
    {
        // The first character is the kind's number itself, not a digit. "#" has the value 35,
        // beyond the kinds, so a comment line can't be taken for an entry. Other unknown lines are
        // passed over and reported once, at the end. ReadListFile gives no empty lines, so line[0]
        // exists.
        const size_t kind = line[0].GetValue();
        if (kind < NotificationKindCount)
            NotificationLists[kind].push_back(line.substr(1));
        else
            is_damaged |= !line.StartsWith("#");
    }
    if (is_damaged)
        MessageDlg("Error: notification list file seems to be currupt. Try deleting it!", MessageKind::Error);
}

void TNotificationsForm::SaveNotificationListToFile(const wxString& path) const
{
    std::vector<wxString> lines;
    for (size_t kind = 0; kind < NotificationKindCount; ++kind)
    {
        // An entry without fields still makes a line of one character, so it isn't lost as an
        // empty line at the next reading.
        for (const wxString& entry : NotificationLists[kind])
            lines.push_back(wxString(1, static_cast<char>(kind)) + entry);
    }
    WriteListFile(path, lines);
}

void TNotificationsForm::SpeedButton1Click()
{
    if (AddNotificationForm->ShowModal() == wxID_OK)
        UpdateNotificationList();
}

void TNotificationsForm::SpeedButton2Click()
{
    int row = NotificationListBox->GetSelection();
    if (row == wxNOT_FOUND)
    {
        MessageDlg("No entry selected.", MessageKind::Warning);
        return;
    }
    // The row counts through the lists in the order in which UpdateNotificationList shows them.
    // With 2, 0 and 3 entries, row 3 becomes 1 after the first list, stays 1 after the empty one,
    // and erases entry 1 of the third.
    for (std::vector<wxString>& entries : NotificationLists)
    {
        if (row < std::ssize(entries))
        {
            entries.erase(entries.begin() + row);
            break;
        }
        row -= static_cast<int>(entries.size());
    }
    UpdateNotificationList();
}

void TNotificationsForm::SpeedButton3Click()
{
    NotificationLists = {};
    UpdateNotificationList();
}

TAddNotificationForm::TAddNotificationForm() : Form("AddNotificationForm", "Add notification", wxDefaultSize, fixed)
{
    Texts choices;
    std::ranges::transform(Kinds, std::back_inserter(choices), &KindTexts::choice);
    NotifsComboBox = NewChoice(this, "NotifsComboBox", choices, [this] { NotifsComboBoxChange(); });
    // SetSelection sends no event, so labels and texts are set here by hand for the first kind,
    // which uses both fields.
    NotifsComboBox->SetSelection(0);
    FieldLabel1 = NewLabel(this, "FieldLabel1", "Player:");
    Edit1 = NewEdit(this, "Edit1");
    Edit1->ChangeValue("Player");
    FieldLabel2 = NewLabel(this, "FieldLabel2", "Channel:");
    Edit2 = NewEdit(this, "Edit2");
    Edit2->ChangeValue("#main");
    wxButton* cancel = NewButton(this, "CancelButton", "Cancel", [this] { CloseWith(wxID_CANCEL); });
    wxButton* add = NewButton(this, "AddButton", "Add", [this] { AddButtonClick(); });
    add->SetDefault();
    SetContent(this, Column({NotifsComboBox, Fields({{FieldLabel1, Edit1}, {FieldLabel2, Edit2}}), Spring(),
                             Row({Spring(), cancel, add})}));
}

void TAddNotificationForm::NotifsComboBoxChange()
{
    const std::vector<Field>& fields = Kinds[static_cast<size_t>(GetKind())].fields;
    const std::pair<wxStaticText*, wxTextCtrl*> controls[] = {{FieldLabel1, Edit1}, {FieldLabel2, Edit2}};
    // Fields fill the controls from the top, and controls left over are hidden. A change of kind
    // puts the presets over what was typed.
    for (size_t index = 0; const auto& [label, edit] : controls)
    {
        const bool is_used = index < fields.size();
        if (is_used)
        {
            SetCaption(label, fields[index].label);
            edit->ChangeValue(fields[index].preset);
        }
        SetVisible(label, is_used);
        SetVisible(edit, is_used);
        ++index;
    }
}

void TAddNotificationForm::AddButtonClick()
{
    const NotificationKind kind = GetKind();
    std::vector<wxString> fields{Edit1->GetValue(), Edit2->GetValue()};
    // A hidden edit keeps its text, so the list is cut to the fields of the kind; AddNotification
    // would refuse a longer one. Below, the kind is tested first because fields[1] exists just for
    // JoinsChannel.
    fields.resize(Kinds[static_cast<size_t>(kind)].fields.size());
    if (kind == NotificationKind::JoinsChannel && !fields[1].StartsWith("#"))
        MessageDlg("Invalid channel name. Make sure you use # in front of channel's name!", MessageKind::Warning);
    else if (!NotificationsForm->AddNotification(kind, fields))
        MessageDlg("Unable to add notification. Equivalent notification probably exists already.",
                   MessageKind::Warning);
    else
        CloseWith(wxID_OK);
}

NotificationKind TAddNotificationForm::GetKind() const
{
    // The choices stand in the order of Kinds, so the row is the kind. Without a selection the row
    // is -1, which becomes 0, and the result can be used as an index.
    return static_cast<NotificationKind>(std::clamp<int>(NotifsComboBox->GetSelection(), 0, NotificationKindCount - 1));
}
