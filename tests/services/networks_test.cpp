#include "services/networks.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>

namespace Viza {
namespace {

NetworkId ParseNetworkId(const char* address) {
  sockaddr_in ipv4Address{.sin_family = AF_INET};
  sockaddr_in6 ipv6Address{.sin6_family = AF_INET6};
  if (inet_pton(AF_INET, address, &ipv4Address.sin_addr) == 1)
    return GetNetworkId(reinterpret_cast<const sockaddr&>(ipv4Address));
  EXPECT_EQ(inet_pton(AF_INET6, address, &ipv6Address.sin6_addr), 1) << address;
  return GetNetworkId(reinterpret_cast<const sockaddr&>(ipv6Address));
}

TEST(Networks, CoverAllAddressesOfAHome) {
  EXPECT_EQ(ParseNetworkId("::ffff:10.0.0.1"), ParseNetworkId("10.0.0.1"));
  EXPECT_NE(ParseNetworkId("10.0.0.2"), ParseNetworkId("10.0.0.1"));
  EXPECT_EQ(ParseNetworkId("2001:db8:1:2:3:4:5:6"), ParseNetworkId("2001:db8:1:ff00::1"));
  EXPECT_NE(ParseNetworkId("2001:db8:2::1"), ParseNetworkId("2001:db8:1::1"));
}

TEST(Networks, HaveTheUsualNotation) {
  EXPECT_EQ(DescribeNetwork(ParseNetworkId("192.0.2.1")), "192.0.2.1");
  EXPECT_EQ(DescribeNetwork(ParseNetworkId("2001:db8:1:2::3")), "2001:db8:1::/48");
  EXPECT_EQ(DescribeNetwork(ParseNetworkId("::1")), "::/48");
}

}  // namespace
}  // namespace Viza
