#pragma once

class IBattle;
class Ui;
class wxString;

// These ask whether the missing map or game of a battle should be downloaded, and start that on "Yes". `need` says what
// it is needed for and ends with an empty line. The main loop runs meanwhile: the battle may be gone afterwards.
void OfferMapDownload(Ui& ui, const IBattle& battle, const wxString& need);
void OfferModDownload(Ui& ui, const IBattle& battle, const wxString& need);
