/*
 * Forwards calls to functions that m_garvik holds as pointers, by way of Bound. Numbers pass
 * through unchanged, while text results come back as wxString. The library keeps state between
 * calls: options are read by number alone after a count call has chosen whose they are, and
 * archives and files are used through the numbers that the open calls return. Such a number has to
 * go back to the matching close call, since nothing here closes it. Two argument checks and the
 * buffer for found names are the only logic added on top.
 */
#include "content/garvik_function.h"

#include "base/checks.h"

#include <array>

// The engine's configuration, options, archives and files.

wxString OrvelGarvikLib::GetOrvelVersion()
{
    return Bound(m_garvik->GetOrvelVersion)();
}

wxString OrvelGarvikLib::GetOrvelConfigFile()
{
    return Bound(m_garvik->GetOrvelConfigFile)();
}

wxString OrvelGarvikLib::GetWritableDataDirectory()
{
    return Bound(m_garvik->GetWritableDataDirectory)();
}

// The default goes to the library with the key. This layer doesn't look whether the key is set, so
// the library alone decides when the default is used.
wxString OrvelGarvikLib::GetOrvelConfigString(const wxString& key, const wxString& default_value)
{
    return Bound(m_garvik->GetOrvelConfigString)(key, default_value);
}

int OrvelGarvikLib::GetOrvelConfigInt(const wxString& key, int default_value)
{
    return Bound(m_garvik->GetOrvelConfigInt)(key, default_value);
}

float OrvelGarvikLib::GetOrvelConfigFloat(const wxString& key, float default_value)
{
    return Bound(m_garvik->GetOrvelConfigFloat)(key, default_value);
}

void OrvelGarvikLib::SetOrvelConfigString(const wxString& key, const wxString& value)
{
    Bound(m_garvik->SetOrvelConfigString)(key, value);
}

void OrvelGarvikLib::SetOrvelConfigInt(const wxString& key, int value)
{
    Bound(m_garvik->SetOrvelConfigInt)(key, value);
}

void OrvelGarvikLib::SetOrvelConfigFloat(const wxString& key, float value)
{
    Bound(m_garvik->SetOrvelConfigFloat)(key, value);
}

int OrvelGarvikLib::GetMapOptionCount(const wxString& mapname)
{
    // The function is bound before the name is checked, so a problem with the binding shows up
    // ahead of one with the argument.
    const auto count = Bound(m_garvik->GetMapOptionCount);
    ASSERT_EXCEPTION(!mapname.empty(), "passing void mapname to garvik");
    return count(mapname);
}

int OrvelGarvikLib::GetSkirmishAIOptionCount(int ai_index)
{
    const auto count = Bound(m_garvik->GetSkirmishAIOptionCount);
    // This count is called straight through its pointer and not through Bound, so the pointer has
    // to be tested first. Calling it while null would be undefined behaviour.
    ASSERT_EXCEPTION(m_garvik->GetSkirmishAICount, "Function was not in garvik library.");
    // Valid indexes run from 0 to the count less one: with 3 AIs, 0 to 2 pass, while -1 and 3
    // fail.
    if (ai_index < 0 || ai_index >= m_garvik->GetSkirmishAICount())
        FailGarvikCheck("aiIndex out of bounds");
    return count(ai_index);
}

// The option is given by number alone, without a map or an AI. The number thus has a meaning only
// for the options the library has at hand, as after GetMapOptionCount or GetSkirmishAIOptionCount.
// The same holds for the other option getters below.
wxString OrvelGarvikLib::GetOptionKey(int option)
{
    return Bound(m_garvik->GetOptionKey)(option);
}

wxString OrvelGarvikLib::GetOptionName(int option)
{
    return Bound(m_garvik->GetOptionName)(option);
}

wxString OrvelGarvikLib::GetOptionDesc(int option)
{
    return Bound(m_garvik->GetOptionDesc)(option);
}

int OrvelGarvikLib::GetOptionType(int option)
{
    return Bound(m_garvik->GetOptionType)(option);
}

wxString OrvelGarvikLib::GetOptionSection(int option)
{
    return Bound(m_garvik->GetOptionSection)(option);
}

wxString OrvelGarvikLib::GetOptionStyle(int option)
{
    return Bound(m_garvik->GetOptionStyle)(option);
}

// The default stays an int, as the library gives it. Callers that want a bool must convert it.
int OrvelGarvikLib::GetOptionBoolDef(int option)
{
    return Bound(m_garvik->GetOptionBoolDef)(option);
}

float OrvelGarvikLib::GetOptionNumberDef(int option)
{
    return Bound(m_garvik->GetOptionNumberDef)(option);
}

float OrvelGarvikLib::GetOptionNumberMin(int option)
{
    return Bound(m_garvik->GetOptionNumberMin)(option);
}

float OrvelGarvikLib::GetOptionNumberMax(int option)
{
    return Bound(m_garvik->GetOptionNumberMax)(option);
}

float OrvelGarvikLib::GetOptionNumberStep(int option)
{
    return Bound(m_garvik->GetOptionNumberStep)(option);
}

