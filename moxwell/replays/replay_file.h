#pragma once

// The files of recorded games, in both layouts. Only their header, script and statistics are read, and no size or
// offset is believed before it has been held against the file's length. For any thread.

#include "moxwell/lobby/replay.h"

#include <filesystem>
#include <map>
#include <stop_token>

inline constexpr const char* ReplayEnding = ".sdf";

/// "demos" in the program's folder, with a separator at its end.
wxString ReplaysFolder();
/// Full paths, with the time at which each file was written.
using ReplayFiles = std::map<wxString, std::filesystem::file_time_type>;
ReplayFiles FindReplayFiles(const wxString& folder);

/// None for a file that is no usable replay. One whose statistics are out of reach also costs a line in the main log.
ReplayPtr ReadReplay(const wxString& path);
/// The usable ones; fewer after a request to stop.
std::vector<ReplayPtr> ReadReplays(const ReplayFiles& files, const std::stop_token& stop = {});

/// The text of the start script in the older layout, and in the headed one. False leaves `script` as it was.
bool ReadScriptFromDemo(const wxString& path, wxString& script);
bool ReadScriptFromDemo2(const wxString& path, wxString& script);

/// Gives the file of either layout another script. All its other bytes stay, and the time at which it was written;
/// after a failure the whole file does.
bool ChangeScriptInDemo(const wxString& path, const std::string& script);

/// Stores them in the replay's file, then in the record. False when neither was changed.
bool SaveComments(TReplay& replay, const std::vector<wxString>& lines, int grade);
