#include "multiplayer/MasterAddress.h"

#include <gtest/gtest.h>

using Dromvex::Client::MasterAt;

TEST(MasterAddressTest, ParsesAddressesCopiedFromChats)
{
    for (const char* typed : {"10.0.0.7:9000", "http://10.0.0.7:9000/", "HTTPS://10.0.0.7:9000", " 10.0.0.7 : 9000. ",
                              "„10.0.0.7:9000“,", "(<10.0.0.7:9000>)", "10.0.0.7\u200b:9000\u00a0",
                              "http:10.0.0.7:9000!", "2026-12-29 21:09:27 master server on http://10.0.0.7:9000"})
        EXPECT_TRUE(MasterAt(typed).starts_with("http://10.0.0.7:9000")) << typed;
    EXPECT_EQ(MasterAt("annas-pc"), "http://annas-pc:8055");
    EXPECT_EQ(MasterAt("annas-pc:5055"),
              "http://annas-pc:8055"); // the game server's port is replaced by that of the master server
    EXPECT_EQ(MasterAt("0.0.0.0:8055"), "http://127.0.0.1:8055");
    EXPECT_EQ(MasterAt("https://example.org/Dromvex?a=1"), "https://example.org/Dromvex?a=1");
    EXPECT_EQ(MasterAt("[::1]:8055"), "http://[::1]:8055");
    EXPECT_EQ(Dromvex::Client::HostAndPort("http://pc:8055/settings"), "pc:8055");
}
