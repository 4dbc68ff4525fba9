// Until their owners have written them: a class without one of its virtual functions can't be linked.

#include "moxwell/news/lobby_update_thread.h"

[[gnu::weak]] void TLobbyUpdateThread::Execute() {}
