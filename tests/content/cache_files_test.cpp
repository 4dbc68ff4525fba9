/*
 * Writes what is known about a map, and its pictures, to a file in the home folder, reads it back
 * and checks both the bytes and the values. The fixture's Write and Bytes go past the tested
 * functions, so a test can damage the file or see exactly what was stored. The readers answer a
 * missing, cut or senseless file with an assert_exception, whereas an empty description or a map
 * without positions is accepted.
 */
#include "content/cache_files.h"

#include "base/checks.h"
#include "support/window_test.h"

#include <wx/utils.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace
{
class CacheFiles : public WindowTest
{
protected:
    // The stream is a temporary and closes at the end of the statement, so the bytes are in the
    // file when the method returns.
    void Write(const std::string& bytes) { std::ofstream(path.utf8_string(), std::ios::binary) << bytes; }

    std::string Bytes()
    {
        std::stringstream bytes;
        bytes << std::ifstream(path.utf8_string(), std::ios::binary).rdbuf();
        return bytes.str();
    }

    wxString path = wxGetHomeDir() + "/Delta-12.infoex";
};

/// What the file holds for this map, up to its description.
const std::string delta = "Jürgen & Söhne\n20\n130\n1.23457\n500\n-5\n25\n4096\n2048\n2\n10-20 -5-30 \n";
} // namespace

TEST_F(CacheFiles, KeepWhatIsKnownAboutAMap)
{
    MapInfo info;
    info.author = wxString::FromUTF8("Jürgen\n& Söhne");
    info.description = "Two rivers.\r\n\r\nNo bridge";
    info.tidalStrength = 20;
    info.gravity = 130;
    info.maxMetal = 1.23456789f;
    info.extractorRadius = 500;
    info.minWind = -5;
    info.maxWind = 25;
    info.width = 4096;
    info.height = 2048;
    info.posCount = 2;
    info.positions[0] = {10, 20};
    info.positions[1] = {-5, 30};
    SetCacheMapInfo(path, info);
    // The author's line break has become a space, and the empty line in the description is gone.
    // Positions are written as x-y with a space behind each, so in "-5-30" the first minus is a
    // sign and the second parts the numbers.
    EXPECT_EQ(Bytes(), delta + "Two rivers.\nNo bridge\n");

    const MapInfo read = GetCacheMapInfo(path);
    EXPECT_EQ(read.author, wxString::FromUTF8("Jürgen & Söhne"));
    EXPECT_EQ(read.description, "Two rivers.\nNo bridge\n");
    // The file holds six significant digits, so 1.23456789 comes back as 1.23457.
    EXPECT_FLOAT_EQ(read.maxMetal, 1.23457f);
    EXPECT_EQ(read.minWind, -5);
    EXPECT_EQ(read.height, 2048);
    EXPECT_EQ(read.posCount, 2);
    EXPECT_EQ(read.positions[0].y, 20);
    EXPECT_EQ(read.positions[1].x, -5);
    EXPECT_EQ(read.positions[1].y, 30);
}

TEST_F(CacheFiles, OfAMapWithoutPositionsAndDescriptionAreComplete)
{
    SetCacheMapInfo(path, {});
    EXPECT_EQ(GetCacheMapInfo(path).posCount, 0);
}

TEST_F(CacheFiles, ThatAreDamagedAreRefused)
{
    // Among these are a text that ends too early, one that promises two positions and has one, and
    // counts of 17 and -1.
    const std::string damaged[] = {"",
                                   "Ann\n1\n2\n",
                                   "a\n1\n2\n3\n4\n5\n6\n7\n8\n2\n10-20 \n",
                                   "a\n1\n2\n3\n4\n5\n6\n7\n8\n17\n" + std::string(17, ' '),
                                   "a\n1\n2\n3\n4\n5\n6\n7\n8\n-1\n\n",
                                   std::string(400, '\0')};
    EXPECT_THROW(GetCacheMapInfo(path), assert_exception);
    // GetCacheFile is tried with these two alone; the other damaged texts go to the readers that
    // know a format.
    for (const std::string& bytes : {std::string(), std::string(400, '\0')})
    {
        Write(bytes);
        EXPECT_THROW(GetCacheFile(path), assert_exception);
    }
    for (const std::string& bytes : damaged)
    {
        Write(bytes);
        EXPECT_THROW(GetCacheMapInfo(path), assert_exception) << bytes;
        EXPECT_THROW(GetCacheImage(path), assert_exception) << bytes;
    }
}

TEST_F(CacheFiles, KeepPictures)
{
    wxInitAllImageHandlers();
    wxImage image(3, 2);
    // The last pixel of the last row, so a picture with exchanged sides or missing rows would not
    // pass.
    image.SetRGB(2, 1, 10, 200, 30);
    SetCacheImage(path, image);
    const wxImage read = GetCacheImage(path);
    EXPECT_EQ(read.GetSize(), wxSize(3, 2));
    EXPECT_EQ(read.GetGreen(2, 1), 200);

    // Keeps the first 60 bytes, a picture that breaks off.
    Write(Bytes().substr(0, 60));
    EXPECT_THROW(GetCacheImage(path), assert_exception);

    // Nothing to report when it can't be written.
    SetCacheImage(path + "/no/such/folder", image);
}
