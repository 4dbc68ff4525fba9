/*
 * Keeps keywords and a colour, and recolours the places where the keywords stand in the last line
 * of a chat view. The constructor puts a function into HighlightLastLine that leads to
 * CheckLastLineForHighlights, and the destructor takes it out again. That check has
 * MarkKeywordsInLastLine find the places and rebuild the line, then may show notifications. The
 * colour is handled by its name, and "Custom" gets its value from CustomColor.
 */
#include "moxwell/chat/highlighting_form.h"

#include "common/window_utils.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/drawing.h"
#include "moxwell/forms/ex_rich_edit.h"
#include "moxwell/forms/layout.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/text.h"
#include "moxwell/preferences/preferences.h"

#include <wx/bmpcbox.h>
#include <wx/colordlg.h>

namespace
{
constexpr int PopUpMilliseconds = 2500;
const wxString CustomName = "Custom";
// The entry that opens the colour dialog. It differs from "Custom", which stands for a colour that
// was already chosen there.
const wxString ChooseCustomName = "Custom...";

struct NamedColor
{
    wxString name;
    int color;
};

// The box lists them in this order. The first one is also what an unknown name falls back to, in
// GetColorOfName as well as in SelectColor.
const NamedColor NamedColors[] = {
    {"Black", PackColor(0, 0, 0)},
    {"Maroon", PackColor(128, 0, 0)},
    {"Green", PackColor(0, 128, 0)},
    {"Olive green", PackColor(128, 128, 0)},
    {"Navy blue", PackColor(0, 0, 128)},
    {"Purple", PackColor(128, 0, 128)},
    {"Teal", PackColor(0, 128, 128)},
    {"Gray", PackColor(128, 128, 128)},
    {"Silver", PackColor(192, 192, 192)},
    {"Red", PackColor(255, 0, 0)},
    {"Lime", PackColor(0, 255, 0)},
    {"Yellow", PackColor(255, 255, 0)},
    {"Blue", PackColor(0, 0, 255)},
    {"Fuchsia", PackColor(255, 0, 255)},
    {"Aqua", PackColor(0, 255, 255)},
    {"White", PackColor(255, 255, 255)},
    {"Money green", PackColor(192, 220, 192)},
    {"Sky blue", PackColor(166, 202, 240)},
    {"Cream", PackColor(255, 251, 240)},
    {"Medium gray", PackColor(160, 160, 164)},
};

wxBitmap ColorSample(int color)
{
    wxImage sample(24, 14);
    const wxColour colour = ToColour(color);
    // The whole sample is made gray first and then filled one pixel further in. The frame that
    // remains keeps a white sample visible on a white ground.
    sample.SetRGB(wxRect(sample.GetSize()), 128, 128, 128);
    sample.SetRGB(wxRect(sample.GetSize()).Deflate(1), colour.Red(), colour.Green(), colour.Blue());
    return sample;
}

struct MatchRange
{
    size_t start;
    /// One behind the last character.
    size_t end;

    // The end counts as well, so a range from 3 to 6 touches 6, although its last character is at
    // 5.
    bool Touches(size_t position) const { return start <= position && position <= end; }
};

// Earlier ranges win. With 3 to 6 in the list, 6 to 9 is left out because its start touches. A
// range from 0 to 10 is taken, since neither of its ends does, so ranges may overlap.
void AddMatchRange(std::vector<MatchRange>& ranges, const MatchRange& added)
{
    const auto is_hit = [&](const MatchRange& range) { return range.Touches(added.start) || range.Touches(added.end); };
    if (std::ranges::none_of(ranges, is_hit))
        ranges.push_back(added);
}

/// Cuts the runs where the ranges begin and end.
ChatLine WithMarks(const ChatLine& line, size_t length, const std::vector<MatchRange>& ranges, int color)
{
    // One flag for each character, which makes overlapping ranges harmless. The length has to be
    // that of all runs together, and no range may reach beyond it.
    std::vector<bool> is_marked(length);
    for (const MatchRange& range : ranges)
        std::fill(is_marked.begin() + range.start, is_marked.begin() + range.end, true);

    ChatLine result;
    size_t position = 0;
    for (const ChatRun& run : line)
    {
        for (size_t index = 0; index < run.text.length(); ++index, ++position)
        {
            // A new run starts with each old one and wherever the flag changes. "hello bob" with 6
            // to 9 marked becomes "hello " in its old looks and "bob" in the mark's colour,
            // underlined. The test of `index` comes first, so that position 0 never looks at the
            // one before it.
            if (index == 0 || is_marked[position] != is_marked[position - 1])
                result.push_back(is_marked[position] ? ChatRun{"", color, false, true}
                                                     : ChatRun{"", run.color, run.bold, run.underlined});
            result.back().text += run.text[index];
        }
    }
    return result;
}
} // namespace

