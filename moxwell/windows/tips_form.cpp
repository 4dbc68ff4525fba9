/*
 * Reads tips from a text file and shows a random one of a given category, in a small window above
 * the one it is about. LoadTipsFile has to fill m_tips before ShowTipsOfCategory finds anything to
 * show. That one copies the texts of the category to m_texts_of_category, from which
 * btNextTipClick draws, both for the first tip and for each press of the button.
 */
#include "moxwell/windows/tips_form.h"

#include "common/player_writing.h"
#include "common/resource_pictures.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/forms/window_functions.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/text.h"
#include "moxwell/replays/replays_form.h"
#include "moxwell/windows/stacking.h"

#include <gtk/gtk.h>

#include <random>

namespace
{
const wxString TipsFile = "lobby\\var\\tips.txt";
/// Its category and one more character stand before the text of a tip.
constexpr size_t TextOffset = 2;

/// The window that a tip is about has only just been opened, and isn't the active one yet. A tip above another
/// window would bring that to the front.
wxTopLevelWindow* WindowBelowTip(TipCategory category)
{
    if (category == TipCategory::Hosting || category == TipCategory::Joining)
        return BattleForm;
    if (category == TipCategory::Replays)
        return ReplaysForm;
    return GetActiveForm() ? GetActiveForm() : MainForm;
}
} // namespace

TTipsForm::TTipsForm() : Form("TipsForm", "Tips", {480, 230}, fixed)
{
    KeepUsableBesideQuestions(*this);
    wxSizer* heading = Row({NewImage(this, "Image1", ResourceBitmap("moxwell/buttons/help.png")),
                            NewBoldLabel(this, "Label1", "Did you know ...")});
    mmTip = NewMemo(this, "mmTip", 5, {}, wxTE_READONLY);
    chkShowTips = NewCheckBox(this, "chkShowTips", "Show tips");
    chkShowTips->SetValue(true);
    wxButton* next = NewButton(this, "btNextTip", "Next tip", [this] { btNextTipClick(); });
    wxButton* close = NewButton(this, "btClose", "Close", [this] { Close(); });
    close->SetDefault();
    close->SetFocus();
    SetContent(this, Column({heading, Grow(mmTip), Row({chkShowTips, Spring(), next, close})}));
}

void TTipsForm::LoadTipsFile()
{
    // Cleared before the file is looked for, so after a failed load no old tip is left.
    m_tips.clear();
    const wxString path = ProgramFile(TipsFile);
    if (GetFileSize(path) < 0)
    {
        MessageDlg(TipsFile + " not found.", MessageKind::Error);
        return;
    }
    wxString text = ReadTextFile(path);
    text.Replace("\r\n", "\n");
    // The line break put in front lets a "##" at the very start of the file count as a separator
    // too.
    for (const wxString& piece : ParseDelimited("\n" + text, "\n##"))
    {
        const wxString tip = piece.Strip(wxString::both);
        // Text before the first "##" is dropped here unless it starts with a digit. "##1 Open a
        // port" gives the category Hosting and the text "Open a port".
        if (!tip.empty() && tip[0] >= '0' && tip[0] <= '9')
            m_tips.push_back({static_cast<TipCategory>(tip[0] - '0'), tip.Mid(TextOffset)});
    }
}

void TTipsForm::ShowTipsOfCategory(TipCategory category, bool force)
{
    // Who is writing would go on in the tip's window.
    const bool is_welcome = force || (chkShowTips->GetValue() && !IsPlayerWriting(*MainForm));
    // Returns before anything is changed, so a window that is still open keeps its texts for "Next
    // tip".
    if (!is_welcome || std::ranges::count(m_tips, category, &Tip::category) == 0)
        return;
    m_texts_of_category.clear();
    for (const Tip& tip : m_tips)
    {
        if (tip.category == category)
            m_texts_of_category.push_back(tip.text);
    }
    // No index is -1, so the first draw may give any of the texts.
    m_shown_last = -1;
    btNextTipClick();
    // The active window can be this one, when a tip is already open; it can't be put above itself.
    if (wxTopLevelWindow* below = WindowBelowTip(category); below != this)
        KeepAbove(*this, *below, force);
    if (force)
        Present();
    else
        ShowWithoutActivating();
}

void TTipsForm::CloseAbove(const wxTopLevelWindow& window)
{
    if (gtk_window_get_transient_for(GTK_WINDOW(GetHandle())) == GTK_WINDOW(window.GetHandle()))
        Close();
}

void TTipsForm::btNextTipClick()
{
    const int count = static_cast<int>(m_texts_of_category.size());
    if (count == 0)
        return;
    std::random_device random;
    const int last = m_shown_last;
    // Draws again until the tip differs from the last one. With a single text that would never
    // end, hence the test of count.
    do
        m_shown_last = std::uniform_int_distribution(0, count - 1)(random);
    while (m_shown_last == last && count > 1);
    mmTip->ChangeValue(m_texts_of_category[m_shown_last]);
}
