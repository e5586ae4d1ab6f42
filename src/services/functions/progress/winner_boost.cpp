#include <algorithm>

#include "records/functions/progress.h"
#include "records/player_history.h"
#include "records/player_keys.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

constexpr std::string_view kBoostedGame = ".winnerBoost";   // the id of the last duel that was boosted
constexpr std::string_view kLastBoost = ".winnerBoostWon";  // what that has brought
constexpr int kOfferedFor = 15 * 60;                        // seconds after the duel

/// Whoever asks again for the same duel has missed the answer, and gets it once more without the coins.
WonBoost Answer(FunctionCall& call, const WinnerBoost&) {
  const auto games = call.account.Read<std::vector<PlayerData_History>>(PlayerDataKey::history);
  if (games.empty()) throw Refused("no game");
  const PlayerData_History& game = games.back();
  if (game.Outcome() != BattleOutcome::Won || game.gameMode != GameMode::Battle || game.wasBattleWithFriend)
    throw Refused("no duel won");
  if (call.now - game.endedAt > kOfferedFor) throw Refused("too late");
  if (call.account.Read<std::string>(kBoostedGame) == game.gameId) {
    if (const auto won = call.account.Read<WonBoost>(kLastBoost); won.boostFactor > 0) return won;
    throw Refused("already boosted");
  }

  const std::vector<float>& slots = TitleData::instance().garage().misc.winnerBoostSlots;
  if (slots.empty()) throw Refused("no boosts");
  const float factor = slots[call.chance.Below(static_cast<std::uint32_t>(slots.size()))];
  const int coins = std::max(0, static_cast<int>(static_cast<float>(game.wonCoin) * (factor - 1)));
  const WonBoost won{coins, factor, slots};
  call.account.Write(kBoostedGame, game.gameId);
  call.account.Write(kLastBoost, won);
  Credit(call, {.type = RewardType::Coin, .coin = coins});
  return won;
}
ANSWERS(WinnerBoost)

}  // namespace
}  // namespace Viza::Functions
