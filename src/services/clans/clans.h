#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "records/clans/clan_records.h"
#include "services/database.h"

namespace Viza {

struct Clan {
  std::string id, name;
  ClanInfoObject info;
  int version = 0;  // goes up with every change of the information

  EntityKey Key() const { return {id, "group"}; }
};

/// Where a player belongs.
struct ClanPlace {
  std::string clan;
  ClanRoles role{};
};

/// How a clan stands to a player outside: he waits to be accepted, or is kept out.
enum class ClanOutsider { Applied, Blocked };

/// The clans and their people. Nobody is in two clans, and every clan has a leader. Who may do what is not
/// asked here.
class Clans {
 public:
  explicit Clans(Database& database) : m_database(database) {}
  static void MakeTables(Database& database);

  std::optional<Clan> Find(const std::string& id) const;
  /// False when the name is taken; small and capital letters make no difference.
  bool Found(const Clan& clan, std::int64_t founder, std::int64_t now);
  void Change(const std::string& id, const ClanInfoObject& info, std::int64_t now);
  void End(const std::string& id);
  /// A member has finished a game: the clan gets an active point.
  void CountGame(std::int64_t player);

  std::optional<ClanPlace> PlaceOf(std::int64_t player) const;
  std::optional<Clan> ClanOf(std::int64_t player) const;
  /// Without their details, the longest members first.
  std::vector<ClanMember> Members(const std::string& clan) const;
  int CountMembers(const std::string& clan) const;
  /// The player waits for no other clan any more.
  void Enter(const std::string& clan, std::int64_t player, ClanRoles role, std::int64_t now);
  /// A leader can't leave: he hands the clan over or ends it.
  void Leave(std::int64_t player);
  void GiveRole(std::int64_t player, ClanRoles role);

  std::vector<ClanApplicationUser> Outsiders(const std::string& clan, ClanOutsider kind,
                                             std::int64_t now) const;
  bool IsOutsider(const std::string& clan, std::int64_t player, ClanOutsider kind, std::int64_t now) const;
  void Add(const std::string& clan, std::int64_t player, ClanOutsider kind, std::int64_t until);
  void Forget(const std::string& clan, std::int64_t player, ClanOutsider kind);

  /// Clans that a player could join, those of his language first, then the largest.
  GetClanListResponse Recommend(int trophies, const std::string& language, ClanListStartKey after) const;
  GetClanListResponse Search(const std::string& name) const;

 private:
  Database& m_database;
};

/// The player behind the key of an account.
std::int64_t PlayerOf(Database& database, const EntityKey& account);  // 0: nobody

}  // namespace Viza
