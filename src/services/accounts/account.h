#pragma once
#include <optional>
#include <string>

#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "records/progress.h"
#include "services/database.h"

namespace Viza {

/// The first character of the keys of the server's own records. They are left out when a client requests the
/// player's data.
inline constexpr char kServerOnlyKeyPrefix = '.';

/// The type in the EntityKey of each player.
inline constexpr std::string_view kPlayerEntityType = "title_player_account";

/// Whether clients may write this record of the player's data themselves.
bool IsWritableByClient(std::string_view key);

/// One player's records and currencies in the database.
class Account {
 public:
  Account(Database& database, std::int64_t player) : m_database(database), m_playerId(player) {}

  std::int64_t PlayerId() const { return m_playerId; }
  /// The id by which clients know the player.
  std::string PlayFabId() const;
  /// The key that identifies the player in clans.
  EntityKey Key() const;
  /// The database, for queries that concern more than this account.
  Database& GetDatabase() const { return m_database; }
  /// Finds another player's account by the id that clients know.
  std::optional<Account> FindAccount(std::string_view playFabId) const;
  /// Deletes the player's records, currencies and season standings. The player can still sign in.
  void ClearData();
  /// Deletes the player with their data and all ways to sign in.
  void Delete();

  std::optional<std::string> ReadText(std::string_view key) const;
  void WriteText(std::string_view key, std::string_view json);
  void Remove(std::string_view key);

  /// Reads a record of the player's data. Returns a new one if it is missing.
  template <class T>
  T Read(std::string_view key) const {
    T record{};
    if (const auto text = ReadText(key)) FillFromJson(record, *text);
    return record;
  }
  template <class T>
  void Write(std::string_view key, const T& record) {
    WriteText(key, WriteJson(record));
  }
  /// Reads a record, calls `change` with it, and writes it back.
  template <class T, class Change>
  void Update(std::string_view key, Change&& change) {
    T record = Read<T>(key);
    change(record);
    Write(key, record);
  }

  int Balance(std::string_view currency) const;
  /// Adds `amount` to a currency; it may be negative. Returns false, and changes nothing, if the balance
  /// would fall below zero.
  bool ChangeBalance(std::string_view currency, int amount);

  /// Adds `amount` to the player's stored progress, and to the progress that the current reply reports.
  void AddProgress(ProgressType type, std::int64_t amount);
  /// Like AddProgress, but doesn't add it to the current reply.
  void AddUnreportedProgress(ProgressType type, std::int64_t amount);
  const OrderedMap<std::string, std::int64_t>& GetAddedProgress() const { return m_addedProgress; }

 private:
  Database& m_database;
  std::int64_t m_playerId;
  OrderedMap<std::string, std::int64_t> m_addedProgress;
};

/// Finds a player's account. Returns nothing for bots, and for accounts without a `PlayerDataKey::player`
/// record.
std::optional<Account> FindHumanAccount(Database& database, std::string_view playFabId);

}  // namespace Viza
