/*
 * Frees its `new[]` array exactly once, because copies are forbidden; elements of plain types
 * start out uninitialised.
 */
#pragma once

#include <cstddef>

/// Owns an array that foreign code fills.
template <typename T>
class ScopedArray
{
public:
    explicit ScopedArray(std::size_t count) : m_elements(new T[count]) {}
    ~ScopedArray() { delete[] m_elements; }
    ScopedArray(const ScopedArray&) = delete;
    ScopedArray& operator=(const ScopedArray&) = delete;

    T* get() const { return m_elements; }

private:
    T* m_elements;
};
