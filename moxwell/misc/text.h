#pragma once

#include <wx/string.h>

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Splitting, joining and converting texts.

class wxDateTime;
class wxItemContainerImmutable;

/// Cuts the text at each of the delimiters. Empty items stay, also the last: an empty text is one empty item.
std::vector<wxString> ParseDelimited(const wxString& text, const wxString& delimiter,
                                     const wxString& second_delimiter = "");
/// The items from `first` on. The result never ends with the separator that its last item ends with.
wxString JoinStringList(const std::vector<wxString>& items, const wxString& separator, std::size_t first = 0);
/// The words from `first` on, with a blank between them.
wxString MakeSentence(const std::vector<wxString>& words, std::size_t first);

wxString StringNChar(wxUniChar character, int count);
/// So many carriage returns.
wxString CreateStrings(int count);
wxString EnumerateSpaces(int count);

/// Up to eight digits: "FFFFFFFF" is -1. Throws `std::invalid_argument` for anything else.
int HexToInt(const wxString& digits);

/// Whether the lobby server takes this character in a name.
bool VerifyChar(wxUniChar character);
bool VerifyName(const wxString& name);

/// Without regard to case.
bool Contains(const wxString& text, const std::vector<wxString>& items);
/// The first item of the box with that name in any case; -1 when there is none.
int MapColorNameToIndex(const wxString& name, const wxItemContainerImmutable& box);
/// The first position of the value; -1 when there is none.
int GetColorIndex(const std::vector<int>& colors, int value);

/// Kilobytes without a unit: "1.50".
wxString FormatFileSize(std::int64_t bytes);
/// "999 bytes", "0.98 KB", "0.95 MB".
wxString FormatFileSize2(std::int64_t bytes);

/// Both are empty when the text has no "/".
wxString ExtractAfterLastSlash(const wxString& text);
wxString ExtractBeforeLastSlash(const wxString& text);

/// Behind the scheme, blanks become "%20" and each run of slashes one slash.
[[nodiscard]] wxString FixURL(const wxString& url);
/// "+" is a blank, and the "%" codes are bytes of UTF-8. Throws `std::invalid_argument` for a broken code.
wxString URLDecode(const wxString& text);

/// The text of bytes from a file or a web site: UTF-8, else Latin-1.
wxString DecodeText(std::string_view bytes);
/// Replaces every occurrence, whatever its case. What is put in is not searched again.
[[nodiscard]] wxString ReplaceIgnoringCase(const wxString& text, const wxString& pattern, const wxString& replacement);
/// The text as it may stand in a page or an attribute. "[" is coded too: templates have their placeholders in brackets.
wxString EscapeHtml(const wxString& text);

/// Takes the date and time that `utc` shows for universal time, and gives what the clocks here showed then.
wxDateTime UTCTimeToLocalTime(const wxDateTime& utc);
