/*
 * Keeps the process-wide objects in the order of their registration and destroys them in that
 * order when the program ends. A holder registers before its object is built, so whatever the
 * constructor uses for the first time stands behind it in the list and outlives it. Once the end
 * has begun, registration fails, and nothing is built anew.
 */
#include "base/globals_manager.h"

#include "base/checks.h"

#include <algorithm>

namespace
{
std::atomic<GlobalsManager*> manager = nullptr;
std::atomic<bool> globals_destroyed = false;
} // namespace

bool IGlobalObjectHolder::Register(IGlobalObjectHolder& holder)
{
    GlobalsManager* globals = GetGlobalsManager();
    return globals && globals->RegisterGlobal(holder);
}

void IGlobalObjectHolder::Unregister(IGlobalObjectHolder& holder)
{
    if (GlobalsManager* globals = GetGlobalsManager())
        globals->UnregisterGlobal(holder);
}

GlobalsManager::GlobalsManager()
{
    wxLogMessage("GlobalsManager::GlobalsManager()");
}

bool GlobalsManager::RegisterGlobal(IGlobalObjectHolder& holder)
{
    LOG_ENTRY();
    if (m_destroyed)
        return false;
    m_holders.push_back(&holder);
    return true;
}

void GlobalsManager::UnregisterGlobal(IGlobalObjectHolder& holder)
{
    // For a constructor that threw: the holder can register again at the next use.
    std::erase(m_holders, &holder);
}

void GlobalsManager::DestroyAll()
{
    wxLogMessage("GlobalsManager::DestroyAll()");
    // Set first: a destructor that asks for a global never used before must not build it.
    m_destroyed = true;
    const std::vector<IGlobalObjectHolder*> holders = std::move(m_holders);
    // All of them forget before the first object goes, so a destructor that asks for another
    // global gets an exception, whatever their order.
    for (IGlobalObjectHolder* holder : holders)
        holder->ForgetInstance();
    for (IGlobalObjectHolder* holder : holders)
    {
        try
        {
            holder->DestroyInstance();
        }
        catch (const std::runtime_error& error)
        {
            wxLogMessage("GlobalsManager::DestroyAll(), runtume_error '%s' when destroying", error.what());
        }
    }
    wxLogMessage("GlobalsManager::DestroyAll() done");
}

GlobalsManager* GetGlobalsManager()
{
    if (globals_destroyed)
        return nullptr;
    if (!manager)
        manager = new GlobalsManager;
    return manager;
}

void DestroyGlobals()
{
    if (manager)
    {
        manager.load()->DestroyAll();
        delete manager.exchange(nullptr);
    }
    // Set even if no manager was ever built, so that a late first use can't create one.
    globals_destroyed = true;
}
