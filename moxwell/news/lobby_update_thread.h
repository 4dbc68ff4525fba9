#pragma once

#include "moxwell/app/moxwell_thread.h"

/// Asks the update site whether there is a newer build, and hands its download to the download window.
/// `StartThread<TLobbyUpdateThread>(beta, quiet, delay, force)`.
class TLobbyUpdateThread : public TMoxwellThread
{
public:
    TLobbyUpdateThread(bool beta, bool quiet, int delay, bool force)
        : Beta(beta), Quiet(quiet), Delay(delay), Force(force)
    {
    }

    /// Follows the beta line instead of the release line.
    const bool Beta;
    /// Says nothing when there is nothing new. A quiet beta check downloads without asking.
    const bool Quiet;
    /// Milliseconds to wait first.
    const int Delay;
    /// Downloads whatever the revision is.
    const bool Force;

protected:
    void Execute() override;
};
