#include "records/results/read_game_result.h"

#include <algorithm>

#include "rules/battles/game_mode_helper.h"
#include "rules/battles/result_values.h"
#include "rules/constants/battle.h"

namespace Viza {

using namespace ResultValues;

int BoundedCount(int count) {
  constexpr int kHighestCount = 100'000;
  return std::clamp(count, 0, kHighestCount);
}

void MakeVoid(RoomTable& result) {
  for (const ResultSide side : kResultSides) IsVoid.Of(side).Set(result, true);
}

GameResultInformation ReadGameResult(const RoomTable& result, const std::string& room,
                                     const std::string& user, int winStreak) {
  GameResultInformation game;
  game.gameMode = GameModeHelper::GetGameModeFromRoomName(room);
  game.gameId = room;
  const auto read = [&]<class T>(const SideValue<T>& value, T& ofWinner, T& ofLoser) {
    ofWinner = value.Of(ResultSide::Winner).In(result);
    ofLoser = value.Of(ResultSide::Loser).In(result);
  };
  read(User, game.winnerId, game.loserId);
  read(HP, game.winnerHP, game.loserHP);
  read(Trophy, game.winnerTrophy, game.loserTrophy);
  read(ClanId, game.winnerClanId, game.loserClanId);
  for (int* hitPoints : {&game.winnerHP, &game.loserHP})
    *hitPoints = std::clamp(*hitPoints, 0, Constants::initialPlayerHP);
  for (int* trophies : {&game.winnerTrophy, &game.loserTrophy}) *trophies = BoundedCount(*trophies);
  game.isWin = game.winnerId == user;
  game.isDraw = IsDraw.In(result);
  game.isSurrender = IsSurrender.In(result);
  game.winningStreak = BoundedCount(WinningStreak.In(result, std::max(winStreak, 0) + 1));

  const ResultSide own = game.isWin ? ResultSide::Winner : ResultSide::Loser;
  const auto count = [&](const SideValue<int>& value) { return BoundedCount(value.Of(own).In(result)); };
  if (GameModeHelper::IsCoopLike(game.gameMode)) {
    game.lastWave = BoundedCount(Wave.In(result));
    game.wave = BoundedCount(WaveWith.Of(own).In(result, game.lastWave));
    // A player who missed more than a quarter of the waves doesn't share the partner's success.
    if (game.lastWave - game.wave > game.lastWave / 4) game.winnerHP = game.loserHP = 0;
  }
  game.killMonstersCount = count(MonsterKills);
  game.killBossesCount = count(BossKills);
  game.activeSkillUsedCount = count(SkillUses);
  game.mergeCount = count(Merges);
  game.dot7SummonedCount = count(Dot7Summons);
  game.normalTowerSummonedCount = count(Summons);
  game.isBattleBoosted = IsBoosted.Of(own).In(result, IsBattleBoosted.In(result));
  game.activatedBattleTrophyBonus = TrophyBonus.Of(own).In(result);
  game.activatedBattleCoinBonus = CoinBonus.Of(own).In(result);
  game.activatedDungeonQuorinTicketBonus =
      std::ranges::any_of(kResultSides, [&](ResultSide side) { return TicketBonus.Of(side).In(result); });
  game.isVoid = IsVoid.Of(own).In(result);
  game.isUnpaid = IsUnpaid.Of(own).In(result);
  for (const RoomEntry& entry : BossKillsByName.Of(own).In(result).entries) {
    const auto boss = ValueOf<BossType>(entry.key);
    const int* kills = entry.value.As<int>();
    if (boss && kills) game.SetBossKillCountMine(*boss, BoundedCount(*kills));
  }
  return game;
}

}  // namespace Viza
