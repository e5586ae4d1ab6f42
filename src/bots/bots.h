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
#include "services/side_door.h"

namespace Viza {

class BotClient;
class BotOutfit;
class EmbeddedServices;
struct BotKnowledge;

/// The bots that play against people who would wait in vain.
///
/// Each is a whole client in a world of its own, and reaches the services by the same road as any other. It
/// lives for one match.
class Bots {
 public:
  /// One comes to whoever has waited alone for `patience` seconds. They play as the services' content says;
  /// without its folder, as the game's own does.
  Bots(EmbeddedServices& services, int patience, const LogSink& log = {},
       const std::filesystem::path& content = {});
  ~Bots();
  /// From now on they live in a thread of their own, whatever they do: nobody in the rooms waits for them.
  void LiveAside();

  std::size_t Count() const { return m_bots.size(); }

 private:
  struct Role {
    std::string secret;  // what opens its account
    std::shared_ptr<BotOutfit> outfit;
    Stock::Share place;  // among the bots of its opponent's address
  };
  struct Wanted {
    BotCall call;
    std::string secret;  // none: it has one already
  };
  struct Lost {
    Role role;
    std::int64_t since;
  };
  struct Bot {
    std::string room;
    Role role;
    std::unique_ptr<World> world;
    BotClient* client;  // lives in the world
    std::int64_t bornAt, livedUntil;
  };
  void Look(std::int64_t unixSeconds);
  void Step(std::int64_t milliseconds, std::int64_t unixSeconds);
  void Answer(Wanted wanted, std::int64_t unixSeconds);
  void Begin(std::string room, Role role, bool comesBack, std::int64_t unixSeconds);
  void Live(Bot& bot) const;
  bool IsOver(const Bot& bot) const;

  EmbeddedServices& m_services;
  int m_patience;
  LogSink m_log;
  std::shared_ptr<const BotKnowledge> m_knowledge;
  std::vector<std::string> m_secrets;  // of all accounts
  std::int64_t m_lastLook = 0;
  std::mutex m_mutex;
  std::deque<Wanted> m_wanted;  // one is answered in a turn: to begin takes milliseconds

  // The bots' own, in whatever thread they live
  SideDoor m_door;
  std::map<std::string, Lost> m_lost;  // those who have fallen out of a battle, by its room
  std::vector<Bot> m_bots;
  std::int64_t m_now = 0;

  bool m_isAside = false;
  std::atomic<bool> m_isOver = false;
  std::thread m_thread;
};

}  // namespace Viza
