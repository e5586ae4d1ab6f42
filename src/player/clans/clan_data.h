#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "records/clans/clan_records.h"

namespace Viza {

/// The client's copy of a clan: the player's own, or another one that they look at.
class ClanData {
 public:
  EntityKey Key;
  std::string Name;
  ClanInfoObject Info;
  OrderedMap<std::string, ClanMember> Members;  // by account id
  std::vector<std::string> Applications;        // account ids of players who have asked to join

  ClanData(EntityKey key, std::string name) : Key(std::move(key)), Name(std::move(name)) {}

  /// Returns the signed-in player's role, or ClanRoles::members if they aren't in this clan.
  ClanRoles MyRole() const;
  bool IsAdmin() const { return MyRole() == ClanRoles::admins; }

  void SetupClanResponse(const GetClanResponse& response);
  /// Updates the details of members who are already in `Members`.
  void UpdateMembers(const std::vector<ClanMember>& members);
  /// Sets the member's last login to the current time. `masterId` is the id that the chat uses.
  void UpdateLastLogin(const std::string& masterId);
  void Kickout(const std::string& memberId);
  void AddApplication(const std::string& accountId);
  void RemoveApplication(const std::string& accountId);
  /// Ignores roles that don't exist.
  void UpdateRole(const std::string& memberId, const std::string& role);
};

/// Shared by the views that display a clan and the code that loads it.
using SharedClan = std::shared_ptr<ClanData>;

/// Sends EventSourceTypes::UpdatedClan to the current scene, with the clan as its argument.
void NotifyUpdate(const SharedClan& clan);
bool CheckItsMe(const ClanMember& member);

}  // namespace Viza
