#pragma once

#include <atomic>
#include <stdexcept>
#include <utility>
#include <vector>

/// A global object was asked for while the globals are destroyed, or later.
class GlobalDestroyedError : public std::runtime_error
{
public:
    GlobalDestroyedError() : std::runtime_error("trying to access global during or after DestroyAll") {}
};

/// A global object was asked for by its own constructor.
class GlobalRecursiveError : public std::runtime_error
{
public:
    GlobalRecursiveError() : std::runtime_error("trying to access global during its construction") {}
};

/// What the manager knows of a holder.
class IGlobalObjectHolder
{
public:
    /// Makes the object unreachable without destroying it.
    virtual void ForgetInstance() = 0;
    virtual void DestroyInstance() = 0;

protected:
    constexpr IGlobalObjectHolder() = default;
    ~IGlobalObjectHolder() = default;

    /// False once the end of the globals has begun.
    static bool Register(IGlobalObjectHolder& holder);
    static void Unregister(IGlobalObjectHolder& holder);
};

/// Knows the holders in the order of their first use, and ends them in that order.
class GlobalsManager
{
public:
    GlobalsManager();
    virtual ~GlobalsManager() = default;

    bool RegisterGlobal(IGlobalObjectHolder& holder);
    void UnregisterGlobal(IGlobalObjectHolder& holder);

    /// First makes every global unreachable, then destroys them.
    void DestroyAll();

private:
    std::vector<IGlobalObjectHolder*> m_holders;
    std::atomic<bool> m_destroyed = false;
};

/// Null once `DestroyGlobals` has run.
GlobalsManager* GetGlobalsManager();

/// Ends all global objects. Called once, at the program's exit.
void DestroyGlobals();
