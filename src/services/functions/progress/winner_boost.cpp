#include "records/functions/progress.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

/// Multiplies the coins that the player has won in their last duel by a random factor. If the call is
/// repeated before the offer expires, returns the same result and adds no more coins.
WinnerBoostReply Handle(FunctionCall& call, const WinnerBoost&) {
  auto games = call.account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history);
  if (games.empty()) throw Refused("no battle was played");
  PlayerData_History& game = games.back();
  if (game.Outcome() != BattleOutcome::Won || game.gameMode != GameMode::Battle || game.wasBattleWithFriend)
    throw Refused("the last battle wasn't a won duel");
  if (call.now - game.endedAt > WinnerBoost::kOfferLifetimeSeconds) throw Refused("the offer has expired");

  const std::vector<float>& slots = TitleData::instance().garage().misc.winnerBoostSlots;
  const bool isFirstCall = !game.boostFactor;
  if (isFirstCall) {
    if (slots.empty()) throw Refused("garage.json has no winnerBoostSlots");
    game.boostFactor = slots[call.random.Below(static_cast<std::uint32_t>(slots.size()))];
    call.account.Write(PlayerDataKey::history, games);
  }
  const int coins = game.GetCoinsWithBoost() - game.wonCoin;
  if (isFirstCall) GrantAll(call, {.type = RewardType::Coin, .coin = coins});
  return {coins, *game.boostFactor, slots};
}
REGISTER_SERVER_FUNCTION(WinnerBoost)

}  // namespace
}  // namespace Viza::Functions
