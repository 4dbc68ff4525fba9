#pragma once

#include <wx/string.h>

#include <string>

// The publisher's side of an update. Whatever can't be read or written throws.

/// Puts releases into the folder that the update site serves, and signs them.
class Publisher
{
public:
    /// Makes the file with the secret key, for its owner only, when it is missing.
    Publisher(const wxString& key_file, const wxString& site);

    /// In Base64, as the players' settings hold it.
    wxString GetPublicKey() const;

    /// Writes the archive and its signature, and then names the version as the latest.
    void Publish(const wxString& version, const std::string& archive) const;

private:
    std::string m_secret_key;
    wxString m_site;
};

/// The zip archive of a release: the program, and the folder of its translations.
std::string PackRelease(const wxString& program, const wxString& locale_folder);
