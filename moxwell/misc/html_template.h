#pragma once

#include "moxwell/misc/text.h"

#include <string>
#include <vector>

// The pages of the news and of the single-player menu have placeholders in brackets, whose case doesn't count.

struct Placeholder
{
    /// Without the brackets.
    wxString name;
    /// HTML: a text from outside passes `EscapeHtml` first.
    wxString value;
    /// For one that only its case tells from a later one.
    bool exact_case = false;
};

/// Replaces them one after the other, each wherever it stands: a value may hold the placeholders that follow it.
[[nodiscard]] wxString FillTemplate(wxString page, const std::vector<Placeholder>& placeholders);

/// Where the next placeholder that begins like "[LOBBY:" stands, or `npos`.
std::size_t FindPlaceholder(const wxString& page, const wxString& beginning, std::size_t from);

/// The bytes of a page's file: they tell the browser that they are UTF-8.
std::string PageBytes(const wxString& page);
