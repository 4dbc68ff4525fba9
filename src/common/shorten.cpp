/*
 * The ellipsis comes on top: 301 letters become 300 and "…".
 */
#include "common/shorten.h"

wxString Shorten(const wxString& text, std::size_t most_letters)
{
    return text.length() <= most_letters ? text : text.substr(0, most_letters) + wxUniChar(0x2026);
}
