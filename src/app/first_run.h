#pragma once

/// Takes over the defaults that whoever installed the program has put beside it.
void MergeSiteDefaults();

/// Greets the player and prepares what the first game needs. Asks questions: the main window is open already.
void RunFirstTimeSetup();

/// Helps to make or find the folder in which the engine keeps the player's files.
void RunFirstTimeWizard();
