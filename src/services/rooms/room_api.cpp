#include "services/rooms/room_api.h"

#include <algorithm>

#include "engine/device/encoding.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/battles/game_mode_helper.h"
#include "services/accounts/account.h"
#include "services/request_json.h"

namespace Viza {

static constexpr std::int64_t kPasswordSeconds = 3'600;
static constexpr std::int64_t kPasswordRests = 3 * 24 * 3'600;  // before somebody else can get it
static constexpr std::int64_t kPasswordsOfOne = 3;              // a further one takes the place of the oldest
static constexpr std::size_t kPasswordLength = 4;
static constexpr std::size_t kMostBotsAskedBack = 100;  // in a second
// Friends tell them to each other and type them: none looks like another, and none needs the Shift key.
static constexpr std::string_view kPasswordLetters = "0123456789abcdefghjkmnpqrstuvwxyz";

/// A part of a room's name: the name is taken apart at "-", and a dungeon's at "_" too.
static bool IsNamePart(std::string_view text, std::string_view alsoAllowed = {}) {
  return text.size() <= 32 && std::ranges::all_of(text, [=](char letter) {
           return (letter >= '0' && letter <= '9') || (letter >= 'a' && letter <= 'z') ||
                  (letter >= 'A' && letter <= 'Z') || alsoAllowed.find(letter) != std::string_view::npos;
         });
}
static bool IsVersion(std::string_view text) { return !text.empty() && IsNamePart(text, "._"); }

static std::string DecodeForm(std::string text) {
  std::ranges::replace(text, '+', ' ');
  return PercentDecode(text);
}

RoomApi::RoomApi(Database& database, Chance& chance, std::vector<std::string> regions,
                 IsMirrorHost isMirrorHost)
    : m_database(database),
      m_chance(chance),
      m_regions(std::move(regions)),
      m_isMirrorHost(std::move(isMirrorHost)),
      m_matchmaker(chance) {
  m_database.RunScript(
      "DROP TABLE IF EXISTS passwords;"  // of earlier versions: they led somewhere for an hour only
      "CREATE TABLE IF NOT EXISTS friends_rooms(password TEXT PRIMARY KEY, owner TEXT NOT NULL, "
      "mode TEXT NOT NULL, version TEXT NOT NULL, region TEXT NOT NULL, created INTEGER NOT NULL) STRICT;"
      "CREATE TABLE IF NOT EXISTS friends_guests(password TEXT NOT NULL REFERENCES friends_rooms "
      "ON DELETE CASCADE, guest TEXT NOT NULL, PRIMARY KEY(password, guest)) STRICT, WITHOUT ROWID;"
      "CREATE INDEX IF NOT EXISTS friends_rooms_of_owner ON friends_rooms(owner, created);"
      "CREATE INDEX IF NOT EXISTS friends_rooms_by_age ON friends_rooms(created)");

  const auto getRoomName = [this](const auto& request, std::vector<std::string> regions, std::int64_t now) {
    const auto mode = ValueOf<GameMode>(request.mode);
    if (!mode) return RoomNameInfo();
    return GetRoomName({request.uid, *mode, request.appVersion, request.dungeonId, request.dungeonLevel,
                        TrophiesOf(request.uid, request.trophy), std::move(regions)},
                       request.onlyCheck, now);
  };
  On<RoomNameInfo::RequestParam, RoomNameInfo>("/getroomname", [=](auto& request, std::int64_t now) {
    return getRoomName(request, {request.region}, now);
  });
  On<RoomNameInfoGlobal::GlobalRequestParam, RoomNameInfo>(
      "/getroomnameglobal",
      [=](auto& request, std::int64_t now) { return getRoomName(request, request.regions, now); });
  On<CreatePasswordRoomInfo::RequestParam, CreatePasswordRoomInfo>(
      "/createpasswordroom",
      [this](auto& request, std::int64_t now) { return CreatePassword(request, now); });
  On<CheckPasswordRoomInfo::RequestParam, CheckPasswordRoomInfo>(
      "/checkpasswordroom", [this](auto& request, std::int64_t now) { return CheckPassword(request, now); });
  On<CancelledMatch::RequestParam, CancelledMatch>("/cancelmatch", [this](auto& request, std::int64_t) {
    m_matchmaker.Cancel(request.uid, request.roomName);
    return CancelledMatch{true};
  });
  m_answers["/requestrejoin"] = [this](auto&, const JsonValue& json, std::int64_t) {  // nobody's id is in it
    const auto request = FromJson<RequestBotRejoin::RequestParam>(json);
    if (request && m_botsAskedBack.size() < kMostBotsAskedBack)
      m_botsAskedBack.push_back({request->roomName, {}});
    return WriteJson(RequestBotRejoin{request.has_value(), {"called"}});
  };
}

std::vector<BotCall> RoomApi::CallBots(std::int64_t now, std::int64_t patience) {
  std::vector<BotCall> calls = std::exchange(m_botsAskedBack, {});
  std::ranges::move(m_matchmaker.CallBots(now, patience), std::back_inserter(calls));
  return calls;
}

std::string RoomApi::Answer(const std::string& path, const std::string& user, const std::string& caller,
                            std::string_view body, std::int64_t now) {
  m_caller = caller.empty() ? user : caller;  // one can have as many accounts as one likes
  const auto answer = m_answers.find(path);
  const ParsedJson request = ParseRequest(DecodeForm(std::string(body)));
  if (answer == m_answers.end() || !request.problem.empty()) return R"({"success":false})";
  return answer->second(user, request.value, now);
}

/// Who has no record yet plays without towers, whatever he tells.
int RoomApi::TrophiesOf(const std::string& user, int told) const {
  const auto account = FindHuman(m_database, user);
  return account ? account->Read<PlayerData_Player>(PlayerDataKey::player).battle_trophy : told;
}

bool RoomApi::IsRegion(const std::string& region) const {
  return std::ranges::find(m_regions, region) != m_regions.end();
}

RoomNameInfo RoomApi::GetRoomName(const MatchRequest& request, bool onlyCheck, std::int64_t now) {
  const bool isKnown =
      !request.regions.empty() && request.regions.size() <= m_regions.size() &&
      std::ranges::all_of(request.regions, [this](auto& region) { return IsRegion(region); });
  if (!isKnown || !IsVersion(request.version) || !IsNamePart(request.dungeonId) || !mayLook(request))
    return {};
  const MatchPlace place =
      onlyCheck ? m_matchmaker.Check(request.user, now) : m_matchmaker.Find(request, now);
  if (place.room.empty()) return {};
  return {true, {onlyCheck, place.isMaster, place.room, place.createdAt * 1'000}};
}

CreatePasswordRoomInfo RoomApi::CreatePassword(const CreatePasswordRoomInfo::RequestParam& request,
                                               std::int64_t now) {
  const auto mode = ValueOf<GameMode>(request.mode);
  if (!mode || !IsRegion(request.region) || !IsVersion(request.appVersion)) return {};
  if (*mode == GameMode::Mirror && !m_isMirrorHost(request.uid)) return {};
  m_database.Run("DELETE FROM friends_rooms WHERE created<?", now - kPasswordRests);
  const std::string password = PasswordFor(request.uid);
  m_database.Run("INSERT OR REPLACE INTO friends_rooms VALUES(?,?,?,?,?,?)", password, request.uid,
                 request.mode, request.appVersion, request.region, now);
  return {true, {password}};
}

/// A new one, or the player's oldest when he has enough.
std::string RoomApi::PasswordFor(const std::string& user) {
  Rows own = m_database.Query(
      "SELECT password, count(*) OVER () FROM friends_rooms WHERE owner=? "
      "ORDER BY created, rowid LIMIT 1",
      user);
  if (own.Next() && own.Int(1) >= kPasswordsOfOne) return own.Text(0);
  for (;;) {
    std::string password;
    while (password.size() < kPasswordLength)
      password += kPasswordLetters[m_chance.Below(kPasswordLetters.size())];
    if (!m_database.Query("SELECT 1 FROM friends_rooms WHERE password=?", password).Next()) return password;
  }
}

bool RoomApi::MayEnter(const std::string& user, const std::string& room, std::int64_t now) const {
  if (m_matchmaker.HasPlace(user, room)) return true;
  const std::string password = room.substr(room.rfind('-') + 1);
  Rows rows = m_database.Query(
      "SELECT mode, version, region, created FROM friends_rooms WHERE password=?1 AND (owner=?2 OR EXISTS "
      "(SELECT 1 FROM friends_guests WHERE friends_guests.password=?1 AND guest=?2))",
      password, user);
  if (!rows.Next() || now - rows.Int(3) > kPasswordSeconds) return false;
  const auto mode = ValueOf<GameMode>(rows.Text(0));
  const auto [dungeon, level] = GameModeHelper::GetDungeonIdFromRoomName(room);
  return room == GameModeHelper::GetRoomNameWF(rows.Text(2), rows.Text(1), *mode, dungeon, level, password);
}

CheckPasswordRoomInfo RoomApi::CheckPassword(const CheckPasswordRoomInfo::RequestParam& request,
                                             std::int64_t now) {
  if (!ValueOf<GameMode>(request.mode) || !IsVersion(request.appVersion)) return {};
  const auto refuse = [](std::string reason) {
    return CheckPasswordRoomInfo{true, {false, {}, std::move(reason)}};
  };
  if (m_guesses.IsTooMuch(m_caller, now)) return refuse("too many wrong passwords");
  Rows rows = m_database.Query("SELECT mode, version, region, created FROM friends_rooms WHERE password=?",
                               request.password);
  if (!rows.Next() || now - rows.Int(3) > kPasswordSeconds) {
    m_guesses.Count(m_caller, now);
    return refuse("no such room");
  }
  if (rows.Text(0) != request.mode) return refuse("a room of another mode");
  if (rows.Text(1) != request.appVersion) return refuse("a room of another version");
  m_database.Run("INSERT OR IGNORE INTO friends_guests VALUES(?,?)", request.password, request.uid);
  return {true, {true, rows.Text(2), {}}};
}

}  // namespace Viza
