#include "battle/core/battle_result.h"

#include "battle/core/battle.h"
#include "engine/format.h"
#include "online/rooms/room_client.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// What the result tells of one side. Its names begin with the side's part in the battle.
static void AddSide(RoomTable& result, const std::string& role, Player& side) {
  const auto add = [&](std::string_view name, RoomValue value) {
    result.Set(role + std::string(name), std::move(value));
  };
  add("", side.UserId());
  add("NickName", side.GetNickName());
  add("Trophy", side.GetTrophy());
  add("King", Format("{0}|{1}", NameOf(side.KingType), side.GetKingTowerClassLevel()));

  std::string types;
  RoomTable attributes;
  for (int slot = 0; slot < Constants::handVizaCount; ++slot) {
    const std::string type(NameOf(side.GetVizaType(slot)));
    types += (slot > 0 ? "|" : "") + type;
    attributes.Set(
        type, RoomTable{{"class", side.HandClassLevel.At(slot)}, {"powerUp", side.HandPowerUp.At(slot)}});
  }
  add("VizaTypes", types);
  add("VizaAttrs", std::move(attributes));
  add("MaxDPS", side.MonsterManager.DPSCalculator.MaxDPS());

  add("HP", int{side.HP});
  add("SP", side.SP());
  add("SCost", int{side.SCost});
  add("Inactive", side.photonPlayer && side.photonPlayer->IsInactive());
  add("Critical", int{side.CriticalDamage});
  add("Boosted", side.IsBattleBoosted());
  for (const AdBuffTypes buff :
       {AdBuffTypes::BattleTrophyBonus, AdBuffTypes::BattleCoinBonus, AdBuffTypes::DungeonQuorinTicketBonus})
    add(NameOf(buff), side.ActivatedAdBuff(buff));

  add("MonsterKill", side.GetMonsterKillCount());
  if (side.BossKillCount > 0) {
    add("BossKill", int{side.BossKillCount});
    RoomTable targets;
    for (const auto& boss : kValues<BossType>)
      if (const int kills = side.SpecificBossKillCount.At(static_cast<int>(boss.value)); kills > 0)
        targets.Set(boss.name, kills);
    if (!targets.entries.empty()) add("BossKillTarget", std::move(targets));
  }
  add("SkillUseCount", int{side.ActiveSkillUseCount});
  add("MergeCount", int{side.MergeCount});
  add("Dot7SummonedCount", int{side.Dot7SummonedCount});
  add("NormalTowerSummonedCount", int{side.NormalTowerSummonedCount});
  add("PowerUpCount", int{side.PowerUpCount});
  if (const std::string clan = side.GetClanId(); !clan.empty()) add("clanId", clan);
}

void WriteResult(Battle& battle, Player& winner, bool isSurrender) {
  Player& loser = *winner.other;
  RoomTable result{{"isUnityEditor", false},
                   {"gameMode", std::string(NameOf(battle.gameMode))},
                   {"isSurrender", isSurrender},
                   {"wave", battle.GSM->gameStateInfo.waveRound},
                   {"duration", battle.GSM->gameTotalDurationSec},
                   {"isBattleBoosted", winner.IsBattleBoosted()},
                   {"winningStreak", std::max(0, winner.GetWinStreak()) + 1},
                   {"isSharedGame", winner.IsSharedGameJoiner() || loser.IsSharedGameJoiner()}};
  AddSide(result, "winner", winner);
  AddSide(result, "loser", loser);
  RoomClient::Instance().CurrentRoom()->SetProperties({{"result", result}}, true);
  battle.ResultWritten.Raise(result, winner, isSurrender);
}

}  // namespace Viza