wxString OrvelGarvikLib::GetOptionStringDef(int option)
{
    return Bound(m_garvik->GetOptionStringDef)(option);
}

int OrvelGarvikLib::GetOptionStringMaxLen(int option)
{
    return Bound(m_garvik->GetOptionStringMaxLen)(option);
}

int OrvelGarvikLib::GetOptionListCount(int option)
{
    return Bound(m_garvik->GetOptionListCount)(option);
}

wxString OrvelGarvikLib::GetOptionListDef(int option)
{
    return Bound(m_garvik->GetOptionListDef)(option);
}

// Needs two numbers: the option, and the place of the item within that option's list, for which
// GetOptionListCount gives the count.
wxString OrvelGarvikLib::GetOptionListItemKey(int option, int item)
{
    return Bound(m_garvik->GetOptionListItemKey)(option, item);
}

wxString OrvelGarvikLib::GetOptionListItemName(int option, int item)
{
    return Bound(m_garvik->GetOptionListItemName)(option, item);
}

wxString OrvelGarvikLib::GetOptionListItemDesc(int option, int item)
{
    return Bound(m_garvik->GetOptionListItemDesc)(option, item);
}

void OrvelGarvikLib::AddAllArchives(const wxString& archive)
{
    // Unlike the other names in these calls, this one is put into the encoding of the locale
    // first.
    Bound(m_garvik->AddAllArchives)(InLocale(archive));
}

wxString OrvelGarvikLib::GetArchivePath(const wxString& archive)
{
    return Bound(m_garvik->GetArchivePath)(archive);
}

int OrvelGarvikLib::OpenArchive(const wxString& name)
{
    return Bound(m_garvik->OpenArchive)(name);
}

void OrvelGarvikLib::CloseArchive(int archive)
{
    Bound(m_garvik->CloseArchive)(archive);
}

// The file number belongs to this archive, so the later size, read and close calls need both
// numbers.
int OrvelGarvikLib::OpenArchiveFile(int archive, const wxString& name)
{
    return Bound(m_garvik->OpenArchiveFile)(archive, name);
}

int OrvelGarvikLib::SizeArchiveFile(int archive, int file)
{
    return Bound(m_garvik->SizeArchiveFile)(archive, file);
}

// The caller owns the buffer, which must have room for size bytes. The library's result is handed
// on unchecked.
int OrvelGarvikLib::ReadArchiveFile(int archive, int file, void* buffer, int size)
{
    return Bound(m_garvik->ReadArchiveFile)(archive, file, buffer, size);
}

void OrvelGarvikLib::CloseArchiveFile(int archive, int file)
{
    Bound(m_garvik->CloseArchiveFile)(archive, file);
}

// A result of 0 means that the file wasn't found; OrvelGarvik::GetSidePicture relies on this. Any
// other number goes on to FileSizeVFS and ReadFileVFS, and last to CloseFileVFS.
int OrvelGarvikLib::OpenFileVFS(const wxString& name)
{
    return Bound(m_garvik->OpenFileVFS)(name);
}

int OrvelGarvikLib::FileSizeVFS(int file)
{
    return Bound(m_garvik->FileSizeVFS)(file);
}

int OrvelGarvikLib::ReadFileVFS(int file, void* buffer, int size)
{
    return Bound(m_garvik->ReadFileVFS)(file, buffer, size);
}

void OrvelGarvikLib::CloseFileVFS(int file)
{
    Bound(m_garvik->CloseFileVFS)(file);
}

int OrvelGarvikLib::InitFindVFS(const wxString& pattern)
{
    return Bound(m_garvik->InitFindVFS)(pattern);
}

namespace
{
/// Takes the name of a found file. The library hears of one byte less, which stays the NUL at the end.
struct NameBuffer
{
    std::array<char, 1025> bytes = {};
    // Comes to 1024. It is declared after bytes because its initial value is taken from them, and
    // it is an int of its own because FindFilesArchive passes its address.
    int size = bytes.size() - 1;

    wxString Name()
    {
        // Ends the text even if the library filled the buffer to the last byte. If it wrote
        // nothing, the zeroed bytes give an empty name.
        bytes.back() = '\0';
        return wxString::FromUTF8(bytes.data());
    }
};
} // namespace

// The first search number comes from InitFindVFS, and the number returned here is the one for the
// next call. The name is overwritten on each call, whatever the result.
int OrvelGarvikLib::FindFilesVFS(int search, wxString& name)
{
    const auto find = Bound(m_garvik->FindFilesVFS);
    NameBuffer buffer;
    const int next = find(search, buffer.bytes.data(), buffer.size);
    name = buffer.Name();
    return next;
}

bool OrvelGarvikLib::FindFilesArchive(int archive, int file, wxString& name)
{
    const auto find = Bound(m_garvik->FindFilesArchive);
    // A new buffer for each call gives the library the full size again, even if it changed the
    // size through the pointer the last time.
    NameBuffer buffer;
    const bool found = find(archive, file, buffer.bytes.data(), &buffer.size);
    name = buffer.Name();
    return found;
}
