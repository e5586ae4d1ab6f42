#pragma once
#include <optional>
#include <string>

#include "engine/json.h"
#include "online/accounts/account_calls.h"
#include "records/progress.h"
#include "services/database.h"

namespace Viza {

/// Begins the keys of records that are the services' own: clients see them in replies only.
inline constexpr char kOwnRecordMark = '.';

/// The type of the keys that stand for players.
inline constexpr std::string_view kPlayerAccount = "title_player_account";

/// Whether clients may write this record of the player's data themselves.
bool IsWritableByClient(std::string_view key);

/// One player's records and currencies, as the services read and change them.
class Account {
 public:
  Account(Database& database, std::int64_t player) : m_database(database), m_player(player) {}

  std::int64_t Player() const { return m_player; }
  /// The id by which clients know the player.
  std::string PlayFabId() const;
  /// The key by which others address the player in a clan.
  EntityKey Key() const;
  /// For what compares players.
  Database& Storage() const { return m_database; }
  /// Another player's account, by the id that clients know.
  std::optional<Account> FindOther(std::string_view playFabId) const;
  /// Takes away all records, currencies and places in seasons; the ways into the account stay.
  void Clear();
  /// Takes the player away, with everything that belongs to it.
  void Delete();

  std::optional<std::string> ReadText(std::string_view key) const;
  void WriteText(std::string_view key, std::string_view json);
  void Remove(std::string_view key);

  /// A record of the player's data; a new one when it is missing.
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

  int Balance(std::string_view currency) const;
  /// Adds to a currency, or takes from it. It never falls below zero: then nothing happens, and it is false.
  bool ChangeBalance(std::string_view currency, int amount);

  /// Counts what the player did, in the stored progress and for the reply under way.
  void CountProgress(ProgressType type, std::int64_t amount);
  /// Only in the stored progress: for what the client counts by itself.
  void StoreProgress(ProgressType type, std::int64_t amount);
  const OrderedMap<std::string, std::int64_t>& CountedProgress() const { return m_counted; }

 private:
  Database& m_database;
  std::int64_t m_player;
  OrderedMap<std::string, std::int64_t> m_counted;
};

/// The account of somebody who plays: none for bots, and for a player who has no record yet.
std::optional<Account> FindHuman(Database& database, std::string_view playFabId);

}  // namespace Viza
