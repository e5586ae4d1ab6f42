// The lobby's server calls for tickets and dungeon hearts.
#include "engine/log.h"
#include "player/backend/call_server_function.h"
#include "player/backend/lobby_component.h"
#include "player/backend/tickets.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "records/functions/tickets.h"
#include "rules/constants/lobby.h"

namespace Viza {

using Done = LobbyComponent::Done;

/// Calls a server function for mirror games. Then updates the displayed counters with `updateCounters`,
/// unless the server replies that nothing was paid.
template <class Function>
static void CallMirrorTicketFunction(const Function& function, std::function<void()> updateCounters,
                                     Done onSuccess, ErrorAction onError) {
  CallTransaction(
      function,
      [updateCounters = std::move(updateCounters), onSuccess = std::move(onSuccess)](const auto& reply) {
        bool isPaid = true;
        if constexpr (requires { reply.paid; }) isPaid = reply.paid;
        if (isPaid) updateCounters();
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onSuccess);
      },
      std::move(onError));
}

void LobbyComponent::ConsumeMirrorModeTicket(Vec2 effectFrom, Done onSuccess, ErrorAction onError) {
  CallMirrorTicketFunction(
      Functions::ConsumeMirrorTicket(),
      [=] { PlayerCache::instance().UpdateMirrorTickets(-1, effectFrom, true); }, std::move(onSuccess),
      std::move(onError));
}

void LobbyComponent::ReturnMirrorModeTicket(Vec2 effectFrom, Done onSuccess, ErrorAction onError) {
  CallMirrorTicketFunction(
      Functions::ReturnMirrorTicket(),
      [=] { PlayerCache::instance().UpdateMirrorTickets(1, effectFrom, true); }, std::move(onSuccess),
      std::move(onError));
}

void LobbyComponent::MirrorModeTicketBuyAndUse(Vec2 effectFrom, Done onSuccess, ErrorAction onError) {
  constexpr int kPrice = Constants::randomMirrorModeTicketDiaPrice;
  CallMirrorTicketFunction(
      Functions::MirrorModeTicketBuyAndUse{{PriceType::Diamond, kPrice}},
      [=] { PlayerCache::instance().UpdateDiamonds(-kPrice, effectFrom); }, std::move(onSuccess),
      std::move(onError));
}

void LobbyComponent::RenewTickets(Done onCompleted, ErrorAction onError) {
  Call(
      Functions::RenewTickets(),
      [onCompleted = std::move(onCompleted)](const auto& reply) {
        if (reply.userTicket) SetTickets(*reply.userTicket);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onCompleted);
      },
      std::move(onError));
}

void LobbyComponent::RefillDungegonHeart(Vec2 effectFrom, std::function<void(bool)> onSuccess,
                                         ErrorAction onError, Done onFinished) {
  constexpr int kPrice = Constants::DungeonHeartDiamondPrice;
  CallTransaction(
      Functions::RefillDungeonHeart{{PriceType::Diamond, kPrice}},
      [=, onSuccess = std::move(onSuccess)](const auto& reply) {
        SetDungeonHearts(reply.dh);
        if (!reply.refilled) PlayerCache::instance().UpdateDiamonds(-kPrice, effectFrom);
        Run(onSuccess, reply.refilled);
      },
      std::move(onError), std::move(onFinished));
}

void LobbyComponent::EarnDungeonHeart(int requestValue, bool isAdWatched, std::function<void(bool)> onSuccess,
                                      ErrorAction onError, Done onFinished) {
  CallTransaction(
      Functions::EarnDungeonHeart{requestValue, isAdWatched},
      [onSuccess = std::move(onSuccess)](const auto& reply) {
        SetDungeonHearts(reply.dh);
        PlayerData::instance().watchedTicketAds.AddWatched(&TicketAdvertisements::hearts,
                                                           TimeHelper::NowTimestamp());
        Run(onSuccess, reply.refilled);
      },
      std::move(onError), std::move(onFinished));
}

void LobbyComponent::CoopTicketRefill(Vec2 effectFrom, Done onFinished, ErrorAction onError,
                                      Done onNeedRefresh) {
  constexpr int kPrice = Constants::CoopTicketDiamondPrice;
  CallTransaction(
      Functions::CoopTicketRefill{{PriceType::Diamond, kPrice}},
      [=, onFinished = std::move(onFinished), onNeedRefresh = std::move(onNeedRefresh)](const auto& reply) {
        if (reply.refilled)
          LogWarning("Already Refilled, dia will not be updated");
        else
          PlayerCache::instance().UpdateDiamonds(-kPrice, effectFrom);
        SetCoopAdmission(reply.addedResult);
        if (reply.refilled) return Run(onNeedRefresh);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onFinished);
      },
      std::move(onError));
}

void LobbyComponent::CoopTicketAddValue(int requestValue, bool fromAd, Done onSucceed, ErrorAction onError,
                                        Done onFinished) {
  CallTransaction(
      Functions::CoopTicketAddValue{requestValue, fromAd},
      [onSucceed = std::move(onSucceed)](const auto& reply) {
        SetCoopAdmission(reply.addedResult);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onSucceed);
      },
      std::move(onError), std::move(onFinished));
}

}  // namespace Viza
