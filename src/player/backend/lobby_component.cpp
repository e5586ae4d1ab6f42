#include "player/backend/lobby_component.h"

#include "engine/json.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/time_helper.h"

namespace Viza {

void LobbyComponent::UpdatePushToken(const std::string& token, std::function<void()> onSuccess,
                                     std::function<void()> onError) {
  JsonObject parameters;
  parameters.Add("PushToken", token);
  parameters.Add("Language", std::int64_t{PlayerData::instance().settings.language});
  PlayFabCommunicator::ExecuteCloudScript(
      {"updatePushToken", "update push token", "update"}, std::move(parameters),
      [onSuccess = std::move(onSuccess)](const JsonObject&) { onSuccess(); }, std::move(onError));
}

void LobbyComponent::UpdateInbox(std::function<void()> onSuccess, std::function<void()> onError) {
  PlayerData::instance().lastInboxRefreshed = TimeHelper::NowTimestamp();
  PlayFabCommunicator::ExecuteCloudScript(
      {"updateInbox"}, {},
      [onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        PlayerData& data = PlayerData::instance();
        data.inbox = reply.Get("inbox", data.inbox);
        data.InvokeInboxChanged();
        onSuccess();
      },
      std::move(onError));
}

void LobbyComponent::RenewTickets(std::function<void()> onCompleted, std::function<void()> onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"renewTickets"}, {},
      [onCompleted = std::move(onCompleted)](const JsonObject& reply) {
        InventoryTicket& ticket = PlayerData::instance().ticket;
        ticket.RenewTickets(reply.Get("userTicket", ticket));
        AuthManager::instance().InvokePlayerDataChanged();
        onCompleted();
      },
      std::move(onError));
}

}  // namespace Viza
