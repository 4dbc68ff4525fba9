#pragma once

#include <wx/bitmap.h>

#include <vector>

class wxDC;

/// Small pictures of one size, by number.
class PictureList
{
public:
    int Count() const { return m_pictures.size(); }
    /// Of the first picture; 0 while there is none.
    int Width() const;
    int Height() const;

    /// A number outside the list gives the nearest picture: the server knows more ranks than there are pictures.
    wxBitmap Get(int index) const;
    void Draw(wxDC& dc, int x, int y, int index) const;

    /// A picture that is not valid keeps its number, and is never drawn.
    void Add(const wxBitmap& picture) { m_pictures.push_back(picture); }
    void Replace(int index, const wxBitmap& picture) { m_pictures.at(index) = picture; }
    void Clear() { m_pictures.clear(); }

private:
    std::vector<wxBitmap> m_pictures;
};

// The pictures that have a name, by the list that holds them.

/// In `BattleStatusImageList`, between the pictures that `TBattle::GetState` names.
enum BattlePicture
{
    BattlePictureLock = 12,
    BattlePictureNat = 13,
    BattlePictureLadder = 17,
};

/// In `PlayerStateImageList`, behind the four that `TClient::GetStateImageIndex` names.
enum PlayerPicture
{
    PlayerPictureModerator = 4,
    PlayerPictureHost = 5,
};

/// In `MiscImageList`.
enum MiscPicture
{
    MiscPictureLocked,
    MiscPictureUnlocked,
};

/// In `ColorImageList` the dot of a team colour has the colour's number, and its square this much more.
inline constexpr int ColorSquaresOffset = 20;
