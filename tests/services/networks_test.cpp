#include "services/networks.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <netinet/in.h>

#include "services/usage_limits.h"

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

TEST(Networks, AreConvertedToText) {
  const struct {
    const char *caller, *text;
    std::size_t around;
  } cases[] = {{"10.0.0.1", "10.0.0.1", 1},
               {"::ffff:10.0.0.1", "10.0.0.1", 1},
               {"::1", "::", 1},
               {"2001:db8:1:2:3:4:5:6", "2001:db8:1:2::", 3}};
  for (const auto& entry : cases) {
    EXPECT_EQ(ToAddressText(ParseNetworkId(entry.caller)), entry.text);
    EXPECT_EQ(GetEnclosingNetworks(entry.text).size(), entry.around) << entry.text;
  }
  EXPECT_EQ(GetEnclosingNetworks("2001:db8:1:2::")[1], GetEnclosingNetworks("2001:db8:1:3::")[1]);
  EXPECT_NE(GetEnclosingNetworks("2001:db8:1:2::")[1], GetEnclosingNetworks("2001:db8:1:102::")[1]);
  EXPECT_EQ(GetEnclosingNetworks("2001:db8:1:2::")[2], GetEnclosingNetworks("2001:db8:1:102::")[2]);
}

/// 20 connections come from one address, such as a school's, and 90 from different networks of one home. The
/// home's last connection must get a higher rank than the school's last one, because the highest rank is
/// disconnected first.
TEST(Networks, CountAllNetworksOfAHomeTogether) {
  std::vector<NetworkId> callers{ParseNetworkId("10.0.0.1"), ParseNetworkId("10.0.0.2")};
  for (int i = 0; i < 20; ++i) callers.push_back(ParseNetworkId("10.0.0.3"));
  for (int i = 0; i < 90; ++i)
    callers.push_back(ParseNetworkId(("2001:db8:1:" + std::to_string(i) + "::1").c_str()));
  const std::vector<int> ranks = GetRanksInNetworks(callers);
  EXPECT_EQ(ranks[1], 1);
  EXPECT_EQ(ranks[21], 20);
  EXPECT_GT(ranks.back(), 20);
  EXPECT_LT(ranks.back(), 90);
}

TEST(Networks, LimitAHomeWithThousandsOfNetworks) {
  UsageLimits usageLimits;
  std::vector<Quota::Reservation> shares;
  int accounts = 0, others = 0;
  std::int64_t bytes = 0;
  for (int network = 0; network < 4'096; ++network) {
    char address[40];
    std::snprintf(address, sizeof address, "2001:db8:1:%x::", network);
    while (usageLimits.newAccounts.TryUse({address, ""}, 1)) ++accounts;
    Quota::Reservation& share = shares.emplace_back(usageLimits.bytesInRooms.MakeEmptyReservation(address));
    while (share.TryReserve(1 << 20)) bytes += 1 << 20;
  }
  EXPECT_EQ(bytes, 384 << 20) << "half of the memory should stay free for others";
  while (usageLimits.newAccounts.TryUse({"2001:db8:2:1::", ""}, 1)) ++others;
  EXPECT_GT(others, 0) << "another network must not be affected";
  EXPECT_EQ(accounts, 3 * others);
}

}  // namespace
}  // namespace Viza
