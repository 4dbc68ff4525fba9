#pragma once

#include "base/globals_manager.h"

#include <atomic>

/// Builds a process-wide object on its first use and hands it out until `DestroyGlobals`. An accessor is
///
///     Ui& ui()
///     {
///         static constinit GlobalObjectHolder<Ui> holder;
///         return holder;
///     }
///
/// The holder has no destructor: after the end of the globals it still answers, with `GlobalDestroyedError`.
template <typename T>
class GlobalObjectHolder final : public IGlobalObjectHolder
{
public:
    constexpr GlobalObjectHolder() = default;
    GlobalObjectHolder(const GlobalObjectHolder&) = delete;

    T& GetInstance()
    {
        if (T* instance = m_instance)
            return *instance;
        if (m_constructing)
            throw GlobalRecursiveError();
        return Construct();
    }

    operator T&() { return GetInstance(); }

    void ForgetInstance() override { m_instance = nullptr; }

    void DestroyInstance() override
    {
        m_instance = nullptr;
        delete std::exchange(m_object, nullptr);
    }

private:
    T& Construct()
    {
        // Registered before anything that the constructor uses, and so destroyed before it.
        if (!Register(*this))
            throw GlobalDestroyedError();
        m_constructing = true;
        try
        {
            m_object = new T;
        }
        catch (...)
        {
            m_constructing = false;
            Unregister(*this);
            throw;
        }
        m_instance = m_object;
        m_constructing = false;
        return *m_object;
    }

    T* m_object = nullptr;
    // Worker threads read these while the window's thread writes them.
    std::atomic<T*> m_instance = nullptr;
    std::atomic<bool> m_constructing = false;
};
