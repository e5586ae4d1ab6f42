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
  int version = 0;  // increases with each `SetInfo`

  EntityKey Key() const { return {id, "group"}; }
};

/// A player's clan, and their role in it.
struct ClanMembership {
  std::string clan;
  ClanRoles role{};
};

/// Players who aren't members but are known to a clan: they have applied to join, are blocked, or have left
/// or been rejected lately. `Left` is kept if they join again, to notice if they keep leaving.
enum class ClanOutsider { Applied, Blocked, Left, Rejected };

/// The clans and their members. A player is in at most one clan, and every clan has a leader. The callers
/// check who may do what.
class Clans {
 public:
  explicit Clans(Database& database) : m_database(database) {}
  static void EnsureTables(Database& database);

  std::optional<Clan> Find(const std::string& id) const;
  /// Creates a clan with its leader. Returns false if the name is taken; upper and lower case count as the
  /// same.
  bool TryCreate(const Clan& clan, std::int64_t founder, std::int64_t now);
  void SetInfo(const std::string& id, const ClanInfoObject& info, std::int64_t now);
  void Delete(const std::string& id);
  /// Adds an active point to the clan of a player who has finished a game.
  void AddActivePoint(std::int64_t player);

  std::optional<ClanMembership> FindMembership(std::int64_t player) const;
  std::optional<Clan> FindClanOf(std::int64_t player) const;
  /// Returns the members, sorted by the time when they joined. Sets only their ids and roles.
  std::vector<ClanMember> GetMembers(const std::string& clan) const;
  int CountMembers(const std::string& clan) const;
  /// Adds a member. Also deletes all applications of the player.
  void AddMember(const std::string& clan, std::int64_t player, ClanRoles role, std::int64_t now);
  /// Removes the player from their clan. Don't call this for a leader, who has to hand the clan over or end
  /// it.
  void RemoveMember(std::int64_t player);
  /// Removes a member at their own request. Blocks them for about a day if they keep joining and leaving.
  /// Otherwise they could fill the chat with notices about it, because leaders can only ban members.
  void Leave(const std::string& clan, std::int64_t player, std::int64_t now);
  void SetRole(std::int64_t player, ClanRoles role);

  /// Returns the players of this kind. Those with the most trophies come first, but further applicants from
  /// the same address come after those of other addresses.
  std::vector<ClanApplicationUser> GetOutsiders(const std::string& clan, ClanOutsider kind,
                                                std::int64_t now) const;
  bool IsOutsider(const std::string& clan, std::int64_t player, ClanOutsider kind, std::int64_t now) const;
  /// Adds an application, which expires after a week. A clan keeps the first 100 applicants in the order of
  /// `GetOutsiders`. Returns false if the player isn't one of them.
  bool TryApply(const std::string& clan, std::int64_t player, std::int64_t now,
                const std::string& address = {});
  /// Removes the player's application. They can't apply again for about a day.
  void Reject(const std::string& clan, std::int64_t player, std::int64_t now);
  /// Keeps the player out of the clan until `Unblock` is called.
  void Block(const std::string& clan, std::int64_t player);
  void Unblock(const std::string& clan, std::int64_t player);

  /// Returns a page of clans that aren't full and require at most `trophies`. Clans for the player's language
  /// come before the others, and larger clans before smaller ones.
  GetClanListResponse Recommend(int trophies, const std::string& language, ClanListStartKey after) const;
  GetClanListResponse Search(const std::string& name) const;

 private:
  void SetOutsider(const std::string& clan, std::int64_t player, ClanOutsider kind, std::int64_t until,
                   const std::string& address = {});
  void DeleteSomeOldOutsiders(std::int64_t now);

  Database& m_database;
};

/// Returns the id of the player with this account key; 0 if there is none.
std::int64_t FindPlayerId(Database& database, const EntityKey& account);

}  // namespace Viza
