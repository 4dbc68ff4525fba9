#include "content/most_recently_used_cache.h"

#include <gtest/gtest.h>

TEST(MostRecentlyUsedCache, ForgetsWhatWasNotAskedForTheLongest)
{
    MostRecentlyUsedCache<int> cache(3);
    int value = 0;
    for (const char* key : {"a", "b", "c"})
        cache.Add(key, *key);
    EXPECT_TRUE(cache.TryGet("a", value));
    cache.Add("d", 'd');
    EXPECT_FALSE(cache.TryGet("b", value));
    EXPECT_EQ(value, 'a');

    // The same once more takes no further place.
    cache.Add("d", 'D');
    EXPECT_TRUE(cache.TryGet("a", value) && cache.TryGet("c", value) && cache.TryGet("d", value));
    EXPECT_EQ(value, 'D');

    cache.Clear();
    EXPECT_FALSE(cache.TryGet("a", value));
}

TEST(MostRecentlyUsedCache, SharesNoPixelsWithItsCallers)
{
    MostRecentlyUsedCache<wxImage> cache(1);
    wxImage image(1, 1), first, second;
    cache.Add("map", image);
    cache.TryGet("map", first);
    cache.TryGet("map", second);
    EXPECT_NE(first.GetData(), image.GetData());
    EXPECT_NE(first.GetData(), second.GetData());
}
