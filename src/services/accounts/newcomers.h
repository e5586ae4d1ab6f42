#pragma once
#include "services/accounts/account.h"

namespace Viza {

/// The accounts that nobody has made his own yet: without a battle, a purchase, a clan, or a sign-in that
/// opens them from elsewhere too. They go after a week, for a program can make thousands, and name them.
class Newcomers {
 public:
  explicit Newcomers(Database& database) : m_database(database) {}
  static void MakeTables(Database& database);

  /// A new account has been made; some old ones are looked at.
  void Add(std::int64_t player, std::int64_t now);

 private:
  void LookAt(std::int64_t player, std::int64_t now);

  Database& m_database;
};

}  // namespace Viza
