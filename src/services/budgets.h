#pragma once
#include "services/pace.h"
#include "services/stock.h"

namespace Viza {

/// Who asks. What comes from the services' own process has no address, and who isn't signed in has no
/// account; what is empty isn't counted.
struct Asker {
  std::string address, account;
};

/// Something that is used up and comes back with time, for each account and for each address.
class Budget {
 public:
  /// So many at once, and then one in so many seconds; whoever asks tells the time.
  struct Limit {
    std::int64_t atOnce, seconds;
  };
  Budget(Limit ofAccount, Limit ofAddress)
      : m_ofAccount(ofAccount.seconds, ofAccount.atOnce * ofAccount.seconds),
        m_ofAddress(ofAddress.seconds, ofAddress.atOnce * ofAddress.seconds) {}

  bool IsUsedUp(const Asker& who, std::int64_t now) const {
    return m_ofAccount.IsTooMuch(who.account, now) || m_ofAddress.IsTooMuch(who.address, now);
  }
  void Use(const Asker& who, std::int64_t now) {
    if (!who.account.empty()) m_ofAccount.Count(who.account, now);
    if (!who.address.empty()) m_ofAddress.Count(who.address, now);
  }
  /// False when it is used up.
  bool Spend(const Asker& who, std::int64_t now) {
    if (IsUsedUp(who, now)) return false;
    Use(who, now);
    return true;
  }

 private:
  Pace m_ofAccount, m_ofAddress;
};

/// What each may have of that which all share: asked before anything that costs time, memory or a place. A
/// family behind one address doesn't feel it; a program that wants everything does.
struct Budgets {
  Budgets();

  Budget newAccounts, wrongPasswords, reportedEvents;
  Budget friendsRooms, wrongCodes, missedMatches, botsAskedBack;
  Budget chatTexts, pages;

  Stock bytesInRooms, bots;
};

}  // namespace Viza
