#include "services/rooms/friends_rooms.h"

#include "engine/log.h"
#include "rules/battles/room_name.h"
#include "services/database.h"

namespace Viza {

static constexpr std::int64_t kGoodFor = 3'600;  // seconds
static constexpr std::size_t kCodeLength = 4;
static constexpr int kTries = 20;
// Expired codes are deleted a few at a time, because the server can do nothing else while it deletes them.
static constexpr int kForgottenAtOnce = 20;
static constexpr std::size_t kMostUsers = 50;  // for each code
// Friends read out the codes and type them. So there are no capital letters, and no i, l or o, which look
// like digits.
static constexpr std::string_view kCodeLetters = "0123456789abcdefghjkmnpqrstuvwxyz";

/// Loads the rooms that were open when the server stopped. The server doesn't save who may enter, so the
/// players' games must send the codes again.
FriendsRooms::FriendsRooms(Database& database, RandomSource& chance)
    : m_database(database), m_chance(chance) {
  m_database.MakeTables(
      "CREATE TABLE IF NOT EXISTS rooms_of_friends(name TEXT PRIMARY KEY, owner TEXT NOT NULL, "
      "made INTEGER NOT NULL) STRICT;"
      "CREATE INDEX IF NOT EXISTS friends_rooms_by_age ON rooms_of_friends(made)");
  for (Rows rows = m_database.Query("SELECT name, owner FROM rooms_of_friends ORDER BY made"); rows.Next();) {
    const std::string name = rows.Text(0);
    const RoomName game = RoomName::Read(name);
    m_rooms[game.code] = {.room = {game.mode, game.version, game.region, game.dungeon.id, {}, rows.Text(1)},
                          .hasRoom = true,
                          .savedName = name};
    m_restored.push_back(game.code);
  }
}

bool FriendsRooms::Entry::IsGood(std::int64_t now) const { return hasRoom || now - emptySince <= kGoodFor; }

std::string FriendsRooms::CreateCode(const std::string& owner, FriendsRoom room, std::int64_t now) {
  DeleteExpiredCodes(now);
  room.owner = owner;
  for (int i = 0; i < kTries; ++i) {
    std::string code;
    while (code.size() < kCodeLength) code += kCodeLetters[m_chance.Below(kCodeLetters.size())];
    if (m_rooms.contains(code)) continue;
    m_byAge.emplace_back(now, code);
    m_rooms[code] = {std::move(room), now, {owner}};
    return code;
  }
  return {};
}

void FriendsRooms::DeleteExpiredCodes(std::int64_t now) {
  for (const std::string& code : std::exchange(m_restored, {})) {
    Entry& entry = m_rooms.at(code);
    entry.hasRoom = false;
    entry.emptySince = now;
    m_byAge.emplace_back(now, code);
  }
  for (int i = 0; i < kForgottenAtOnce && !m_byAge.empty(); ++i, m_byAge.pop_front()) {
    if (now - m_byAge.front().first <= kGoodFor) return;
    const auto room = m_rooms.find(m_byAge.front().second);  // may also be a later room with the same code
    if (room == m_rooms.end() || room->second.IsGood(now)) continue;
    if (const std::string& name = room->second.savedName; !name.empty()) DeleteRow(name);
    m_rooms.erase(room);
  }
}

const FriendsRoom* FriendsRooms::Find(const std::string& code, std::int64_t now) const {
  const auto entry = m_rooms.find(code);
  return entry != m_rooms.end() && entry->second.IsGood(now) ? &entry->second.room : nullptr;
}

void FriendsRooms::Invite(const std::string& user, const std::string& code, const std::string& address) {
  const auto found = m_rooms.find(code);
  if (found == m_rooms.end()) return;
  Entry& entry = found->second;
  if (entry.room.address.empty()) entry.room.address = address;
  if (entry.users.size() < kMostUsers || user == entry.room.owner) entry.users.insert(user);
}

/// Returns the entry of the room with this full name, or null. Region, version and mode must match the entry;
/// the dungeon isn't checked.
FriendsRooms::Entry* FriendsRooms::EntryOf(const std::string& name) {
  const RoomName told = RoomName::Read(name);
  const auto entry = m_rooms.find(told.code);
  if (entry == m_rooms.end()) return nullptr;
  const FriendsRoom& room = entry->second.room;
  const RoomName made{room.region, room.version, room.mode, told.dungeon, true, told.code};
  return name == made.Write() ? &entry->second : nullptr;
}

bool FriendsRooms::MayEnter(const std::string& user, const std::string& name, std::int64_t now) {
  const Entry* entry = EntryOf(name);
  return entry && entry->IsGood(now) && entry->users.contains(user);
}

std::string FriendsRooms::AddressOf(const std::string& name) {
  const Entry* entry = EntryOf(name);
  return entry ? entry->room.address : "";
}

/// Marks the room as open, and saves it for a restart of the server. If saving fails, for example because the
/// disk is full, friends can still play.
void FriendsRooms::OnRoomCreated(const std::string& name, std::int64_t now) {
  constexpr std::int64_t kDay = 86'400;  // rooms older than this needn't be restored
  Entry* entry = EntryOf(name);
  if (!entry) return;
  entry->hasRoom = true;
  std::erase(m_restored, RoomName::Read(name).code);
  Guard("Cannot save a friends' room", [&] {
    m_database.Run("INSERT OR REPLACE INTO rooms_of_friends VALUES(?,?,?)", name, entry->room.owner, now);
    m_database.ClearSome("rooms_of_friends", "made", now - kDay);
  });
}

void FriendsRooms::Close(const std::string& name, std::int64_t now) {
  Entry* entry = EntryOf(name);
  if (!entry) return;
  entry->hasRoom = false;
  entry->emptySince = now;
  m_byAge.emplace_back(now, RoomName::Read(name).code);
  DeleteRow(name);
}

void FriendsRooms::DeleteRow(const std::string& name) {
  Guard("Cannot delete a friends' room",
        [&] { m_database.Run("DELETE FROM rooms_of_friends WHERE name=?", name); });
}

}  // namespace Viza
