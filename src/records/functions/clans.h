#pragma once
#include "records/clans/clan_records.h"
#include "records/functions/server_function.h"

// Functions for clans. Most refusals contain a ClanErrorCode.

namespace Viza::Functions {

// ---- Creating, changing and deleting a clan

struct CreateClanReply {
  EntityKey groupEntity;
};
BOOST_DESCRIBE_STRUCT(CreateClanReply, (), (groupEntity))

struct CreateClan : CreateClanArgs {
  static constexpr FunctionName kName{"CreateClan"};
  using Reply = InResultMember<CreateClanReply>;
  PriceAmount price;
  BOOST_DESCRIBE_CLASS(CreateClan, (CreateClanArgs), (price), (), ())
};

struct ChangeClanReply {
  ClanInfoObject Info;
};
BOOST_DESCRIBE_STRUCT(ChangeClanReply, (), (Info))

struct EditClan : EditClanArgs {
  static constexpr FunctionName kName{"EditClan"};
  using Reply = InResultMember<ChangeClanReply>;
  BOOST_DESCRIBE_CLASS(EditClan, (EditClanArgs), (), (), ())
};

struct DeleteClan {
  EntityKey groupKey;
  SERVER_CALL(DeleteClan, EmptyReply, groupKey)
};

// ---- Joining and leaving

struct JoinClan {
  EntityKey groupKey;
  std::string clanName;
  SERVER_CALL(JoinClan, EmptyReply, groupKey, clanName)
};
struct ApplyClan {
  EntityKey groupKey;
  SERVER_CALL(ApplyClan, EmptyReply, groupKey)
};
struct LeaveClan {
  EntityKey groupKey;
  SERVER_CALL(LeaveClan, EmptyReply, groupKey)
};

// ---- Reading a clan. The details of its members are requested separately, at most ten at a time.

struct GetClan {
  EntityKey groupKey;
  SERVER_CALL(GetClan, InResultMember<std::optional<GetClanResponse>>, groupKey)
};

struct ClanMembersReply {
  std::vector<ClanMember> Members;
};
BOOST_DESCRIBE_STRUCT(ClanMembersReply, (), (Members))

struct GetClanMembers {
  std::vector<ClanMember> members;
  SERVER_CALL(GetClanMembers, InResultMember<ClanMembersReply>, members)
};

// ---- Managing a clan: applications and banned players

struct ApplicationListReply {
  std::vector<ClanApplicationUser> applicationUsers;
};
BOOST_DESCRIBE_STRUCT(ApplicationListReply, (), (applicationUsers))

struct GetApplicationList {
  EntityKey groupKey;
  SERVER_CALL(GetApplicationList, InResultMember<ApplicationListReply>, groupKey)
};

struct BlockListReply {
  std::vector<ClanBlockUser> blockUsers;
};
BOOST_DESCRIBE_STRUCT(BlockListReply, (), (blockUsers))

struct GetBlockList {
  EntityKey groupKey;
  SERVER_CALL(GetBlockList, InResultMember<BlockListReply>, groupKey)
};

struct ManagedUsersReply {
  std::vector<ClanManageUser> manageUsers;
};
BOOST_DESCRIBE_STRUCT(ManagedUsersReply, (), (manageUsers))

/// Returns details of applicants and banned players, at most ten at a time.
struct GetManageUsers {
  std::vector<ClanManageUser> manageUsers;
  SERVER_CALL(GetManageUsers, InResultMember<ManagedUsersReply>, manageUsers)
};

struct AcceptClan {
  EntityKey groupKey, targetUser;
  std::string targetUserName;
  SERVER_CALL(AcceptClan, EmptyReply, groupKey, targetUser, targetUserName)
};
struct Rejects {
  EntityKey groupKey;
  std::vector<EntityKey> titlePlayerAccounts;
  SERVER_CALL(Rejects, EmptyReply, groupKey, titlePlayerAccounts)
};
struct Unblocks {
  EntityKey groupKey;
  std::vector<EntityKey> titlePlayerAccounts;
  SERVER_CALL(Unblocks, EmptyReply, groupKey, titlePlayerAccounts)
};

// ---- Members

struct KickoutClan {
  EntityKey groupKey, targetUser;
  std::string targetUserName;
  SERVER_CALL(KickoutClan, EmptyReply, groupKey, targetUser, targetUserName)
};
/// Removes the member, and prevents them from joining again.
struct BanClan {
  EntityKey groupKey, targetUser;
  std::string targetUserName;
  SERVER_CALL(BanClan, EmptyReply, groupKey, targetUser, targetUserName)
};

struct ChangeRoleReply {
  EntityKey targetUser;
  std::string newRoleId;
};
BOOST_DESCRIBE_STRUCT(ChangeRoleReply, (), (targetUser, newRoleId))

struct ChangeRole {
  EntityKey groupEntity, targetUser;
  std::string originRoleId, destinationRoleId;  // names of ClanRoles
  SERVER_CALL(ChangeRole, InResultMember<ChangeRoleReply>, groupEntity, targetUser, originRoleId,
              destinationRoleId)
};

}  // namespace Viza::Functions
