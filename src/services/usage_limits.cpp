#include "services/usage_limits.h"

namespace Viza {

static constexpr RateLimiter::Limit kNotCounted{1, 0};

UsageLimits::UsageLimits()
    // The limits for each account, then for each address: {uses allowed at once, seconds per further use}.
    : calls({600, 0.1}, {30'000, 0.001}),
      callsOfStrangers(kNotCounted, {20'000, 0.005}),  // a client requests many files at its first start
      visitsToRooms({600, 0.2}, {20'000, 0.01}),
      visitsToChat({100, 1}, {5'000, 0.05}),
      newAccounts(kNotCounted, {100, 30}),
      wrongPasswords({10, 60}, {100, 10}),
      reportedEvents({20, 5}, {500, 0.2}),
      friendsRooms({60, 5}, {1'000, 1}),
      wrongCodes({20, 20}, {100, 5}),  // more tries would allow players to guess codes
      missedMatches({10, 30}, {100, 20}),
      botsAskedBack({5, 10}, {50, 2}),
      chatTexts({10, 1}, {120, 0.1}),  // KB; each text is rounded up
      pages(kNotCounted, {10, 2}),
      quickDuels({6, 600}, kNotCounted),
      // The limit for each address, then for all addresses together.
      bytesInRooms(32 << 20, 768 << 20),
      bots(20, 200) {}

bool UsageLimits::SpendOnRecord(RateLimiter& budget, const RequestOrigin& who, std::int64_t now) {
  if (!budget.TryUse(who, now)) return false;
  m_unsettled.emplace_back(&budget, who);
  return true;
}

void UsageLimits::OnTransactionEnd(bool isSaved) {
  for (const auto& [budget, who] : std::exchange(m_unsettled, {}))
    if (!isSaved) budget->GiveBack(who);
}

}  // namespace Viza
