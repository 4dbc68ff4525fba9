#pragma once

#include "base/http.h"

/// Why a transfer has failed. The player is shown these numbers, to quote them in a report.
enum TransferError
{
    NoTransferError = 0,
    /// Also everything that goes wrong with what has arrived.
    NetworkError = 1,
    ConnectionFailed = 3,
    FileNotFound = 6
};

inline TransferError GetTransferError(const HttpResponse& response)
{
    if (response.Succeeded())
        return NoTransferError;
    if (response.status == 0)
        return ConnectionFailed;
    return response.status >= 400 ? FileNotFound : NetworkError;
}
