#pragma once

#include "moxwell/forms/form.h"

#include <wx/timer.h>

#include <memory>
#include <vector>

class ListCell;
class VirtualDrawTree;
struct TOnlineMap;

/// The maps that the content site offers, kept between runs in "lobby/cache/online".
class TOnlineMapsForm : public Form<wxDialog>
{
public:
    TOnlineMapsForm();

    /// Starts `TReadCacheThrd`.
    void ReadCache();
    void SaveOnlineMapsToCache(const wxString& folder) const;
    void ClearCache();

    void AddOnlineMap(std::shared_ptr<TOnlineMap> map);
    void RemoveOnlineMap(int index);
    void FreeAllOnlineMaps();
    void SortMapsByName();
    /// The first whose file has this name, whatever its ending; -1 when there is none.
    int DoesOnlineMapExist(const wxString& file_name) const;
    void ScrollToMap(int index);

    void UpdateButtonClick();
    void ClearCacheButtonClick();
    void DownloadButtonClick(int index);

    /// In the order in which they are shown.
    std::vector<std::shared_ptr<TOnlineMap>> OnlineMaps;
    bool ReadingCache = false;
    bool Updating = false;

private:
    friend class TReadCacheThrd;
    friend class TUpdateThrd;

    void FormShow() override;
    void FormActivate() override;
    void OfferFirstUpdate();
    void DrawCell(ListCell& cell) const;
    void ShowMaps();
    void ShowStatus(const wxString& text);

    VirtualDrawTree* MapsList;
    wxStaticText* StatusLabel;
    bool m_is_just_shown = false;
    wxTimer m_shown_timer;
};

inline TOnlineMapsForm* OnlineMapsForm = nullptr;
