#include "common/open_questions.h"

void OpenQuestions::Cancel()
{
    m_cancelled = true;
    std::erase(m_open, nullptr);
    if (m_open.empty())
        return;
    wxDialog& newest = *m_open.back();
    if (newest.IsModal())
        return newest.EndModal(wxID_CANCEL);
    // The desktop's own dialogs run without the toolkit's knowledge, and end when they are hidden. Some override
    // `Show`.
    newest.wxDialog::Show(true);
    newest.wxDialog::Show(false);
}

int OpenQuestions::Enter(wxDialog* dialog)
{
    if (m_cancelled)
        return wxID_CANCEL;
    m_open.push_back(dialog);
    return wxID_NONE;
}

void OpenQuestions::Exit(wxDialog* dialog)
{
    std::erase(m_open, dialog);
}
