#pragma once

#include <wx/string.h>

// How much of a text from outside a window shows: to measure and lay out one without end would hold the program.
constexpr std::size_t longest_label = 300; ///< a cell of a list, a caption
constexpr std::size_t longest_tip = 600;
constexpr std::size_t longest_message = 2000; ///< in a box
constexpr std::size_t longest_chat_line = 4000;
/// The text, or its beginning and "…".
wxString Shorten(const wxString& text, std::size_t most_letters = longest_label);
