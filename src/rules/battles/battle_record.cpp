#include "rules/battles/battle_record.h"

#include <algorithm>
#include <limits>

#include "engine/format.h"
#include "rules/battles/result_values.h"
#include "rules/battles/string_cache.h"
#include "rules/towers/viza_type.h"

namespace Viza {

namespace {

using namespace StringCache;
namespace Value = ResultValues;

void AddSide(RoomTable& result, ResultSide resultSide, const RecordedSide& side) {
  const auto add = [&]<class T>(const SideValue<T>& value, std::type_identity_t<T> newValue) {
    value.Of(resultSide).Set(result, std::move(newValue));
  };
  const auto of = [&]<class T>(const PropertyKey<T>& key) { return side.roomProperties.Get<T>(key); };
  const auto count = [&](const PropertyKey<int>& key) { return std::max(0, of(key)); };
  add(Value::User, side.user);
  add(Value::NickName, of(NickName));
  add(Value::Trophy, of(Trophy));
  add(Value::King, Format("{0}|{1}", NameOf(static_cast<KingTowerType>(of(KingTowerTypePropertyKey))),
                          of(KingTowerClassPropertyKey)));

  std::string types;
  RoomTable attributes;
  for (std::size_t slot = 0; slot < kHandSize; ++slot) {
    const std::string type(NameOf(static_cast<VizaType>(of(handSlotToVizaTypeKeyName[slot]))));
    types += (slot > 0 ? "|" : "") + type;
    attributes.Set(type, RoomTable{{"class", of(handSlotToClassLevelKeyName[slot])},
                                   {"powerUp", of(handSlotToPowerUpKeyName[slot])}});
  }
  add(Value::VizaTypes, types);
  add(Value::VizaAttrs, std::move(attributes));
  add(Value::MaxDPS, side.maxDPS);

  add(Value::HP, side.roomProperties.Get<int>(HP, HP.startValue));
  add(Value::SP, static_cast<int>(std::clamp<std::int64_t>(std::int64_t{of(SPMine)} + of(SPMaster),
                                                           -Constants::MaxSP, Constants::MaxSP)));
  add(Value::SummonCost, of(SCost));
  add(Value::InactiveFlag, side.isInactive);
  add(Value::CriticalDamage, of(CriticalDamage));
  add(Value::BoostedFlag, of(IsOnUsingBoostPropertyKey) > 0);
  for (const auto& [buff, value] : Value::kBonusFlags) add(value, of(GetAdBuffPropertyKey(buff)) > 0);

  std::int64_t kills = 0;
  for (const auto& slot : handSlotToKillCountKeyName) kills += count(slot);
  add(Value::MonsterKills, static_cast<int>(std::min<std::int64_t>(kills, std::numeric_limits<int>::max())));
  if (const int bosses = count(BossKillPropertyKey); bosses > 0) {
    add(Value::BossKills, bosses);
    RoomTable targets;
    for (const auto& boss : kValues<BossType>)
      if (const int fallen = count(SpecificBossKillPropertyKey[static_cast<std::size_t>(boss.value)]);
          fallen > 0)
        targets.Set(boss.name, fallen);
    if (!targets.entries.empty()) add(Value::BossKillsByName, std::move(targets));
  }
  add(Value::SkillUses, count(ActiveSkillUsagePropertyKey));
  add(Value::Merges, count(MergeCountPropertyKey));
  add(Value::Dot7Summons, count(Dot7SummonedCountPropertyKey));
  add(Value::Summons, count(NormalTowerSummonedCountPropertyKey));
  add(Value::PowerUps, count(PowerUpCountPropertyKey));
  if (const std::string clan = of(ClanIdKey); !clan.empty()) add(Value::ClanId, clan);
}

}  // namespace

RoomTable MakeResult(const BattleRecord& record) {
  const RoomTable &winner = record.winner.roomProperties, &loser = record.loser.roomProperties;
  const auto isShared = [](const RoomTable& side) { return side.Get<int>(IsSharedGameJoiner) > 0; };
  RoomTable result;
  Value::UnityEditorFlag.Set(result, false);
  Value::Mode.Set(result, std::string(NameOf(record.mode)));
  Value::SurrenderFlag.Set(result, record.isSurrender);
  if (record.isDraw) Value::DrawFlag.Set(result, true);
  Value::Wave.Set(result, record.wave);
  Value::Duration.Set(result, record.durationSeconds);
  Value::BattleBoostedFlag.Set(result, winner.Get<int>(IsOnUsingBoostPropertyKey) > 0);
  Value::WinningStreak.Set(result, std::max(0, winner.Get<int>(WinStreak)) + 1);
  Value::SharedGameFlag.Set(result, isShared(winner) || isShared(loser));
  AddSide(result, ResultSide::Winner, record.winner);
  AddSide(result, ResultSide::Loser, record.loser);
  return result;
}

}  // namespace Viza
