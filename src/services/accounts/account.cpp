#include "services/accounts/account.h"

#include <algorithm>
#include <array>
#include <limits>

#include "records/player_keys.h"
#include "rules/bots/is_bot.h"
#include "rules/quests/quest_kinds.h"

namespace Viza {

bool IsWritableByClient(std::string_view key) {
  static constexpr std::array kWritableKeys = {PlayerDataKey::decks, PlayerDataKey::selectedDeck,
                                               PlayerDataKey::emoticonDeck, PlayerDataKey::settings,
                                               PlayerDataKey::notice};
  return std::ranges::find(kWritableKeys, key) != kWritableKeys.end();
}

std::optional<Account> Account::FindAccount(std::string_view playFabId) const {
  Rows rows = m_database.Query("SELECT id FROM players WHERE playfab_id=?", playFabId);
  if (!rows.Next()) return std::nullopt;
  return Account(m_database, rows.Int(0));
}

std::string Account::PlayFabId() const {
  Rows rows = m_database.Query("SELECT playfab_id FROM players WHERE id=?", m_playerId);
  return rows.Next() ? rows.Text(0) : std::string();
}

EntityKey Account::Key() const {
  Rows rows = m_database.Query("SELECT title_id FROM players WHERE id=?", m_playerId);
  return {rows.Next() ? rows.Text(0) : std::string(), std::string(kPlayerEntityType)};
}

void Account::ClearData() {
  m_database.Run("DELETE FROM documents WHERE player=?", m_playerId);
  m_database.Run("DELETE FROM currencies WHERE player=?", m_playerId);
  m_database.Run("DELETE FROM standings WHERE player=?", m_playerId);
}

void Account::Delete() { m_database.Run("DELETE FROM players WHERE id=?", m_playerId); }

std::optional<std::string> Account::ReadText(std::string_view key) const {
  Rows rows = m_database.Query("SELECT value FROM documents WHERE player=? AND key=?", m_playerId, key);
  if (!rows.Next()) return std::nullopt;
  return rows.Text(0);
}

void Account::WriteText(std::string_view key, std::string_view json) {
  m_database.Run(
      "INSERT INTO documents(player,key,value) VALUES(?,?,?) ON CONFLICT DO UPDATE SET value=excluded.value",
      m_playerId, key, json);
}

void Account::Remove(std::string_view key) {
  m_database.Run("DELETE FROM documents WHERE player=? AND key=?", m_playerId, key);
}

int Account::Balance(std::string_view currency) const {
  Rows rows =
      m_database.Query("SELECT amount FROM currencies WHERE player=? AND code=?", m_playerId, currency);
  return rows.Next() ? static_cast<int>(rows.Int(0)) : 0;
}

bool Account::ChangeBalance(std::string_view currency, int amount) {
  const std::int64_t sum = std::int64_t{Balance(currency)} + amount;
  if (sum < 0) return false;
  m_database.Run(
      "INSERT INTO currencies(player,code,amount) VALUES(?,?,?) ON CONFLICT DO UPDATE SET "
      "amount=excluded.amount",
      m_playerId, currency, std::min<std::int64_t>(sum, std::numeric_limits<int>::max()));
  return true;
}

void Account::AddUnreportedProgress(ProgressType type, std::int64_t amount) {
  auto progress = Read<PlayerGameProgress>(PlayerDataKey::gameProgress);
  progress.AddProgress(type, amount);
  Write(PlayerDataKey::gameProgress, progress);
}

void Account::AddProgress(ProgressType type, std::int64_t amount) {
  AddUnreportedProgress(type, amount);
  m_addedProgress[std::string(NameOf(type))] += amount;
}

std::optional<Account> FindHumanAccount(Database& database, std::string_view playFabId) {
  if (IsBot(playFabId)) return std::nullopt;
  auto account = Account(database, 0).FindAccount(playFabId);
  return account && account->ReadText(PlayerDataKey::player) ? account : std::nullopt;
}

}  // namespace Viza
