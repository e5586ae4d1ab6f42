#include <algorithm>

#include "records/functions/progress.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr std::string_view kLastBoostKey = ".last_boost";

struct LastBoost {
  std::string gameId;  // ID of the won duel
  WinnerBoostReply won;
};
BOOST_DESCRIBE_STRUCT(LastBoost, (), (gameId, won))

/// Multiplies the coins that the player has won in their last duel by a random factor. If the call is
/// repeated before the offer expires, returns the same result and adds no more coins.
WinnerBoostReply Handle(FunctionCall& call, const WinnerBoost&) {
  const auto games = call.account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history);
  if (games.empty()) throw Refused("no battle was played");
  const PlayerData_History& game = games.back();
  if (game.Outcome() != BattleOutcome::Won || game.gameMode != GameMode::Battle || game.wasBattleWithFriend)
    throw Refused("the last battle wasn't a won duel");
  if (call.now - game.endedAt > WinnerBoost::kOfferLifetimeSeconds) throw Refused("the offer has expired");
  if (const auto last = call.account.Read<LastBoost>(kLastBoostKey); last.gameId == game.gameId)
    return last.won;

  const std::vector<float>& slots = TitleData::instance().garage().misc.winnerBoostSlots;
  if (slots.empty()) throw Refused("garage.json has no winnerBoostSlots");
  const float factor = slots[call.random.Below(static_cast<std::uint32_t>(slots.size()))];
  const int coins = std::max(0, static_cast<int>(static_cast<float>(game.wonCoin) * (factor - 1)));
  WinnerBoostReply won{coins, factor, slots};
  call.account.Write(kLastBoostKey, LastBoost{game.gameId, won});
  GrantAll(call, {.type = RewardType::Coin, .coin = coins});
  return won;
}
REGISTER_SERVER_FUNCTION(WinnerBoost)

}  // namespace
}  // namespace Viza::Functions
