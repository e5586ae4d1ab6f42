#include "rules/battles/room_name.h"

#include <algorithm>

#include "engine/format.h"
#include "engine/read_number.h"

namespace Viza {

namespace {

constexpr char ROOMNAME_DELIMITER = '-';
constexpr char ROOMNAME_2ND_DELIMITER = '_';
constexpr std::string_view kWithFriendSuffix = "WF";

struct ModeTag {
  GameMode mode;
  std::string_view tag;
};
// The first tag is also used for modes that have no tag of their own.
constexpr ModeTag kModeTags[] = {
    {GameMode::Battle, "GB"}, {GameMode::Coop, "GC"}, {GameMode::Mirror, "GM"}, {GameMode::Dungeon, "GD"}};

/// Removes the text before the delimiter and returns it. Also removes the delimiter. If there is none,
/// removes and returns the whole text.
std::string_view TakePart(std::string_view& text, char delimiter) {
  const std::size_t end = std::min(text.find(delimiter), text.size());
  const std::string_view part = text.substr(0, end);
  text.remove_prefix(std::min(end + 1, text.size()));
  return part;
}

bool ConsumePrefix(std::string_view& text, std::string_view start) {
  if (!text.starts_with(start)) return false;
  text.remove_prefix(start.size());
  return true;
}

}  // namespace

RoomName RoomName::Parse(std::string_view name) {
  RoomName room;
  if (name.find(ROOMNAME_DELIMITER) == name.npos) return room;
  room.region = TakePart(name, ROOMNAME_DELIMITER);
  room.version = TakePart(name, ROOMNAME_DELIMITER);
  std::string_view tag = TakePart(name, ROOMNAME_DELIMITER);
  room.code = name;
  const auto known =
      std::ranges::find_if(kModeTags, [&](auto& mode) { return ConsumePrefix(tag, mode.tag); });
  if (known == std::end(kModeTags)) return room;
  room.mode = known->mode;
  room.isWithFriend = ConsumePrefix(tag, kWithFriendSuffix);
  if (room.mode == GameMode::Dungeon) {
    room.dungeon.id = TakePart(tag, ROOMNAME_2ND_DELIMITER);
    room.dungeon.level = ReadNumber<int>(TakePart(tag, ROOMNAME_2ND_DELIMITER)).value_or(0);
  }
  return room;
}

std::string RoomName::ToString() const {
  const auto known = std::ranges::find(kModeTags, mode, &ModeTag::mode);
  std::string tag((known == std::end(kModeTags) ? kModeTags[0] : *known).tag);
  if (isWithFriend) tag += kWithFriendSuffix;
  if (mode == GameMode::Dungeon) tag += Format("{0}_{1}", dungeon.id, dungeon.level);
  return Format("{0}-{1}-{2}-{3}", region, version, tag, code);
}

}  // namespace Viza
