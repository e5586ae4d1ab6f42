// What those who manage a clan can do in it.
#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "player/backend/clan_calls.h"
#include "player/backend/play_fab_communicator.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"

namespace Viza {

static std::string NicknameOf(const std::optional<PlayerData_Player>& player) {
  return player ? player->nickname : std::string();
}

static JsonObject ForUser(const EntityKey& user, const std::string& nickname) {
  JsonObject parameters = ForGroup((*ClanComponent::Data)->Key);
  parameters.Add("targetUser", ToJson(user));
  parameters.Add("targetUserName", nickname);
  return parameters;
}

template <class User>
static JsonObject ForUsers(const std::vector<User>& users) {
  JsonObject parameters = ForGroup((*ClanComponent::Data)->Key);
  JsonList accounts;
  for (const User& user : users) accounts.push_back(ToJson(user.Entity));
  parameters.Add("titlePlayerAccounts", std::move(accounts));
  return parameters;
}

// ---- Who wants to come in, and who is kept out

/// What the scene still knows of them isn't asked for again.
template <class User>
static Routine GetManageUsers(std::vector<User> users, std::function<void(std::vector<User>)> onSuccess,
                              ClanComponent::OnClanFailed onFailed) {
  std::vector<User> unknown;
  for (User& user : users) {
    BaseScene* scene = Spotlight::sceneCommand();
    if (User cached; scene && scene->Cache().TryGet(user.MasterId, cached)) user.player = cached.player;
    if (!user.player) unknown.push_back(user);
  }
  const auto answer = std::make_shared<ClanAnswer>();
  for (const std::vector<User>& part : InTens(unknown)) {
    JsonObject parameters;
    parameters.Add("manageUsers", ToJson(part));
    co_await AskClanFunction("getManageUsers", std::move(parameters), answer);
    if (answer->error) co_return onFailed(*answer->error);
    for (const User& known : answer->result.Get<std::vector<User>>("manageUsers")) {
      if (BaseScene* scene = Spotlight::sceneCommand()) scene->Cache().Set(known.MasterId, known);
      for (User& user : users)
        if (user.MasterId == known.MasterId) user.player = known.player;
    }
  }
  onSuccess(std::move(users));
}

template <class User>
static Routine GetUsers(std::string function, std::string member,
                        std::function<void(std::vector<User>)> onSuccess,
                        ClanComponent::OnClanFailed onFailed) {
  if (!ClanComponent::Joined()) co_return onFailed({});
  const auto answer = std::make_shared<ClanAnswer>();
  co_await AskClanFunction(std::move(function), ForGroup((*ClanComponent::Data)->Key), answer);
  if (answer->error) co_return onFailed(*answer->error);
  co_await GetManageUsers(answer->result.Get<std::vector<User>>(member), onSuccess, onFailed);
}

Routine ClanComponent::GetApplications(std::function<void(std::vector<ClanApplicationUser>)> onSuccess,
                                       OnClanFailed onFailed) {
  return GetUsers("getApplicationList", "applicationUsers", std::move(onSuccess), std::move(onFailed));
}
Routine ClanComponent::GetBlocks(std::function<void(std::vector<ClanBlockUser>)> onSuccess,
                                 OnClanFailed onFailed) {
  return GetUsers("getBlockList", "blockUsers", std::move(onSuccess), std::move(onFailed));
}

Routine ClanComponent::Accept(ClanApplicationUser user, std::function<void()> onSuccess,
                              OnClanFailed onFailed) {
  if (!Joined()) co_return onFailed({});
  const std::string nickname = NicknameOf(user.player);
  const auto follow = [clan = *Data, id = user.Entity.Id, nickname](const JsonObject&) {
    ChatManager::instance()->SendCommandMessage(CommandMessageTypes::Accepted,
                                                {PlayerData::instance().player.nickname, nickname}, {});
    clan->RemoveApplication(id);
    NotifyUpdate(clan);
  };
  co_await RunClanFunction("acceptClan", ForUser(user.Entity, nickname), follow, onSuccess, onFailed);
}

Routine ClanComponent::Rejects(std::vector<ClanApplicationUser> users, std::function<void()> onSuccess,
                               OnClanFailed onFailed) {
  if (!Joined()) co_return onFailed({});
  const auto follow = [clan = *Data, users](const JsonObject&) {
    for (const ClanApplicationUser& user : users) clan->RemoveApplication(user.Entity.Id);
    NotifyUpdate(clan);
  };
  co_await RunClanFunction("rejects", ForUsers(users), follow, onSuccess, onFailed);
}

Routine ClanComponent::Unblocks(std::vector<ClanBlockUser> users, std::function<void()> onSuccess,
                                OnClanFailed onFailed) {
  if (!Joined()) co_return onFailed({});
  co_await RunClanFunction("unblocks", ForUsers(users), {}, onSuccess, onFailed);
}

// ---- Members who must go

static Routine Remove(std::string function, ClanMember member, std::function<void()> onSuccess,
                      ClanComponent::OnClanFailed onFailed) {
  if (!ClanComponent::Joined()) co_return onFailed({});
  const std::string nickname = NicknameOf(member.player);
  const auto follow = [clan = *ClanComponent::Data, id = member.Entity.Id, nickname](const JsonObject&) {
    ChatManager::instance()->SendCommandMessage(CommandMessageTypes::Kickedout, {nickname},
                                                {id, clan->Key.Id});
    clan->Kickout(id);
    NotifyUpdate(clan);
  };
  co_await RunClanFunction(std::move(function), ForUser(member.Entity, nickname), follow, onSuccess,
                           onFailed);
}

Routine ClanComponent::Ban(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed) {
  return Remove("banClan", std::move(member), std::move(onSuccess), std::move(onFailed));
}
Routine ClanComponent::Kickout(ClanMember member, std::function<void()> onSuccess, OnClanFailed onFailed) {
  return Remove("kickoutClan", std::move(member), std::move(onSuccess), std::move(onFailed));
}

// ---- Roles

static void TakeRole(const SharedClan& clan, const std::string& memberId, const std::string& role) {
  ChatManager::instance()->SendCommandMessage(CommandMessageTypes::ChangedRole, {}, {memberId, role});
  clan->UpdateRole(memberId, role);
  NotifyUpdate(clan);
}

static Routine ChangeRole(ClanMember member, ClanRoles from, ClanRoles to, std::function<void()> onSuccess,
                          ClanComponent::OnClanFailed onFailed) {
  const SharedClan clan = ClanComponent::Data;
  if (!ClanComponent::Joined() || !clan->IsAdmin() || !member.EqualRole(from)) co_return onFailed({});
  JsonObject parameters;
  parameters.Add("groupEntity", ToJson(clan->Key));
  parameters.Add("targetUser", ToJson(member.Entity));
  parameters.Add("originRoleId", member.RoleId);
  parameters.Add("destinationRoleId", std::string(NameOf(to)));
  const auto follow = [clan, to](const JsonObject& result) {
    TakeRole(clan, result.Get<EntityKey>("targetUser").Id, result.Get<std::string>("newRoleId"));
    if (to == ClanRoles::admins)  // a clan has one
      TakeRole(clan, PlayFabCommunicator::TitlePlayerAccount->Id, std::string(NameOf(ClanRoles::co_admins)));
  };
  co_await RunClanFunction("changeRole", std::move(parameters), follow, onSuccess, onFailed);
}

Routine ClanComponent::MemberToCo_admin(ClanMember member, std::function<void()> onSuccess,
                                        OnClanFailed onFailed) {
  return ChangeRole(std::move(member), ClanRoles::members, ClanRoles::co_admins, std::move(onSuccess),
                    std::move(onFailed));
}
Routine ClanComponent::Co_adminToMember(ClanMember member, std::function<void()> onSuccess,
                                        OnClanFailed onFailed) {
  return ChangeRole(std::move(member), ClanRoles::co_admins, ClanRoles::members, std::move(onSuccess),
                    std::move(onFailed));
}
Routine ClanComponent::Co_adminToAdmin(ClanMember member, std::function<void()> onSuccess,
                                       OnClanFailed onFailed) {
  return ChangeRole(std::move(member), ClanRoles::co_admins, ClanRoles::admins, std::move(onSuccess),
                    std::move(onFailed));
}

}  // namespace Viza
