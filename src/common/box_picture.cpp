#include "common/box_picture.h"

#include <wx/image.h>
#include <wx/settings.h>

#include <map>

namespace
{
/// The names under which desktops have them in one colour.
const std::map<wxArtID, wxArtID> symbols{
    {wxART_INFORMATION, "dialog-information-symbolic"},
    {wxART_QUESTION, "dialog-question-symbolic"},
    {wxART_WARNING, "dialog-warning-symbolic"},
    {wxART_ERROR, "dialog-error-symbolic"},
};

bool IsLargeEnough(const wxBitmap& picture)
{
    return picture.IsOk() && picture.GetHeight() >= wxArtProvider::GetNativeSizeHint(wxART_MESSAGE_BOX).y;
}

wxBitmap InColourOfText(const wxBitmap& symbol)
{
    const wxColour colour = wxSystemSettings::GetColour(wxSYS_COLOUR_BTNTEXT);
    wxImage image = symbol.ConvertToImage();
    image.SetRGB(wxRect(image.GetSize()), colour.Red(), colour.Green(), colour.Blue());
    return image;
}
} // namespace

wxBitmap GetBoxPicture(const wxArtID& id)
{
    const wxBitmap picture = wxArtProvider::GetBitmap(id, wxART_MESSAGE_BOX);
    if (IsLargeEnough(picture))
        return picture;
    // GNOME has only symbols now. For a coloured picture wxWidgets would take its own, which is tiny.
    const wxBitmap symbol = wxArtProvider::GetBitmap(symbols.at(id), wxART_MESSAGE_BOX);
    return IsLargeEnough(symbol) ? InColourOfText(symbol) : picture;
}
