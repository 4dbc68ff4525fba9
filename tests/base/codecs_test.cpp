/*
 * Compares MD5, CRC-32 and Base64 with published values, and checks that the way the data arrives
 * makes no difference: whole, in portions, from a stream or from a file. Damaged input is tried as
 * well.
 */
#include "base/base64.h"
#include "base/crc32.h"
#include "base/md5.h"

#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

TEST(Md5, GivesThePublishedDigests)
{
    const std::pair<std::string, const char*> cases[] = {
        {"", "d41d8cd98f00b204e9800998ecf8427e"},
        {"a", "0cc175b9c0f1b6a831c399e269772661"},
        {"message digest", "f96b697d7cb7938d525a2f31aaf161d0"},
        {"ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789", "d174ab98d277d9f5a5611c2c9f419d9f"},
        {"12345678901234567890123456789012345678901234567890123456789012345678901234567890",
         "57edf4a22be3c955ac49da2e2107b67a"},
    };
    for (const auto& [text, hex] : cases)
    {
        Md5 md5(text);
        EXPECT_EQ(md5.Final().GetHex(), hex);
        // Final can be asked again and gives the same digest.
        EXPECT_EQ(md5.Final(), Md5Digest::FromHex(hex));
        // Without its first two digits the text has 30 instead of 32, and FromHex answers with a
        // default digest.
        EXPECT_EQ(Md5Digest::FromHex(std::string(hex).substr(2)), Md5Digest());
    }
}

TEST(Md5, PortionsMakeNoDifference)
{
    // Every length around the ends of a block, where the padding differs.
    for (int length = 50; length < 135; ++length)
    {
        const std::string text(length, 'x');
        Md5 portions;
        // Seven does not divide MD5's block of 64 bytes, so portions cross the end of a block: in
        // a longer text the tenth covers bytes 63 to 69.
        for (int i = 0; i < length; i += 7)
            portions.Update(text.substr(i, 7));
        std::istringstream stream(text);
        EXPECT_EQ(portions.Final(), Md5(text).Final());
        EXPECT_EQ(Md5(stream).Final(), Md5(text).Final());
    }
}

TEST(Crc32, GivesThePublishedCheckValue)
{
    Crc32 crc;
    EXPECT_EQ(crc.GetCRC(), 0);
    crc.UpdateData("1234");
    // The check value belongs to "123456789"; giving it in two parts shows that the sum carries on
    // between calls.
    crc.UpdateData("56789");
    EXPECT_EQ(crc.GetCRC(), 0xcbf43926);

    const std::string content(100000, 'x');
    std::ofstream("content") << content;
    Crc32 from_file;
    EXPECT_FALSE(from_file.UpdateFile("missing"));
    EXPECT_TRUE(from_file.UpdateFile("content"));
    // Forgets the digits from above, which would otherwise count into the sum of the content.
    crc.ResetCRC();
    crc.UpdateData(content);
    EXPECT_EQ(from_file.GetCRC(), crc.GetCRC());
}

TEST(Base64, GivesThePublishedTexts)
{
    const std::pair<std::string, const char*> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}};
    for (const auto& [bytes, text] : cases)
    {
        EXPECT_EQ(Base64Encode(bytes.data(), bytes.size()), text);
        EXPECT_EQ(Base64Decode(text), bytes);
    }
    // Encodes the 16 raw bytes and not their hex text. Five groups of three leave one byte over,
    // hence the two signs at the end.
    EXPECT_EQ(Base64Encode(Md5("secret").Final().GetBytes().data(), 16), "Xr3iwEcK8GOQv6kT6hwscZ==");
    // Three characters do not fill a group of four, and the answer is empty rather than a part.
    EXPECT_EQ(Base64Decode("Zg="), "");
}
