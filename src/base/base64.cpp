/*
 * Wraps the toolkit's Base64 functions; the decoded length is passed on explicitly, so zero bytes
 * survive.
 */
#include "base/base64.h"

#include <wx/base64.h>

wxString Base64Encode(const void* bytes, std::size_t length)
{
    return wxBase64Encode(bytes, length);
}

std::string Base64Decode(const wxString& text)
{
    const wxMemoryBuffer bytes = wxBase64Decode(text);
    return {static_cast<const char*>(bytes.GetData()), bytes.GetDataLen()};
}
