/*
 * Builds the page of chat options and moves values between its controls and the settings. Tables
 * of labels with pointers to getters and setters drive the colour buttons and check boxes, so
 * loading and applying are plain loops over them. LoadFromSettings fills the controls, the user's
 * changes stay in them, and OnApply writes them back and then has the shared look reload.
 * RedrawSample paints a made-up chat from the controls, not from the settings, and so has to run
 * after each change to a colour or the font.
 */
#include "chat/chat_options_tab.h"

#include "chat/chat_look.h"
#include "controls/art/colour_utils.h"
#include "controls/aui_manager.h"
#include "controls/color_button.h"
#include "settings/settings.h"
#include "settings/tooltip.h"

#include <wx/button.h>
#include <wx/checkbox.h>
#include <wx/fontdlg.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <iterator>

// One yes/no option: an untranslated label and the members of Settings that read and write it. The
// tab keeps references to these objects, so each must live at least as long as the tab.
struct ChatOptionsTab::Switch
{
    const char* label;
    bool (Settings::*get)();
    void (Settings::*set)(bool);
};

namespace
{

// These values index both colour_settings and m_colours, so their order must be that of the table:
// Highlight is 3 and the fourth row of the table is the highlight colour. A colour inserted in one
// place only would shift all the later ones.
enum Colour
{
    Normal,
    Background,
    Action,
    Highlight,
    JoinLeave,
    Mine,
    ServerText,
    ClientText,
    ErrorText,
    Time,
    Notification
};

// One row for each colour button. The label is only marked for translation here, since the table
// is built before a language need be chosen; CreateColours translates it.
struct ColourSetting
{
    const char* label;
    wxColour (Settings::*get)();
    void (Settings::*set)(const wxColour&);
};

// The first six stand in the left column.
const ColourSetting colour_settings[] = {
    {wxTRANSLATE("Normal"), &Settings::GetChatColourNormal, &Settings::SetChatColourNormal},
    {wxTRANSLATE("Background"), &Settings::GetChatColourBackground, &Settings::SetChatColourBackground},
    {wxTRANSLATE("Action"), &Settings::GetChatColourAction, &Settings::SetChatColourAction},
    {wxTRANSLATE("Highlight"), &Settings::GetChatColourHighlight, &Settings::SetChatColourHighlight},
    {wxTRANSLATE("Join/Leave"), &Settings::GetChatColourJoinPart, &Settings::SetChatColourJoinPart},
    {wxTRANSLATE("My messages"), &Settings::GetChatColourMine, &Settings::SetChatColourMine},
    {wxTRANSLATE("Server"), &Settings::GetChatColourServer, &Settings::SetChatColourServer},
    {wxTRANSLATE("Client"), &Settings::GetChatColourClient, &Settings::SetChatColourClient},
    {wxTRANSLATE("Error"), &Settings::GetChatColourError, &Settings::SetChatColourError},
    {wxTRANSLATE("Timestamp"), &Settings::GetChatColourTime, &Settings::SetChatColourTime},
    {wxTRANSLATE("Notification"), &Settings::GetChatColourNotification, &Settings::SetChatColourNotification},
};
const size_t left_column = 6;

struct SampleLine
{
    const char* time;
    const char* text;
    Colour colour;
};

// Each line brings its own line break, because AppendText adds none; the last has none, so that
// the sample doesn't end in an empty line.
const SampleLine sample_lines[] = {
    {"[19:35]", " ** Server ** Connected to Server.\n", ServerText},
    {"[22:30]", " <Dude> hi everyone\n", Normal},
    {"[22:30]", " ** Dude2 joined the channel.\n", JoinLeave},
    {"[22:31]", " * Dude2 thinks his colors looks nice\n", Action},
    {"[22:33]", "<Dude> Dude2: orl?\n", Notification},
    {"[22:33]", " <Dude2> Yeah, but could be better, should tweak them some more...\n", Mine},
    {"[22:33]", " <Dude> bla bla bla Highlighted word bla bla.\n", Highlight},
    {"[22:33]", " !! Error error.\n", ErrorText},
    {"[22:33]", " ** Client message.", ClientText},
};

} // namespace

ChatOptionsTab::ChatOptionsTab(wxWindow* parent) : wxScrolledWindow(parent)
{
    RegisterPane(*this, "chatoptionstab");

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(CreateColours(), wxSizerFlags(1).Expand().Border(wxALL, 5));
    sizer->Add(CreateBehaviour(), wxSizerFlags().Expand().Border(wxALL & ~wxTOP, 5));
    sizer->Add(CreateLogsAndHighlights(), wxSizerFlags().Expand().Border(wxALL & ~wxTOP, 5));
    SetSizer(sizer);
    SetScrollRate(3, 3);

    // Both calls need the controls made above, and the sample needs the colours and the font that
    // loading puts in place.
    LoadFromSettings();
    RedrawSample();
}

