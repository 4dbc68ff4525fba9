#pragma once

#include <wx/string.h>

/// Keeps passwords and keys unreadable in the settings file. The key that opens them lies in a file of its own,
/// which only this user may read and which is made when first needed.
class SecretBox
{
public:
    explicit SecretBox(const wxString& key_file) : m_key_file(key_file) {}

    /// The form to store. An empty secret stays empty, and so does one that can't be protected: it is not saved.
    wxString Protect(const wxString& secret) const;

    /// The secret of a stored text. A text that was stored in the clear comes back as it is; one that another
    /// key protects gives nothing.
    wxString Reveal(const wxString& stored) const;

    /// The protected form is another each time: whether two of them stand for one secret.
    bool HoldSameSecret(const wxString& stored, const wxString& other) const;

private:
    wxString m_key_file;
};
