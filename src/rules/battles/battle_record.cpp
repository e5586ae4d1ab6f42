#include "rules/battles/battle_record.h"

#include <algorithm>
#include <limits>

#include "engine/format.h"
#include "rules/battles/string_cache.h"
#include "rules/towers/viza_type.h"

namespace Viza {

namespace {

using namespace StringCache;

/// The names begin with the side's part in the battle.
void AddSide(RoomTable& result, const std::string& role, const RecordedSide& side) {
  const auto add = [&](std::string_view name, RoomValue value) {
    result.Set(role + std::string(name), std::move(value));
  };
  const auto of = [&]<class T>(const Told<T>& told) { return side.told.Get<T>(told); };
  const auto count = [&](const Told<int>& told) { return std::max(0, of(told)); };
  add("", side.user);
  add("NickName", of(NickName));
  add("Trophy", of(Trophy));
  add("King", Format("{0}|{1}", NameOf(static_cast<KingTowerType>(of(KingTowerTypePropertyKey))),
                     of(KingTowerClassPropertyKey)));

  std::string types;
  RoomTable attributes;
  for (std::size_t slot = 0; slot < kHand; ++slot) {
    const std::string type(NameOf(static_cast<VizaType>(of(handSlotToVizaTypeKeyName[slot]))));
    types += (slot > 0 ? "|" : "") + type;
    attributes.Set(type, RoomTable{{"class", of(handSlotToClassLevelKeyName[slot])},
                                   {"powerUp", of(handSlotToPowerUpKeyName[slot])}});
  }
  add("VizaTypes", types);
  add("VizaAttrs", std::move(attributes));
  add("MaxDPS", side.maxDPS);

  add("HP", side.told.Get<int>(HP, HP.start));
  add("SP", static_cast<int>(std::clamp<std::int64_t>(std::int64_t{of(SPMine)} + of(SPMaster),
                                                      -Constants::MaxSP, Constants::MaxSP)));
  add("SCost", of(SCost));
  add("Inactive", side.isInactive);
  add("Critical", of(CriticalDamage));
  add("Boosted", of(IsOnUsingBoostPropertyKey) > 0);
  for (const AdBuffTypes buff :
       {AdBuffTypes::BattleTrophyBonus, AdBuffTypes::BattleCoinBonus, AdBuffTypes::DungeonQuorinTicketBonus})
    add(NameOf(buff), of(GetAdBuffPropertyKey(buff)) > 0);

  std::int64_t kills = 0;
  for (const auto& slot : handSlotToKillCountKeyName) kills += count(slot);
  add("MonsterKill", static_cast<int>(std::min<std::int64_t>(kills, std::numeric_limits<int>::max())));
  if (const int bosses = count(BossKillPropertyKey); bosses > 0) {
    add("BossKill", bosses);
    RoomTable targets;
    for (const auto& boss : kValues<BossType>)
      if (const int fallen = count(SpecificBossKillPropertyKey[static_cast<std::size_t>(boss.value)]);
          fallen > 0)
        targets.Set(boss.name, fallen);
    if (!targets.entries.empty()) add("BossKillTarget", std::move(targets));
  }
  add("SkillUseCount", count(ActiveSkillUsagePropertyKey));
  add("MergeCount", count(MergeCountPropertyKey));
  add("Dot7SummonedCount", count(Dot7SummonedCountPropertyKey));
  add("NormalTowerSummonedCount", count(NormalTowerSummonedCountPropertyKey));
  add("PowerUpCount", count(PowerUpCountPropertyKey));
  if (const std::string clan = of(ClanIdKey); !clan.empty()) add("clanId", clan);
}

}  // namespace

RoomTable MakeResult(const BattleRecord& record) {
  const RoomTable &winner = record.winner.told, &loser = record.loser.told;
  const auto isShared = [](const RoomTable& side) { return side.Get<int>(IsSharedGameJoiner) > 0; };
  RoomTable result{{"isUnityEditor", false},
                   {"gameMode", std::string(NameOf(record.mode))},
                   {"isSurrender", record.isSurrender},
                   {"wave", record.wave},
                   {"duration", record.seconds},
                   {"isBattleBoosted", winner.Get<int>(IsOnUsingBoostPropertyKey) > 0},
                   {"winningStreak", std::max(0, winner.Get<int>(WinStreak)) + 1},
                   {"isSharedGame", isShared(winner) || isShared(loser)}};
  AddSide(result, "winner", record.winner);
  AddSide(result, "loser", record.loser);
  return result;
}

}  // namespace Viza
