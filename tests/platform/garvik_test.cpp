#include "platform/garvik/garvik.h"

#include "support/content_folder.h"

#include <gtest/gtest.h>

#include <dlfcn.h>

namespace
{
/// The library of a folder, opened as the programs do it: every function by name.
class OpenLibrary
{
public:
    explicit OpenLibrary(const ContentFolder& folder)
        : m_library(dlopen(folder.GetLibrary().utf8_str(), RTLD_NOW | RTLD_LOCAL))
    {
        if (!m_library)
            throw std::runtime_error(dlerror());
#define GARVIK_FUNCTION(result, name, arguments)                                                                       \
    name = reinterpret_cast<decltype(name)>(dlsym(m_library, #name));                                                  \
    if (!name)                                                                                                         \
        missing.push_back(#name);
#include "platform/garvik/garvik_exports.inc"
    }
    ~OpenLibrary()
    {
        UnInit();
        dlclose(m_library);
    }

    std::vector<std::string> GetErrors() const
    {
        std::vector<std::string> errors;
        for (std::string error = GetNextError(); !error.empty(); error = GetNextError())
            errors.push_back(error);
        return errors;
    }

    std::string ReadFile(const char* name) const
    {
        const int file = OpenFileVFS(name);
        if (file == 0)
            return "";
        std::string content(FileSizeVFS(file), '\0');
        EXPECT_EQ(ReadFileVFS(file, content.data(), int(content.size())), int(content.size()));
        CloseFileVFS(file);
        return content;
    }

    /// All names that a search has found.
    std::vector<std::string> Find(int search) const
    {
        std::vector<std::string> names;
        char name[256];
        while ((search = FindFilesVFS(search, name, sizeof name)) != 0)
            names.push_back(name);
        return names;
    }

#define GARVIK_FUNCTION(result, name, arguments) result(*name) arguments;
#include "platform/garvik/garvik_exports.inc"
    std::vector<std::string> missing;

private:
    void* m_library;
};

using Texts = std::vector<std::string>;
} // namespace

TEST(Garvik, HasEveryFunction)
{
    EXPECT_EQ(OpenLibrary(ContentFolder()).missing, Texts());
    EXPECT_EQ(OpenLibrary(ContentFolder("garvik_old.so")).missing,
              (Texts{"GetWritableDataDirectory", "GetInfoMapSize", "SetOrvelConfigString", "GetSkirmishAICount"}));
}

TEST(Garvik, ReadsTheSampleContent)
{
    const ContentFolder folder;
    folder.AddSamples();
    const OpenLibrary garvik(folder);
    ASSERT_EQ(garvik.Init(1, 1), 1);
    EXPECT_EQ(garvik.GetErrors(), Texts());

    Texts maps;
    for (int i = 0; i < garvik.GetMapCount(); ++i)
        maps.push_back(garvik.GetMapName(i));
    EXPECT_EQ(maps, (Texts{"Broken_Ridge.smf", "Night_Moor.smf", "Salt_Flats.smf", "Twin_Rivers.smf"}));
    EXPECT_EQ(garvik.GetMapChecksum(0), 0u);
    EXPECT_NE(garvik.GetMapChecksum(3), 0u);

    char description[GarvikTextSize], author[GarvikTextSize];
    GarvikMapInfo info{};
    info.description = description;
    info.author = author;
    ASSERT_EQ(garvik.GetMapInfoEx("Twin_Rivers.smf", &info, 1), 1);
    EXPECT_STREQ(author, "Marit Oss");
    EXPECT_EQ(info.width, 8 * 512);
    EXPECT_EQ(info.posCount, 4);
    EXPECT_EQ(info.positions[1].x, 3584);

    int width = 0, height = 0;
    EXPECT_EQ(garvik.GetInfoMapSize("Twin_Rivers.smf", "metal", &width, &height), 1);
    EXPECT_EQ(width, 48);
    EXPECT_EQ(garvik.GetInfoMapSize("Salt_Flats.smf", "metal", &width, &height), 0);
    EXPECT_NE(garvik.GetMinimap("Twin_Rivers.smf", 0), nullptr);
    EXPECT_EQ(garvik.GetMinimap("Night_Moor.smf", 0), nullptr);

    EXPECT_EQ(garvik.GetSideCount(), 0) << "no game is prepared yet";
    EXPECT_EQ(garvik.GetPrimaryModCount(), 2);
    const int game = garvik.GetPrimaryModIndex("Iron Dawn 1.2");
    garvik.AddAllArchives(std::string(garvik.GetPrimaryModArchive(game)).c_str());
    EXPECT_EQ(garvik.GetSideCount(), 2);
    EXPECT_STREQ(garvik.GetSideName(1), "Moon");
    while (garvik.ProcessUnitsNoChecksum() != 0)
        ;
    EXPECT_EQ(garvik.GetUnitCount(), 6);
    EXPECT_STREQ(garvik.GetFullUnitName(2), "Heat Tower");
    EXPECT_EQ(garvik.GetSkirmishAICount(), 2);
    EXPECT_EQ(garvik.GetModOptionCount(), 7);
    EXPECT_EQ(garvik.GetOptionType(4), GarvikListOption);
    EXPECT_STREQ(garvik.GetOptionListItemName(4, 1), "Leader lost");
    EXPECT_TRUE(garvik.ReadFile("sidepics\\Sun.BMP").starts_with("BM"));
    EXPECT_EQ(garvik.Find(garvik.InitFindVFS("SidePics/*.bmp")), (Texts{"SidePics/MOON.bmp", "SidePics/SUN.bmp"}));
}
