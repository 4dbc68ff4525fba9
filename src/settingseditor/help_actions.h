#pragma once

// The editor's "Info/Help" menu.

void showAboutBox();
void showCredits();
void openContactPage();
void openBugReportPage();
