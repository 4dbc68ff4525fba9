/*
 * Reads maps, games, units and AIs from the library by index, through the pointers in m_garvik and
 * Bound. Lists are put together from two calls, one that counts for a given index and one that
 * reads an entry by its number alone. The count must therefore come first, with no count for
 * another item in between. Most indexes go to the library unchecked; GetPrimaryModArchive and
 * GetAIInfo test theirs. Errors that the library has stored are fetched one at a time, until an
 * empty text says that there are no more.
 */
#include "content/garvik_function.h"

#include "base/convert.h"

// Maps, games, units and AIs by their indexes, and the library's own errors.

int OrvelGarvikLib::GetMapCount()
{
    return Bound(m_garvik->GetMapCount)();
}

wxString OrvelGarvikLib::GetMapName(int index)
{
    return Bound(m_garvik->GetMapName)(index);
}

wxString OrvelGarvikLib::GetMapChecksum(int index)
{
    // The cast makes large checksums negative: 4294967295 becomes -1, and the text is made from
    // that. Anything compared with this text must have gone through the same cast.
    return IntToWxString(static_cast<int>(Bound(m_garvik->GetMapChecksum)(index)));
}

// The library counts the archives of a map by its name, so the index is first turned into a name.
// Both functions are bound before either is called.
int OrvelGarvikLib::GetMapArchiveCount(int index)
{
    const auto count = Bound(m_garvik->GetMapArchiveCount);
    const auto name = Bound(m_garvik->GetMapName);
    return count(name.Call(index));
}

wxString OrvelGarvikLib::GetMapArchiveName(int archive)
{
    return Bound(m_garvik->GetMapArchiveName)(archive);
}

wxArrayString OrvelGarvikLib::GetMapArchiveList(int index)
{
    wxArrayString archives;
    // The count is taken once, before the first name is read. GetMapArchiveName isn't told the
    // map, so it depends on this call having come first.
    for (int archive = 0, count = GetMapArchiveCount(index); archive < count; ++archive)
        archives.push_back(GetMapArchiveName(archive));
    return archives;
}

int OrvelGarvikLib::GetPrimaryModCount()
{
    return Bound(m_garvik->GetPrimaryModCount)();
}

wxString OrvelGarvikLib::GetPrimaryModName(int index)
{
    return Bound(m_garvik->GetPrimaryModName)(index);
}

// The result isn't checked here. A caller should test it before using it as an index, as the
// getters by index mostly pass it on as it is.
int OrvelGarvikLib::GetPrimaryModIndex(const wxString& modname)
{
    return Bound(m_garvik->GetPrimaryModIndex)(modname);
}

int OrvelGarvikLib::GetPrimaryModChecksum(int index)
{
    return static_cast<int>(Bound(m_garvik->GetPrimaryModChecksum)(index));
}

// Uses the same cast to int as GetPrimaryModChecksum, so the two results can be compared directly.
int OrvelGarvikLib::GetPrimaryModChecksumFromName(const wxString& modname)
{
    return static_cast<int>(Bound(m_garvik->GetPrimaryModChecksumFromName)(modname));
}

wxString OrvelGarvikLib::GetPrimaryModArchive(int index)
{
    const auto archive = Bound(m_garvik->GetPrimaryModArchive);
    const auto count = Bound(m_garvik->GetPrimaryModCount);
    const int mods = count();
    // With 5 games, 0 to 4 pass, while -1 and 5 fail. With none, every index fails.
    if (index < 0 || index >= mods)
        FailGarvikCheck("index out of bounds");
    return archive(index);
}

int OrvelGarvikLib::GetPrimaryModArchiveCount(int index)
{
    return Bound(m_garvik->GetPrimaryModArchiveCount)(index);
}

// Gives a single archive name, the one with this number, and not a list. GetModArchiveList
// collects them.
wxString OrvelGarvikLib::GetPrimaryModArchiveList(int archive)
{
    return Bound(m_garvik->GetPrimaryModArchiveList)(archive);
}

