#pragma once

/// Counts the published builds. The update site offers a build to all that have a lower number.
constexpr int GetLobbyRevision()
{
    return 586;
}
