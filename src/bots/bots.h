#pragma once
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/log.h"
#include "engine/world.h"
#include "services/rooms/matchmaker.h"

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
  /// One comes to whoever has waited alone for `patience` seconds.
  Bots(EmbeddedServices& services, int patience, const LogSink& log = {});
  ~Bots();

  std::size_t Count() const { return m_bots.size(); }

 private:
  struct Role {
    std::string secret;  // what opens its account
    std::shared_ptr<BotOutfit> outfit;
  };
  struct Bot {
    std::string room;
    Role role;
    std::unique_ptr<World> world;
    BotClient* client;  // lives in the world
    std::int64_t bornAt, livedUntil;
  };
  void Step(std::int64_t milliseconds, std::int64_t unixSeconds);
  void Answer(const BotCall& call, std::int64_t unixSeconds);
  void Begin(std::string room, Role role, bool comesBack, std::int64_t unixSeconds);
  void Live(Bot& bot) const;
  bool IsOver(const Bot& bot) const;

  EmbeddedServices& m_services;
  int m_patience;
  LogSink m_log;
  std::shared_ptr<const BotKnowledge> m_knowledge;
  std::vector<std::string> m_secrets;  // of all accounts
  std::map<std::string, Role> m_lost;  // those who have fallen out of a battle, by its room
  std::deque<BotCall> m_calls;         // one is answered in a turn: to begin takes milliseconds
  std::vector<Bot> m_bots;
  std::int64_t m_now = 0, m_lastLook = 0;
};

}  // namespace Viza