wxArrayString OrvelGarvikLib::GetModArchiveList(int index)
{
    wxArrayString archives;
    // Works as GetMapArchiveList does: counting for the game comes first, because the reads that
    // follow only pass the number of the archive.
    for (int archive = 0, count = GetPrimaryModArchiveCount(index); archive < count; ++archive)
        archives.push_back(GetPrimaryModArchiveList(archive));
    return archives;
}

wxString OrvelGarvikLib::GetPrimaryModDescription(int index)
{
    return Bound(m_garvik->GetPrimaryModDescription)(index);
}

wxString OrvelGarvikLib::GetPrimaryModShortGame(int index)
{
    return Bound(m_garvik->GetPrimaryModShortGame)(index);
}

wxString OrvelGarvikLib::GetPrimaryModGame(int index)
{
    return Bound(m_garvik->GetPrimaryModGame)(index);
}

wxString OrvelGarvikLib::GetPrimaryModMutator(int index)
{
    return Bound(m_garvik->GetPrimaryModMutator)(index);
}

wxString OrvelGarvikLib::GetPrimaryModVersion(int index)
{
    return Bound(m_garvik->GetPrimaryModVersion)(index);
}

wxString OrvelGarvikLib::GetPrimaryModShortName(int index)
{
    return Bound(m_garvik->GetPrimaryModShortName)(index);
}

wxString OrvelGarvikLib::GetModValidMap(int index)
{
    return Bound(m_garvik->GetModValidMap)(index);
}

int OrvelGarvikLib::ProcessUnitsNoChecksum()
{
    return Bound(m_garvik->ProcessUnitsNoChecksum)();
}

int OrvelGarvikLib::GetUnitCount()
{
    return Bound(m_garvik->GetUnitCount)();
}

wxString OrvelGarvikLib::GetUnitName(int index)
{
    return Bound(m_garvik->GetUnitName)(index);
}

wxString OrvelGarvikLib::GetFullUnitName(int index)
{
    return Bound(m_garvik->GetFullUnitName)(index);
}

// Returns a flat array with three texts for each info: key, value and description, in this order.
// Info 2 is found at places 6, 7 and 8, and the length is three times the count of infos.
wxArrayString OrvelGarvikLib::GetAIInfo(int ai_index)
{
    const auto ai_count = Bound(m_garvik->GetSkirmishAICount);
    const auto info_count = Bound(m_garvik->GetSkirmishAIInfoCount);
    const auto description = Bound(m_garvik->GetInfoDescription);
    const auto key = Bound(m_garvik->GetInfoKey);
    const auto value = Bound(m_garvik->GetInfoValue);
    if (ai_index < 0 || ai_index >= ai_count())
        FailGarvikCheck("aiIndex out of bounds");

    wxArrayString infos;
    // The infos are read without naming the AI, so info_count with its index has to be called
    // before key, value and description.
    for (int info = 0, count = info_count(ai_index); info < count; ++info)
    {
        infos.push_back(key(info));
        infos.push_back(value(info));
        infos.push_back(description(info));
    }
    return infos;
}

wxString OrvelGarvikLib::GetLuaAIName(int index)
{
    return Bound(m_garvik->GetLuaAIName)(index);
}

wxString OrvelGarvikLib::GetLuaAIDesc(int index)
{
    return Bound(m_garvik->GetLuaAIDesc)(index);
}

// Takes one error from the library and reports it as a failed check. The text isn't tested, so the
// check fails even when it is empty.
void OrvelGarvikLib::RaiseNextError()
{
    const auto next_error = Bound(m_garvik->GetNextError);
    FailGarvikCheck(next_error());
}

wxArrayString OrvelGarvikLib::GetGarvikErrors()
{
    wxArrayString errors;
    try
    {
        const auto next_error = Bound(m_garvik->GetNextError);
        // Each call fetches a further error, so the loop empties the library's store, and a second
        // call of this method doesn't give the same errors again.
        for (wxString error = next_error(); !error.empty(); error = next_error())
            errors.push_back(error);
    }
    catch (const garvik_assert& failure)
    {
        // A failure while binding or fetching becomes the last entry, after the errors already
        // collected. Callers get a list instead of this exception.
        errors.push_back(wxString::FromUTF8(failure.what()));
    }
    return errors;
}
