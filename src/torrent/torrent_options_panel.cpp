#include "torrent/torrent_options_panel.h"

#include "base/convert.h"
#include "controls/aui_manager.h"
#include "settings/settings.h"
#include "torrent/torrent_wrapper.h"

#include <wx/radiobut.h>
#include <wx/sizer.h>
#include <wx/statbox.h>
#include <wx/stattext.h>
#include <wx/textctrl.h>

#include <span>

namespace
{

struct NumberSetting
{
    const char* label;
    int (Settings::*get)();
    void (Settings::*set)(int);
};

const NumberSetting number_settings[] = {
    {wxTRANSLATE("upload (KB/s)"), &Settings::GetTorrentThrottledUploadRate, &Settings::SetTorrentThrottledUploadRate},
    {wxTRANSLATE("download (KB/s)"), &Settings::GetTorrentThrottledDownloadRate,
     &Settings::SetTorrentThrottledDownloadRate},
    {wxTRANSLATE("maximum upload speed in KB/sec(-1 for infinite)"), &Settings::GetTorrentUploadRate,
     &Settings::SetTorrentUploadRate},
    {wxTRANSLATE("maximum download speed in KB/sec (-1 for infinite)"), &Settings::GetTorrentDownloadRate,
     &Settings::SetTorrentDownloadRate},
    {wxTRANSLATE("port used for torrent connections"), &Settings::GetTorrentPort, &Settings::SetTorrentPort},
    {wxTRANSLATE("maximum number of concurrent connections"), &Settings::GetTorrentMaxConnections,
     &Settings::SetTorrentMaxConnections},
};
const auto throttled_rates = std::span(number_settings).first(2);
const auto other_numbers = std::span(number_settings).subspan(2);

wxRadioButton* AddChoice(wxStaticBoxSizer& group, const wxString& label)
{
    auto* button = new wxRadioButton(group.GetStaticBox(), wxID_ANY, label, wxDefaultPosition, wxDefaultSize,
                                     group.IsEmpty() ? wxRB_GROUP : 0);
    group.Add(button, wxSizerFlags().Border(wxALL, 5));
    return button;
}

void AddLabel(wxSizer& row, wxWindow* box, const NumberSetting& setting)
{
    row.Add(new wxStaticText(box, wxID_ANY, wxGetTranslation(setting.label)), wxSizerFlags().CentreVertical());
}

} // namespace

TorrentOptionsPanel::TorrentOptionsPanel(wxWindow* parent, Ui&) : wxScrolledWindow(parent)
{
    RegisterPane(*this, "torrentoptionspanel");

    auto* sizer = new wxBoxSizer(wxVERTICAL);
    sizer->Add(CreateAutostart(), wxSizerFlags().Expand().Border(wxALL, 5));
    sizer->Add(CreateSuspendMode(), wxSizerFlags().Expand().Border(wxALL & ~wxTOP, 5));
    sizer->Add(CreateNumbers(), wxSizerFlags().Expand().Border(wxALL & ~wxTOP, 5));
    LoadFromSettings();
    SetSizer(sizer);
    SetScrollRate(3, 3);
}

wxSizer* TorrentOptionsPanel::CreateAutostart()
{
    auto* group = new wxStaticBoxSizer(wxVERTICAL, this, _("Torrent system autostart"));
    m_start_modes = {AddChoice(*group, _("at lobby connection (default)")), AddChoice(*group, _("at lobby start")),
                     AddChoice(*group, _("manual"))};
    return group;
}

wxSizer* TorrentOptionsPanel::CreateSuspendMode()
{
    auto* group = new wxStaticBoxSizer(wxVERTICAL, this, _("At game start suspend mode"));
    m_pause = AddChoice(*group, _("Pause all torrents"));
    m_throttle = AddChoice(*group, _("Throttle speeds:"));

    auto* rows = new wxFlexGridSizer(2, 5, 10);
    for (const NumberSetting& setting : throttled_rates)
    {
        AddLabel(*rows, group->GetStaticBox(), setting);
        rows->Add(CreateField(group->GetStaticBox()));
    }
    group->Add(rows, wxSizerFlags().Border(wxLEFT, 30));
    group->AddSpacer(5);
    return group;
}

wxSizer* TorrentOptionsPanel::CreateNumbers()
{
    auto* group = new wxStaticBoxSizer(wxVERTICAL, this, _("Numbers"));
    auto* rows = new wxFlexGridSizer(2, 5, 10);
    for (const NumberSetting& setting : other_numbers)
    {
        rows->Add(CreateField(group->GetStaticBox()));
        AddLabel(*rows, group->GetStaticBox(), setting);
    }
    group->Add(rows, wxSizerFlags().Border(wxALL, 5));
    return group;
}

wxTextCtrl* TorrentOptionsPanel::CreateField(wxWindow* box)
{
    return m_fields.emplace_back(new wxTextCtrl(box, wxID_ANY));
}

void TorrentOptionsPanel::LoadFromSettings()
{
    for (size_t i = 0; i < m_fields.size(); ++i)
        m_fields[i]->ChangeValue(IntToWxString((settings().*number_settings[i].get)()));
    LoadStartMode();
    (settings().GetTorrentSuspendMode() == 0 ? m_pause : m_throttle)->SetValue(true);
}

void TorrentOptionsPanel::LoadStartMode()
{
    m_stored_start_mode = settings().GetTorrentAutoStartMode();
    m_start_modes[m_stored_start_mode < m_start_modes.size() ? m_stored_start_mode : 0]->SetValue(true);
}

void TorrentOptionsPanel::FollowSettings()
{
    if (m_stored_start_mode != static_cast<size_t>(settings().GetTorrentAutoStartMode()))
        LoadStartMode();
}

void TorrentOptionsPanel::OnRestore(wxCommandEvent&)
{
    LoadFromSettings();
}

void TorrentOptionsPanel::OnApply(wxCommandEvent&)
{
    for (size_t i = 0; i < m_fields.size(); ++i)
        (settings().*number_settings[i].set)(StringToLong(m_fields[i]->GetValue()));
    m_stored_start_mode = std::ranges::find_if(m_start_modes, &wxRadioButton::GetValue) - m_start_modes.begin();
    settings().SetTorrentAutoStartMode(m_stored_start_mode);
    settings().SetTorrentSuspendMode(m_throttle->GetValue());
    torrent().ApplySettings();
}
