/*
 * Makes a combo box with the entries of RankNames, each with its picture from the main form's
 * RanksImageList. Entries are added in order from 0, so the selected position is the rank:
 * "Veteran" is 6.
 */
#include "moxwell/users/rank_box.h"

#include "common/window_utils.h"
#include "moxwell/forms/component.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/users/rank_names.h"

wxBitmapComboBox* NewRankBox(wxWindow* parent, const wxString& name, std::function<void()> on_change)
{
    wxBitmapComboBox* box = NewPictureChoice(parent);
    box->Clear();
    for (int rank = 0; rank < std::ssize(RankNames); ++rank)
        box->Append(RankNames[rank], MainForm->RanksImageList.Get(rank));
    box->SetSelection(0);
    // The toolkit measures only the texts.
    box->SetMinSize(box->GetBestSize() + wxSize(2 * MainForm->RanksImageList.Width(), 0));
    AddComponent(&OwnerFor(*parent), name, *box).OnChange = std::move(on_change);
    return box;
}
