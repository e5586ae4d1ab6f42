// Creating, joining, editing, leaving and deleting a clan.
#include "core/scenes/spotlight.h"
#include "engine/outcome.h"
#include "engine/string_utils.h"
#include "player/backend/clan_calls.h"
#include "player/changes/player_cache.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "rules/constants/lobby.h"

namespace Viza {

static void AnnounceInClanChat(CommandMessageTypes messageType, std::vector<std::string> textArgs,
                               std::vector<std::string> commandArgs) {
  ChatManager::instance()->SendCommandMessage(messageType, std::move(textArgs), std::move(commandArgs));
}

/// Ends an attempt to create or join a clan, by calling one of the callbacks. If the server didn't reply, the
/// player may have become a member nevertheless, so their clan is requested.
static Routine FinishJoining(SharedClanError error, Outcome entered, std::function<void()> onSuccess,
                             ClanComponent::OnFailed onFailed) {
  if (*error) {
    if ((*error)->Message.empty()) ClanComponent::Load();
    co_return onFailed(**error);
  }
  co_await entered;
  onSuccess();
}

Routine ClanComponent::Create(CreateClanArgs args, std::function<void()> onSuccess, OnFailed onFailed) {
  args.titlePlayerAccount = PlayFabCommunicator::TitlePlayerAccount;
  const SharedClanError error = MakeEmptyClanError();
  const Outcome entered;
  // The server trims the name too.
  const auto applyReply = [name = std::string(Trim(args.name)), entered](const auto& reply) {
    PlayerCache::instance().UpdateCoins(-Constants::CreateClanCost);
    LoadJoinedClan(reply.result.groupEntity, name, [=] {
      AnnounceInClanChat(CommandMessageTypes::Created, {name}, {});
      entered.SuccessCallback()();
    });
  };
  co_await CallTransactionAndWait(Functions::CreateClan{args, {PriceType::Coin, Constants::CreateClanCost}},
                                  applyReply, [error](const CloudScriptError& reason) { *error = reason; });
  co_await FinishJoining(error, entered, onSuccess, onFailed);
}

/// The id of the clan that the player is joining without an application. Once the clan is loaded as the
/// player's own, AnnounceJoinIfNew notifies its members. This works even if the reply to the join request
/// was lost.
static PerWorld<std::string> s_joiningClanId;

void AnnounceJoinIfNew() {
  if (ClanComponent::IsMyClan(s_joiningClanId))
    AnnounceInClanChat(CommandMessageTypes::MemberJoined, {PlayerData::instance().player.nickname},
                       {std::exchange(s_joiningClanId.Get(), {})});
}

Routine ClanComponent::Join(EntityKey clan, std::string name, std::function<void()> onSuccess,
                            OnFailed onFailed) {
  const SharedClanError error = MakeEmptyClanError();
  const Outcome entered;
  s_joiningClanId = clan.Id;
  co_await CallClanFunction(Functions::JoinClan{clan, name}, error,
                            [=](const auto&) { LoadJoinedClan(clan, name, entered.SuccessCallback()); });
  co_await FinishJoining(error, entered, onSuccess, onFailed);
}

Routine ClanComponent::Apply(SharedClan clan, std::function<void()> onSuccess, OnFailed onFailed) {
  const auto applyReply = [clan](const auto&) {
    clan->AddApplication(PlayFabCommunicator::TitlePlayerAccount->Id);
    s_joiningClanId->clear();  // the member who accepts the player notifies the others
  };
  co_await CallClanFunctionThen(Functions::ApplyClan{clan->Key}, applyReply, onSuccess, onFailed);
}

Routine ClanComponent::Edit(EditClanArgs args, std::function<void()> onSuccess, OnFailed onFailed) {
  const auto applyReply = [args](const auto&) {
    if (!IsMyClan(args.groupKey.Id)) return;
    ClanInfoObject& info = (*Data)->Info;
    info.type = args.type;
    info.notice = args.notice;
    info.emblemIndex = args.emblemIndex;
    info.emblemColor = args.emblemColor;
    info.requiredTrophies = args.requiredTrophies;
    info.language = args.language;
    NotifyUpdate(Data);
  };
  co_await CallClanFunctionThen(Functions::EditClan{args}, applyReply, onSuccess, onFailed);
}

/// Leaves or deletes the player's clan. Notifies the other members before the player leaves the chat channel.
template <class Function>
static Routine LeaveOrDeleteClan(CommandMessageTypes messageType, std::vector<std::string> textArgs,
                                 std::string commandArg, std::function<void()> onSuccess,
                                 ClanComponent::OnFailed onFailed) {
  if (!ClanComponent::Joined()) co_return onFailed({});
  const EntityKey clan = (*ClanComponent::Data)->Key;
  const auto applyReply = [=](const auto&) {
    AnnounceInClanChat(messageType, textArgs, {commandArg});
    ChatManager::instance()->LeaveChannel(clan.Id);
    ClanComponent::DeletedByAdmin();
  };
  co_await CallClanFunctionThen(Function{clan}, applyReply, onSuccess, onFailed);
}

Routine ClanComponent::Leave(std::function<void()> onSuccess, OnFailed onFailed) {
  return LeaveOrDeleteClan<Functions::LeaveClan>(
      CommandMessageTypes::MemberLeft, {PlayerData::instance().player.nickname},
      PlayFabCommunicator::TitlePlayerAccount->Id, std::move(onSuccess), std::move(onFailed));
}
Routine ClanComponent::Delete(std::function<void()> onSuccess, OnFailed onFailed) {
  return LeaveOrDeleteClan<Functions::DeleteClan>(CommandMessageTypes::Deleted, {},
                                                  Joined() ? (*Data)->Key.Id : "", std::move(onSuccess),
                                                  std::move(onFailed));
}

}  // namespace Viza
