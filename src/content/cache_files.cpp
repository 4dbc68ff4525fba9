#include "content/cache_files.h"

#include "base/checks.h"
#include "base/convert.h"
#include "base/safe_text.h"

#include <wx/ffile.h>
#include <wx/file.h>
#include <wx/textbuf.h>
#include <wx/tokenzr.h>
#include <wx/wfstream.h>

namespace
{
/// The numbers of a map in the order of their lines, between the author and the start positions.
constexpr int author_line = 0;
constexpr int metal_line = 3;
constexpr int positions_line = 10;
constexpr struct
{
    int line;
    int MapInfo::*number;
} number_lines[] = {{1, &MapInfo::tidalStrength}, {2, &MapInfo::gravity}, {4, &MapInfo::extractorRadius},
                    {5, &MapInfo::minWind},       {6, &MapInfo::maxWind}, {7, &MapInfo::width},
                    {8, &MapInfo::height},        {9, &MapInfo::posCount}};

/// "10-20" and "-5-20": the separator is the first "-" that can't be a sign.
StartPos ReadPosition(const wxString& text)
{
    const size_t separator = std::min(text.find('-', 1), text.length());
    return {static_cast<int>(StringToLong(text.substr(0, separator))),
            static_cast<int>(StringToLong(text.Mid(separator + 1)))};
}
} // namespace

wxArrayString GetCacheFile(const wxString& path)
{
    wxString text;
    ASSERT_EXCEPTION(wxFileExists(path) && wxFFile(path).ReadAll(&text, wxConvAuto()),
                     wxString::Format("cache file( %s ) not found", path));
    // A power cut may leave nothing, or zeros.
    ASSERT_EXCEPTION(!text.empty() && text.find('\0') == text.npos,
                     wxString::Format("cache file( %s ) is damaged", path));
    wxArrayString lines =
        wxStringTokenize(wxTextBuffer::Translate(text, wxTextFileType_Unix), "\n", wxTOKEN_RET_EMPTY_ALL);
    // What follows the last line end is no line.
    if (lines.back().empty())
        lines.pop_back();
    return lines;
}

void SetCacheFile(const wxString& path, const wxArrayString& lines)
{
    if (path.empty())
        return;
    wxString text;
    for (const wxString& line : lines)
        text += line + wxTextBuffer::GetEOL();
    wxTempFile file(path);
    if (file.IsOpened() && file.Write(text, wxConvUTF8))
        file.Commit();
}

wxImage GetCacheImage(const wxString& path)
{
    ASSERT_EXCEPTION(wxFileExists(path), "File cached image does not exist");
    wxFileInputStream stream(path);
    wxImage image;
    image.SetLoadFlags(image.GetLoadFlags() & ~wxImage::Load_Verbose); // no box for a damaged one
    image.LoadFile(stream, wxBITMAP_TYPE_PNG);
    ASSERT_EXCEPTION(image.IsOk(), "Failed to load cache image");
    return image;
}

void SetCacheImage(const wxString& path, const wxImage& image)
{
    if (path.empty())
        return;
    // Only borrows the pixels: setting an option would copy those of a shared picture.
    wxImage packed(image.GetSize(), image.GetData(), true);
    if (image.HasAlpha())
        packed.SetAlpha(image.GetAlpha(), true);
    // The player waits for this, and packing as the toolkit likes takes several times as long.
    constexpr int difference_to_row_above = 0x20;
    packed.SetOption(wxIMAGE_OPTION_PNG_COMPRESSION_LEVEL, 1);
    packed.SetOption(wxIMAGE_OPTION_PNG_FILTER, difference_to_row_above);
    wxTempFileOutputStream stream(path);
    if (stream.IsOk() && packed.SaveFile(stream, wxBITMAP_TYPE_PNG))
        stream.Commit();
}

MapInfo GetCacheMapInfo(const wxString& path)
{
    const wxArrayString lines = GetCacheFile(path);
    ASSERT_EXCEPTION(lines.size() > positions_line, "not enough lines found in cache info ex");

    MapInfo info;
    info.author = lines[author_line];
    info.maxMetal = static_cast<float>(StringToDouble(lines[metal_line]));
    for (const auto& [line, number] : number_lines)
        info.*number = static_cast<int>(StringToLong(lines[line]));

    const wxArrayString positions = wxStringTokenize(lines[positions_line], " ", wxTOKEN_RET_EMPTY);
    ASSERT_EXCEPTION(info.posCount >= 0 && info.posCount <= static_cast<int>(info.positions.size()) &&
                         info.posCount <= static_cast<int>(positions.size()),
                     "wrong number of start positions in cache info ex");
    for (int i = 0; i < info.posCount; ++i)
        info.positions[i] = ReadPosition(positions[i]);

    for (size_t line = positions_line + 1; line < lines.size(); ++line)
        info.description += lines[line] + "\n";
    return info;
}

void SetCacheMapInfo(const wxString& path, const MapInfo& info)
{
    wxArrayString lines;
    lines.Add("", positions_line + 1);
    // A line break in the name would move all lines below it.
    lines[author_line] = OneLine(info.author);
    lines[metal_line] = ConvertToWxString(info.maxMetal);
    for (const auto& [line, number] : number_lines)
        lines[line] = IntToWxString(info.*number);
    for (int i = 0; i < info.posCount; ++i)
        lines[positions_line] += wxString::Format("%d-%d ", info.positions[i].x, info.positions[i].y);
    for (const wxString& line : wxStringTokenize(info.description, "\r\n", wxTOKEN_STRTOK))
        lines.push_back(line);
    SetCacheFile(path, lines);
}
