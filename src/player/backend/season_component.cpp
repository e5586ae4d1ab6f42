#include "player/backend/season_component.h"

#include "core/debug_extension.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/outcome.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/reward_replies.h"
#include "player/changes/player_cache.h"
#include "player/clans/chat_manager.h"
#include "player/player_data.h"
#include "rules/title_data.h"

namespace Viza {

static void EarnSeasonReward(int tierIndex, bool isQuori, RewardType rewardType,
                             SeasonComponent::OnEarn onEarn, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("tierIndex", std::int64_t{tierIndex});
  parameters.Add("isQuori", isQuori);
  PlayFabCommunicator::ExecuteCloudScript(
      {"earnSeasonReward", "earn seasonReward", "earn failed(2): "}, std::move(parameters),
      [=, onEarn = std::move(onEarn)](const JsonObject& reply) {
        PlayerData::instance().season.EarnedReward(tierIndex, isQuori);
        const AddedResult added = PlayFabCommunicator::GetAddedResult(reply);
        AnnounceReward({added});
        Run(onEarn, isQuori, rewardType, added);
        ShowInLobby(added);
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

void SeasonComponent::PassSeasonTier(std::function<void()> onSuccess, ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {"passSeasonTier", "pass seasonTier.", "earn failed(2): "}, {},
      [onSuccess = std::move(onSuccess)](const JsonObject&) {
        PlayerCache::instance().AddCrowns(TitleData::instance().season().crownsPerReward);
        PlayerData::instance().InvokePlayerDataChanged();
        Run(onSuccess);
      },
      std::move(onError));
}

Routine SeasonComponent::EndOfSeason(std::function<void(const PlayerSeasonResult&)> show,
                                     ErrorAction onError) {
  const Outcome answer;
  PlayFabCommunicator::ExecuteCloudScript(
      {"endOfSeason"}, {},
      [show = std::move(show)](const JsonObject& reply) {
        const auto result = reply.Get<std::optional<PlayerSeasonResult>>("result");
        PlayerData::instance().CheckSeasonResult(result ? &*result : nullptr);
        if (!result || result->Point <= 0) return;
        DebugExtension::LogSeason(
            Format("Result:[{0}] get points:{1}", result->DisplayNumber, result->Point));
        Run(show, *result);
      },
      std::move(onError), answer.Success());
  co_await answer;
}

Routine SeasonComponent::ResetUserSeason(std::function<void(const PlayerSeasonResetData&)> show,
                                         ErrorAction onError) {
  const Outcome answer;
  PlayFabCommunicator::ExecuteCloudScript(
      {"resetUserSeason", "resetUserSeason", "resetUserSeasonn failed(2): "}, {},
      [show = std::move(show)](const JsonObject& reply) {
        PlayerData& player = PlayerData::instance();
        player.ResetSeason();
        player.season = reply.Get("season", player.season);  // its pass may be free
        if (player.season.PassQuori && ClanComponent::Joined())
          ChatManager::instance()->SendPurchasedPassQuorinMessage();
        const auto reset = reply.Get<PlayerSeasonResetData>("result");
        if (reset.Reset()) {
          DebugExtension::LogSeason(Format("Reset:[{0}] to {1}.", reset.PreTrophy, reset.ResetTrophy));
          Run(show, reset);
          player.ResetTrophy(reset);
        }
        PlayerData::instance().InvokePlayerDataChanged();
      },
      std::move(onError), answer.Success());
  co_await answer;
}

}  // namespace Viza
