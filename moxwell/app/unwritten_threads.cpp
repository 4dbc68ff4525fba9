// Until their owners have written them: a class without one of its virtual functions can't be linked.

#include "moxwell/ladder/ladder_threads.h"
#include "moxwell/news/lobby_update_thread.h"

[[gnu::weak]] void TLobbyUpdateThread::Execute() {}
[[gnu::weak]] void TLadderCheckAccountThread::Execute() {}
[[gnu::weak]] void TLadderCreateAccountThread::Execute() {}
[[gnu::weak]] void TLadderRenameAccountThread::Execute() {}