wxSizer* ChatOptionsTab::CreateColours()
{
    auto* group = new wxStaticBoxSizer(wxVERTICAL, this, _("Colors and font"));
    wxWindow* box = group->GetStaticBox();

    auto* system_colours = new wxCheckBox(box, wxID_ANY, _("Use system colors"));
    system_colours->Disable();
    group->Add(system_colours, wxSizerFlags().Border(wxALL, 5));

    // Each grid has two columns, the button and its label, with gaps of 4 between rows and 6
    // between columns.
    wxSizer* columns[] = {new wxFlexGridSizer(2, 4, 6), new wxFlexGridSizer(2, 4, 6)};
    for (const ColourSetting& setting : colour_settings)
    {
        // The size is read before the button is added, so it is the index of the present colour: 0
        // to 5 give false and the left grid, 6 to 10 give true and the right one.
        wxSizer* column = columns[m_colours.size() >= left_column];
        auto* button =
            new ColorButton(box, wxID_ANY, wxNullBitmap, wxDefaultPosition, FromDIP(wxSize(24, 24)), wxBORDER_NONE);
        button->Bind(wxEVT_BUTTON, [this, button](wxCommandEvent&) { ChooseButtonColour(*button); });
        column->Add(button);
        column->Add(new wxStaticText(box, wxID_ANY, wxGetTranslation(setting.label)), wxSizerFlags().CentreVertical());
        m_colours.push_back(button);
    }
    // On Windows a plain text control has a single colour for all its text; wxTE_RICH is what lets
    // each piece have its own.
    m_sample = new wxTextCtrl(box, wxID_ANY, wxEmptyString, wxDefaultPosition, FromDIP(wxSize(300, 130)),
                              wxTE_MULTILINE | wxTE_READONLY | wxTE_RICH);
    auto* row = new wxBoxSizer(wxHORIZONTAL);
    for (wxSizer* column : columns)
        row->Add(column, wxSizerFlags().Border(wxALL, 5));
    row->Add(m_sample, wxSizerFlags(1).Expand().Border(wxALL, 5));
    group->Add(row, wxSizerFlags(1).Expand());

    m_font_name = new wxStaticText(box, wxID_ANY, _("default"));
    auto* select_font = new wxButton(box, wxID_ANY, _("Select..."), wxDefaultPosition, wxDefaultSize, wxBU_EXACTFIT);
    select_font->Bind(wxEVT_BUTTON, &ChatOptionsTab::OnFontButton, this);
    auto* font_row = new wxBoxSizer(wxHORIZONTAL);
    font_row->Add(new wxStaticText(box, wxID_ANY, _("Font:")), wxSizerFlags().CentreVertical().Border(wxALL, 5));
    font_row->Add(m_font_name, wxSizerFlags().CentreVertical().Border(wxALL, 5));
    font_row->Add(select_font, wxSizerFlags().Border(wxALL, 5));
    group->Add(font_row);
    return group;
}

wxSizer* ChatOptionsTab::CreateBehaviour()
{
    // Static because m_switches stores a reference to it, which is used long after this method has
    // returned.
    static const Switch smart_scroll{wxTRANSLATE("Use smart scrolling"), &Settings::GetSmartScrollEnabled,
                                     &Settings::SetSmartScrollEnabled};
    static const Switch sounds{wxTRANSLATE("Play notification sounds"), &Settings::GetChatPMSound,
                               &Settings::SetChatPMSound};

    auto* group = new wxStaticBoxSizer(wxHORIZONTAL, this, _("Behavior"));
    AddSwitch(*group, smart_scroll);
    AddSwitch(*group, sounds);
    return group;
}

wxSizer* ChatOptionsTab::CreateLogsAndHighlights()
{
    static const Switch save_logs{wxTRANSLATE("Save chat logs"), &Settings::GetChatLogEnable,
                                  &Settings::SetChatLogEnable};
    static const Switch attention{wxTRANSLATE("Additionally play sound/flash titlebar "),
                                  &Settings::GetReqAttOnHighlight, &Settings::SetReqAttOnHighlight};

    auto* logs = new wxStaticBoxSizer(wxVERTICAL, this, _("Chat logs"));
    AddSwitch(*logs, save_logs);

    auto* highlights = new wxStaticBoxSizer(wxVERTICAL, this, _("Highlight words"));
    wxWindow* box = highlights->GetStaticBox();
    m_highlight_words = new wxTextCtrl(box, wxID_ANY);
    m_highlight_words->SetToolTip(TooltipIfEnabled(_("enter a ; seperated list").wc_str()));
    auto* words_row = new wxBoxSizer(wxHORIZONTAL);
    words_row->Add(new wxStaticText(box, wxID_ANY, _("Words to highlight in chat:")), wxSizerFlags().CentreVertical());
    words_row->Add(m_highlight_words, wxSizerFlags(1).Border(wxLEFT, 5));
    highlights->Add(words_row, wxSizerFlags().Expand().Border(wxALL, 5));
    AddSwitch(*highlights, attention);

    auto* row = new wxBoxSizer(wxHORIZONTAL);
    row->Add(logs, wxSizerFlags(1).Expand().Border(wxRIGHT, 5));
    row->Add(highlights, wxSizerFlags(1).Expand());
    return row;
}

