#include "records/results/read_game_result.h"

#include <algorithm>

#include "online/rooms/room_value.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/battle.h"

namespace Viza {

int BoundedCount(int count) {
  constexpr int kHighestCount = 100'000;
  return std::clamp(count, 0, kHighestCount);
}

void MakeVoid(RoomTable& result) {
  for (const char* side : {"winnerVoid", "loserVoid"}) result.Set(side, true);
}

GameResultInformation ReadGameResult(const RoomTable& result, const std::string& room,
                                     const std::string& user, int winStreak) {
  const auto number = [&](const std::string& name) { return BoundedCount(result.Get<int>(name)); };
  const auto hitPoints = [&](const char* name) { return std::min(number(name), Constants::initialPlayerHP); };
  GameResultInformation game;
  game.gameMode = GameModeHelper::GetGameModeFromRoomName(room);
  game.gameId = room;
  game.winnerId = result.Get<std::string>("winner");
  game.loserId = result.Get<std::string>("loser");
  game.isWin = game.winnerId == user;
  game.isDraw = result.Get<bool>("isDraw");
  game.isSurrender = result.Get<bool>("isSurrender");
  game.winnerHP = hitPoints("winnerHP");
  game.loserHP = hitPoints("loserHP");
  game.winnerTrophy = number("winnerTrophy");
  game.loserTrophy = number("loserTrophy");
  game.winningStreak = BoundedCount(result.Get<int>("winningStreak", std::max(winStreak, 0) + 1));
  game.winnerClanId = result.Get<std::string>("winnerclanId");
  game.loserClanId = result.Get<std::string>("loserclanId");

  const std::string side = game.isWin ? "winner" : "loser";
  const auto count = [&](const char* name) { return number(side + name); };
  const auto flag = [&](const char* name) { return result.Get<bool>(side + name); };
  if (GameModeHelper::IsCoopLike(game.gameMode))
    game.wave = BoundedCount(result.Get<int>(side + "Wave", result.Get<int>("wave")));
  game.killMonstersCount = count("MonsterKill");
  game.killBossesCount = count("BossKill");
  game.activeSkillUsedCount = count("SkillUseCount");
  game.mergeCount = count("MergeCount");
  game.dot7SummonedCount = count("Dot7SummonedCount");
  game.normalTowerSummonedCount = count("NormalTowerSummonedCount");
  game.isBattleBoosted = result.Get<bool>(side + "Boosted", result.Get<bool>("isBattleBoosted"));
  game.activatedBattleTrophyBonus = flag("BattleTrophyBonus");
  game.activatedBattleCoinBonus = flag("BattleCoinBonus");
  game.activatedDungeonQuorinTicketBonus =
      result.Get<bool>("winnerDungeonQuorinTicketBonus") || result.Get<bool>("loserDungeonQuorinTicketBonus");
  game.isVoid = flag("Void");
  game.isUnpaid = flag("Unpaid");
  const auto bosses = result.Get<RoomTable>(side + "BossKillTarget");
  for (const RoomEntry& entry : bosses.entries) {
    const auto boss = ValueOf<BossType>(entry.key);
    const int* kills = entry.value.As<int>();
    if (boss && kills) game.SetBossKillCountMine(*boss, BoundedCount(*kills));
  }
  return game;
}

}  // namespace Viza
