#pragma once

/// Walks a map from keys to pointers by what these point to: its owner offers `for (User& user : users)`.
template <typename Place>
class PointeeIterator
{
public:
    explicit PointeeIterator(Place place) : m_place(place) {}

    auto& operator*() const { return *m_place->second; }
    PointeeIterator& operator++()
    {
        ++m_place;
        return *this;
    }
    bool operator==(const PointeeIterator&) const = default;

private:
    Place m_place;
};
