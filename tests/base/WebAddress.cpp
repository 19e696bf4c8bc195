/*
 * Tells from the host alone whether an address is in the player's own network, and reduces IPv6
 * addresses to the part that a home shares.
 */
#include "base/WebAddress.h"

#include <gtest/gtest.h>

namespace veloria {

TEST(WebAddress, TellsWhoIsInTheSameNetwork) {
  for (const char* const address :
       {"http://127.0.0.1:8640/config", "http://192.168.1.5", "https://10.1.2.3/a", "http://172.31.0.1:80",
        "http://ali:8640/", "http://Ali.Local:8640", "http://[::1]:8640/config", "http://[fe80::1]/"}) {
    EXPECT_TRUE(IsInOwnNetwork(address)) << address;
    // A host taken from an address must pass a second time unchanged, even ::1 with its colons.
    EXPECT_EQ(HostOf(HostOf(address)), HostOf(address));
  }
  // 172.31 still belongs to the private range and 172.32 lies just outside. A private address in
  // the path or before an @ is not the host.
  for (const char* const address :
       {"http://172.32.0.1", "http://8.8.8.8/192.168.1.5", "https://games.example/ali.local", "http://127.example",
        "http://127.0.0.1@games.example/", "http://[2001:db8::1]/", "file://ali/", "ali"}) {
    EXPECT_FALSE(IsInOwnNetwork(address)) << address;
  }
}

TEST(WebAddress, AHomeCountsOnceWithAllItsNumbers) {
  // The first four groups decide, and leading zeros don't matter.
  EXPECT_EQ(HomeOf("2a01:4f8:1:2::7"), HomeOf("2a01:04f8:1:2:aaaa:bbbb:cccc:dddd"));
  EXPECT_NE(HomeOf("2a01:4f8:1:2::7"), HomeOf("2a01:4f8:1:3::7"));
  for (const char* const own : {"5.6.7.8", "::ffff:5.6.7.8", ""}) EXPECT_EQ(HomeOf(own), own);
}

}  // namespace veloria
