/*
 * Answers the calls of wxWidgets' tab art interface with NotBuilt, beginning with the constructor.
 * No argument is read and no field is changed in these bodies. The methods that return a value
 * have no return statement, so they depend on NotBuilt not coming back: running off the end of
 * such a method is undefined behaviour.
 */
#include "controls/qn_art_provider.h"

#include "base/checks.h"

QNArtProvider::QNArtProvider()
{
    NotBuilt();
}

wxAuiTabArt* QNArtProvider::Clone()
{
    NotBuilt();
}

void QNArtProvider::SetFlags(unsigned int)
{
    NotBuilt();
}

void QNArtProvider::SetSizingInfo(const wxSize&, size_t, wxWindow*)
{
    NotBuilt();
}

void QNArtProvider::SetNormalFont(const wxFont&)
{
    NotBuilt();
}

void QNArtProvider::SetSelectedFont(const wxFont&)
{
    NotBuilt();
}

void QNArtProvider::SetMeasuringFont(const wxFont&)
{
    NotBuilt();
}

void QNArtProvider::SetColour(const wxColour&)
{
    NotBuilt();
}

void QNArtProvider::SetActiveColour(const wxColour&)
{
    NotBuilt();
}

void QNArtProvider::DrawBorder(wxDC&, wxWindow*, const wxRect&)
{
    NotBuilt();
}

void QNArtProvider::DrawBackground(wxDC&, wxWindow*, const wxRect&)
{
    NotBuilt();
}

// The rectangles and the extent are out parameters, and none of them is written here. The same
// goes for those of DrawButton and GetTabSize.
void QNArtProvider::DrawTab(wxDC&, wxWindow*, const wxAuiNotebookPage&, const wxRect&, int, wxRect*, wxRect*, int*)
{
    NotBuilt();
}

void QNArtProvider::DrawButton(wxDC&, wxWindow*, const wxRect&, int, int, int, wxRect*)
{
    NotBuilt();
}

wxSize QNArtProvider::GetTabSize(wxDC&, wxWindow*, const wxString&, const wxBitmapBundle&, bool, int, int*)
{
    NotBuilt();
}

int QNArtProvider::ShowDropDown(wxWindow*, const wxAuiNotebookPageArray&, int)
{
    NotBuilt();
}

int QNArtProvider::GetIndentSize()
{
    NotBuilt();
}

int QNArtProvider::GetBorderWidth(wxWindow*)
{
    NotBuilt();
}

int QNArtProvider::GetAdditionalBorderSpace(wxWindow*)
{
    NotBuilt();
}

int QNArtProvider::GetBestTabCtrlSize(wxWindow*, const wxAuiNotebookPageArray&, const wxSize&)
{
    NotBuilt();
}
