#pragma once

#include "moxwell/forms/form.h"

class wxChoice;
class wxTextCtrl;

/// Drops down from "Search files", and opens the content site's search in the browser.
class TSearchForm : public Form<wxDialog>
{
public:
    TSearchForm();

    wxTextCtrl* KeywordsEdit = nullptr;
    wxChoice* SearchInComboBox = nullptr;

private:
    void FormShow() override;
    /// "Go!"
    void SpTBXButton1Click();
};

inline TSearchForm* SearchForm = nullptr;
