// The lobby's calls for what a game costs: tickets and hearts.
#include "engine/json.h"
#include "engine/log.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/tickets.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "rules/constants/lobby.h"

namespace Viza {

using Done = LobbyComponent::Done;

/// The calls around a mirror game differ only in what is paid.
static void PayForMirror(const ServerFunctionName& function, std::function<void()> pay, Done onPaied,
                         ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      function, {},
      [pay = std::move(pay), onPaied = std::move(onPaied)](const JsonObject&) {
        pay();
        AuthManager::instance().InvokePlayerDataChanged();
        Run(onPaied);
      },
      std::move(onError));
}

void LobbyComponent::ConsumeMirrorModeTicket(Vec2 effectFrom, Done onPaied, ErrorAction onError) {
  PayForMirror(
      {"consumeMirrorTicket", "consume mirror ticket", "paid failed(2): "},
      [=] { PlayerCache::instance().UpdateMirrorTickets(-1, effectFrom, true); }, std::move(onPaied),
      std::move(onError));
}

void LobbyComponent::ReturnMirrorModeTicket(Vec2 effectFrom, Done onPaied, ErrorAction onError) {
  PayForMirror(
      {"returnMirrorTicket", "return mirror ticket", "paid failed(2): "},
      [=] { PlayerCache::instance().UpdateMirrorTickets(1, effectFrom, true); }, std::move(onPaied),
      std::move(onError));
}

void LobbyComponent::MirrorModeTicketBuyAndUse(Vec2 effectFrom, Done onPaied, ErrorAction onError) {
  PayForMirror(
      {"mirrorModeTicketBuyAndUse", "mirror ticket buy and use", "paid failed(2): "},
      [=] { PlayerCache::instance().UpdateDiamonds(-Constants::randomMirrorModeTicketDiaPrice, effectFrom); },
      std::move(onPaied), std::move(onError));
}

void LobbyComponent::RenewTickets(Done onCompleted, ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"renewTickets"}, {},
      [onCompleted = std::move(onCompleted)](const JsonObject& reply) {
        if (const auto tickets = reply.Get<std::optional<InventoryTicket>>("userTicket"))
          TakeTickets(*tickets);
        AuthManager::instance().InvokePlayerDataChanged();
        Run(onCompleted);
      },
      std::move(onError));
}

// ---- Hearts for dungeons

void LobbyComponent::RefillDungegonHeart(Vec2 effectFrom, std::function<void(bool)> onSuccess,
                                         ErrorAction onError, Done onFinished) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"refillDungeonHeart"}, {},
      [=, onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        TakeDungeonHearts(reply.Get<int>("dh"));
        const bool refilled = reply.Get<bool>("refilled");
        if (!refilled)
          PlayerCache::instance().UpdateDiamonds(-Constants::DungeonHeartDiamondPrice, effectFrom);
        Run(onSuccess, refilled);
        Run(onFinished);
      },
      onError.Then(onFinished));
}

static JsonObject ForAdvertisement(int requestValue, bool isAdWatched) {
  JsonObject parameters;
  parameters.Add("RequestCount", std::int64_t{requestValue});
  parameters.Add("IsAdWatched", isAdWatched);
  return parameters;
}

void LobbyComponent::EarnDungeonHeart(int requestValue, bool isAdWatched, std::function<void(bool)> onSuccess,
                                      ErrorAction onError, Done onFinished) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"earnDungeonHeart"}, ForAdvertisement(requestValue, isAdWatched),
      [onSuccess = std::move(onSuccess)](const JsonObject& reply) {
        TakeDungeonHearts(reply.Get<int>("dh"));
        Run(onSuccess, reply.Get<bool>("refilled"));
      },
      std::move(onError), std::move(onFinished));
}

// ---- Admissions to shared games

void LobbyComponent::CoopTicketRefill(Vec2 effectFrom, Done onFinished, ErrorAction onError,
                                      Done onNeedRefresh) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"coopTicketRefill", "coopTicketRefill", "refill failed(2): "}, {},
      [=, onFinished = std::move(onFinished),
       onNeedRefresh = std::move(onNeedRefresh)](const JsonObject& reply) {
        const bool refilled = reply.Get<bool>("refilled");
        if (refilled)
          LogWarning("Already Refilled, dia will not be updated");
        else
          PlayerCache::instance().UpdateDiamonds(-Constants::CoopTicketDiamondPrice, effectFrom);
        TakeCoopAdmission(reply.Get<int>("addedResult"));
        if (refilled) return Run(onNeedRefresh);
        AuthManager::instance().InvokePlayerDataChanged();
        Run(onFinished);
      },
      std::move(onError));
}

void LobbyComponent::CoopTicketAddValue(int requestValue, bool fromAd, Done onSucceed, ErrorAction onError,
                                        Done onFinished) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"coopTicketAddValue", "coopTicketAddValue", "refill failed(2): "},
      ForAdvertisement(requestValue, fromAd),
      [onSucceed = std::move(onSucceed)](const JsonObject& reply) {
        TakeCoopAdmission(reply.Get<int>("addedResult"));
        AuthManager::instance().InvokePlayerDataChanged();
        Run(onSucceed);
      },
      std::move(onError), std::move(onFinished));
}

}  // namespace Viza
