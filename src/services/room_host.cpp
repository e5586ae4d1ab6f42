#include <utility>

#include "engine/log.h"
#include "rules/battles/room_name.h"
#include "rules/bots/is_bot.h"
#include "services/accounts/account.h"
#include "services/rooms/account_properties.h"
#include "services/rooms/room_result.h"
#include "services/services.h"

namespace Viza {

/// Handles what happens in the rooms, such as the result of a battle.
class Services::RoomHost : public RoomServiceHost {
 public:
  RoomHost(Services& services, std::function<std::int64_t()> unixSeconds,
           std::function<std::string(int connection)> addressOf)
      : m_services(services), m_unixSeconds(std::move(unixSeconds)), m_addressOf(std::move(addressOf)) {}

  // ---- Clients

  bool IsValidUser(const std::string& user, const std::string& token) override {
    const World::Scope scope(m_services.m_world);
    return m_services.m_accountService.IsValidRealtimeToken(user, token, m_unixSeconds());
  }

  std::string GetAddress(int connection) override { return m_addressOf(connection); }

  RoomTexts GetRegions() override { return m_services.m_regions; }

  ChatHost MakeChatHost() override { return m_services.MakeChatHost(m_unixSeconds); }

  // ---- Rooms

  bool TryCountEntry(const RequestOrigin& origin) override {
    return origin.address.empty() || m_services.m_usageLimits.roomEntries.TryUse(origin, m_unixSeconds());
  }

  bool CanEnter(const std::string& user, const std::string& room, bool mayCreate) override {
    return m_services.m_canEnterAnyRoom ||
           m_services.m_roomApi.CanEnter(user, room, mayCreate, m_unixSeconds());
  }

  Quota::Reservation MakeMemoryReservation(const std::string& room) override {
    return m_services.m_usageLimits.bytesInRooms.MakeEmptyReservation(
        m_services.m_roomApi.GetMemoryBudgetAddress(room));
  }

  void OnRoomCreated(const std::string& room) override {
    m_services.m_roomApi.OnRoomCreated(room, m_unixSeconds());
  }

  void OnEntered(const std::string& room, const std::string& user) override {
    m_services.m_roomApi.OnEntered(room, user);
  }

  void CorrectProperties(const std::string& user, const std::string& room, const RoomTable& properties,
                         const RoomTable& member, RoomTable& change) override {
    if (!HasAccountValues(change)) return;
    m_services.TryInTransaction(m_unixSeconds(), [&] {
      // Bots keep the values that they have sent. Players whose account has no data yet get default values.
      // With `m_canEnterAnyRoom`, these players also keep the values that they have sent.
      Database& database = m_services.m_database;
      const auto account = m_services.m_canEnterAnyRoom || IsBot(user)
                               ? FindHumanAccount(database, user)
                               : Account(database, 0).FindAccount(user);
      if (account) CorrectMemberProperties(*account, RoomName::Parse(room).mode, properties, member, change);
    });
  }

  void OnRoomClosed(const std::string& room, const std::vector<std::string>& unfinishedPlayers) override {
    m_services.m_roomApi.OnRoomClosed(room, m_unixSeconds());
    if (unfinishedPlayers.empty()) return;
    m_services.TryInTransaction(
        m_unixSeconds(), [&] { m_services.m_battleResults.RefundMirrorTickets(room, unfinishedPlayers); });
  }

  // ---- Preparing a battle

  bool RequiresPreparation() override { return !m_services.m_canEnterAnyRoom; }

  std::int64_t GetMillisecondsSinceMatch(const std::string& room) override {
    return 1'000 * m_services.m_roomApi.GetSecondsSinceMatch(room, m_unixSeconds());
  }

  void OnLeftBeforeBattle(const std::string& room, const std::string& user) override {
    m_services.m_roomApi.OnLeftBeforeBattle(room, user, m_unixSeconds());
  }

  void OnBattleDelayed(const std::string& room, const std::string& user) override {
    m_services.m_roomApi.OnBattleDelayed(room, user, m_unixSeconds());
  }

  void OnMatchFailed(const std::string& room) override { m_services.m_roomApi.OnMatchFailed(room); }

  // ---- Battles

  void OnBattleStarted(const std::string& room, const std::vector<std::string>& users) override {
    m_services.m_roomApi.OnBattleStarted(room);
    m_services.TryInTransaction(m_unixSeconds(),
                                [&] { m_services.m_battleResults.OnBattleStarted(room, users); });
    const World::Scope scope(m_services.m_world);
    m_services.m_activityLog.LogBattleStart(RoomName::Parse(room), users);
  }

  bool HasTicket(const std::string& user, const RoomName& game) override {
    bool hasTicket = false;
    m_services.TryInTransaction(m_unixSeconds(),
                                [&] { hasTicket = m_services.m_battleResults.HasTicket(user, game.mode); });
    return hasTicket;
  }

  bool SaveResult(RoomResult& result) override {
    if (result.reportedAt == 0) result.reportedAt = m_unixSeconds();
    RoomResult corrected = result;
    // Many abandoned games can end in the same moment, and no player is told their results.
    const bool isAbandoned = !result.winner.isActive && !result.loser.isActive;
    const DurabilityScope durabilityScope(
        m_services.m_database, isAbandoned ? Durability::LosesLastMoments : m_services.m_durability);
    if (!m_services.TryInTransaction(m_unixSeconds(),
                                     [&] { m_services.m_battleResults.SaveResult(corrected); }))
      return false;
    result = std::move(corrected);
    const World::Scope scope(m_services.m_world);
    m_services.m_activityLog.LogBattleResult(result);
    return true;
  }

 private:
  Services& m_services;
  const std::function<std::int64_t()> m_unixSeconds;
  const std::function<std::string(int connection)> m_addressOf;
};

std::unique_ptr<RoomServiceHost> Services::MakeRoomServiceHost(
    std::function<std::int64_t()> unixSeconds, std::function<std::string(int connection)> addressOf) {
  return std::make_unique<RoomHost>(*this, std::move(unixSeconds), std::move(addressOf));
}

}  // namespace Viza
