#pragma once
#include "services/accounts/account.h"

namespace Viza {

/// New accounts that haven't been used yet: their players haven't played a battle or spent coins, diamonds or
/// rubies, and aren't in a clan. The accounts are deleted after 30 days without a visit, because a program
/// could create thousands of them.
class UnusedAccounts {
 public:
  explicit UnusedAccounts(Database& database) : m_database(database) {}
  static void EnsureTables(Database& database);

  /// Adds a new account. Also deletes a few unused ones that have had no visit for a week.
  void Add(std::int64_t player, std::int64_t now);

 private:
  void DeleteIfUnused(std::int64_t player, std::int64_t now);

  Database& m_database;
};

}  // namespace Viza
