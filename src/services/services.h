#pragma once
#include <chrono>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/log.h"
#include "engine/world.h"
#include "online/service_transport.h"
#include "services/accounts/account_service.h"
#include "services/activity_log.h"
#include "services/backups.h"
#include "services/content_files.h"
#include "services/data_folder.h"
#include "services/database.h"
#include "services/leaderboards/leaderboards.h"
#include "services/leaderboards/popular_decks.h"
#include "services/play/play_service.h"
#include "services/push_messages.h"
#include "services/results/battle_results.h"
#include "services/rooms/room_api.h"
#include "services/rooms/room_service_host.h"
#include "services/served_title_data.h"
#include "services/usage_limits.h"

namespace Viza {

struct ServicesSettings {
  std::filesystem::path dataFolder;  // empty: everything is kept in memory
  DataUse dataUse = DataUse::Game;
  std::filesystem::path content;  // the folder with the content for the games; empty: there is none
  /// The folder with the waves and pictures that the build has generated.
  std::filesystem::path generatedContentFolder;
  /// How much a power cut may undo of what the players were told: the replies to their requests and the
  /// results of battles. It may always undo the last moments of other changes, such as chat messages.
  Durability durability = Durability::LosesLastMoments;
  std::optional<std::uint32_t> seed = {};  // if set, ids, names and draws are repeatable
  std::vector<std::string> regions = {"asia", "kr", "usw"};
  bool production = true;         // false: also enables features for developers
  bool isSeasonPassFree = false;  // true: players get the season pass when they sign in, as no store sells it
  // Players may enter any room whose name they know, and begin a battle without preparing it. For tests and
  // benchmarks.
  bool canEnterAnyRoom = false;
  /// After this time, HandleBatch leaves the remaining requests for its next call, so that the rooms don't
  /// have to wait. 0: no limit.
  std::chrono::milliseconds maxTurnDuration{0};
  LogSink logSink = {};  // where the server's log lines go; empty: the console
  /// Receives a line whenever a player joins, leaves, begins a battle or ends it.
  LogSink activityLogSink = {};
};

/// Answers the clients' requests, whether they come over the network or from the same process.
class Services {
 public:
  explicit Services(const ServicesSettings& settings);
  /// Backs up the accounts if they have changed since the last backup.
  ~Services();

  /// Answers one request. `now` is in Unix seconds.
  ServiceReply Handle(const ServiceRequest& request, std::int64_t now);
  /// Answers as many requests as a turn has time for, in one transaction. So no reply may be sent before this
  /// returns. `next` returns the next request, or null at the end.
  std::vector<ServiceReply> HandleBatch(const std::function<const ServiceRequest*()>& next, std::int64_t now);

  /// The world whose log receives the server's messages.
  World& GetWorld() { return m_world; }
  UsageLimits& GetUsageLimits() { return m_usageLimits; }
  AccountService& GetAccountService() { return m_accountService; }
  ActivityLog& GetActivityLog() { return m_activityLog; }
  /// Whether the last changes could be saved. After a failure, false until the next successful attempt.
  bool WasLastSaveSuccessful() const { return !m_hasSaveFailed; }
  RoomApi& GetRoomApi() { return m_roomApi; }
  /// Returns the bots requested since the last call. A bot is requested for a player who has searched for a
  /// match for `secondsUntilBot` seconds, or who has lost their bot.
  std::vector<BotRequest> TakeBotRequests(std::int64_t now, std::int64_t secondsUntilBot) {
    return m_roomApi.TakeBotRequests(now, secondsUntilBot);
  }
  /// Does the work that is due without a request, such as the backups.
  void RunMaintenance(std::int64_t now);
  /// Returns the push messages created since the last call.
  std::vector<PushMessage> TakePushMessages();
  /// Returns the secrets with which the bots sign in to their accounts. They are valid until the next call.
  /// Empty if they can't be saved.
  std::vector<std::string> ResetBotLogins(std::int64_t now);
  /// Connects a room service to this server, which must outlive it. `unixSeconds` returns the time,
  /// `addressOf` the network address of a connection.
  std::unique_ptr<RoomServiceHost> MakeRoomServiceHost(
      std::function<std::int64_t()> unixSeconds,
      std::function<std::string(int connection)> addressOf = [](int) { return std::string(); });

 private:
  class RoomHost;
  ChatHost MakeChatHost(std::function<std::int64_t()> unixSeconds);
  bool TryInTransaction(std::int64_t now, const std::function<void()>& action);
  bool TryCountRequest(const ServiceRequest& request, std::int64_t now);
  ServiceReply HandleRequest(const ServiceRequest& request, std::int64_t now);
  bool CanSearchMatch(const MatchRequest& request);
  void RequireValidContent(bool withWaves) const;
  /// Sets the rules' clock to `now`. At most once a minute, also updates the title data: the JSON that
  /// clients load, and the server's own copy.
  void UpdateClockAndTitleData(std::int64_t now);
  void ApplyTitleData();
  void ReadBegunContent();
  void SaveBegunContent();
  ExecuteCloudScriptResult ExecuteServerFunction(const Caller& caller, const ExecuteCloudScript& call);

  World m_world{{.virtualUtc = 0}};  // where the game's rules find the title data when they run on the server
  const Durability m_durability;     // of the replies and the results of battles
  Database m_database;
  Backups m_backups;
  RandomSource m_random;
  UsageLimits m_usageLimits;
  ServedTitleData m_titleData;
  std::string m_savedBegunContent;  // `m_titleData.begunContent` as it is saved in the database
  std::optional<std::int64_t> m_titleDataUpdateMinute;
  ContentFiles m_contentFiles;
  AccountService m_accountService;
  PopularDecks m_popularDecks;
  BattleResults m_battleResults;
  PlayService m_playService;
  RoomApi m_roomApi;
  Leaderboards m_leaderboards;
  ActivityLog m_activityLog;
  std::vector<std::string> m_regions;
  bool m_canEnterAnyRoom;
  bool m_hasSaveFailed = false;  // whether the last attempt to save failed
  std::chrono::milliseconds m_maxTurnDuration;
};

}  // namespace Viza
