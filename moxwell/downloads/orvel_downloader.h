#pragma once

// Missing maps and games come through "OrvelDownloader.exe", with a small window for each. When the player has switched
// it off, the content site's search opens in his browser instead.

#include <wx/string.h>

#include <memory>

class TBattle;

/// The battle, if there is one, is joined afterwards.
void DownloadMod(int hash, const wxString& name, const std::shared_ptr<TBattle>& battle);
/// A quiet request opens no browser.
void DownloadMap(int hash, const wxString& name, bool quiet);

/// It comes by itself: who is writing goes on.
void ReloadMapsAfterDownload();

void StartOrvelDownloader();
void CloseOrvelDownloader();
