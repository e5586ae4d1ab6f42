#include "rules/battles/handshake.h"

#include <algorithm>

#include "engine/read_number.h"
#include "rules/battles/property_info.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/in_app_ad.h"

namespace Viza {

bool HandshakeRule::IsCleared(const RoomTable& member) {
  return std::ranges::none_of(member.entries, [](const RoomEntry& entry) {
    const PropertyInfo* row = FindPropertyInfo(GetMemberPropertyInfos(), entry.key);
    return row && row->handshake >= Handshake::AwaitRemoval;
  });
}

static bool HasStartValue(const RoomEntry& entry, const PropertyInfo& info, int startHP) {
  if (entry.key == std::string_view(StringCache::HP)) return entry.value == RoomValue(startHP);
  const bool isBuffed = entry.key == std::string_view(StringCache::SPMine) &&
                        entry.value == RoomValue(Constants::InAppAd::BuffedInitialPlayerSP);
  return isBuffed || entry.value == info.startValue;
}

bool HandshakeRule::IsInited(const RoomTable& member, int startHP) {
  static const auto isAwaited = [](const PropertyInfo& info) {
    return info.handshake == Handshake::AwaitStartValue || info.handshake == Handshake::AwaitAnyValue;
  };
  static const auto kAwaitedCount = std::ranges::count_if(
      GetMemberPropertyInfos(), [](const auto& named) { return isAwaited(named.second); });
  std::ptrdiff_t presentCount = 0;
  for (const RoomEntry& entry : member.entries) {
    const PropertyInfo* info = FindPropertyInfo(GetMemberPropertyInfos(), entry.key);
    if (!info) continue;
    if (info->handshake == Handshake::AwaitAbsence) return false;
    if (info->handshake == Handshake::AwaitStartValue && !HasStartValue(entry, *info, startHP)) return false;
    presentCount += isAwaited(*info);
  }
  return presentCount == kAwaitedCount && member.Get<RoomTexts>(StringCache::UserIds).size() == 2;
}

std::string HandshakeRule::MakeInitLevelText(std::int32_t roomHash, int level) {
  return std::to_string(roomHash) + ',' + std::to_string(level);
}

int HandshakeRule::ParseInitLevel(std::string_view text, std::int32_t roomHash) {
  const std::string prefix = std::to_string(roomHash) + ',';
  if (!text.starts_with(prefix)) return Level::Entered;
  return ReadNumber<int>(text.substr(prefix.size())).value_or(Level::Entered);
}

int HandshakeRule::CountCompletedSteps(const RoomTable& member, std::int32_t roomHash) {
  switch (ParseInitLevel(member.Get<std::string>(StringCache::InitLevel), roomHash)) {
    case Level::Entered:
      return IsCleared(member) ? 1 : 0;
    case Level::Cleared:
      return IsInited(member) ? 3 : 2;
    case Level::Published:
      return member.Get<int>(StringCache::Ready) == 1 ? 5 : 4;
    default:
      return 0;
  }
}

}  // namespace Viza
