#include "services/usage_limits.h"

namespace Viza {

static constexpr RateLimiter::Limit kNoLimit{1, 0};

UsageLimits::UsageLimits()
    // The limits for each account, then for each address: {uses allowed at once, seconds per further use}.
    : requests({600, 0.1}, {30'000, 0.001}),
      requestsWithoutAccount(kNoLimit, {20'000, 0.005}),  // a client requests many files at its first start
      roomEntries({600, 0.2}, {20'000, 0.01}),
      chatSubscriptions({100, 1}, {5'000, 0.05}),
      newAccounts(kNoLimit, {300, 300}),
      reportedEvents({20, 5}, {500, 0.2}),
      passwords({60, 1}, {20, 60}),
      friendsRooms({60, 5}, {1'000, 1}),
      missedMatches({10, 30}, {100, 20}),
      botReturnRequests({5, 10}, {50, 2}),
      // More tries would allow players to guess codes.
      firstWrongCodes({3, 3'600}, {600, 5}),
      furtherWrongCodes({17, 20}, {100, 5}),
      chatKilobytes({10, 1}, {120, 0.1}),  // KB; each text is rounded up
      webPages(kNoLimit, {10, 2}),
      quickDuels({6, 600}, kNoLimit),
      activityLogLines(kNoLimit, {150, 1}),
      // The limit for each address once half is used, then for all addresses together.
      bytesInRooms(32 << 20, 768 << 20),
      bots(20, 1'000) {}

bool UsageLimits::TryUseInTransaction(RateLimiter& limiter, const RequestOrigin& origin, std::int64_t now) {
  if (!limiter.TryUse(origin, now)) return false;
  m_usesInTransaction.emplace_back(&limiter, origin);
  return true;
}

void UsageLimits::OnTransactionEnd(bool isSaved) {
  for (const auto& [limiter, origin] : std::exchange(m_usesInTransaction, {}))
    if (!isSaved) limiter->Refund(origin);
}

}  // namespace Viza
