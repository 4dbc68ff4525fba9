/*
 * Chooses an engine for a replay and starts it as a process of its own. Except in Wine mode, a
 * player who is ready in a battle must first give that up. An engine in the folder of the replay's
 * version is preferred, and gets copies of the replay, the game and the map. Otherwise the default
 * engine is taken, after a question if the versions don't match.
 */
#include "moxwell/replays/watch_replay.h"

#include "base/copy_whole.h"
#include "base/process.h"
#include "moxwell/battle/battle_form.h"
#include "moxwell/content/utility.h"
#include "moxwell/forms/boxes.h"
#include "moxwell/lobby/replay.h"
#include "moxwell/mainwindow/main_form.h"
#include "moxwell/misc/files.h"
#include "moxwell/misc/split.h"
#include "moxwell/misc/system.h"

namespace
{
bool IsReadyInBattle()
{
    return TBattleForm::IsBattleActive() && BattleForm->AmIReady();
}

/// False when the player would rather stay ready.
bool Unready()
{
    if (IsReadyInBattle() &&
        !Confirm("You cannot be ready in a battle and watch replays at the same time. Do you wish to unready now?",
                 MessageKind::Warning))
        return false;
    // Checked again, because the button switches the state both ways: if the player stopped being
    // ready while the question was open, pressing it would make him ready.
    if (IsReadyInBattle())
        BattleForm->ReadyButtonClick();
    return true;
}

/// The version comes from the replay's file.
bool CanNameFolder(const wxString& version)
{
    // The text becomes part of a path. An empty one would mean "OldOrvel" itself, and a separator,
    // a colon or ".." could lead to another folder.
    return !version.empty() && version.find_first_of("\\/:") == version.npos && !version.Contains("..");
}

/// Nothing is replaced, and a failure is left to the engine to complain of.
void SupplyOldEngine(const wxString& folder, const TReplay& replay)
{
    // It has to be in "demos", since `StartEngine` passes the bare file name.
    CopyWhole(replay.FullFileName, FileBelow(folder, "demos\\") + replay.FileName);
    // A map that isn't in the list has no archive to copy; the engine is started all the same.
    const wxString map_archive = MapList.Contains(replay.MapName) ? GetMapArchive(replay.MapName) : wxString();
    for (const wxString& archive : {ModArchiveList[FindMod(replay.ModName)], map_archive})
        if (!archive.empty())
            CopyWhole(ProgramFile(archive), FileBelow(folder, archive));
}

/// The engine looks for the name in "demos" below its working folder.
void StartEngine(const wxString& folder, const TReplay& replay)
{
    if (!StartDetachedProcess({FileBelow(folder, EngineName), replay.FileName}, folder))
        MessageDlg("Couldn't execute the application", MessageKind::Warning);
}
} // namespace

void WatchReplay(const TReplay& replay)
{
    // In this mode the default engine starts at once, with no question about being ready and no
    // look at the versions.
    if (TMainForm::WineMode)
        return StartEngine(ProgramFolder(), replay);
    if (!Unready())
        return;

    const wxString version = replay.OrvelVersion.Strip(wxString::both);
    const wxString old_folder = ProgramFile("OldOrvel\\") + version + "/";
    if (CanNameFolder(version) && wxFileExists(FileBelow(old_folder, EngineName)))
    {
        SupplyOldEngine(old_folder, replay);
        return StartEngine(old_folder, replay);
    }

    const std::optional<wxString> installed = GetOrvelVersionFromEXE();
    // Without an installed version there is nothing to compare or to name in the question, so
    // nothing is started.
    if (!installed)
        return;
    const wxString question = old_folder +
                              "orvel.exe not found.\n\nWatching a replay with the wrong orvel version may not work.\n\n"
                              "Watch with the default orvel.exe (" +
                              *installed + ") ?";
    if (VersionsMatch(*installed, version) || Confirm(question, MessageKind::Warning))
        StartEngine(ProgramFolder(), replay);
}

bool VersionsMatch(const wxString& installed, const wxString& recorded)
{
    static constexpr size_t telling_parts = 3;
    const auto parts_of = [](const wxString& version)
    {
        std::vector<wxString> parts = SplitAtChar(version.Strip(wxString::both), '.');
        parts.resize(std::min(parts.size(), telling_parts));
        return parts;
    };
    return parts_of(installed) == parts_of(recorded);
}
