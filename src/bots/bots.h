#pragma once
#include <atomic>
#include <chrono>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/log.h"
#include "engine/world.h"
#include "services/rooms/matchmaker.h"
#include "services/thread_bridge.h"

namespace Viza {

class BotClient;
class BotPersona;
class EmbeddedServices;
struct BotContent;

/// The bots that play with people who would otherwise wait alone.
///
/// Each bot is a complete client in its own world, and uses the server like any other client.
class Bots {
 public:
  /// Bots join players who have waited alone for `secondsUntilBot` seconds. The bots' configuration and
  /// decks are read from the folder `bots` of `content`. Files that are missing there are read from
  /// assets/content/bots.
  Bots(EmbeddedServices& services, int secondsUntilBot, const LogSink& log = {},
       const std::filesystem::path& content = {});
  ~Bots();
  /// From now on, the bots run in their own thread, so that they can't delay the rooms.
  void StartThread();

  std::size_t Count() const { return m_bots.size(); }

 private:
  struct Identity {
    std::string secret;  // for signing in to the bot's account
    std::shared_ptr<BotPersona> persona;
    Quota::Reservation reservation;  // counts towards the limits on bots
  };
  struct PendingRequest {
    BotRequest request;
    std::string secret;  // empty for a bot that returns to its battle, because its `Identity` has the secret
  };
  struct DisconnectedBot {
    Identity identity;
    std::int64_t disconnectedAt;
  };
  struct Bot {
    std::string room;
    Identity identity;
    std::unique_ptr<World> world;
    BotClient* client;  // belongs to the world
    std::int64_t createdAt, simulatedUntil;
    std::chrono::nanoseconds frameTime{0};  // average processor time for a frame of its battle
  };
  void PollForRequests(std::int64_t unixSeconds);
  void Step(std::int64_t milliseconds, std::int64_t unixSeconds);
  void StartOrRejoin(PendingRequest pending, std::int64_t unixSeconds);
  void StartBot(std::string room, Identity identity, bool isRejoining, std::int64_t unixSeconds);
  void RunBotUntilNow(Bot& bot, std::chrono::nanoseconds endOfStep) const;
  bool IsOver(const Bot& bot) const;

  EmbeddedServices& m_services;
  int m_secondsUntilBot;
  LogSink m_log;
  std::shared_ptr<const BotContent> m_botContent;
  std::vector<std::string> m_secrets;  // the secrets of all bot accounts
  std::int64_t m_lastPollAt = 0;
  std::mutex m_mutex;
  // `Step` processes only one at a time, because starting a bot takes milliseconds.
  std::deque<PendingRequest> m_pendingRequests;

  // Used in the thread in which the bots run. The server's thread uses `m_threadBridge` too, to fetch the
  // bots' requests.
  ThreadBridge m_threadBridge{m_services};
  // Bots that have lost the connection to their battle, by room.
  std::map<std::string, DisconnectedBot> m_disconnectedBots;
  std::vector<Bot> m_bots;
  std::int64_t m_now = 0;

  bool m_hasOwnThread = false;
  std::atomic<bool> m_isStopping = false;
  std::thread m_thread;
};

}  // namespace Viza
