/*
 * Stands in for a player at modal dialogs through wxWidgets' modal hook. Enter notes the title,
 * runs meanwhile and then asks the rule, so meanwhile acts before any answer exists.
 */
#include "support/answers.h"

// wxWidgets opens GTK's older colour dialog.
#define GDK_DISABLE_DEPRECATION_WARNINGS
#include <gtk/gtk.h>
#include <wx/colordlg.h>
#include <wx/textdlg.h>

Answers::Answers(Rule rule) : m_rule(std::move(rule))
{
    Register();
}

Answers::Answers(int button) : Answers([button](wxDialog&) { return button; }) {}

Answers::Rule Answers::Typing(std::vector<wxString> texts)
{
    // The position lives in the lambda, hence mutable: with two texts, the first two dialogs use
    // them up and a third gets wxID_NO.
    return [texts = std::move(texts), next = size_t{0}](wxDialog& dialog) mutable -> int
    {
        if (next == texts.size())
            return wxID_NO;
        const wxString& text = texts[next++];
        auto* entry = dynamic_cast<wxTextEntryDialog*>(&dialog);
        if (!entry)
            return wxID_YES;
        entry->SetValue(text);
        return wxID_OK;
    };
}

int Answers::OpenAndPressOk(wxDialog& dialog)
{
    // Queued rather than processed at once, so the press is handled after wxID_NONE has let the
    // dialog open.
    dialog.GetEventHandler()->QueueEvent(new wxCommandEvent(wxEVT_BUTTON, wxID_OK));
    return wxID_NONE;
}

void Answers::Choose(wxColourDialog& dialog, const wxColour& colour)
{
    auto* const widget = GTK_COLOR_SELECTION_DIALOG(dialog.GetHandle());
    gtk_color_selection_set_current_rgba(GTK_COLOR_SELECTION(gtk_color_selection_dialog_get_color_selection(widget)),
                                         colour);
}

int Answers::Enter(wxDialog* dialog)
{
    titles.push_back(dialog->GetTitle());
    meanwhile();
    return m_rule(*dialog);
}
