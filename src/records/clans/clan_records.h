#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "online/accounts/account_calls.h"
#include "records/player_records.h"
#include "rules/clan_types.h"

// Data about clans in the client's requests and the server's replies.

namespace Viza {

/// The number of emblems. `emblemIndex` is counted from 0.
inline constexpr int kClanEmblemCount = 30;

/// A clan's appearance, entry conditions and activity.
struct ClanInfoObject {
  std::string type = "Public";  // name of a ClanTypes
  std::string notice;
  int emblemIndex = 0;
  std::string emblemColor = "FFFFFF";
  int requiredTrophies = 0;
  std::string language = "All";  // or the name of a VimoLanguage
  int activePoints = 0;

  ClanTypes GetClanType() const { return ValueOf<ClanTypes>(type).value_or(ClanTypes::Public); }
};
BOOST_DESCRIBE_STRUCT(ClanInfoObject, (),
                      (type, notice, emblemIndex, emblemColor, requiredTrophies, language, activePoints))

struct ClanMember {
  std::string MasterId;  // the user's id, also in the chat
  EntityKey Entity;
  std::string RoleId;                            // name of a ClanRoles
  std::optional<PlayerData_Player> player = {};  // absent until GetClanMembers has returned it
  bool PassQuori = false;                        // whether the member has the season pass
  std::string LastLogin = {};                    // ISO 8601 with UTC offset

  ClanRoles GetRole() const { return ValueOf<ClanRoles>(RoleId).value_or(ClanRoles::members); }
  bool EqualRole(ClanRoles role) const { return RoleId == NameOf(role); }
  /// Whole days since the last login; 0 if the time is invalid or in the future.
  int GetLastLoginDays() const;
};
BOOST_DESCRIBE_STRUCT(ClanMember, (), (MasterId, Entity, RoleId, player, PassQuori, LastLogin))

/// The reply to GetClan.
struct GetClanResponse {
  int ProfileVersion = 0;
  std::vector<ClanMember> Members;
  ClanInfoObject Info;
  std::vector<std::string> Applications;  // `Entity.Id` of each player who has applied
};
BOOST_DESCRIBE_STRUCT(GetClanResponse, (), (ProfileVersion, Members, Info, Applications))

/// A player who has applied to the clan, or who is banned from it.
struct ClanManageUser {
  bool Selected = false;  // whether the player has selected this user in a list
  std::string MasterId;
  EntityKey Entity;
  std::optional<PlayerData_Player> player = {};
};
BOOST_DESCRIBE_STRUCT(ClanManageUser, (), (Selected, MasterId, Entity, player))
struct ClanApplicationUser : ClanManageUser {
  std::string Expires;  // when the application expires, as ISO 8601
};
BOOST_DESCRIBE_STRUCT(ClanApplicationUser, (ClanManageUser), (Expires))
struct ClanBlockUser : ClanManageUser {};
BOOST_DESCRIBE_STRUCT(ClanBlockUser, (ClanManageUser), ())

struct CreateClanArgs {
  std::string type = "Public", name, notice;
  int emblemIndex = 0;
  std::string emblemColor = "FFFFFF";
  int requiredTrophies = 0;
  std::string language = "All";
  EntityKey titlePlayerAccount = {};  // key of the player who creates the clan
};
BOOST_DESCRIBE_STRUCT(CreateClanArgs, (),
                      (type, name, notice, emblemIndex, emblemColor, requiredTrophies, language,
                       titlePlayerAccount))
/// The new properties of a clan. `name` is ignored, because clans can't be renamed.
struct EditClanArgs : CreateClanArgs {
  EntityKey groupKey;
};
BOOST_DESCRIBE_STRUCT(EditClanArgs, (CreateClanArgs), (groupKey))

/// A clan in the search results or among the recommended clans.
struct ClanLeafletInfo {
  std::string Id, Name, Type;
  int EmblemIndex = 0;
  std::string EmblemColor;
  int MemberCount = 0, RequiredTrophies = 0;
  std::string Language;
  std::int64_t UpdatedAt = 0, CreatedAt = 0;

  EntityKey GetKey() const { return {Id, "group"}; }
  ClanTypes GetClanType() const { return ValueOf<ClanTypes>(Type).value_or(ClanTypes::Public); }
};
BOOST_DESCRIBE_STRUCT(ClanLeafletInfo, (),
                      (Id, Name, Type, EmblemIndex, EmblemColor, MemberCount, RequiredTrophies, Language,
                       UpdatedAt, CreatedAt))

/// Where the next page of a list begins.
struct ClanListStartKey {
  std::string id;
  int unique = 0, members = 0;
};
BOOST_DESCRIBE_STRUCT(ClanListStartKey, (), (id, unique, members))

struct GetClanListResponse {
  ClanListStartKey ExclusiveStartKey;  // start of the next page; its id is empty on the last page
  std::vector<ClanLeafletInfo> Data;
};
BOOST_DESCRIBE_STRUCT(GetClanListResponse, (), (ExclusiveStartKey, Data))

}  // namespace Viza
