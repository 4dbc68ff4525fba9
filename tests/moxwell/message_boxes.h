#pragma once

#include "support/answers.h"

#include <wx/msgdlg.h>

#include <utility>

/// Answers the message boxes and keeps their texts; all other dialogs open.
class MessageBoxes
{
public:
    /// Those since the last call.
    std::vector<wxString> Take() { return std::exchange(m_texts, {}); }

    int answer = wxID_OK;

private:
    int Note(wxDialog& dialog)
    {
        const auto* box = dynamic_cast<wxMessageDialog*>(&dialog);
        if (box)
            m_texts.push_back(box->GetMessage());
        return box ? answer : wxID_NONE;
    }

    std::vector<wxString> m_texts;
    Answers m_answers{[this](wxDialog& dialog) { return Note(dialog); }};
};
