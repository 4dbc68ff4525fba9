/*
 * Keeps the unpacked skin and its variant for the loaded game in numbered folders below one
 * temporary root. Each unpacking first renames the numbered folder, then replaces one of the skins
 * in it, so paths fetched earlier are stale and must be asked for again.
 */
#include "moxwell/singleplayer/skin_folders.h"

#include "base/unpack_7z.h"
#include "moxwell/content/utility.h"
#include "moxwell/misc/files.h"

#include <wx/filename.h>

#include <filesystem>

namespace
{
const wxString skin_name = "moxwellgui";

/// With a separator at its end. The program folder is the place for a machine without room for temporary files.
wxString MakePrivateFolder()
{
    for (const wxString& parent : {wxFileName::GetTempDir() + '/', ProgramFolder()})
    {
        // `mkdtemp` writes the chosen letters over the X's in this buffer, and creates the folder
        // with access for its owner alone.
        std::string path = parent.utf8_string() + "moxwell-XXXXXX";
        if (mkdtemp(path.data()))
            return wxString::FromUTF8(path) + '/';
    }
    throw std::runtime_error("There is no room for the Single Player skin.");
}

void Remove(const wxString& folder)
{
    std::error_code ignored;
    std::filesystem::remove_all(folder.utf8_string(), ignored);
}
} // namespace

SkinFolders::SkinFolders(const wxString& developer_folder)
    : m_developer_folder(developer_folder), m_root(MakePrivateFolder())
{
    // `MoveToNewPaths` renames this folder, and would throw if it did not exist.
    MakePath(Parent());
}

SkinFolders::~SkinFolders()
{
    Remove(m_root);
}

bool SkinFolders::UnpackSkin(const wxString& archive)
{
    // Unpacked beside the current skin, so a bad archive fails before anything in use is touched.
    const wxString next = m_root + "next";
    Remove(next);
    if (!Unpack7z(ReadFile2(archive), next))
        return false;
    MoveToNewPaths();
    Remove(Parent() + skin_name);
    return wxRenameFile(next, Parent() + skin_name);
}

bool SkinFolders::UnpackModSkin()
{
    MoveToNewPaths();
    Remove(ModSkinFolder());
    // The skin goes in first, so that a page the game lacks is still there from the skin.
    CopyTree(SkinFolder(), ModSkinFolder());
    return ExtractVFSDir("SPTheme/IE", ModSkinFolder());
}

wxString SkinFolders::SkinFolder() const
{
    return m_developer_folder.empty() ? Parent() + skin_name + '/' : m_developer_folder;
}

wxString SkinFolders::ModSkinFolder() const
{
    return Parent() + "moxwellmodgui/";
}

wxString SkinFolders::Parent() const
{
    return m_root + std::to_string(m_unpackings) + '/';
}

// Renames "0/" to "1/" and so on, which moves both skins at once without copying.
void SkinFolders::MoveToNewPaths()
{
    const wxString before = Parent();
    ++m_unpackings;
    std::filesystem::rename(before.utf8_string(), Parent().utf8_string());
}
