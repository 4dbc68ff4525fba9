#include "content/orvel_garvik_lib.h"

#include "base/checks.h"

#include <wx/dynlib.h>

OrvelGarvikLib::OrvelGarvikLib() = default;
OrvelGarvikLib::~OrvelGarvikLib() = default;

bool OrvelGarvikLib::IsLoaded() const
{
    NotBuilt();
}

void OrvelGarvikLib::Load(const wxString&, const wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::Unload()
{
    NotBuilt();
}

std::map<wxString, wxString> OrvelGarvikLib::GetOrvelVersionList(const std::map<wxString, wxString>&)
{
    NotBuilt();
}

bool OrvelGarvikLib::SupportsFeature(GarvikFeature)
{
    NotBuilt();
}

void OrvelGarvikLib::ClearCurrentMod()
{
    NotBuilt();
}

void OrvelGarvikLib::SetCurrentMod(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetSkirmishAICount(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetModOptionCount(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetModValidMapCount(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetLuaAICount(const wxString&)
{
    NotBuilt();
}

wxArrayString OrvelGarvikLib::GetSides(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetMapCount()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetMapName(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetMapChecksum(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetMapArchiveCount(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetMapArchiveName(int)
{
    NotBuilt();
}

wxArrayString OrvelGarvikLib::GetMapArchiveList(int)
{
    NotBuilt();
}

MapInfo OrvelGarvikLib::GetMapInfoEx(const wxString&, int)
{
    NotBuilt();
}

wxImage OrvelGarvikLib::GetMinimap(const wxString&)
{
    NotBuilt();
}

wxImage OrvelGarvikLib::GetMetalmap(const wxString&)
{
    NotBuilt();
}

wxImage OrvelGarvikLib::GetHeightmap(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetPrimaryModCount()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModName(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetPrimaryModIndex(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetPrimaryModChecksum(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetPrimaryModChecksumFromName(const wxString&)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModArchive(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetPrimaryModArchiveCount(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModArchiveList(int)
{
    NotBuilt();
}

wxArrayString OrvelGarvikLib::GetModArchiveList(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModDescription(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModShortGame(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModGame(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModMutator(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModVersion(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetPrimaryModShortName(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetModValidMap(int)
{
    NotBuilt();
}

int OrvelGarvikLib::ProcessUnitsNoChecksum()
{
    NotBuilt();
}

int OrvelGarvikLib::GetUnitCount()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetUnitName(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetFullUnitName(int)
{
    NotBuilt();
}

wxArrayString OrvelGarvikLib::GetAIInfo(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetLuaAIName(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetLuaAIDesc(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetMapOptionCount(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetSkirmishAIOptionCount(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionKey(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionName(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionDesc(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetOptionType(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionSection(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionStyle(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetOptionBoolDef(int)
{
    NotBuilt();
}

float OrvelGarvikLib::GetOptionNumberDef(int)
{
    NotBuilt();
}

float OrvelGarvikLib::GetOptionNumberMin(int)
{
    NotBuilt();
}

float OrvelGarvikLib::GetOptionNumberMax(int)
{
    NotBuilt();
}

float OrvelGarvikLib::GetOptionNumberStep(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionStringDef(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetOptionStringMaxLen(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetOptionListCount(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionListDef(int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionListItemKey(int, int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionListItemName(int, int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOptionListItemDesc(int, int)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOrvelVersion()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOrvelConfigFile()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetWritableDataDirectory()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetOrvelConfigString(const wxString&, const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetOrvelConfigInt(const wxString&, int)
{
    NotBuilt();
}

float OrvelGarvikLib::GetOrvelConfigFloat(const wxString&, float)
{
    NotBuilt();
}

void OrvelGarvikLib::SetOrvelConfigString(const wxString&, const wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::SetOrvelConfigInt(const wxString&, int)
{
    NotBuilt();
}

void OrvelGarvikLib::SetOrvelConfigFloat(const wxString&, float)
{
    NotBuilt();
}

void OrvelGarvikLib::AddAllArchives(const wxString&)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetArchivePath(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::OpenArchive(const wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::CloseArchive(int)
{
    NotBuilt();
}

bool OrvelGarvikLib::FindFilesArchive(int, int, wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::OpenArchiveFile(int, const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::SizeArchiveFile(int, int)
{
    NotBuilt();
}

int OrvelGarvikLib::ReadArchiveFile(int, int, void*, int)
{
    NotBuilt();
}

void OrvelGarvikLib::CloseArchiveFile(int, int)
{
    NotBuilt();
}

int OrvelGarvikLib::OpenFileVFS(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::FileSizeVFS(int)
{
    NotBuilt();
}

int OrvelGarvikLib::ReadFileVFS(int, void*, int)
{
    NotBuilt();
}

void OrvelGarvikLib::CloseFileVFS(int)
{
    NotBuilt();
}

int OrvelGarvikLib::InitFindVFS(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::FindFilesVFS(int, wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::RaiseNextError()
{
    NotBuilt();
}

wxArrayString OrvelGarvikLib::GetGarvikErrors()
{
    NotBuilt();
}

bool OrvelGarvikLib::OpenFile(const wxString&, const wxString&, const wxString&)
{
    NotBuilt();
}

bool OrvelGarvikLib::OpenSource(const wxString&, const wxString&)
{
    NotBuilt();
}

bool OrvelGarvikLib::Execute()
{
    NotBuilt();
}

wxString OrvelGarvikLib::ErrorLog()
{
    NotBuilt();
}

void OrvelGarvikLib::Close()
{
    NotBuilt();
}

bool OrvelGarvikLib::RootTable()
{
    NotBuilt();
}

bool OrvelGarvikLib::RootTableExpr(const wxString&)
{
    NotBuilt();
}

bool OrvelGarvikLib::SubTableStr(const wxString&)
{
    NotBuilt();
}

bool OrvelGarvikLib::SubTableInt(int)
{
    NotBuilt();
}

bool OrvelGarvikLib::SubTableExpr(const wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::PopTable()
{
    NotBuilt();
}

bool OrvelGarvikLib::GetKeyExistsStr(const wxString&)
{
    NotBuilt();
}

bool OrvelGarvikLib::GetKeyExistsInt(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetStrKeyType(const wxString&)
{
    NotBuilt();
}

int OrvelGarvikLib::GetIntKeyType(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetStrKeyListCount()
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetStrKeyListEntry(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetIntKeyListCount()
{
    NotBuilt();
}

int OrvelGarvikLib::GetIntKeyListEntry(int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetStrKeyIntVal(const wxString&, int)
{
    NotBuilt();
}

int OrvelGarvikLib::GetIntKeyIntVal(int, int)
{
    NotBuilt();
}

bool OrvelGarvikLib::GetStrKeyBoolVal(const wxString&, bool)
{
    NotBuilt();
}

bool OrvelGarvikLib::GetIntKeyBoolVal(int, bool)
{
    NotBuilt();
}

float OrvelGarvikLib::GetStrKeyFloatVal(const wxString&, float)
{
    NotBuilt();
}

float OrvelGarvikLib::GetIntKeyFloatVal(int, float)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetStrKeyStrVal(const wxString&, const wxString&)
{
    NotBuilt();
}

wxString OrvelGarvikLib::GetIntKeyStrVal(int, const wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::AddTableStr(const wxString&, bool)
{
    NotBuilt();
}

void OrvelGarvikLib::AddTableInt(int, bool)
{
    NotBuilt();
}

void OrvelGarvikLib::EndTable()
{
    NotBuilt();
}

void OrvelGarvikLib::AddStrKeyIntVal(const wxString&, int)
{
    NotBuilt();
}

void OrvelGarvikLib::AddIntKeyIntVal(int, int)
{
    NotBuilt();
}

void OrvelGarvikLib::AddStrKeyBoolVal(const wxString&, bool)
{
    NotBuilt();
}

void OrvelGarvikLib::AddIntKeyBoolVal(int, bool)
{
    NotBuilt();
}

void OrvelGarvikLib::AddStrKeyFloatVal(const wxString&, float)
{
    NotBuilt();
}

void OrvelGarvikLib::AddIntKeyFloatVal(int, float)
{
    NotBuilt();
}

void OrvelGarvikLib::AddStrKeyStrVal(const wxString&, const wxString&)
{
    NotBuilt();
}

void OrvelGarvikLib::AddIntKeyStrVal(int, const wxString&)
{
    NotBuilt();
}

OrvelGarvikLib& garviklib()
{
    NotBuilt();
}
