#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include <wx/string.h>

/// A data folder of a test's own, with a content library in it. Nothing else is installed at first.
class ContentFolder
{
public:
    /// "garvik_old.so" lacks a few functions, as an older engine's library does. Either way the file in the folder is
    /// called garvik.so.
    explicit ContentFolder(const std::string& library = "garvik.so");
    ~ContentFolder();

    ContentFolder(const ContentFolder&) = delete;
    ContentFolder& operator=(const ContentFolder&) = delete;

    wxString GetPath() const { return wxString::FromUTF8(m_path.string()); }
    wxString GetLibrary() const { return GetPath() + "/garvik.so"; }

    /// Writes a file, and the folders that it needs: `Write("maps/delta/item.lua", "return { name = 'Delta.smf' }")`.
    void Write(const std::string& name, const std::string& content) const;
    /// "" when there is none.
    std::string Read(const std::string& name) const;
    /// Installs the maps, games and AIs that come with the programs.
    void AddSamples() const;

    /// Installs the engine too, and gives its path. It knows the content of this folder.
    wxString AddEngine() const;

    /// From the first time on, the library notes its calls: `GetMapName 0`. Gives those since the last time.
    std::vector<std::string> TakeCalls() const;

private:
    std::filesystem::path m_path;
};
