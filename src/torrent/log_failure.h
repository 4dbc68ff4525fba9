#pragma once

#include <wx/log.h>

#include <exception>

inline void LogFailure(const std::exception& error)
{
    wxLogError("%s", wxString::FromUTF8(error.what()));
}

/// Does the work; when that throws, logs why and returns false.
template <typename Work>
bool Attempt(Work work)
{
    try
    {
        work();
        return true;
    }
    catch (const std::exception& error)
    {
        LogFailure(error);
        return false;
    }
}
