/*
 * Asks for keywords and a field to search in, then hands both to the content site as a URL for the
 * browser. The rows of `scopes` tie the form together: the constructor fills the choice from them,
 * and "Go!" uses the selected position to find the site's word for it.
 */
#include "moxwell/mainwindow/search_form.h"

#include "moxwell/forms/controls.h"
#include "moxwell/forms/layout.h"
#include "moxwell/misc/sites.h"
#include "moxwell/misc/system.h"
#include "moxwell/misc/web_request.h"

namespace
{

struct Scope
{
    const char* caption;
    const char* word; ///< for the site
};

// The position here is the position in the choice, so both keep one order.
constexpr Scope scopes[] = {
    {"All", "select_all"},
    {"Title", "select_file_subject"},
    {"File Name", "select_file_name"},
    {"Description", "select_file_description"},
};

} // namespace

TSearchForm::TSearchForm() : Form("SearchForm", "Search files", wxDefaultSize, drop_down)
{
    wxStaticText* label = NewLabel(this, "KeywordsLabel", "Search for keyword(s):");
    KeywordsEdit = NewEdit(this, "KeywordsEdit", 30);
    wxStaticText* scope_label = NewLabel(this, "SearchInLabel", "Search in:");
    SearchInComboBox = NewChoice(this, "SearchInComboBox");
    for (const Scope& scope : scopes)
        SearchInComboBox->Append(scope.caption);
    SearchInComboBox->SetSelection(0);
    wxButton* cancel = NewButton(this, "SpTBXButton2", "Cancel", [this] { Close(); });
    wxButton* go = NewButton(this, "SpTBXButton1", "Go!", [this] { SpTBXButton1Click(); });
    go->SetDefault();
    SetContent(this,
               Column({label, KeywordsEdit, Row({scope_label, Grow(SearchInComboBox)}), Row({Spring(), cancel, go})}));
}

void TSearchForm::FormShow()
{
    // Selecting the old keywords lets the player type new ones over them at once.
    KeywordsEdit->SetFocus();
    KeywordsEdit->SelectAll();
}

void TSearchForm::SpTBXButton1Click()
{
    Close();
    // Without a selection the choice reports -1, which the clamp turns into the first row, "All".
    const Scope& scope = scopes[std::clamp<int>(SearchInComboBox->GetSelection(), 0, std::ssize(scopes) - 1)];
    OpenURLInDefaultBrowser(
        SiteUrl(Endpoints::ContentSite,
                "/search_result.php?search=" + QueryValue(KeywordsEdit->GetValue()) + "&select=" + scope.word));
}