THighlightingForm::THighlightingForm() : Form("HighlightingForm", "Highlights manager", {420, 480})
{
    KeywordEdit = NewEdit(this, "KeywordEdit");
    wxSizer* adding = RowWithAddButton(KeywordEdit, "AddButton", [this] { AddButtonClick(); });
    HighlightsCheckListBox = NewCheckListBox(this, "HighlightsCheckListBox");
    m_keywords.ShowIn(*HighlightsCheckListBox);

    JvColorComboBox1 = Own(*this, "JvColorComboBox1", NewPictureChoice(this));
    ComponentOf(JvColorComboBox1).OnChange = [this] { JvColorComboBox1Change(); };
    // Fills the box as well, so it needs the box to exist. There is no custom colour yet at this
    // point.
    SelectColor(DefaultPreferences.HighlightColor);
    UseNotificationsCheckBox = NewCheckBox(this, "UseNotificationsCheckBox", "Pop-up notification window on keyword");
    UseNotificationsCheckBox->SetValue(true);
    UseNotificationsCheckBox->SetToolTip(
        "If this option is not selected then keywords will only get marked but you won't get notified about it");

    SetContent(this, Column({Row({NewLabel(this, "KeywordLabel", "Add keyword:"), Grow(adding)}),
                             NewLabel(this, "CaseLabel", "is keyword case-sensitive?"), Grow(HighlightsCheckListBox),
                             NewLabel(this, "RemoveLabel", "(To remove item, select it and press DELETE)"),
                             Row({NewLabel(this, "ColorLabel", "Highlight color:"), Grow(JvColorComboBox1)}),
                             UseNotificationsCheckBox,
                             Row({Spring(), NewButton(this, "CloseButton", "Close", [this] { Close(); })})}));
    HighlightLastLine = [this](TExRichEdit& view, int start_position)
    { CheckLastLineForHighlights(view, start_position); };
}

THighlightingForm::~THighlightingForm()
{
    // The function holds `this` and must not be called once the form is gone.
    HighlightLastLine = nullptr;
}

void THighlightingForm::LoadHighlightsFromFile(const wxString& path)
{
    m_keywords.AppendFromFile(path);
}

void THighlightingForm::SaveHighlightsToFile(const wxString& path) const
{
    m_keywords.SaveToFile(path);
}

void THighlightingForm::AddButtonClick()
{
    // An empty keyword can get into the list here; the search passes over it.
    m_keywords.Append({KeywordEdit->GetValue()});
    KeywordEdit->Clear();
}

