#pragma once

#include <wx/string.h>

#include <string>
#include <vector>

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
    /// The same for Moxwell, whose update file has to name the site: "http://localhost:8080".
    void PublishMoxwell(const wxString& revision, const std::string& archive, const wxString& site_address) const;

private:
    std::string m_secret_key;
    wxString m_site;
};

/// The zip archive of a release: the program, and the folder of its translations.
std::string PackRelease(const wxString& program, const wxString& locale_folder);

/// The 7z archive of a release of Moxwell: these files, without their folders.
std::string PackMoxwellRelease(const std::vector<wxString>& files);
