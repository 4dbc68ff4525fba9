#pragma once

#include <wx/font.h>
#include <wx/scrolwin.h>

#include <vector>

class ColorButton;
class wxCheckBox;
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
    wxSizer* CreateColours();
    wxSizer* CreateBehaviour();
    wxSizer* CreateLogsAndHighlights();
    void ChooseButtonColour(ColorButton& button);
    void OnFontButton(wxCommandEvent& event);

    /// In the order of the table of colours.
    std::vector<ColorButton*> m_colours;
    wxFont m_chat_font;
    wxStaticText* m_font_name;
    wxTextCtrl* m_sample;
    wxCheckBox* m_smart_scroll;
    wxCheckBox* m_play_sounds;
    wxCheckBox* m_save_logs;
    wxTextCtrl* m_highlight_words;
    wxCheckBox* m_highlight_attention;
};
