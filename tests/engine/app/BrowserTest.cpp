#include "engine/app/Browser.h"

#include <gtest/gtest.h>

TEST(Browser, OpensOnlyWebPages)
{
    for (const char* page : {"https://example.org", "http://example.org/a?b=1&c=%20#d"})
        EXPECT_TRUE(Browser::IsPage(page)) << page;
    for (const char* other :
         {"", "https://", "example.org", "file:///etc/passwd", "javascript:alert(1)", "steam://run/1",
          " https://example.org", "https://example.org --help", "https://example.org\n-x", "https://example.org/\"x"})
        EXPECT_FALSE(Browser::Open(other)) << other;
}
