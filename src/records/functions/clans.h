#pragma once
#include "records/clans/clan_records.h"
#include "records/functions/server_function.h"

// Functions for clans. Most refusals contain a ClanErrorCode.

namespace Viza::Functions {

// ---- Creating, changing and deleting a clan

struct FoundedClan {
  EntityKey groupEntity;
};
BOOST_DESCRIBE_STRUCT(FoundedClan, (), (groupEntity))

struct CreateClan : CreateClanArgs {
  static constexpr FunctionName kName{"CreateClan"};
  using Reply = InResult<FoundedClan>;
  PriceAmount price;
  BOOST_DESCRIBE_CLASS(CreateClan, (CreateClanArgs), (price), (), ())
};

struct ChangedClan {
  ClanInfoObject Info;
};
BOOST_DESCRIBE_STRUCT(ChangedClan, (), (Info))

struct EditClan : EditClanArgs {
  static constexpr FunctionName kName{"EditClan"};
  using Reply = InResult<ChangedClan>;
  BOOST_DESCRIBE_CLASS(EditClan, (EditClanArgs), (), (), ())
};

struct DeleteClan {
  EntityKey groupKey;
  SERVER_CALL(DeleteClan, NoReply, groupKey)
};

// ---- Joining and leaving

struct JoinClan {
  EntityKey groupKey;
  std::string clanName;
  SERVER_CALL(JoinClan, NoReply, groupKey, clanName)
};
struct ApplyClan {
  EntityKey groupKey;
  SERVER_CALL(ApplyClan, NoReply, groupKey)
};
struct LeaveClan {
  EntityKey groupKey;
  SERVER_CALL(LeaveClan, NoReply, groupKey)
};

// ---- Reading a clan. The details of its members are requested separately, at most ten at a time.

struct GetClan {
  EntityKey groupKey;
  SERVER_CALL(GetClan, InResult<std::optional<GetClanResponse>>, groupKey)
};

struct MembersDetails {
  std::vector<ClanMember> Members;
};
BOOST_DESCRIBE_STRUCT(MembersDetails, (), (Members))

struct GetClanMembers {
  std::vector<ClanMember> members;
  SERVER_CALL(GetClanMembers, InResult<MembersDetails>, members)
};

// ---- Managing a clan: applications and banned players

struct Applications {
  std::vector<ClanApplicationUser> applicationUsers;
};
BOOST_DESCRIBE_STRUCT(Applications, (), (applicationUsers))

struct GetApplicationList {
  EntityKey groupKey;
  SERVER_CALL(GetApplicationList, InResult<Applications>, groupKey)
};

struct Blocks {
  std::vector<ClanBlockUser> blockUsers;
};
BOOST_DESCRIBE_STRUCT(Blocks, (), (blockUsers))

struct GetBlockList {
  EntityKey groupKey;
  SERVER_CALL(GetBlockList, InResult<Blocks>, groupKey)
};

struct ManagedUsers {
  std::vector<ClanManageUser> manageUsers;
};
BOOST_DESCRIBE_STRUCT(ManagedUsers, (), (manageUsers))

/// Returns details of applicants and banned players, at most ten at a time.
struct GetManageUsers {
  std::vector<ClanManageUser> manageUsers;
  SERVER_CALL(GetManageUsers, InResult<ManagedUsers>, manageUsers)
};

struct AcceptClan {
  EntityKey groupKey, targetUser;
  std::string targetUserName;
  SERVER_CALL(AcceptClan, NoReply, groupKey, targetUser, targetUserName)
};
struct Rejects {
  EntityKey groupKey;
  std::vector<EntityKey> titlePlayerAccounts;
  SERVER_CALL(Rejects, NoReply, groupKey, titlePlayerAccounts)
};
struct Unblocks {
  EntityKey groupKey;
  std::vector<EntityKey> titlePlayerAccounts;
  SERVER_CALL(Unblocks, NoReply, groupKey, titlePlayerAccounts)
};

// ---- Members

struct KickoutClan {
  EntityKey groupKey, targetUser;
  std::string targetUserName;
  SERVER_CALL(KickoutClan, NoReply, groupKey, targetUser, targetUserName)
};
/// Removes the member, and prevents them from joining again.
struct BanClan {
  EntityKey groupKey, targetUser;
  std::string targetUserName;
  SERVER_CALL(BanClan, NoReply, groupKey, targetUser, targetUserName)
};

struct ChangedRole {
  EntityKey targetUser;
  std::string newRoleId;
};
BOOST_DESCRIBE_STRUCT(ChangedRole, (), (targetUser, newRoleId))

struct ChangeRole {
  EntityKey groupEntity, targetUser;
  std::string originRoleId, destinationRoleId;  // names of ClanRoles
  SERVER_CALL(ChangeRole, InResult<ChangedRole>, groupEntity, targetUser, originRoleId, destinationRoleId)
};

}  // namespace Viza::Functions
