#include "player/backend/season_component.h"

#include "core/debug_extension.h"
#include "engine/format.h"
#include "player/backend/apply_rewards.h"
#include "player/backend/call_server_function.h"
#include "player/backend/clan_component.h"
#include "player/backend/lobby_component.h"
#include "player/changes/player_cache.h"
#include "player/changes/player_data_manager.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "records/functions/season.h"
#include "rules/title_data.h"

namespace Viza {

static void EarnSeasonReward(int tierIndex, bool isQuori, RewardType rewardType,
                             SeasonComponent::OnEarn onEarn, ErrorAction onError) {
  CallTransaction(
      Functions::EarnSeasonReward{tierIndex, isQuori},
      [=, onEarn = std::move(onEarn)](const AddedResult& added) {
        PlayerData::instance().season.EarnedReward(tierIndex, isQuori);
        ApplyRewards({added});
        Run(onEarn, isQuori, rewardType, added);
      },
      std::move(onError));
}

void SeasonComponent::EarnSeasonFree(int tierIndex, RewardType rewardType, OnEarn onEarn,
                                     ErrorAction onError) {
  EarnSeasonReward(tierIndex, false, rewardType, std::move(onEarn), std::move(onError));
}
void SeasonComponent::EarnSeasonQuori(int tierIndex, RewardType rewardType, OnEarn onEarn,
                                      ErrorAction onError) {
  EarnSeasonReward(tierIndex, true, rewardType, std::move(onEarn), std::move(onError));
}

void SeasonComponent::PassSeasonTier(int diamonds, std::function<void()> onSuccess, ErrorAction onError) {
  CallTransaction(
      Functions::PassSeasonTier{{PriceType::Diamond, diamonds}},
      [onSuccess = std::move(onSuccess)](const auto&) {
        const int crowns = TitleData::instance().season().crownsPerReward;
        PlayerCache& changes = PlayerCache::instance();
        changes.AddCrowns(crowns);
        changes.UpdateCrowns(crowns, {}, true, FlyingType::None);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onSuccess);
      },
      std::move(onError));
}

// EndOfSeason and ResetUserSeason repeat their request until the server replies, so that players see their
// result and why they lose trophies.

Routine SeasonComponent::EndOfSeason(std::function<void(const PlayerSeasonResult&)> showResult,
                                     ErrorAction onError) {
  const auto handleReply = [show = std::move(showResult)](const auto& reply) {
    const std::optional<PlayerSeasonResult>& result = reply.result;
    PlayerData::instance().CheckSeasonResult(result ? &*result : nullptr);
    if (!result || result->Point <= 0) return;
    DebugExtension::LogSeason(Format("Result:[{0}] get points:{1}", result->DisplayNumber, result->Point));
    Run(show, *result);
  };
  co_await CallUntilAnswered(Functions::EndOfSeason(), handleReply, std::move(onError));
  LobbyComponent::UpdateInbox({}, {});  // unclaimed rewards of the season arrive by mail
}

Routine SeasonComponent::ResetUserSeason(std::function<void(const PlayerSeasonResetData&)> showReset,
                                         ErrorAction onError) {
  const auto handleReply = [show = std::move(showReset)](const auto& reply) {
    PlayerData& player = PlayerData::instance();
    player.ResetSeason();
    if (reply.season) player.season = *reply.season;                        // it may include a free pass
    PlayerDataManager::instance().Show({.counter = AddAmountType::Crown});  // updates the displayed crowns
    if (player.season.PassQuori && ClanComponent::Joined())
      ChatManager::instance()->SendPurchasedPassQuorinMessage();
    const PlayerSeasonResetData& reset = reply.result;
    if (reset.HasLostTrophies()) {
      DebugExtension::LogSeason(Format("Reset:[{0}] to {1}.", reset.PreTrophy, reset.ResetTrophy));
      Run(show, reset);
      player.ResetTrophy(reset);
    }
    PlayerData::instance().InvokePlayerDataChanged();
    LobbyComponent::UpdateInbox({}, {});  // unclaimed rewards of the old season arrive by mail
  };
  co_await CallUntilAnswered(Functions::ResetUserSeason(), handleReply, std::move(onError));
}

}  // namespace Viza
