#include "battle/orvel.h"

#include "base/checks.h"

Orvel::Orvel(Ui& owner) : m_owner(owner) {}

Orvel::~Orvel() = default;

bool Orvel::Run(Battle&)
{
    NotBuilt();
}

bool Orvel::RunSinglePlayer(SinglePlayerBattle&)
{
    NotBuilt();
}

bool Orvel::RunReplay(const wxString&)
{
    NotBuilt();
}

bool Orvel::IsRunning() const
{
    return m_running;
}
