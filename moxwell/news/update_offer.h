#pragma once

#include <wx/string.h>

#include <optional>

/// A line of the update file: "587 http://host/Moxwell_update.7z What is new,\nin two lines."
struct UpdateOffer
{
    int revision = 0;
    wxString url;
    wxString message;
};

/// The file's first line offers the beta, its second the release. Nothing when the file is broken.
std::optional<UpdateOffer> ParseUpdateFile(const wxString& text, bool beta);
