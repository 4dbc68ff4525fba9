#pragma once

// Missing maps and games come through "OrvelDownloader.exe", with a small window for each. When the player has switched
// it off, the content site's search opens in his browser instead.

#include <wx/string.h>

/// With a battle id other than 0, that battle is joined afterwards.
void DownloadMod(int hash, const wxString& name, int battle_id);
/// A quiet request opens no browser.
void DownloadMap(int hash, const wxString& name, bool quiet);

void StartOrvelDownloader();
void CloseOrvelDownloader();
