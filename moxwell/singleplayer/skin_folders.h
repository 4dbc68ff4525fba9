#pragma once

#include <wx/string.h>

/// Where the menu's pages lie while the program runs: below a temporary folder that only this user can enter, and that
/// goes with this object. Both paths end with a separator, and change with each unpacking: the browser would go on
/// showing the pictures and style sheets that it has once read from a path.
class SkinFolders
{
public:
    /// Someone who writes a skin has it unpacked in a folder of his own.
    explicit SkinFolders(const wxString& developer_folder);
    SkinFolders(const SkinFolders&) = delete;
    ~SkinFolders();

    /// False, and the old skin stays, when the archive can't be unpacked.
    bool UnpackSkin(const wxString& archive);
    /// Makes `ModSkinFolder` a copy of the skin with the loaded game's own pages over it. False when it has none.
    bool UnpackModSkin();

    wxString SkinFolder() const;
    wxString ModSkinFolder() const;

private:
    wxString Parent() const;
    void MoveToNewPaths();

    const wxString m_developer_folder;
    const wxString m_root;
    int m_unpackings = 0;
};
