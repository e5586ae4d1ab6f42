#include "services/rooms/property_rights.h"

#include <algorithm>
#include <set>

#include "engine/json.h"
#include "rules/battles/property_info.h"
#include "rules/battles/string_cache.h"
#include "rules/towers/tower_records.h"
#include "rules/towers/viza_type.h"

namespace Viza {

bool CanWriteMemberProperty(const RoomEntry& entry, const PropertyWriter& writer) {
  const PropertyInfo* info = FindPropertyInfo(GetMemberPropertyInfos(), entry.key);
  // Properties that StringCache doesn't define can't be removed, and continue to count towards the owner's
  // limit. Clients would keep the memory for the properties' names anyway.
  if (!info) return writer.isOwner && writer.hasCustomPropertySpace && !entry.value.IsNull();
  // In a battle, no property can be removed, because both clients rely on the published data. One of them is
  // HP, which shows the room whether a king has fallen.
  if (!info->Accepts(entry.value) || (writer.changesBattleValue && entry.value.IsNull())) return false;
  if (info->isForDungeons && !writer.isInDungeon && !entry.value.IsNull() && entry.value != info->startValue)
    return false;
  const bool isInitialOwnerWrite = writer.isOwner && !writer.changesBattleValue;
  switch (info->writer) {
    case Writer::ByMember:
      return writer.isOwner;
    case Writer::ByMemberBeforeBattle:
    case Writer::ByMemberBeforeBattleCorrected:
      return isInitialOwnerWrite;
    case Writer::ByMaster:
      return writer.isMaster ||
             (isInitialOwnerWrite && (entry.value.IsNull() || entry.value == info->startValue));
    case Writer::ByMemberAndMaster:
      return writer.isMaster || writer.isOwner;
    case Writer::ByRoomCreator:
    case Writer::ByServer:
      break;
  }
  return false;
}

/// Whether the writer may write this property of the room. The mirror deck is set when the room is created.
/// Later, the master may remove it, but not change it. During a battle, no other property can be removed.
bool CanWriteRoomProperty(const RoomEntry& entry, const PropertyWriter& writer) {
  const PropertyInfo* info = FindPropertyInfo(GetRoomPropertyInfos(), entry.key);
  if (!info) return false;
  if (info->writer == Writer::ByRoomCreator) return writer.isMaster && entry.value.IsNull();
  if (!info->Accepts(entry.value) || (writer.changesBattleValue && entry.value.IsNull())) return false;
  return info->writer == Writer::ByMember || (info->writer == Writer::ByMaster && writer.isMaster);
}

bool HasValidMirrorDeck(const RoomTable& room) {
  const auto deck = ReadJson<MirrorModeDeckInfo>(room.Get<std::string>(StringCache::MirrorDeckKey));
  if (!deck || deck->handDices.size() != Constants::handVizaCount) return false;
  std::set<VizaType> types;
  for (const HandViza& tower : deck->handDices)
    if (tower.VizaType > VizaType{} && tower.VizaType < VizaType::ENDOFDICES) types.insert(tower.VizaType);
  const int king = static_cast<int>(deck->kingTower.KingType);
  return types.size() == Constants::handVizaCount && king > 0 &&
         king < static_cast<int>(kValues<KingTowerType>.size());
}

bool CanCreateRoomWith(const RoomEntry& entry) {
  const PropertyInfo* info = FindPropertyInfo(GetRoomPropertyInfos(), entry.key);
  return info && info->writer == Writer::ByRoomCreator && info->Accepts(entry.value);
}

bool HasSpaceForCustomProperties(const RoomTable& member, const RoomTable& change) {
  // Limits for the number of names, and for the memory of names and values.
  constexpr std::size_t kMaxCustomProperties = 256, kMaxCustomBytes = 24 * 1'024;
  RoomTable customProperties;
  const auto isCustom = [](const RoomEntry& entry) {
    return !FindPropertyInfo(GetMemberPropertyInfos(), entry.key);
  };
  std::ranges::copy_if(change.entries, std::back_inserter(customProperties.entries), isCustom);
  if (customProperties.entries.empty()) return true;
  std::ranges::copy_if(member.entries, std::back_inserter(customProperties.entries),
                       [&](const RoomEntry& entry) { return isCustom(entry) && !change.Find(entry.key); });
  return customProperties.entries.size() <= kMaxCustomProperties &&
         MemoryOf(customProperties) <= kMaxCustomBytes;
}

}  // namespace Viza
