#pragma once

#include <wx/string.h>

#include <algorithm>
#include <map>
#include <utility>
#include <vector>

/// The lower bound wins when the bounds cross.
template <typename T>
T Clamp(T value, T lower, T upper)
{
    return value < lower ? lower : upper < value ? upper : value;
}

/// -1, 0 or 1.
template <typename T>
int CompareValues(const T& a, const T& b)
{
    return a < b ? -1 : b < a ? 1 : 0;
}

inline int Min3(int a, int b, int c)
{
    return std::min({a, b, c});
}

/// Moves each element in front of all earlier ones for which `stays_before(earlier, element)` is false.
template <typename T, typename Compare>
void InsertionSort(std::vector<T>& elements, Compare stays_before)
{
    for (std::size_t i = 1; i < elements.size(); ++i)
    {
        T element = std::move(elements[i]);
        std::size_t place = i;
        for (; place > 0 && !stays_before(elements[place - 1], element); --place)
            elements[place] = std::move(elements[place - 1]);
        elements[place] = std::move(element);
    }
}

/// Deletes the objects whose key begins with the prefix, and their entries.
template <typename T>
void DeleteMapEntriesWithPrefix(std::map<wxString, T*>& objects, const wxString& prefix)
{
    for (auto entry = objects.lower_bound(prefix); entry != objects.end() && entry->first.StartsWith(prefix);)
    {
        delete entry->second;
        entry = objects.erase(entry);
    }
}
