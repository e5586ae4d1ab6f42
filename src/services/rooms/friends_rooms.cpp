#include "services/rooms/friends_rooms.h"

#include "engine/log.h"
#include "rules/battles/room_name.h"
#include "services/database.h"

namespace Viza {

static constexpr std::int64_t kCodeLifetimeSeconds = 3'600;
static constexpr std::size_t kCodeLength = 4;
static constexpr int kMaxCodeAttempts = 20;
// Expired codes are deleted a few at a time, because the server can do nothing else while it deletes them.
static constexpr int kMaxDeletedPerCall = 20;
static constexpr std::size_t kMaxUsersPerCode = 50;
// Friends read out the codes and type them. So there are no capital letters, and no i, l or o, which look
// like digits.
static constexpr std::string_view kCodeCharacters = "0123456789abcdefghjkmnpqrstuvwxyz";

/// Loads the rooms that were open when the server stopped. The server doesn't save who may enter, so the
/// players' games must send the codes again.
FriendsRooms::FriendsRooms(Database& database, RandomSource& random)
    : m_database(database), m_random(random) {
  m_database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS rooms_of_friends(name TEXT PRIMARY KEY, owner TEXT NOT NULL, "
      "made INTEGER NOT NULL) STRICT;"
      "CREATE INDEX IF NOT EXISTS friends_rooms_by_age ON rooms_of_friends(made)");
  for (Rows rows = m_database.Query("SELECT name, owner FROM rooms_of_friends ORDER BY made"); rows.Next();) {
    const std::string name = rows.Text(0);
    const RoomName game = RoomName::Parse(name);
    m_rooms[game.code] = {.room = {game.mode, game.version, game.region, game.dungeon.id, {}, rows.Text(1)},
                          .hasRoom = true,
                          .restoredName = name};
    m_restoredCodes.push_back(game.code);
  }
}

bool FriendsRooms::Entry::IsValid(std::int64_t steadySeconds) const {
  return hasRoom || steadySeconds - withoutRoomSince <= kCodeLifetimeSeconds;
}

std::string FriendsRooms::CreateCode(const std::string& owner, FriendsRoom room, std::int64_t steadySeconds) {
  DeleteExpiredCodes(steadySeconds);
  room.owner = owner;
  for (int i = 0; i < kMaxCodeAttempts; ++i) {
    std::string code;
    while (code.size() < kCodeLength) code += kCodeCharacters[m_random.Below(kCodeCharacters.size())];
    if (m_rooms.contains(code)) continue;
    m_codesByAge.emplace_back(steadySeconds, code);
    m_rooms[code] = {std::move(room), steadySeconds, {owner}};
    return code;
  }
  return {};
}

void FriendsRooms::DeleteExpiredCodes(std::int64_t steadySeconds) {
  for (const std::string& code : std::exchange(m_restoredCodes, {})) {
    Entry& entry = m_rooms.at(code);
    entry.hasRoom = false;
    entry.withoutRoomSince = steadySeconds;
    m_codesByAge.emplace_back(steadySeconds, code);
  }
  for (int i = 0; i < kMaxDeletedPerCall && !m_codesByAge.empty(); ++i, m_codesByAge.pop_front()) {
    if (steadySeconds - m_codesByAge.front().first <= kCodeLifetimeSeconds) return;
    // May also be a later room with the same code.
    const auto room = m_rooms.find(m_codesByAge.front().second);
    if (room == m_rooms.end() || room->second.IsValid(steadySeconds)) continue;
    if (const std::string& name = room->second.restoredName; !name.empty()) DeleteSavedRoom(name);
    m_rooms.erase(room);
  }
}

const FriendsRoom* FriendsRooms::Find(const std::string& code, std::int64_t steadySeconds) const {
  const auto entry = m_rooms.find(code);
  return entry != m_rooms.end() && entry->second.IsValid(steadySeconds) ? &entry->second.room : nullptr;
}

void FriendsRooms::AllowEntry(const std::string& user, const std::string& code, const std::string& address) {
  const auto found = m_rooms.find(code);
  if (found == m_rooms.end()) return;
  Entry& entry = found->second;
  if (entry.room.address.empty()) entry.room.address = address;
  if (entry.users.size() < kMaxUsersPerCode || user == entry.room.owner) entry.users.insert(user);
}

/// Returns the entry of the room with this full name, or null. Region, version and mode must match the entry;
/// the dungeon isn't checked.
FriendsRooms::Entry* FriendsRooms::FindEntry(const std::string& name) {
  const RoomName parsedName = RoomName::Parse(name);
  const auto entry = m_rooms.find(parsedName.code);
  if (entry == m_rooms.end()) return nullptr;
  const FriendsRoom& room = entry->second.room;
  const RoomName storedName{room.region, room.version, room.mode, parsedName.dungeon, true, parsedName.code};
  return name == storedName.ToString() ? &entry->second : nullptr;
}

bool FriendsRooms::CanEnter(const std::string& user, const std::string& name, std::int64_t steadySeconds) {
  const Entry* entry = FindEntry(name);
  return entry && entry->IsValid(steadySeconds) && entry->users.contains(user);
}

std::string FriendsRooms::GetMemoryBudgetAddress(const std::string& name) {
  const Entry* entry = FindEntry(name);
  return entry ? entry->room.address : "";
}

/// Marks the room as open, and saves it for a restart of the server. If saving fails, for example because the
/// disk is full, friends can still play.
void FriendsRooms::OnRoomCreated(const std::string& name, std::int64_t unixSeconds) {
  constexpr std::int64_t kRowLifetimeSeconds = 86'400;  // rooms older than this needn't be restored
  Entry* entry = FindEntry(name);
  if (!entry) return;
  entry->hasRoom = true;
  std::erase(m_restoredCodes, RoomName::Parse(name).code);
  CatchAndLog("Cannot save a friends' room", [&] {
    m_database.Run("INSERT OR REPLACE INTO rooms_of_friends VALUES(?,?,?)", name, entry->room.owner,
                   unixSeconds);
    m_database.DeleteSomeOldRows("rooms_of_friends", "made", unixSeconds - kRowLifetimeSeconds);
  });
}

void FriendsRooms::OnRoomClosed(const std::string& name, std::int64_t steadySeconds) {
  Entry* entry = FindEntry(name);
  if (!entry) return;
  entry->hasRoom = false;
  entry->withoutRoomSince = steadySeconds;
  m_codesByAge.emplace_back(steadySeconds, RoomName::Parse(name).code);
  DeleteSavedRoom(name);
}

void FriendsRooms::DeleteSavedRoom(const std::string& name) {
  CatchAndLog("Cannot delete a friends' room",
              [&] { m_database.Run("DELETE FROM rooms_of_friends WHERE name=?", name); });
}

}  // namespace Viza
