#pragma once
#include <array>
#include <utility>
#include <vector>

#include "services/networks.h"
#include "services/pace.h"
#include "services/stock.h"

namespace Viza {

/// Who asks. What comes from the services' own process has no address, and who isn't signed in has no
/// account; what is empty isn't counted.
struct Asker {
  std::string address, account;
};

/// Something that is used up and comes back with time, for each account, for each address and for the
/// networks around it.
class Budget {
 public:
  /// So many at once, and then one in so many seconds; whoever asks tells the time.
  struct Limit {
    std::int64_t atOnce;
    double seconds;
    /// For an asker who may have `times` as much.
    Pace ToPace(int times = 1) const {
      const auto takes = static_cast<std::int64_t>(seconds * kUnits / times);
      return {takes, times * atOnce * takes};
    }
  };
  Budget(Limit ofAccount, Limit ofAddress)
      : m_ofAccount(ofAccount.ToPace()),
        m_ofNetworks{ofAddress.ToPace(kAllowances[0]), ofAddress.ToPace(kAllowances[1]),
                     ofAddress.ToPace(kAllowances[2])} {}

  bool IsUsedUp(const Asker& who, std::int64_t now) {
    const std::int64_t time = TimeAt(now);
    const std::vector<std::string> networks = NetworksAround(who.address);
    for (std::size_t width = 0; width < networks.size(); ++width)
      if (m_ofNetworks[width].IsTooMuch(networks[width], time)) return true;
    return m_ofAccount.IsTooMuch(who.account, time);
  }
  void Use(const Asker& who, std::int64_t now, std::int64_t times = 1) {
    const std::int64_t time = TimeAt(now);
    if (!who.account.empty()) m_ofAccount.Count(who.account, time, times);
    if (who.address.empty()) return;
    const std::vector<std::string> networks = NetworksAround(who.address);
    for (std::size_t width = 0; width < networks.size(); ++width)
      m_ofNetworks[width].Count(networks[width], time, times);
  }
  void GiveBack(const Asker& who) { Use(who, m_last, -1); }
  /// False when it is used up.
  bool Spend(const Asker& who, std::int64_t now, std::int64_t times = 1) {
    if (IsUsedUp(who, now)) return false;
    Use(who, now, times);
    return true;
  }

 private:
  /// The system's clock may be set back. Nobody waits then until it has caught up, and nobody owes less.
  std::int64_t TimeAt(std::int64_t now) {
    m_setBack += std::max<std::int64_t>(0, std::exchange(m_last, now) - now);
    return (now + m_setBack) * kUnits;
  }

  static constexpr std::int64_t kUnits = 1'000'000;  // in a second
  Pace m_ofAccount;
  std::array<Pace, kAllowances.size()> m_ofNetworks;
  std::int64_t m_last = 0, m_setBack = 0;  // seconds
};

/// What each may have of that which all share: asked before anything that costs time, memory or a place. A
/// school behind one address doesn't feel it; a program that wants everything does.
struct Budgets {
  Budgets();

  /// For what is to be saved. When it can't be after all, it has cost nobody anything.
  bool SpendOnRecord(Budget& budget, const Asker& who, std::int64_t now);
  void Settle(bool isSaved);

  // Whatever is asked; the others are for what costs more than its answer.
  Budget calls, callsOfStrangers, visitsToRooms, visitsToChat;

  Budget newAccounts, wrongPasswords, reportedEvents;
  Budget friendsRooms, wrongCodes, missedMatches, botsAskedBack;
  Budget chatTexts, pages, quickDuels;

  Stock bytesInRooms, bots;

 private:
  std::vector<std::pair<Budget*, Asker>> m_unsettled;
};

}  // namespace Viza
