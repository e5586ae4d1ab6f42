#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ordered_map.h"
#include "records/clans/clan_records.h"

namespace Viza {

/// One clan as it was last fetched: the player's own, or one that he looks at.
class ClanData {
 public:
  EntityKey Key;
  std::string Name;
  ClanInfoObject Info;
  OrderedMap<std::string, ClanMember> Members;  // by the id of their accounts
  std::vector<std::string> Applications;        // ids of the accounts that wait to be accepted

  ClanData(EntityKey key, std::string name) : Key(std::move(key)), Name(std::move(name)) {}

  /// The player's own.
  ClanRoles MyRole() const;
  bool IsAdmin() const { return MyRole() == ClanRoles::admins; }

  void SetupClanResponse(const GetClanResponse& response);
  /// Takes over the details of members that it knows.
  void UpdateMembers(const std::vector<ClanMember>& members);
  /// Somebody is in his game now; by the id that the chat knows.
  void NoteSeen(const std::string& masterId);
  void Kickout(const std::string& memberId);
  void AddApplication(const std::string& accountId);
  void RemoveApplication(const std::string& accountId);
  /// A role that doesn't exist changes nothing.
  void UpdateRole(const std::string& memberId, const std::string& role);
};

/// Whoever shows a clan shares it with whoever has fetched it, and hears of changes as
/// EventSourceTypes::UpdatedClan, whose argument is this pointer.
using SharedClan = std::shared_ptr<ClanData>;

/// Tells the current scene that the clan has changed.
void NotifyUpdate(const SharedClan& clan);
/// Whether the member is the player.
bool CheckItsMe(const ClanMember& member);

}  // namespace Viza
