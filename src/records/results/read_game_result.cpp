#include "records/results/read_game_result.h"

#include <algorithm>

#include "rules/battles/game_mode_helper.h"
#include "rules/battles/result_values.h"
#include "rules/constants/battle.h"

namespace Viza {

using namespace ResultValues;

int ClampCount(int count) {
  constexpr int kMaxCount = 100'000;
  return std::clamp(count, 0, kMaxCount);
}

void MarkAsVoid(RoomTable& result) {
  for (const ResultSide side : kResultSides) VoidFlag.Of(side).Set(result, true);
}

GameResultInformation ReadGameResult(const RoomTable& result, const std::string& room,
                                     const std::string& user, int winStreak) {
  GameResultInformation game;
  game.gameMode = GameModeHelper::GetGameModeFromRoomName(room);
  game.gameId = room;
  const auto read = [&]<class T>(const SideValue<T>& value, T& winnerValue, T& loserValue) {
    winnerValue = value.Of(ResultSide::Winner).GetFrom(result);
    loserValue = value.Of(ResultSide::Loser).GetFrom(result);
  };
  read(User, game.winnerId, game.loserId);
  read(HP, game.winnerHP, game.loserHP);
  read(Trophy, game.winnerTrophy, game.loserTrophy);
  read(ClanId, game.winnerClanId, game.loserClanId);
  for (int* hitPoints : {&game.winnerHP, &game.loserHP})
    *hitPoints = std::clamp(*hitPoints, 0, Constants::initialPlayerHP);
  for (int* trophies : {&game.winnerTrophy, &game.loserTrophy}) *trophies = ClampCount(*trophies);
  game.isWin = game.winnerId == user;
  game.isDraw = DrawFlag.GetFrom(result);
  game.isSurrender = SurrenderFlag.GetFrom(result);
  game.winningStreak = ClampCount(WinningStreak.GetFrom(result, std::max(winStreak, 0) + 1));

  const ResultSide own = game.isWin ? ResultSide::Winner : ResultSide::Loser;
  const auto count = [&](const SideValue<int>& value) { return ClampCount(value.Of(own).GetFrom(result)); };
  if (GameModeHelper::IsCoopLike(game.gameMode)) {
    game.lastWave = ClampCount(Wave.GetFrom(result));
    game.wave = ClampCount(CountedWave.Of(own).GetFrom(result, game.lastWave));
    // A player who missed more than a quarter of the waves doesn't share the partner's success.
    if (game.lastWave - game.wave > game.lastWave / 4) game.winnerHP = game.loserHP = 0;
  }
  game.killMonstersCount = count(MonsterKills);
  game.killBossesCount = count(BossKills);
  game.activeSkillUsedCount = count(SkillUses);
  game.mergeCount = count(Merges);
  game.dot7SummonedCount = count(Dot7Summons);
  game.normalTowerSummonedCount = count(Summons);
  game.isBattleBoosted = BoostedFlag.Of(own).GetFrom(result, BattleBoostedFlag.GetFrom(result));
  game.activatedBattleTrophyBonus = TrophyBonusFlag.Of(own).GetFrom(result);
  game.activatedBattleCoinBonus = CoinBonusFlag.Of(own).GetFrom(result);
  game.activatedDungeonQuorinTicketBonus = std::ranges::any_of(
      kResultSides, [&](ResultSide side) { return TicketBonusFlag.Of(side).GetFrom(result); });
  game.isVoid = VoidFlag.Of(own).GetFrom(result);
  game.hasNoMirrorPrize = NoMirrorPrizeFlag.Of(own).GetFrom(result);
  for (const RoomEntry& entry : BossKillsByName.Of(own).GetFrom(result).entries) {
    const auto boss = ValueOf<BossType>(entry.key);
    const int* kills = entry.value.As<int>();
    if (boss && kills) game.SetBossKillCountMine(*boss, ClampCount(*kills));
  }
  return game;
}

}  // namespace Viza
