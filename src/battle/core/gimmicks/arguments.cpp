#include "battle/core/gimmicks/arguments.h"

#include "battle/core/read_values.h"
#include "rules/battles/string_cache.h"

namespace Viza::Gimmick {

static constexpr int kMaxGimmickHP = 99;

RoomValue Arguments::ToProperty(const std::string& userId, int creationServerTimestamp) const {
  return RoomValues{userId.empty() ? ID : userId, creationServerTimestamp, static_cast<int>(Type),
                    static_cast<int>(ItemType), HP};
}

std::optional<Arguments> Arguments::TryGetFrom(const RoomEntry& entry) {
  const std::string& key = entry.key;
  const std::size_t digits = StringCache::Gimmicks.length;
  const auto* values = entry.value.As<RoomValues>();
  if (!values || key.size() != digits + 2 || !key.starts_with(StringCache::Gimmicks)) return {};
  const Viza::FieldPosition at{key[digits] - '0', key[digits + 1] - '0'};
  const auto read = ReadValues<std::string, int, int, int, int>(*values);
  if (!read || !Viza::FieldPosition::Validate(at.x, at.y)) return {};
  const auto& [writer, time, type, item, hp] = *read;
  if (NameOf(static_cast<Types>(type)).empty() || NameOf(static_cast<ItemTypes>(item)).empty() || hp < 0 ||
      hp > kMaxGimmickHP)
    return {};
  return Arguments{writer, at, time, static_cast<Types>(type), static_cast<ItemTypes>(item), hp};
}

}  // namespace Viza::Gimmick
