// Operations for members who manage the clan.
#include <algorithm>

#include "core/scenes/spotlight.h"
#include "player/backend/clan_calls.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"

namespace Viza {

// Handles what clan managers do: it lists applications and blocked players, accepts, rejects or
// unblocks them, removes members and changes roles. Each operation first checks the player's clan
// and calls onFailed with a default error, without a request, if there is none. Otherwise it calls
// a server function. The local clan and the chat change only in applyReply, so a failed call
// leaves both untouched, and the caller's callback comes last. The clan is captured before the
// wait, because ClanComponent::Data may hold another clan or none when the reply arrives.
static std::string NicknameOf(const std::optional<PlayerData_Player>& player) {
  return player ? player->nickname : std::string();
}

template <class User>
static std::vector<EntityKey> AccountsOf(const std::vector<User>& users) {
  std::vector<EntityKey> accounts;
  for (const User& user : users) accounts.push_back(user.Entity);
  return accounts;
}

// ---- Applications and blocked players

/// Adds the players' details to `users`. Requests only those that aren't in the scene's cache.
template <class User>
static Routine GetManageUsers(std::vector<User> users, std::function<void(std::vector<User>)> onSuccess,
                              ClanComponent::OnFailed onFailed) {
  // Holds copies of the users whose details are still missing. If it stays empty, no request is
  // made and onSuccess follows at once.
  std::vector<User> unknown;
  for (User& user : users) {
    BaseScene* scene = Spotlight::sceneCommand();
    // There may be no scene, and a cached entry may itself lack details. In both cases the user
    // counts as unknown below.
    if (User cached; scene && scene->Cache().TryGet(user.MasterId, cached)) user.player = cached.player;
    if (!user.player) unknown.push_back(user);
  }
  // Shared with the reply handler, which can run even after this routine is gone. Each reply
  // replaces the previous batch's details.
  const auto known = std::make_shared<std::vector<ClanManageUser>>();
  const SharedClanError error = MakeEmptyClanError();
  // The batches are requested one after another: 23 unknown users make three calls, for 10, 10 and
  // 3 users.
  for (const std::vector<User>& part : SplitIntoBatches(unknown)) {
    co_await CallClanFunction(Functions::GetManageUsers{{part.begin(), part.end()}}, error,
                              [known](const auto& reply) { *known = reply.result.manageUsers; });
    // The first failed batch ends the routine, and the caller gets no partial list. Details from
    // earlier batches stay in the scene's cache, so a new attempt in that scene can request fewer.
    if (*error) co_return onFailed(**error);
    // The batches contain copies, so the details are matched by MasterId and written to the
    // original list, which keeps its order. A user that the reply omits stays in the list without
    // details.
    for (User& user : users) {
      const auto details = std::ranges::find(*known, user.MasterId, &ClanManageUser::MasterId);
      if (details == known->end()) continue;
      user.player = details->player;
      // The scene is looked up again because it may have changed during the wait.
      if (BaseScene* scene = Spotlight::sceneCommand()) scene->Cache().Set(user.MasterId, user);
    }
  }
  onSuccess(std::move(users));
}

// Requests a list of users, then lets GetManageUsers add their details and call the final
// callback. `member` points to the field of the reply that holds the list, so applications and
// blocks share this code.
template <class Function, class Users, class User>
static Routine GetUsers(std::vector<User> Users::* member, std::function<void(std::vector<User>)> onSuccess,
                        ClanComponent::OnFailed onFailed) {
  if (!ClanComponent::Joined()) co_return onFailed({});
  const auto users = std::make_shared<std::vector<User>>();
  const SharedClanError error = MakeEmptyClanError();
  co_await CallClanFunction(Function{(*ClanComponent::Data)->Key}, error,
                            [=](const auto& reply) { *users = reply.result.*member; });
  if (*error) co_return onFailed(**error);
  co_await GetManageUsers(std::move(*users), onSuccess, onFailed);
}

Routine ClanComponent::GetApplications(std::function<void(std::vector<ClanApplicationUser>)> onSuccess,
                                       OnFailed onFailed) {
  return GetUsers<Functions::GetApplicationList>(&Functions::ApplicationListReply::applicationUsers,
                                                 std::move(onSuccess), std::move(onFailed));
}
Routine ClanComponent::GetBlocks(std::function<void(std::vector<ClanBlockUser>)> onSuccess,
                                 OnFailed onFailed) {
  return GetUsers<Functions::GetBlockList>(&Functions::BlockListReply::blockUsers, std::move(onSuccess),
                                           std::move(onFailed));
}

Routine ClanComponent::Accept(ClanApplicationUser user, std::function<void()> onSuccess, OnFailed onFailed) {
  if (!Joined()) co_return onFailed({});
  const std::string nickname = NicknameOf(user.player);
  // Copies the id and nickname, so the handler doesn't depend on this routine's parameters. The
  // nickname is empty if the user's details were never loaded.
  const auto applyReply = [clan = *Data, id = user.Entity.Id, nickname](const auto&) {
    // The accepting player announces the new member, because Apply clears the id that would make
    // the applicant's own game do so.
    ChatManager::instance()->SendCommandMessage(CommandMessageTypes::Accepted,
                                                {PlayerData::instance().player.nickname, nickname}, {});
    clan->RemoveApplication(id);
    NotifyUpdate(clan);
  };
  co_await CallClanFunctionThen(Functions::AcceptClan{(*Data)->Key, user.Entity, nickname}, applyReply,
                                onSuccess, onFailed);
}

Routine ClanComponent::Rejects(std::vector<ClanApplicationUser> users, std::function<void()> onSuccess,
                               OnFailed onFailed) {
  if (!Joined()) co_return onFailed({});
  const auto applyReply = [clan = *Data, users](const auto&) {
    for (const ClanApplicationUser& user : users) clan->RemoveApplication(user.Entity.Id);
    NotifyUpdate(clan);
  };
  // All the rejections go in one request, so the local applications are removed together or not at
  // all.
  co_await CallClanFunctionThen(Functions::Rejects{(*Data)->Key, AccountsOf(users)}, applyReply, onSuccess,
                                onFailed);
}

Routine ClanComponent::Unblocks(std::vector<ClanBlockUser> users, std::function<void()> onSuccess,
                                OnFailed onFailed) {
  if (!Joined()) co_return onFailed({});
  // There is no applyReply: GetBlocks gives the list to its caller without storing it in the clan,
  // so there is nothing to update here.
  co_await CallClanFunctionThen(Functions::Unblocks{(*Data)->Key, AccountsOf(users)}, {}, onSuccess,
                                onFailed);
}

// ---- Removing members

template <class Function>
static Routine RemoveMemberFromClan(ClanMember member, std::function<void()> onSuccess,
                                    ClanComponent::OnFailed onFailed) {
  if (!ClanComponent::Joined()) co_return onFailed({});
  const std::string nickname = NicknameOf(member.player);
  const auto applyReply = [clan = *ClanComponent::Data, id = member.Entity.Id, nickname](const auto&) {
    // Ban and Kickout both send this message, so the chat doesn't tell them apart.
    ChatManager::instance()->SendCommandMessage(CommandMessageTypes::Kickedout, {nickname},
                                                {id, clan->Key.Id});
    clan->Kickout(id);
    NotifyUpdate(clan);
  };
  co_await CallClanFunctionThen(Function{(*ClanComponent::Data)->Key, member.Entity, nickname}, applyReply,
                                onSuccess, onFailed);
}

Routine ClanComponent::Ban(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed) {
  return RemoveMemberFromClan<Functions::BanClan>(std::move(member), std::move(onSuccess),
                                                  std::move(onFailed));
}
Routine ClanComponent::Kickout(ClanMember member, std::function<void()> onSuccess, OnFailed onFailed) {
  return RemoveMemberFromClan<Functions::KickoutClan>(std::move(member), std::move(onSuccess),
                                                      std::move(onFailed));
}

// ---- Roles

static void ApplyAndAnnounceRole(const SharedClan& clan, const std::string& memberId,
                                 const std::string& role) {
  ChatManager::instance()->SendCommandMessage(CommandMessageTypes::ChangedRole, {}, {memberId, role});
  clan->UpdateRole(memberId, role);
  NotifyUpdate(clan);
}

// Changes a role only if the player is the admin and the member still has the role `from`.
static Routine ChangeRole(ClanMember member, ClanRoles from, ClanRoles to, std::function<void()> onSuccess,
                          ClanComponent::OnFailed onFailed) {
  const SharedClan clan = ClanComponent::Data;
  // `clan` can be null, so Joined must be tested before IsAdmin.
  if (!ClanComponent::Joined() || !clan->IsAdmin() || !member.EqualRole(from)) co_return onFailed({});
  const auto applyReply = [clan, to](const auto& reply) {
    // Applies the account and role that the server returned, not the requested ones.
    ApplyAndAnnounceRole(clan, reply.result.targetUser.Id, reply.result.newRoleId);
    if (to == ClanRoles::admins)  // a clan has only one admin, so the previous one becomes a co-admin
      ApplyAndAnnounceRole(clan, PlayFabCommunicator::TitlePlayerAccount->Id,
                           std::string(NameOf(ClanRoles::co_admins)));
  };
  // Sends the member's current role along with the new one.
  const Functions::ChangeRole change{clan->Key, member.Entity, member.RoleId, std::string(NameOf(to))};
  co_await CallClanFunctionThen(change, applyReply, onSuccess, onFailed);
}

Routine ClanComponent::MemberToCo_admin(ClanMember member, std::function<void()> onSuccess,
                                        OnFailed onFailed) {
  return ChangeRole(std::move(member), ClanRoles::members, ClanRoles::co_admins, std::move(onSuccess),
                    std::move(onFailed));
}
Routine ClanComponent::Co_adminToMember(ClanMember member, std::function<void()> onSuccess,
                                        OnFailed onFailed) {
  return ChangeRole(std::move(member), ClanRoles::co_admins, ClanRoles::members, std::move(onSuccess),
                    std::move(onFailed));
}
// Only a co-admin can be promoted. For an ordinary member, ChangeRole calls onFailed without a
// request, so MemberToCo_admin has to come first. On success two role changes are announced: the
// member's, then the player's own.
Routine ClanComponent::Co_adminToAdmin(ClanMember member, std::function<void()> onSuccess,
                                       OnFailed onFailed) {
  return ChangeRole(std::move(member), ClanRoles::co_admins, ClanRoles::admins, std::move(onSuccess),
                    std::move(onFailed));
}

}  // namespace Viza
