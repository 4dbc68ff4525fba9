/*
 * Lookups go through `Get`, which gives an invalid bitmap for an empty list, so measuring yields 0
 * and drawing does nothing; of three pictures, number 7 gives picture 2 and -1 picture 0.
 */
#include "moxwell/mainwindow/picture_list.h"

#include <wx/dc.h>

#include <algorithm>

int PictureList::Width() const
{
    return Get(0).IsOk() ? Get(0).GetWidth() : 0;
}

int PictureList::Height() const
{
    return Get(0).IsOk() ? Get(0).GetHeight() : 0;
}

wxBitmap PictureList::Get(int index) const
{
    return m_pictures.empty() ? wxNullBitmap : m_pictures[std::clamp(index, 0, Count() - 1)];
}

void PictureList::Draw(wxDC& dc, int x, int y, int index) const
{
    if (const wxBitmap picture = Get(index); picture.IsOk())
        dc.DrawBitmap(picture, x, y, true);
}
