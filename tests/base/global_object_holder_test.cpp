/*
 * Builds small global objects through GlobalObjectHolder and records in a shared list when they
 * are built and destroyed. The tests check the order of destruction, what happens when a
 * constructor or destructor throws, and that asking for a global too late or from its own
 * constructor throws.
 */
#include "base/global_object_holder.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

namespace
{
std::vector<std::string> events;

struct Late
{
    Late() { events.emplace_back("Late built"); }
};
Late& late();

struct Second
{
    ~Second() { events.emplace_back("Second destroyed"); }
};
Second& second();

/// Uses another global while it is built, and asks for globals while it is destroyed.
struct First
{
    First() { second(); }
    ~First();
};
First& first();

struct Troubled
{
    // Destructors are noexcept by default, and a throw would then end the process.
    ~Troubled() noexcept(false) { throw std::runtime_error("disk is full"); }
};

struct Recursive
{
    Recursive();
};
Recursive& recursive();

// Makes just the first construction fail: the count is 1 at the first try and 0 at the second.
int failures = 1;
struct Unreliable
{
    Unreliable()
    {
        if (failures-- > 0)
            throw std::runtime_error("no such file");
    }
    ~Unreliable() { events.emplace_back("Unreliable destroyed"); }
};

template <typename T>
T& Global()
{
    // Each T has a holder of its own. With constinit it is initialized at compile time, so no
    // start-up order matters.
    static constinit GlobalObjectHolder<T> holder;
    return holder;
}

Late& late()
{
    return Global<Late>();
}
Second& second()
{
    return Global<Second>();
}
First& first()
{
    return Global<First>();
}
Recursive& recursive()
{
    return Global<Recursive>();
}

Recursive::Recursive()
{
    recursive();
}

// Second still exists at this point and Late was never built, yet both are refused: once
// destruction has begun, no global is handed out or created.
First::~First()
{
    events.emplace_back("First destroyed");
    EXPECT_THROW(first(), GlobalDestroyedError);
    EXPECT_THROW(second(), GlobalDestroyedError);
    EXPECT_THROW(late(), GlobalDestroyedError);
}
} // namespace

TEST(Globals, EndInTheOrderOfTheirFirstUse)
{
    EXPECT_EQ(&first(), &first());
    Global<Troubled>();
    EXPECT_THROW(Global<Unreliable>(), std::runtime_error);
    Global<Unreliable>();

    DestroyGlobals();
    // First comes before Second although its constructor finished later, as the first request
    // counts. Unreliable ends properly even though Troubled threw before it.
    EXPECT_EQ(events, (std::vector<std::string>{"First destroyed", "Second destroyed", "Unreliable destroyed"}));
    EXPECT_THROW(first(), GlobalDestroyedError);
    EXPECT_THROW(late(), GlobalDestroyedError);
    EXPECT_EQ(GetGlobalsManager(), nullptr);
}

TEST(Globals, OneThatAsksForItselfWhileItIsBuiltFails)
{
    EXPECT_THROW(recursive(), GlobalRecursiveError);
    EXPECT_THROW(recursive(), GlobalRecursiveError);
}
