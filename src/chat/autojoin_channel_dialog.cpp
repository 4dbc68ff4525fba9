/*
 * Shows the stored channels as lines of text and turns the edited text back into the stored list.
 * `m_shown` keeps the list as it was when the dialog opened. On "Ok" the text is merged with that
 * snapshot and with what is stored by then, so that changes made elsewhere in the meantime
 * survive. Passwords are not in the text, so the parser fetches them from the stored list.
 */
#include "chat/autojoin_channel_dialog.h"

#include "common/window_utils.h"
#include "settings/settings.h"

#include <wx/sizer.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>
#include <wx/tokenzr.h>

#include <algorithm>

namespace
{
bool Has(const std::vector<ChannelJoinEntry>& channels, const wxString& name)
{
    return std::ranges::find(channels, name, &ChannelJoinEntry::name) != channels.end();
}
} // namespace

AutojoinChannelDialog::AutojoinChannelDialog(wxWindow* parent)
    : wxDialog(parent, wxID_ANY, _("Edit auto-joined channels"), wxDefaultPosition, wxSize(400, 500),
               wxCAPTION | wxSYSTEM_MENU | wxCLOSE_BOX),
      m_shown(settings().GetChannelsJoin())
{
    auto* help = new wxStaticText(this, wxID_ANY,
                                  _("Add one channel per line like this:\nchannelname password\n(passwords for "
                                    "existing channels are not displayed)"));
    m_text = new wxTextCtrl(this, wxID_ANY, FormatAutojoinText(m_shown), wxDefaultPosition, wxDefaultSize,
                            wxTE_MULTILINE | wxTE_DONTWRAP);

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(help, wxSizerFlags().Expand().Border(wxALL, 10));
    sizer->Add(m_text, wxSizerFlags(1).Expand().Border(wxLEFT | wxRIGHT, 10));
    sizer->Add(CreateSeparatedButtonSizer(wxOK | wxCANCEL), wxSizerFlags().Expand().Border(wxALL, 10));
    SetSizer(sizer);
    wxSize size = GetSize();
    // The size given above is a minimum: it grows where the contents need more room.
    size.IncTo(GetBestSize());
    SetSize(size);
    m_text->SetFocus();
    m_text->SetInsertionPointEnd();
    Bind(wxEVT_BUTTON, &AutojoinChannelDialog::OnOk, this, wxID_OK);
    CentreWhenShown(*this);
    DestroyWhenHidden(*this);
}

void AutojoinChannelDialog::OnOk(wxCommandEvent&)
{
    // For example, "a" and "b" were shown, and a menu has since removed "b" and added "c". The
    // untouched text still gives "a" and "b"; "b" is dropped as removed elsewhere, "c" is
    // appended, and "a" and "c" are stored.
    const std::vector<ChannelJoinEntry> stored = settings().GetChannelsJoin();
    std::vector<ChannelJoinEntry> channels = ParseAutojoinText(m_text->GetValue(), stored);
    // The channels' own menus may have taken some from the list since it was shown, and added others.
    std::erase_if(channels, [&](const ChannelJoinEntry& channel)
                  { return Has(m_shown, channel.name) && !Has(stored, channel.name); });
    // A channel that the player deleted from the text is in `m_shown`, and so isn't brought back
    // here.
    for (const ChannelJoinEntry& channel : stored)
        if (!Has(m_shown, channel.name) && !Has(channels, channel.name))
            channels.push_back(channel);

    // The merge must be finished by now: the list is emptied and written anew from `channels`.
    settings().RemoveAllChannelsJoin();
    for (const ChannelJoinEntry& channel : channels)
        settings().AddChannelJoin(channel.name, channel.password);
    // Hiding is enough to end the dialog, as the constructor has set up `DestroyWhenHidden`.
    Hide();
}

wxString FormatAutojoinText(const std::vector<ChannelJoinEntry>& channels)
{
    wxString text;
    for (const ChannelJoinEntry& channel : channels)
        text += channel.name + "\n";
    return text;
}

std::vector<ChannelJoinEntry> ParseAutojoinText(const wxString& text, const std::vector<ChannelJoinEntry>& stored)
{
    std::vector<ChannelJoinEntry> channels;
    // With only white space as delimiter, the tokenizer skips empty lines by itself.
    wxStringTokenizer lines(text, "\n");
    while (lines.HasMoreTokens())
    {
        // Only the left side is trimmed. A blank behind the name does no harm: "main " gives
        // "main" and an empty password.
        wxString line = lines.GetNextToken().Trim(false);
        // People write "#main"; the server says "main".
        line.StartsWith("#", &line);
        // Catches lines of nothing but blanks, and a lone "#".
        if (line.empty())
            continue;
        // "#main secret" becomes "main" and "secret". Without a blank, `BeforeFirst` gives the
        // whole line and `AfterFirst` an empty string.
        ChannelJoinEntry channel{line.BeforeFirst(' '), line.AfterFirst(' ')};
        const auto known = std::ranges::find(stored, channel.name, &ChannelJoinEntry::name);
        // An empty password means "as stored", because the text never showed the player the one he
        // has.
        if (channel.password.empty() && known != stored.end())
            channel.password = known->password;
        channels.push_back(channel);
    }
    return channels;
}
