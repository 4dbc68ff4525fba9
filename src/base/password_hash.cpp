/*
 * Gives the Base64 form of the MD5 digest of the text's UTF-8 bytes.
 */
#include "base/password_hash.h"

#include "base/base64.h"
#include "base/md5.h"

wxString HashPassword(const wxString& password)
{
    const Md5Digest::Bytes digest = Md5(password.utf8_string()).Final().GetBytes();
    return Base64Encode(digest.data(), digest.size());
}
