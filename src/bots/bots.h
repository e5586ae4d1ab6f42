#pragma once
#include <atomic>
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
struct BotKnowledge;

/// The bots that play with people who would otherwise wait alone.
///
/// Each bot is a complete client in its own world, and uses the server like any other client.
class Bots {
 public:
  /// Bots join players who have waited alone for `patience` seconds. The bots' configuration and decks are
  /// read from the folder `bots` of `content`. Files that are missing there are read from
  /// assets/content/bots.
  Bots(EmbeddedServices& services, int patience, const LogSink& log = {},
       const std::filesystem::path& content = {});
  ~Bots();
  /// From now on, the bots run in their own thread, so that they can't delay the rooms.
  void StartThread();

  std::size_t Count() const { return m_bots.size(); }

 private:
  struct Role {
    std::string secret;  // for signing in to the bot's account
    std::shared_ptr<BotPersona> outfit;
    Quota::Reservation place;  // reserves a place within the limits on bots
  };
  struct Wanted {
    BotRequest call;
    std::string secret;  // empty for a bot that returns to its battle, because its role has the secret
  };
  struct Lost {
    Role role;
    std::int64_t since;
  };
  struct Bot {
    std::string room;
    Role role;
    std::unique_ptr<World> world;
    BotClient* client;  // belongs to the world
    std::int64_t bornAt, simulatedUntil;
  };
  void PollForCalls(std::int64_t unixSeconds);
  void Step(std::int64_t milliseconds, std::int64_t unixSeconds);
  void StartOrRejoin(Wanted wanted, std::int64_t unixSeconds);
  void Begin(std::string room, Role role, bool comesBack, std::int64_t unixSeconds);
  void UpdateBot(Bot& bot) const;
  bool IsOver(const Bot& bot) const;

  EmbeddedServices& m_services;
  int m_patience;
  LogSink m_log;
  std::shared_ptr<const BotKnowledge> m_knowledge;
  std::vector<std::string> m_secrets;  // the secrets of all bot accounts
  std::int64_t m_lastLook = 0;
  std::mutex m_mutex;
  std::deque<Wanted> m_wanted;  // one is processed per `Step`, because starting a bot takes milliseconds

  // Used in the thread in which the bots run. The server's thread uses `m_door` too, to exchange messages
  // with the bots.
  ThreadBridge m_door;
  std::map<std::string, Lost> m_lost;  // bots that have lost the connection to their battle, by room
  std::vector<Bot> m_bots;
  std::int64_t m_now = 0;

  bool m_isAside = false;
  std::atomic<bool> m_isOver = false;
  std::thread m_thread;
};

}  // namespace Viza
