#pragma once

#include "moxwell/app/moxwell_thread.h"

/// Has "PING" sent every eight seconds while the player is logged in.
class TKeepAliveThread : public TMoxwellThread
{
    void Execute() override;
};
