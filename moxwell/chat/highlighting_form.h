#pragma once

#include "moxwell/forms/form.h"
#include "moxwell/windows/edited_lists.h"

#include <optional>

class TExRichEdit;
class wxBitmapComboBox;

/// The keywords that are marked in the chat. A ticked one is case-sensitive.
class THighlightingForm : public Form<wxDialog>
{
public:
    THighlightingForm();
    ~THighlightingForm() override;

    void LoadHighlightsFromFile(const wxString& path);
    void SaveHighlightsToFile(const wxString& path) const;

    /// Marks the keywords in the line that was just added, from this position on, counted from 1, and tells a player
    /// who is busy elsewhere. True when there was one.
    bool CheckLastLineForHighlights(TExRichEdit& view, int start_position);
    /// Only marks them, and gives each as often as it was found.
    std::vector<wxString> MarkKeywordsInLastLine(TExRichEdit& view, int start_position) const;

    /// The name that `HighlightColor` stores. An unknown one selects the first colour.
    wxString GetColorName() const;
    void SelectColor(const wxString& name);

    void AddButtonClick();

    /// What the name "Custom" stands for; none until the player has chosen one.
    std::optional<int> CustomColor;

    wxCheckListBox* HighlightsCheckListBox = nullptr;
    wxTextCtrl* KeywordEdit = nullptr;
    wxBitmapComboBox* JvColorComboBox1 = nullptr;
    wxCheckBox* UseNotificationsCheckBox = nullptr;

private:
    void JvColorComboBox1Change();
    void FillColorBox();
    int GetColorOfName(const wxString& name) const;

    TickedList m_keywords;
    wxString m_color_name;
};

inline THighlightingForm* HighlightingForm = nullptr;
