#pragma once

// The requests to the ladder service. Each is made with `StartThread`, on the main thread; only the waiting for the
// service happens on its own. A reply that belongs to a battle is dropped when the player is no longer in that battle.

#include "moxwell/app/moxwell_thread.h"
#include "moxwell/lobby/ladder.h"
#include "moxwell/preferences/preferences.h"

#include <functional>
#include <optional>

class TBattle;
struct LadderMessage;

/// What the threads share: a page of the service.
class TLadderThread : public TMoxwellThread
{
protected:
    using Query = std::vector<std::pair<const char*, wxString>>;

    static Query QueryFor(const TLadder& ladder) { return {{"ladder", std::to_string(ladder.Id)}}; }
    /// Nothing when the service can't be reached, or answers with an error code.
    std::optional<wxString> Fetch(const wxString& page, const Query& query = {});
};

/// The rules of the ladder with this index in `LadderList`; without an index those of all, for the host dialog.
class TLadderListThread : public TLadderThread
{
public:
    explicit TLadderListThread(int ladder_index, bool all_ladders = false);

private:
    void Execute() override;
    void DownloadLadderDetails();
    void DownloadAllLadderDetails();

    LadderPtr m_ladder;
    const bool m_all_ladders;
};

/// Rating and rank of everybody in the battle. A host makes those without an account spectators.
class TLadderRanksThread : public TLadderThread
{
public:
    /// The main thread hears when the next question may be asked.
    explicit TLadderRanksThread(std::function<void()> answered);

private:
    void Execute() override;

    const std::function<void()> m_answered;
    const std::shared_ptr<TBattle> m_battle;
    const LadderPtr m_ladder;
    Query m_query;
};

/// The maps of the battle's ladder. A host changes to the first that he has.
class TLadderMapThread : public TLadderThread
{
public:
    TLadderMapThread();

private:
    void Execute() override;
    /// Lets the room wait for the maps. Gives what to ask for; nothing when the battle is over.
    Query Initialize() const;

    const std::shared_ptr<TBattle> m_battle;
    const LadderPtr m_ladder;
};

/// What the threads for the player's ladder account share.
class TLadderAccountThread : public TLadderThread
{
protected:
    /// Nothing also for an empty answer.
    std::optional<LadderMessage> Ask(const wxString& page, const Query& query);
    /// Asks with the name in the preferences window, whose ladder controls and those of the logon window wait
    /// meanwhile. Afterwards their fields hold the password if the service has taken it, else nothing.
    void AskInWindows(const wxString& page, const wxString& password, const wxString& activity);
    /// Warns of one that is faulty, but not of an empty one.
    static bool IsUsablePassword(const wxString& password);
};

/// Asks whether the password is that of the player's ladder account. A silent check leaves the windows alone, and
/// forgets the stored password when it is wrong.
class TLadderCheckAccountThread : public TLadderAccountThread
{
public:
    TLadderCheckAccountThread(const wxString& password, bool silent) : m_password(password), m_silent(silent) {}

private:
    void Execute() override;

    const wxString m_password;
    const bool m_silent;
};

/// Asks the player for a password, and registers it with his name.
class TLadderCreateAccountThread : public TLadderAccountThread
{
private:
    void Execute() override;
};

/// Offers to give the ladder account the new name of the lobby account.
class TLadderRenameAccountThread : public TLadderAccountThread
{
public:
    explicit TLadderRenameAccountThread(const wxString& new_name);

private:
    void Execute() override;
    /// The player may have gone to another account while the service was thinking.
    bool IsStillInUse() const;

    const TAccount m_account;
    const wxString m_new_name;
};
