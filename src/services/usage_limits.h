#pragma once
#include <array>
#include <utility>
#include <vector>

#include "services/keyed_rate_limiter.h"
#include "services/networks.h"
#include "services/quota.h"

namespace Viza {

/// The account and the network address from which a request comes. Limits apply to each of them, unless it is
/// empty. Requests from the server's own process have no address.
struct RequestOrigin {
  std::string address, account;
};

/// A rate limit for each account, for each address and for the networks around the address. What has been
/// used becomes available again with time.
class RateLimiter {
 public:
  /// Allows `atOnce` uses at once, and then one every `seconds`.
  struct Limit {
    std::int64_t atOnce;
    double seconds;
    /// Returns the limit as a Pace. The number of uses that it allows is multiplied by `times`.
    KeyedRateLimiter ToPace(int times = 1) const {
      const auto takes = static_cast<std::int64_t>(seconds * kUnits / times);
      return {takes, times * atOnce * takes};
    }
  };
  RateLimiter(Limit ofAccount, Limit ofAddress)
      : m_ofAccount(ofAccount.ToPace()),
        m_ofNetworks{ofAddress.ToPace(kNetworkLimitFactors[0]), ofAddress.ToPace(kNetworkLimitFactors[1]),
                     ofAddress.ToPace(kNetworkLimitFactors[2])} {}

  bool IsUsedUp(const RequestOrigin& who, std::int64_t now) {
    const std::int64_t time = TimeAt(now);
    const std::vector<std::string> networks = NetworksAround(who.address);
    for (std::size_t width = 0; width < networks.size(); ++width)
      if (m_ofNetworks[width].IsTooMuch(networks[width], time)) return true;
    return m_ofAccount.IsTooMuch(who.account, time);
  }
  void Use(const RequestOrigin& who, std::int64_t now, std::int64_t times = 1) {
    const std::int64_t time = TimeAt(now);
    if (!who.account.empty()) m_ofAccount.Count(who.account, time, times);
    if (who.address.empty()) return;
    const std::vector<std::string> networks = NetworksAround(who.address);
    for (std::size_t width = 0; width < networks.size(); ++width)
      m_ofNetworks[width].Count(networks[width], time, times);
  }
  void GiveBack(const RequestOrigin& who) { Use(who, m_last, -1); }
  /// Returns false, and uses nothing, if the budget is used up.
  bool TryUse(const RequestOrigin& who, std::int64_t now, std::int64_t times = 1) {
    if (IsUsedUp(who, now)) return false;
    Use(who, now, times);
    return true;
  }

 private:
  /// Returns the time in microseconds. It never runs backwards, even if the system's clock is set back.
  /// Otherwise players would be blocked until the clock has caught up.
  std::int64_t TimeAt(std::int64_t now) {
    m_setBack += std::max<std::int64_t>(0, std::exchange(m_last, now) - now);
    return (now + m_setBack) * kUnits;
  }

  static constexpr std::int64_t kUnits = 1'000'000;  // per second
  KeyedRateLimiter m_ofAccount;
  std::array<KeyedRateLimiter, kNetworkLimitFactors.size()> m_ofNetworks;
  // In seconds: the last `now`, and how far the clock has been set back.
  std::int64_t m_last = 0, m_setBack = 0;
};

/// Limits how much each player and each address may use the server. The limits of an address are high enough
/// for a school behind it.
struct UsageLimits {
  UsageLimits();

  /// Like `RateLimiter::TryUse`, for requests whose result is saved in a transaction. If the transaction
  /// fails, `OnTransactionEnd` gives the budget back.
  bool SpendOnRecord(RateLimiter& budget, const RequestOrigin& who, std::int64_t now);
  void OnTransactionEnd(bool isSaved);

  // Limit requests and connections in general.
  RateLimiter calls, callsOfStrangers, visitsToRooms, visitsToChat;

  RateLimiter newAccounts, wrongPasswords, reportedEvents;
  RateLimiter friendsRooms, wrongCodes, missedMatches, botsAskedBack;
  RateLimiter chatTexts, pages, quickDuels;

  Quota bytesInRooms, bots;

 private:
  std::vector<std::pair<RateLimiter*, RequestOrigin>> m_unsettled;
};

}  // namespace Viza
