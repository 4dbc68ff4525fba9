/*
 * Makes the same 8 x 8 picture in eight files and checks what DecodePicture returns for them:
 * right colours, whole pictures on several threads, nothing above the size limit, and no crash on
 * damaged bytes. Formats the toolkit can write come from PictureFile, the others are put together
 * by hand.
 */
#include "common/decode_picture.h"

#include "base/base64.h"

#include <wx/mstream.h>

#include <gtest/gtest.h>

#include <atomic>
#include <random>
#include <thread>

namespace
{
std::string FileOf(const wxImage& picture, wxBitmapType type)
{
    wxMemoryOutputStream stream;
    picture.SaveFile(stream, type);
    std::string bytes(stream.GetSize(), '\0');
    stream.CopyTo(bytes.data(), bytes.size());
    return bytes;
}

/// 8 x 8, blue but for the red quarter at the top left.
std::string PictureFile(wxBitmapType type)
{
    wxImage picture(8, 8);
    picture.SetRGB(wxRect(0, 0, 8, 8), 0, 0, 255);
    picture.SetRGB(wxRect(0, 0, 4, 4), 255, 0, 0);
    return FileOf(picture, type);
}

/// The same, with a header that has nothing but the size and the packing.
std::string DdsFile()
{
    // The header is 128 bytes and each of the four blocks is 8, which makes 160 in all.
    std::string bytes(128, '\0');
    bytes.replace(0, 4, "DDS ").replace(84, 4, "DXT1");
    bytes[12] = bytes[16] = 8;
    // The length is given because a block can begin with a zero byte, which would end the string
    // at once.
    for (const char* block : {"\x00\xF8", "\x1F\x00", "\x1F\x00", "\x1F\x00"})
        bytes += std::string(block, 2) + std::string(6, '\0');
    return bytes;
}

/// The same with one bit in each of four planes, which the toolkit can't read.
std::string SixteenColorPcxFile()
{
    std::string bytes(128, '\0');
    bytes.replace(0, 4, "\x0A\x05\x01\x01");
    bytes[8] = bytes[10] = 7;
    bytes[16 + 2] = bytes[16 + 3] = '\xFF';
    bytes[65] = 4;
    bytes[66] = 2;
    // A byte with both top bits set is read as a run length, so 0xF0 has to be written as a run of
    // one. Both kinds of row unpack to 8 bytes, 2 for each of the four planes.
    for (int row = 0; row < 8; ++row)
        bytes += (row < 4 ? std::string("\xC1\xF0") : std::string(1, '\0')) + std::string(7, '\0');
    return bytes;
}

/// The same with its rows in four passes.
std::string GifFile()
{
    return Base64Decode("R0lGODlhCAAIAPAAAP8AAAAA/yH5BAAAAAAALAAAAAAIAAgAQAILhBGpm4cM3ZKwwgIAOw==");
}

std::vector<std::string> FilesOfAllFormats()
{
    // SaveFile finds no way to write a format until its handler is registered, so this comes
    // before the files are made.
    wxImage::InitStandardHandlers();
    wxInitAllImageHandlers();
    return {PictureFile(wxBITMAP_TYPE_PNG), PictureFile(wxBITMAP_TYPE_JPEG),
            PictureFile(wxBITMAP_TYPE_BMP), PictureFile(wxBITMAP_TYPE_PCX),
            PictureFile(wxBITMAP_TYPE_TGA), DdsFile(),
            SixteenColorPcxFile(),          GifFile()};
}
} // namespace

TEST(DecodedPictures, AreShownAsTheFileHasThem)
{
    int format = 0;
    for (const std::string& file : FilesOfAllFormats())
    {
        SCOPED_TRACE(format++);
        const wxImage picture = DecodePicture(file);
        ASSERT_TRUE(picture.IsOk());
        ASSERT_EQ(picture.GetSize(), wxSize(8, 8));
        // The limits are wide because JPEG changes colours slightly. The corners at the top right
        // and bottom left would show a red quarter that has landed on the wrong side.
        EXPECT_GT(picture.GetRed(0, 0), 150);
        EXPECT_LT(picture.GetRed(7, 0), 100);
        EXPECT_LT(picture.GetRed(0, 7), 100);
    }
}

TEST(DecodedPictures, ComeWholeToManyThreadsAtOnce)
{
    std::atomic<int> whole = 0;
    {
        // The threads join when this block ends, so the count is complete when it is read: 4
        // threads with 200 rounds each give 800. Each thread has its own copy of the file, as the
        // list is gone after the loop.
        std::vector<std::jthread> threads;
        for (const std::string& file : {DdsFile(), SixteenColorPcxFile(), DdsFile(), SixteenColorPcxFile()})
            threads.emplace_back(
                [&whole, file]
                {
                    for (int round = 0; round < 200; ++round)
                        whole += DecodePicture(file).GetSize() == wxSize(8, 8);
                });
    }
    EXPECT_EQ(whole, 800);
}

TEST(DecodedPictures, AreNoLargerThanThePlayerWaitsFor)
{
    wxInitAllImageHandlers();
    for (const wxBitmapType type : {wxBITMAP_TYPE_PNG, wxBITMAP_TYPE_JPEG})
    {
        // A side may have 4096 pixels but not 4097. The other side is 1, so the pictures stay
        // small in memory and only the length can be the reason to refuse them.
        EXPECT_TRUE(DecodePicture(FileOf(wxImage(4096, 1), type)).IsOk());
        EXPECT_FALSE(DecodePicture(FileOf(wxImage(4097, 1), type)).IsOk());
        EXPECT_FALSE(DecodePicture(FileOf(wxImage(1, 4097), type)).IsOk());
    }
    std::string gif = GifFile();
    // This is the high byte of the height, and the low one stays 8: 32 * 256 + 8 = 8200.
    gif[9] = '\x20'; // 8200 pixels high
    EXPECT_FALSE(DecodePicture(gif).IsOk());
}

TEST(DecodedPictures, SurviveDamage)
{
    EXPECT_FALSE(DecodePicture("").IsOk());
    EXPECT_FALSE(DecodePicture("P3\n1 1\n0\n1 1 1\n").IsOk());
    // The cut at 150 of 160 bytes falls into the third block.
    EXPECT_FALSE(DecodePicture(DdsFile().substr(0, 150)).IsOk());
    // The fixed seed repeats the same damage in every run, so a failure can be found again.
    std::mt19937 random(1);
    for (const std::string& file : FilesOfAllFormats())
        for (int round = 0; round < 300; ++round)
        {
            // Every tenth round also cuts the file. At least one byte is left, as the remainder
            // below can't be taken by a size of 0.
            std::string damaged = round % 10 == 0 ? file.substr(0, 1 + random() % file.size()) : file;
            for (int i = 0; i < 3; ++i)
                damaged[random() % damaged.size()] = static_cast<char>(random());
            DecodePicture(damaged);
        }
}
