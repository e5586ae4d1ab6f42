#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <vector>

#include "engine/log.h"
#include "engine/world.h"
#include "online/service_transport.h"
#include "services/accounts/account_service.h"
#include "services/backups.h"
#include "services/budgets.h"
#include "services/content_files.h"
#include "services/data_folder.h"
#include "services/database.h"
#include "services/leaderboards/leaderboards.h"
#include "services/leaderboards/popular_decks.h"
#include "services/play/play_service.h"
#include "services/push_messages.h"
#include "services/results/battle_results.h"
#include "services/rooms/room_api.h"
#include "services/rooms/room_service.h"
#include "services/served_title_data.h"

namespace Viza {

struct ServicesSettings {
  std::filesystem::path dataFolder;  // empty: nothing is kept on disk
  DataUse dataUse = DataUse::Game;   // of that folder
  std::filesystem::path content;     // what is served; empty: nothing
  std::filesystem::path built;       // and what the build made for it: waves and pictures
  Durability durability = Durability::LosesLastMoments;
  std::optional<std::uint32_t> seed = {};  // set: ids, names and draws repeat
  std::vector<std::string> regions = {"asia", "kr", "usw"};
  bool production = true;         // false: developers may use what is made for them
  bool isSeasonPassFree = false;  // for all who enter a season; no store sells it
  bool isAnyRoomOpen = false;     // whoever knows a room's name may enter it, for trials without a match
  /// For requests, then the rooms are served again; 0: all are answered at once, and nobody else waits.
  std::chrono::milliseconds turn{0};
  LogSink log = {};  // where their lines go; empty: the console
};

/// Everything that answers the game's requests, whatever road they come by.
class Services {
 public:
  explicit Services(const ServicesSettings& settings);

  /// One request at a Unix second.
  ServiceReply Handle(const ServiceRequest& request, std::int64_t now);
  /// As many as a turn has time for, kept together: nobody may hear of them before this returns. `next` hands
  /// out one after the other, and null at the end. One whose reply has no status is to be asked again when a
  /// password was judged.
  std::vector<ServiceReply> HandleAll(const std::function<const ServiceRequest*()>& next, std::int64_t now);

  Budgets& Allowances() { return m_budgets; }
  AccountService& Accounts() { return m_accounts; }
  RoomApi& RoomQuestions() { return m_roomApi; }
  /// The bots that are wanted since the last time, by people who have waited alone for some seconds among
  /// others.
  std::vector<BotCall> CallBots(std::int64_t now, std::int64_t patience) {
    return m_roomApi.CallBots(now, patience);
  }
  /// What is due at this time without a request, such as the day's backup.
  void KeepHouse(std::int64_t now);
  /// The push messages that have come up since the last call.
  std::vector<PushMessage> TakePushMessages();
  /// The texts that open the bots' accounts, until the next call. None when they can't be saved.
  std::vector<std::string> OpenBotAccounts(std::int64_t now);
  /// What the rooms need of the services, but for the sending. `unixSeconds` tells the time, `addressOf`
  /// where a connection comes from.
  RoomServiceHost HostRooms(
      std::function<std::int64_t()> unixSeconds,
      std::function<std::string(int connection)> addressOf = [](int) { return std::string(); });

 private:
  ChatHost HostChat(std::function<std::int64_t()> unixSeconds);
  bool InTransaction(std::int64_t now, const std::function<void()>& act);
  bool SpendCall(const ServiceRequest& request, std::int64_t now);
  ServiceReply Answer(const ServiceRequest& request, std::int64_t now);
  bool MayLookForMatch(const MatchRequest& request);
  void CheckContent(bool withWaves);
  /// Lets the title data keep up with the time, here and for the games.
  void RenewTitleData(std::int64_t now);
  void ApplyTitleData();
  void ReadBegunContent();
  void KeepBegunContent();
  ExecuteCloudScriptResult Execute(const Caller& caller, const ExecuteCloudScript& call);

  World m_world{{.virtualUtc = 0}};  // where the rules find the title data that is served
  Database m_database;
  Backups m_backups;
  Chance m_chance;
  Budgets m_budgets;
  ServedTitleData m_titleData;
  std::string m_keptContent;  // what has begun, as it stands in the database
  std::optional<std::int64_t> m_renewedMinute;
  ContentFiles m_content;
  AccountService m_accounts;
  PopularDecks m_decks;
  BattleResults m_results;
  PlayService m_play;
  RoomApi m_roomApi;
  Leaderboards m_leaderboards;
  std::vector<std::string> m_regions;
  bool m_isAnyRoomOpen;
  bool m_hasFailed = false;  // the last time that something was to be saved
  std::chrono::milliseconds m_turn;
};

}  // namespace Viza
