#pragma once

class wxString;

/// Makes every window that lives as long as the program, and sets its global. Each knows only those before it.
/// Only `MenuForm` may be missing afterwards.
void CreateWindows();
/// The last one first; their globals are null afterwards.
void DeleteWindows();

/// Both do nothing once the splash window has gone.
void ShowStartStep(const wxString& text);
void CloseSplash();