std::vector<wxString> THighlightingForm::MarkKeywordsInLastLine(TExRichEdit& view, int start_position) const
{
    if (m_keywords.GetItems().empty())
        return {};
    // The runs are joined so that a keyword is also found where it crosses from one run into the
    // next.
    wxString text;
    for (const ChatRun& run : view.GetLastLine())
        text += run.text;
    // Places found in this copy are used for the text itself. That works because Upper changes the
    // characters one by one and keeps their number.
    const wxString upper_text = text.Upper();

    std::vector<MatchRange> ranges;
    std::vector<wxString> seen;
    for (const auto& [keyword, is_case_sensitive] : m_keywords.GetItems())
    {
        const wxString& searched = is_case_sensitive ? text : upper_text;
        const wxString sought = is_case_sensitive ? keyword : keyword.Upper();
        // Turns the position counted from 1 into an index: 12 starts at 11, and anything below 1
        // at 0. An empty keyword would be found at the same place without end, so it stops the
        // loop. The next search begins behind the last hit.
        for (size_t found = searched.find(sought, std::max(start_position, 1) - 1);
             found != wxString::npos && !sought.empty(); found = searched.find(sought, found + sought.length()))
        {
            AddMatchRange(ranges, {found, found + sought.length()});
            // Noted even when AddMatchRange left the range out, so a keyword that lies within
            // another one is still reported.
            seen.push_back(keyword);
        }
    }
    if (!ranges.empty())
        view.GetLastLine() =
            WithMarks(view.GetLastLine(), text.length(), ranges, GetColorOfName(CurrentPreferences.HighlightColor));
    return seen;
}

bool THighlightingForm::CheckLastLineForHighlights(TExRichEdit& view, int start_position)
{
    // The line is marked in any case; the preference and the active window decide only about the
    // notifications. A keyword that was found twice brings two of them.
    const std::vector<wxString> seen = MarkKeywordsInLastLine(view, start_position);
    if (CurrentPreferences.UseNotificationsForHighlights && !wxTheApp->IsActive())
    {
        for (const wxString& keyword : seen)
            MainForm->AddNotification("Keyword detected", "Keyword: <" + keyword + ">", -1, false, PopUpMilliseconds);
    }
    return !seen.empty();
}

int THighlightingForm::GetColorOfName(const wxString& name) const
{
    // Before a custom colour has been chosen, "Custom" matches nothing below either and gives the
    // first colour.
    if (CustomColor && name.IsSameAs(CustomName, false))
        return *CustomColor;
    const auto* found =
        std::ranges::find_if(NamedColors, [&](const NamedColor& named) { return named.name.IsSameAs(name, false); });
    return (found == std::end(NamedColors) ? NamedColors : found)->color;
}

wxString THighlightingForm::GetColorName() const
{
    return m_color_name;
}

void THighlightingForm::SelectColor(const wxString& name)
{
    // Has to come before the search for the index, as "Custom" is an entry only while there is a
    // custom colour.
    FillColorBox();
    const int index = name == ChooseCustomName ? -1 : MapColorNameToIndex(name, *JvColorComboBox1);
    JvColorComboBox1->SetSelection(std::max(index, 0));
    // Read back from the box, so that an unknown name is replaced by the one that is really
    // selected.
    m_color_name = JvColorComboBox1->GetStringSelection();
}

void THighlightingForm::FillColorBox()
{
    JvColorComboBox1->Clear();
    for (const auto& [name, color] : NamedColors)
        JvColorComboBox1->Append(name, ColorSample(color));
    if (CustomColor)
        JvColorComboBox1->Append(CustomName, ColorSample(*CustomColor));
    JvColorComboBox1->Append(ChooseCustomName, wxNullBitmap);
}

void THighlightingForm::JvColorComboBox1Change()
{
    if (JvColorComboBox1->GetStringSelection() != ChooseCustomName)
    {
        m_color_name = JvColorComboBox1->GetStringSelection();
        return;
    }
    // The box is filled anew, which it doesn't stand in the middle of its own event.
    CallAfter(
        [this]
        {
            // The box shows "Custom..." by now, but m_color_name still has the colour from before.
            // The dialog starts with that one, and cancelling selects it again.
            const wxColour chosen = wxGetColourFromUser(this, ToColour(GetColorOfName(m_color_name)));
            if (chosen.IsOk())
                CustomColor = FromColour(chosen);
            SelectColor(chosen.IsOk() ? CustomName : m_color_name);
        });
}
