#pragma once
#include <utility>
#include <vector>

#include "services/keyed_rate_limiter.h"
#include "services/quota.h"

namespace Viza {

/// The account and the network address from which a request comes. Limits apply to each of them, unless it is
/// empty. Requests from the server's own process have no address.
struct RequestOrigin {
  std::string address, account;
};

/// A rate limit for each account and for each address. What has been used becomes available again with time.
class RateLimiter {
 public:
  /// Allows `burst` uses at once, and then one every `secondsPerUse`.
  struct Limit {
    std::int64_t burst;
    double secondsPerUse;
    KeyedRateLimiter ToKeyedLimiter() const {
      const auto interval = static_cast<std::int64_t>(secondsPerUse * kMicrosecondsPerSecond);
      return {interval, burst * interval};
    }
  };
  RateLimiter(Limit accountLimit, Limit addressLimit)
      : m_accountLimiter(accountLimit.ToKeyedLimiter()), m_addressLimiter(addressLimit.ToKeyedLimiter()) {}

  bool IsUsedUp(const RequestOrigin& origin, std::int64_t now) const {
    const std::int64_t time = ToMonotonicTime(now);
    return m_addressLimiter.IsExceeded(origin.address, time) ||
           m_accountLimiter.IsExceeded(origin.account, time);
  }
  void Use(const RequestOrigin& origin, std::int64_t now, std::int64_t times = 1) {
    const std::int64_t time = ToMonotonicTime(now);
    if (!origin.account.empty()) m_accountLimiter.Use(origin.account, time, times);
    if (!origin.address.empty()) m_addressLimiter.Use(origin.address, time, times);
  }
  void Refund(const RequestOrigin& origin) { Use(origin, m_lastCallAt, -1); }
  /// Returns false, and uses nothing, if the budget is used up.
  bool TryUse(const RequestOrigin& origin, std::int64_t now, std::int64_t times = 1) {
    if (IsUsedUp(origin, now)) return false;
    Use(origin, now, times);
    return true;
  }

 private:
  /// Returns the time in microseconds. It never runs backwards, even if the system's clock is set back.
  /// Otherwise players would be blocked until the clock has caught up.
  std::int64_t ToMonotonicTime(std::int64_t now) const {
    m_clockSetBackSeconds += std::max<std::int64_t>(0, std::exchange(m_lastCallAt, now) - now);
    return (now + m_clockSetBackSeconds) * kMicrosecondsPerSecond;
  }

  static constexpr std::int64_t kMicrosecondsPerSecond = 1'000'000;
  KeyedRateLimiter m_accountLimiter, m_addressLimiter;
  // In seconds: the last `now`, and how far the clock has been set back. Mutable, because each call has to
  // notice a clock that was set back, even if it only asks.
  mutable std::int64_t m_lastCallAt = 0, m_clockSetBackSeconds = 0;
};

/// Limits how much each player and each address may use the server. The limits of an address are high enough
/// for a school behind it.
struct UsageLimits {
  UsageLimits();

  /// Like `RateLimiter::TryUse`, for requests whose result is saved in a transaction. If the transaction
  /// fails, `OnTransactionEnd` gives the budget back.
  bool TryUseInTransaction(RateLimiter& limiter, const RequestOrigin& origin, std::int64_t now);
  void OnTransactionEnd(bool isSaved);

  // Limit requests and connections in general.
  RateLimiter requests, requestsWithoutAccount, roomEntries, chatSubscriptions;

  RateLimiter newAccounts, reportedEvents;
  /// Attempts to sign in with a password, or to set one. Each delays all battles by about 30 ms, because the
  /// server's only thread hashes the password. So besides the limit for each address, there is one for all
  /// players together, who count as one account here. Strangers with many addresses can use it up, but the
  /// game has no window for passwords.
  RateLimiter passwords;
  RateLimiter friendsRooms, missedMatches, botReturnRequests;
  /// Wrong codes of friends' rooms. The first few of each account are counted separately. Otherwise players
  /// who guess codes could use up the limit of their address, and others there could no longer join their
  /// friends.
  RateLimiter firstWrongCodes, furtherWrongCodes;
  RateLimiter chatKilobytes, webPages, quickDuels, activityLogLines;

  Quota bytesInRooms, bots;

 private:
  std::vector<std::pair<RateLimiter*, RequestOrigin>> m_usesInTransaction;
};

}  // namespace Viza
