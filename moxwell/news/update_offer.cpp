/*
 * Splits the update file's text into lines, picks the beta or release line, and takes a revision,
 * an address and a message from it.
 */
#include "moxwell/news/update_offer.h"

#include "moxwell/misc/text.h"

std::optional<UpdateOffer> ParseUpdateFile(const wxString& text, bool beta)
{
    const std::vector<wxString> lines = ParseDelimited(text, "\r\n", "\n");
    // The release line must have text even when the beta is asked for.
    if (lines.size() < 2 || lines[1].empty())
        return std::nullopt;

    const std::vector<wxString> words = ParseDelimited(lines[beta ? 0 : 1], " ");
    UpdateOffer offer;
    if (words.size() < 2 || !words[0].ToInt(&offer.revision) || words[1].empty())
        return std::nullopt;
    offer.url = words[1];
    offer.message = MakeSentence(words, 2);
    offer.message.Replace("\\n", "\n");
    return offer;
}
