/*
 * Packs a map of names and contents into an archive. The entries are sorted by name and carry a
 * fixed date, so the clock doesn't change the result.
 */
#include "support/zip_file.h"

#include <wx/wfstream.h>
#include <wx/zipstrm.h>

std::filesystem::path WriteZip(const std::filesystem::path& path, const std::map<std::string, std::string>& files)
{
    std::filesystem::create_directories(path.parent_path());
    wxFFileOutputStream file(wxString::FromUTF8(path.string()));
    wxZipOutputStream zip(file, 0);
    for (const auto& [name, content] : files)
    {
        zip.PutNextEntry(wxString::FromUTF8(name), wxDateTime(1, wxDateTime::Jan, 2020));
        zip.Write(content.data(), content.size());
    }
    // The zip stream writes its directory on closing, so it goes before the file.
    if (!zip.Close() || !file.Close())
        throw std::runtime_error("can't write " + path.string());
    return path;
}
