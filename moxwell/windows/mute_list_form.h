#pragma once

#include "moxwell/forms/form.h"

/// The muted users of one channel. Made with `new` for a request, never at start-up; it goes when it is closed.
class TMuteListForm : public Form<wxDialog>
{
public:
    /// The channel comes without "#".
    explicit TMuteListForm(const wxString& channel);

    /// The open window of that channel, or null.
    static TMuteListForm* Find(const wxString& channel);

    /// For a list that begins.
    void Reset();
    /// The list is complete: says "Done.", and that it is empty when it is.
    void Finish();

    wxListBox* MuteListBox = nullptr;
    wxStatusBar* StatusBar = nullptr;

private:
    void FormClose() override;

    wxString m_channel;
};