// The check box is made a child of the static box, as the sizer expects, and is paired with its
// option so that loading and applying find both together. The setting is not copied: a temporary
// passed here would leave a dangling reference.
void ChatOptionsTab::AddSwitch(wxStaticBoxSizer& group, const Switch& setting)
{
    auto* check_box = new wxCheckBox(group.GetStaticBox(), wxID_ANY, wxGetTranslation(setting.label));
    group.Add(check_box, wxSizerFlags().Border(wxALL, 5));
    m_switches.push_back({setting, check_box});
}

// Overwrites whatever the controls hold, including choices that were not applied yet. The sample
// is left as it was, so callers redraw it afterwards.
void ChatOptionsTab::LoadFromSettings()
{
    // Button i belongs to row i of the table, as CreateColours adds them in that order.
    for (size_t i = 0; i < m_colours.size(); ++i)
        m_colours[i]->SetColor((settings().*colour_settings[i].get)());
    m_chat_font = settings().GetChatFont();
    m_font_name->SetLabel(m_chat_font.GetFaceName());
    m_highlight_words->SetValue(settings().GetHighlightedWords());
    for (const auto& [setting, check_box] : m_switches)
        check_box->SetValue((settings().*setting.get)());
}

void ChatOptionsTab::OnApply(wxCommandEvent&)
{
    // A default that is stored anew would count as the player's choice.
    for (size_t i = 0; i < m_colours.size(); ++i)
        if (m_colours[i]->GetColor() != (settings().*colour_settings[i].get)())
            (settings().*colour_settings[i].set)(m_colours[i]->GetColor());
    settings().SetChatFont(m_chat_font);
    settings().SetHighlightedWords(m_highlight_words->GetValue());
    for (const auto& [setting, check_box] : m_switches)
        (settings().*setting.set)(check_box->GetValue());
    // Has to be last, since it copies the settings as they are at this moment. It also raises the
    // version by which open chat panels see that they must restyle themselves.
    chatlook().Reload();
}

// Nothing but OnApply writes to the settings here, so reading them again is enough to undo the
// pending changes.
void ChatOptionsTab::OnRestore(wxCommandEvent&)
{
    LoadFromSettings();
    RedrawSample();
}

void ChatOptionsTab::ChooseButtonColour(ColorButton& button)
{
    // An answer that is no valid colour leaves the button as it was.
    const wxColour colour = GetColourFromUser(this, button.GetColor(), _("Choose color"));
    if (colour.IsOk())
        button.SetColor(colour);
    RedrawSample();
}

void ChatOptionsTab::OnFontButton(wxCommandEvent&)
{
    wxFontData data;
    data.SetInitialFont(m_chat_font);
    wxFontDialog dialog(wxGetTopLevelParent(this), data);
    if (dialog.ShowModal() != wxID_OK)
        return;
    // The Enter key may confirm a search that has found none.
    const wxFont font = dialog.GetFontData().GetChosenFont();
    if (!font.IsOk() || font.GetPointSize() <= 0)
        return;
    // Only the tab's own copy changes; the settings get the font in OnApply.
    m_chat_font = font;
    m_font_name->SetLabel(m_chat_font.GetFaceName());
    // The new name may be longer or shorter than the old one, so the row has to be arranged again.
    Layout();
    RedrawSample();
}

void ChatOptionsTab::RedrawSample()
{
    const wxColour background = m_colours[Background]->GetColor();
    // The default style counts only for text added after it is set, so every piece sets its own
    // just before it is appended. That is how the time and the text of one line get different
    // colours.
    const auto append = [&](const char* text, Colour colour)
    {
        m_sample->SetDefaultStyle(wxTextAttr(m_colours[colour]->GetColor(), background, m_chat_font));
        m_sample->AppendText(text);
    };
    m_sample->Clear();
    m_sample->SetFont(m_chat_font);
    m_sample->SetBackgroundColour(background);
    for (const SampleLine& line : sample_lines)
    {
        append(line.time, Time);
        append(line.text, line.colour);
    }
    // Appending leaves the view at the end; this brings it back to the first line.
    m_sample->ShowPosition(0);
}
