#include "services/clans/clans.h"

#include <algorithm>
#include <clocale>
#include <cwctype>
#include <limits>

#include "engine/device/crypto.h"
#include "engine/device/encoding.h"
#include "engine/device/zoned_time.h"
#include "engine/json.h"
#include "engine/string_utils.h"
#include "rules/constants/lobby.h"
#include "services/accounts/account.h"
#include "services/clans/clan_history.h"

namespace Viza {

static constexpr int kClansPerPage = 20;
static constexpr int kMaxSearchResults = 50;

/// Returns the name in lower case. Unlike ToLower(), this isn't limited to the letters A to Z.
static std::string FoldCase(const std::string& name) {
  static const locale_t kUtf8Locale = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  if (!kUtf8Locale) return ToLower(name);
  const locale_t before = uselocale(kUtf8Locale);
  std::wstring letters(name.size() + 1, L'\0');
  std::string folded;
  const std::size_t count = std::mbstowcs(letters.data(), name.c_str(), letters.size());
  if (count != static_cast<std::size_t>(-1)) {
    for (wchar_t& letter : letters)
      letter = static_cast<wchar_t>(std::towlower(std::towupper(static_cast<std::wint_t>(letter))));
    folded.resize(count * MB_CUR_MAX);
    folded.resize(std::wcstombs(folded.data(), letters.c_str(), folded.size()));
  }
  uselocale(before);
  return count == static_cast<std::size_t>(-1) ? ToLower(name) : folded;
}

/// For clans from before version 1.1, whose stored lower-case names only had the letters A to Z converted. If
/// the names of two clans differ only in the case, both clans keep their names.
static void UpdateFoldedNames(Database& database) {
  std::vector<std::pair<std::string, std::string>> changed;
  Rows rows = database.Query("SELECT id, name, folded FROM clans");
  while (rows.Next())
    if (std::string folded = FoldCase(rows.Text(1)); folded != rows.Text(2))
      changed.emplace_back(rows.Text(0), std::move(folded));
  for (const auto& [id, folded] : changed)
    database.Run("UPDATE OR IGNORE clans SET folded=? WHERE id=?", folded, id);
}

void Clans::EnsureTables(Database& database) {
  database.EnsureTables(R"(
CREATE TABLE IF NOT EXISTS clans(
  id TEXT PRIMARY KEY, name TEXT NOT NULL, folded TEXT UNIQUE NOT NULL, info TEXT NOT NULL,
  version INTEGER NOT NULL DEFAULT 1, created INTEGER NOT NULL, updated INTEGER NOT NULL,
  trophies INTEGER AS (info->>'requiredTrophies') STORED, language TEXT AS (info->>'language') STORED) STRICT;
CREATE TABLE IF NOT EXISTS clan_members(
  player INTEGER PRIMARY KEY REFERENCES players ON DELETE CASCADE,
  clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE, role INTEGER NOT NULL,
  joined INTEGER NOT NULL) STRICT;
CREATE INDEX IF NOT EXISTS clan_members_by_clan ON clan_members(clan, role, joined);
CREATE TABLE IF NOT EXISTS clan_outsiders(
  clan TEXT NOT NULL REFERENCES clans ON DELETE CASCADE,
  player INTEGER NOT NULL REFERENCES players ON DELETE CASCADE, kind INTEGER NOT NULL,
  until INTEGER NOT NULL, address TEXT NOT NULL DEFAULT '', PRIMARY KEY(clan, player)) STRICT, WITHOUT ROWID;
CREATE INDEX IF NOT EXISTS clan_outsiders_by_player ON clan_outsiders(player);
CREATE INDEX IF NOT EXISTS clan_outsiders_by_end ON clan_outsiders(until);
)");
  UpdateFoldedNames(database);
  // For data from before version 1.1, which contains the addresses themselves, as numbers of up to 15 digits.
  database.Run("UPDATE clan_outsiders SET address='' WHERE length(address) BETWEEN 1 AND 15");
  ClanHistory::EnsureTables(database);
}

static std::int64_t ToInteger(auto value) { return static_cast<std::int64_t>(value); }

// ---- Clans

std::optional<Clan> Clans::Find(const std::string& id) const {
  Rows rows = m_database.Query("SELECT name, info, version FROM clans WHERE id=?", id);
  if (!rows.Next()) return std::nullopt;
  Clan clan{id, rows.Text(0), {}, static_cast<int>(rows.Int(2))};
  FillFromJson(clan.info, rows.Text(1));
  return clan;
}

bool Clans::TryCreate(const Clan& clan, std::int64_t founder, std::int64_t now) {
  const std::string folded = FoldCase(clan.name);
  if (m_database.Query("SELECT 1 FROM clans WHERE folded=?", folded).Next()) return false;
  m_database.Run("INSERT INTO clans(id, name, folded, info, created, updated) VALUES(?,?,?,?,?5,?5)", clan.id,
                 clan.name, folded, WriteJson(clan.info), now);
  AddMember(clan.id, founder, ClanRoles::admins, now);
  return true;
}

void Clans::SetInfo(const std::string& id, const ClanInfoObject& info, std::int64_t now) {
  m_database.Run("UPDATE clans SET info=?, updated=?, version=version+1 WHERE id=?", WriteJson(info), now,
                 id);
}

/// Adds an active point to the player's clan. Leaves the clan's version unchanged, because it only counts the
/// leader's edits.
void Clans::AddActivePoint(std::int64_t player) {
  m_database.Run(
      "UPDATE clans SET info=json_set(info, '$.activePoints', ifnull(info->>'activePoints', 0)+1) "
      "WHERE id=(SELECT clan FROM clan_members WHERE player=?)",
      player);
}

void Clans::Delete(const std::string& id) { m_database.Run("DELETE FROM clans WHERE id=?", id); }

// ---- Members

std::optional<ClanMembership> Clans::FindMembership(std::int64_t player) const {
  Rows rows = m_database.Query("SELECT clan, role FROM clan_members WHERE player=?", player);
  if (!rows.Next()) return std::nullopt;
  return ClanMembership{rows.Text(0), static_cast<ClanRoles>(rows.Int(1))};
}

std::optional<Clan> Clans::FindClanOf(std::int64_t player) const {
  const auto membership = FindMembership(player);
  return membership ? Find(membership->clan) : std::nullopt;
}

std::vector<ClanMember> Clans::GetMembers(const std::string& clan) const {
  std::vector<ClanMember> members;
  Rows rows = m_database.Query(
      "SELECT playfab_id, title_id, role FROM clan_members JOIN players ON players.id=player WHERE clan=? "
      "ORDER BY joined, player",
      clan);
  while (rows.Next())
    members.push_back({.MasterId = rows.Text(0),
                       .Entity = {rows.Text(1), std::string(kPlayerEntityType)},
                       .RoleId = std::string(NameOf(static_cast<ClanRoles>(rows.Int(2))))});
  return members;
}

int Clans::CountMembers(const std::string& clan) const {
  Rows rows = m_database.Query("SELECT count(*) FROM clan_members WHERE clan=?", clan);
  return rows.Next() ? static_cast<int>(rows.Int(0)) : 0;
}

void Clans::AddMember(const std::string& clan, std::int64_t player, ClanRoles role, std::int64_t now) {
  m_database.Run("INSERT INTO clan_members(player, clan, role, joined) VALUES(?,?,?,?)", player, clan,
                 ToInteger(role), now);
  m_database.Run("DELETE FROM clan_outsiders WHERE player=? AND kind=?", player,
                 ToInteger(ClanOutsider::Applied));
}

void Clans::RemoveMember(std::int64_t player) {
  m_database.Run("DELETE FROM clan_members WHERE player=?", player);
}

static constexpr std::int64_t kNoEnd = std::int64_t{1} << 36;  // Unix seconds
static constexpr std::int64_t kSecondsPerDeparture = 5 * 3'600, kMaxDepartures = 4;
static constexpr std::int64_t kBlockSeconds = (kMaxDepartures + 1) * kSecondsPerDeparture;  // about a day

/// Whether an entry of clan_outsiders that ends at `until` still counts. Blocks last about a day, or have no
/// end. A later end was saved while the server's clock was ahead.
static bool IsCurrent(ClanOutsider kind, std::int64_t until, std::int64_t now) {
  return until > now && (kind == ClanOutsider::Applied || until <= now + kBlockSeconds || until == kNoEnd);
}

void Clans::Leave(const std::string& clan, std::int64_t player, std::int64_t now) {
  // Each departure is forgotten after a while, one after the other. The fifth one blocks the player until all
  // are forgotten.
  RemoveMember(player);
  std::int64_t until = now;
  if (Rows earlier = m_database.Query("SELECT until FROM clan_outsiders WHERE clan=? AND player=? AND kind=?",
                                      clan, player, ToInteger(ClanOutsider::Left));
      earlier.Next() && IsCurrent(ClanOutsider::Left, earlier.Int(0), now))
    until = earlier.Int(0);
  until += kSecondsPerDeparture;
  const bool isTooOften = until > now + kMaxDepartures * kSecondsPerDeparture;
  SetOutsider(clan, player, isTooOften ? ClanOutsider::Blocked : ClanOutsider::Left, until);
  DeleteSomeOldOutsiders(now);
}

void Clans::SetRole(std::int64_t player, ClanRoles role) {
  m_database.Run("UPDATE clan_members SET role=? WHERE player=?", ToInteger(role), player);
}

// ---- Players outside the clan, and account keys

/// The outsiders of a clan (?1) and kind (?2) whose entries end after ?3: first the player with the most
/// trophies from each address, then the second of each, and so on. So the players behind one address can't
/// push those of other addresses off the list. Applications without an address count as from different ones.
static constexpr std::string_view kFromOutsidersSql =
    " FROM clan_outsiders JOIN players ON players.id=clan_outsiders.player "
    "LEFT JOIN documents ON documents.player=players.id AND key='player' "
    "WHERE clan=?1 AND kind=?2 AND until>?3 ORDER BY "
    "row_number() OVER (PARTITION BY iif(address='', players.id, address) "
    "ORDER BY value->>'battle_trophy' DESC, until DESC, players.id), "
    "value->>'battle_trophy' DESC, until DESC, players.id ";

std::vector<ClanApplicationUser> Clans::GetOutsiders(const std::string& clan, ClanOutsider kind,
                                                     std::int64_t now) const {
  static const std::string kQuery = "SELECT playfab_id, title_id, until" + std::string(kFromOutsidersSql);
  std::vector<ClanApplicationUser> users;
  Rows rows = m_database.Query(kQuery, clan, ToInteger(kind), now);
  while (rows.Next()) {
    if (!IsCurrent(kind, rows.Int(2), now)) continue;
    ClanApplicationUser& user = users.emplace_back();
    user.MasterId = rows.Text(0);
    user.Entity = {rows.Text(1), std::string(kPlayerEntityType)};
    user.Expires = ToIso8601({decltype(ZonedTime::utc)(std::chrono::seconds(rows.Int(2)))});
  }
  return users;
}

bool Clans::IsOutsider(const std::string& clan, std::int64_t player, ClanOutsider kind,
                       std::int64_t now) const {
  Rows rows = m_database.Query("SELECT until FROM clan_outsiders WHERE clan=? AND player=? AND kind=?", clan,
                               player, ToInteger(kind));
  return rows.Next() && IsCurrent(kind, rows.Int(0), now);
}

/// Returns a text that is the same for all players with this address until the server restarts. The address
/// can't be found out from it, because the key is never saved.
static std::string HideAddress(const std::string& address) {
  static const std::string kKey = Crypto::RandomBytes(32);
  return address.empty() ? "" : ToBase64(Crypto::Sha512(kKey + address));
}

bool Clans::TryApply(const std::string& clan, std::int64_t player, std::int64_t now,
                     const std::string& address) {
  constexpr int kApplicationSeconds = 7 * 86'400, kMaxApplications = 100;
  SetOutsider(clan, player, ClanOutsider::Applied, now + kApplicationSeconds, HideAddress(address));
  static const std::string kDeleteOthers =
      "DELETE FROM clan_outsiders WHERE clan=?1 AND player IN (SELECT players.id" +
      std::string(kFromOutsidersSql) + "LIMIT -1 OFFSET ?4)";
  m_database.Run(kDeleteOthers, clan, ToInteger(ClanOutsider::Applied), now, kMaxApplications);
  DeleteSomeOldOutsiders(now);
  return IsOutsider(clan, player, ClanOutsider::Applied, now);
}

/// Keeps entries for a week after their end, because the clock may be ahead for a moment.
void Clans::DeleteSomeOldOutsiders(std::int64_t now) {
  constexpr int kSecondsKept = 7 * 86'400;
  m_database.DeleteSomeOldRows("clan_outsiders", "until", now - kSecondsKept, "clan, player");
}

void Clans::Reject(const std::string& clan, std::int64_t player, std::int64_t now) {
  if (IsOutsider(clan, player, ClanOutsider::Applied, now))
    SetOutsider(clan, player, ClanOutsider::Rejected, now + kBlockSeconds);
}

void Clans::Block(const std::string& clan, std::int64_t player) {
  SetOutsider(clan, player, ClanOutsider::Blocked, kNoEnd);
}

void Clans::Unblock(const std::string& clan, std::int64_t player) {
  m_database.Run("DELETE FROM clan_outsiders WHERE clan=? AND player=? AND kind=?", clan, player,
                 ToInteger(ClanOutsider::Blocked));
}

void Clans::SetOutsider(const std::string& clan, std::int64_t player, ClanOutsider kind, std::int64_t until,
                        const std::string& address) {
  m_database.Run(
      "INSERT OR REPLACE INTO clan_outsiders(clan, player, kind, until, address) VALUES(?,?,?,?,?)", clan,
      player, ToInteger(kind), until, address);
}

std::int64_t FindPlayerId(Database& database, const EntityKey& account) {
  Rows rows = database.Query("SELECT id FROM players WHERE title_id=?", account.Id);
  return rows.Next() ? rows.Int(0) : 0;
}

// ---- Lists

static constexpr std::string_view kSelectLeafletSql =
    "SELECT id, name, info, created, updated, (SELECT count(*) FROM clan_members WHERE clan=id) AS members";

static ClanLeafletInfo ReadLeaflet(const Rows& rows) {
  ClanInfoObject info;
  FillFromJson(info, rows.Text(2));
  return {.Id = rows.Text(0),
          .Name = rows.Text(1),
          .Type = info.type,
          .EmblemIndex = info.emblemIndex,
          .EmblemColor = info.emblemColor,
          .MemberCount = static_cast<int>(rows.Int(5)),
          .RequiredTrophies = info.requiredTrophies,
          .Language = info.language,
          .UpdatedAt = rows.Int(4),
          .CreatedAt = rows.Int(3)};
}

/// `after` describes the last clan of the previous page. Its `unique` is 1 if that clan fits the player's
/// language.
GetClanListResponse Clans::Recommend(int trophies, const std::string& language,
                                     ClanListStartKey after) const {
  if (after.id.empty()) after.unique = after.members = std::numeric_limits<int>::max();
  static const std::string kQuery =
      std::string(kSelectLeafletSql) +
      ", language IN ('All', ?1) AS fits FROM clans WHERE trophies<=?2 AND members<?3 "
      "AND (fits, members, id) < (?4, ?5, ?6) ORDER BY fits DESC, members DESC, id DESC LIMIT ?7";
  GetClanListResponse page;
  Rows rows = m_database.Query(kQuery, language, trophies, Constants::MaxClanMembers, after.unique,
                               after.members, after.id, kClansPerPage + 1);
  while (rows.Next()) {
    if (page.Data.size() == kClansPerPage) {
      page.ExclusiveStartKey = after;
      break;
    }
    const ClanLeafletInfo& clan = page.Data.emplace_back(ReadLeaflet(rows));
    after = {clan.Id, static_cast<int>(rows.Int(6)), clan.MemberCount};
  }
  return page;
}

GetClanListResponse Clans::Search(const std::string& name) const {
  static const std::string kQuery =
      std::string(kSelectLeafletSql) + " FROM clans WHERE instr(folded, ?) ORDER BY members DESC, id LIMIT ?";
  GetClanListResponse found;
  Rows rows = m_database.Query(kQuery, FoldCase(name), kMaxSearchResults);
  while (rows.Next()) found.Data.push_back(ReadLeaflet(rows));
  return found;
}

}  // namespace Viza
