#pragma once

// When the player's choices and lists are stored, and which of them.

/// From now on once a minute: a crash or a power cut costs no more than the last minute's changes.
void StartSaving();
/// What is stored once a minute.
void SaveChanges();
/// For the end of the program: the rest, too.
void SaveAll();
