/*
 * Builds a small icon theme in the working directory, points the desktop's data path at it, and
 * checks that the warning picture still comes out at 48 x 48.
 */
#include "common/box_picture.h"

#include "support/own_display.h"
#include "support/window_test.h"

#include <wx/ffile.h>
#include <wx/filename.h>
#include <wx/utils.h>

#include <filesystem>

/// A desktop whose pictures have only one colour.
class DesktopOfSymbols
{
public:
    DesktopOfSymbols()
    {
        const wxString theme = wxGetCwd() + "/desktop/icons/Adwaita/";
        wxFileName::Mkdir(theme + "symbolic", wxS_DIR_DEFAULT, wxPATH_MKDIR_FULL);
        wxFFile(theme + "index.theme", "w")
            .Write("[Icon Theme]\nName=Adwaita\nDirectories=symbolic\n"
                   "[symbolic]\nSize=16\nMinSize=8\nMaxSize=512\nType=Scalable\n");
        wxFFile(theme + "symbolic/dialog-warning-symbolic.svg", "w")
            .Write(R"(<svg xmlns="http://www.w3.org/2000/svg" width="16" height="16"><path d="M0 0h16v16H0z"/></svg>)");
        // The new data path replaces the system's, so the table of file types has to be reachable
        // from it too.
        std::filesystem::create_directory_symlink("/usr/share/mime", "desktop/mime");
        NeedDisplay(); // the window manager needs the system's own
        wxSetEnv("XDG_DATA_DIRS", wxGetCwd() + "/desktop");
    }
};

// Base classes are built from left to right, so the theme is in place before WindowTest is
// constructed.
class BoxPictureTest : public DesktopOfSymbols, public WindowTest
{
};

TEST_F(BoxPictureTest, IsNotSmallerThanOnOtherDesktops)
{
    EXPECT_EQ(GetBoxPicture(wxART_WARNING).GetSize(), wxSize(48, 48));
}
