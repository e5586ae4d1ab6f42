#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "online/accounts/account_calls.h"
#include "records/player_records.h"
#include "rules/clan_types.h"

// Clans as the services and the game tell each other of them.

namespace Viza {

/// The emblems are numbered from 0.
inline constexpr int kClanEmblems = 30;

/// How a clan presents itself, whom it takes, and how busy it is.
struct ClanInfoObject {
  std::string type = "Public";  // a ClanTypes
  std::string notice;
  int emblemIndex = 0;
  std::string emblemColor = "FFFFFF";
  int requiredTrophies = 0;
  std::string language = "All";  // or a RERirezeru
  int activePoints = 0;

  ClanTypes GetClanType() const { return ValueOf<ClanTypes>(type).value_or(ClanTypes::Public); }
};
BOOST_DESCRIBE_STRUCT(ClanInfoObject, (),
                      (type, notice, emblemIndex, emblemColor, requiredTrophies, language, activePoints))

struct ClanMember {
  std::string MasterId;  // the user's id, also in the chat
  EntityKey Entity;
  std::string RoleId;                            // a ClanRoles
  std::optional<PlayerData_Player> player = {};  // absent until the details have come
  bool PassQuori = false;                        // holds the season pass
  std::string LastLogin = {};                    // date and time with offset

  ClanRoles GetRole() const { return ValueOf<ClanRoles>(RoleId).value_or(ClanRoles::members); }
  bool EqualRole(ClanRoles role) const { return RoleId == NameOf(role); }
  /// Whole days; 0 for a time that can't be read or is still to come.
  int GetLastLoginDays() const;
};
BOOST_DESCRIBE_STRUCT(ClanMember, (), (MasterId, Entity, RoleId, player, PassQuori, LastLogin))

/// The answer to the question for one clan.
struct GetClanResponse {
  int ProfileVersion = 0;
  std::vector<ClanMember> Members;
  ClanInfoObject Info;
  std::vector<std::string> Applications;  // ids of the accounts that wait to be accepted
};
BOOST_DESCRIBE_STRUCT(GetClanResponse, (), (ProfileVersion, Members, Info, Applications))

/// Somebody who has applied to the clan, or whom it keeps out.
struct ClanManageUser {
  bool Selected = false;  // in the list of whoever manages the clan
  std::string MasterId;
  EntityKey Entity;
  std::optional<PlayerData_Player> player = {};
};
BOOST_DESCRIBE_STRUCT(ClanManageUser, (), (Selected, MasterId, Entity, player))
struct ClanApplicationUser : ClanManageUser {
  std::string Expires;  // date and time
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
  EntityKey titlePlayerAccount = {};  // of the founder
};
BOOST_DESCRIBE_STRUCT(CreateClanArgs, (),
                      (type, name, notice, emblemIndex, emblemColor, requiredTrophies, language,
                       titlePlayerAccount))
/// A clan keeps its name.
struct EditClanArgs : CreateClanArgs {
  EntityKey groupKey;
};
BOOST_DESCRIBE_STRUCT(EditClanArgs, (CreateClanArgs), (groupKey))

/// A clan as lists show it.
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
  ClanListStartKey ExclusiveStartKey;  // without an id on the last page
  std::vector<ClanLeafletInfo> Data;
};
BOOST_DESCRIBE_STRUCT(GetClanListResponse, (), (ExclusiveStartKey, Data))

}  // namespace Viza
