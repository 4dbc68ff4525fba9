#pragma once

#include <wx/font.h>
#include <wx/scrolwin.h>

#include <utility>
#include <vector>

class ColorButton;
class wxCheckBox;
class wxStaticBoxSizer;
class wxStaticText;
class wxTextCtrl;

/// The options of the chat: colours, font, sounds, logs and highlighted words. The controls hold the values until
/// they are applied; a sample shows at once what the colours and the font look like.
class ChatOptionsTab : public wxScrolledWindow
{
public:
    explicit ChatOptionsTab(wxWindow* parent);

    void OnApply(wxCommandEvent& event);
    void OnRestore(wxCommandEvent& event);

    void LoadFromSettings();
    void RedrawSample();

private:
    struct Switch;

    wxSizer* CreateColours();
    wxSizer* CreateBehaviour();
    wxSizer* CreateLogsAndHighlights();
    void AddSwitch(wxStaticBoxSizer& group, const Switch& setting);
    void ChooseButtonColour(ColorButton& button);
    void OnFontButton(wxCommandEvent& event);

    /// In the order of the table of colours.
    std::vector<ColorButton*> m_colours;
    wxFont m_chat_font;
    wxStaticText* m_font_name;
    wxTextCtrl* m_sample;
    wxTextCtrl* m_highlight_words;
    std::vector<std::pair<const Switch&, wxCheckBox*>> m_switches;
};
