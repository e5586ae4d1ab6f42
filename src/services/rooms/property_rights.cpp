#include "services/rooms/property_rights.h"

#include <string>
#include <unordered_map>

#include "online/rooms/room_messages.h"
#include "rules/battles/standstill.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/battle.h"

namespace Viza {

using namespace StringCache;

enum class Right {
  Owner,
  OwnerAtStart,  // tells who he is
  Master,
  Both,
};

/// What isn't here is its owner's.
static std::unordered_map<std::string, Right> MakeRights() {
  std::unordered_map<std::string, Right> rights;
  const auto give = [&](Right right, const auto& names) {
    for (const std::string_view name : names) rights.emplace(name, right);
  };
  using Names = std::initializer_list<std::string_view>;
  give(Right::OwnerAtStart, handSlotToVizaTypeKeyName);
  give(Right::OwnerAtStart, handSlotToClassLevelKeyName);
  give(Right::OwnerAtStart, handSlotToAcquiredAtKeyName);
  give(Right::OwnerAtStart, handSlotToLimitedKeyName);
  give(Right::OwnerAtStart,
       Names{KingTowerTypePropertyKey, KingTowerClassPropertyKey, NickName, Trophy, WinCount, LoseCount,
             WinStreak, CriticalDamage, UserIds, IsOnUsingBoostPropertyKey, IsPassQuorinPropertyKey,
             IsSharedGameJoiner, ClanIdKey, ClanNameKey, ClanEmblemIndexKey, ClanEmblemColorKey,
             ClanActivePointsKey, CountryCodeKey});
  for (const auto& buff : kValues<AdBuffTypes>)
    rights.emplace(GetAdBuffPropertyKey(buff.value), Right::OwnerAtStart);

  give(Right::Master, Names{HP, SPMaster, MonsterKillPropertyKey, BossKillPropertyKey});
  give(Right::Master, SpecificBossKillPropertyKey);
  give(Right::Master, handSlotToKillCountKeyName);
  give(Right::Master, handSlotToDamageDealtKeyName);
  for (int row = 0; row < Constants::vizaFieldRow; ++row)
    for (int column = 0; column < Constants::vizaFieldColumn; ++column) {
      for (const std::string_view what : {Phase, VizaBuffs, SlotBuffs})
        rights.emplace(CellKey(what, row, column), Right::Master);
      for (const std::string_view what : {Field, Gimmicks})
        rights.emplace(CellKey(what, row, column), Right::Both);
    }
  return rights;
}

/// With what the master's values begin: their player writes that himself.
static bool IsStartValue(const RoomEntry& entry) {
  if (const int* number = entry.value.As<int>())
    return *number == (entry.key == HP ? Constants::initialPlayerHP : 0);
  const auto* large = entry.value.As<std::int64_t>();
  return entry.value.IsNull() || (large && *large == 0);
}

bool MayWriteOfMember(const RoomEntry& entry, const PropertyWriter& writer) {
  static const auto kRights = MakeRights();
  if (entry.key == kHeldUp) return false;  // the room itself tells it
  const auto found = kRights.find(entry.key);
  switch (found == kRights.end() ? Right::Owner : found->second) {
    case Right::Master:
      return writer.isMaster || (writer.isOwner && !writer.isInBattle && IsStartValue(entry));
    case Right::Both:
      return writer.isMaster || writer.isOwner;
    case Right::OwnerAtStart:
      return writer.isOwner && !writer.isInBattle;
    case Right::Owner:
      break;
  }
  return writer.isOwner;
}

/// The mirror deck is there from the beginning: a later one would be known to one of the two only. And no
/// battle becomes one that hasn't begun, in which players could tell anew who they are.
bool MayWriteOfRoom(const RoomEntry& entry, const PropertyWriter& writer) {
  if (entry.key == kBegun) return false;  // the room itself tells it
  if (entry.key == "gmi") return writer.isMaster && entry.value.IsNull();
  if (entry.key == "gsi" || entry.key == "result")
    if (writer.isInBattle && entry.value.IsNull()) return false;
  return writer.isMaster || (entry.key != "gsi" && entry.key != "masterScene");
}

}  // namespace Viza
