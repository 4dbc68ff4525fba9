#pragma once

#include <utility>

/// A plain counter; it locks nothing against other threads.
class Lockable
{
public:
    virtual ~Lockable() = default;

    void Lock() { ++m_locks; }
    void Unlock() { --m_locks; }
    bool IsLocked() const { return m_locks > 0; }

private:
    int m_locks = 0;
};

/// An object that lives as long as a `RefPtr` holds it. Not to be shared between threads.
class RefcountedContainer
{
public:
    RefcountedContainer() = default;
    RefcountedContainer(const RefcountedContainer&) = delete;
    RefcountedContainer& operator=(const RefcountedContainer&) = delete;
    virtual ~RefcountedContainer() = default;

    void Reference() { m_references.Lock(); }
    void Unreference() { m_references.Unlock(); }
    bool IsReferenced() const { return m_references.IsLocked(); }

private:
    Lockable m_references;
};

template <typename T>
class RefPtr
{
public:
    RefPtr() = default;
    RefPtr(T* object) : m_object(object)
    {
        if (m_object)
            m_object->Reference();
    }
    RefPtr(const RefPtr& other) : RefPtr(other.m_object) {}

    /// Null when the object is not a `T`.
    template <typename Other>
    RefPtr(const RefPtr<Other>& other) : RefPtr(dynamic_cast<T*>(other.get()))
    {
    }

    ~RefPtr() { Release(); }

    RefPtr& operator=(const RefPtr& other)
    {
        // A copy first: the old object may hold the last reference to the new one.
        RefPtr copy(other);
        std::swap(m_object, copy.m_object);
        return *this;
    }

    bool ok() const { return m_object != nullptr; }
    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }

    bool operator==(const RefPtr& other) const { return m_object == other.m_object; }
    bool operator<(const RefPtr& other) const { return m_object < other.m_object; }

private:
    void Release()
    {
        if (!m_object)
            return;
        m_object->Unreference();
        if (!m_object->IsReferenced())
            delete m_object;
        m_object = nullptr;
    }

    T* m_object = nullptr;
};
