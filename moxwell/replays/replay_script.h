#pragma once

// What the start script of a replay tells, and the comments and the grade that the player keeps in it.

#include "moxwell/content/start_script.h"
#include "moxwell/lobby/replay.h"

inline constexpr int BestReplayGrade = 10;

/// Line by line: comments are UTF-8, whatever the rest is.
wxString DecodeScript(std::string_view bytes);

/// Looks in "GAME", where older programs wrote it, then in "GAME/MODOPTIONS". Empty when neither has the key.
wxString ReadGameSetting(const TScript& script, const wxString& key);
ReplaySettings ReadReplaySettings(const TScript& script);
/// Builds `Users`, without their statistics. False when there is none, or one of them is faulty.
bool FillPlayersInReplay(TReplay& replay, const TScript& script);
/// The player whose program wrote the script; the first one when it names nobody who is in the game.
wxString FindHostName(const TScript& script, const std::vector<TReplayPlayer>& players);

std::vector<wxString> ReadCommentsFromScript(const TScript& script);
int ReadGradeFromScript(const TScript& script);
/// A ";" would end the entry that holds the line.
bool ValidateComments(const std::vector<wxString>& lines);
/// The script with a new section of comments at its end, and its other bytes as they were. Nothing for a script so
/// broken that the comments couldn't be read back.
std::optional<std::string> SaveCommentsToScript(std::string_view script, const std::vector<wxString>& lines, int grade);
