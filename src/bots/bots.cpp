#include "bots/bots.h"

#include <algorithm>
#include <cstdio>

#include "bots/bot_client.h"
#include "bots/bot_outfit.h"
#include "rules/battles/game_mode_helper.h"
#include "services/embedded_services.h"

namespace Viza {

static constexpr std::int64_t kFrame = 20;            // milliseconds: one fixed step
static constexpr std::int64_t kLongestStall = 1'000;  // is made good frame by frame, a longer one at once
static constexpr std::int64_t kMustPlay = 20'000;     // by then, or it goes: nobody may be there any more

/// A client tells much that nobody wants to know of a bot.
static LogSink OnlyTroubles(const LogSink& log) {
  return [log](LogLevel level, std::string_view line) {
    if (level == LogLevel::Info) return;
    const std::string text = "Bot: " + std::string(line);
    if (log) return log(level, text);
    std::fprintf(stderr, "%s\n", text.c_str());
  };
}

Bots::Bots(EmbeddedServices& services, int patience, const LogSink& log)
    : m_services(services),
      m_patience(patience),
      m_log(OnlyTroubles(log)),
      m_knowledge(BotKnowledge::Read()) {
  services.afterTurn = [this](std::int64_t milliseconds, std::int64_t unixSeconds) {
    Step(milliseconds, unixSeconds);
  };
}
Bots::~Bots() { m_services.afterTurn = {}; }

void Bots::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_now = milliseconds;
  if (unixSeconds != std::exchange(m_lastLook, unixSeconds))
    std::ranges::move(m_services.Answering().CallBots(unixSeconds, m_patience), std::back_inserter(m_calls));
  if (!m_calls.empty()) {
    Answer(m_calls.front(), unixSeconds);
    m_calls.pop_front();
  }
  for (Bot& bot : m_bots) Live(bot);
  std::erase_if(m_bots, [this](const Bot& bot) {
    if (!IsOver(bot)) return false;
    if (bot.client->HasBegunBattle() && !bot.client->HasSucceeded()) m_lost[bot.room] = bot.role;
    return true;
  });
}

bool Bots::IsOver(const Bot& bot) const {
  return bot.client->HasEnded() || (!bot.client->HasBegunBattle() && m_now - bot.bornAt > kMustPlay);
}

/// In frames of one fixed step, whatever the rhythm of the program around it.
void Bots::Live(Bot& bot) const {
  if (m_now - bot.livedUntil > kLongestStall) {
    bot.world->RunFrame(static_cast<float>(m_now - bot.livedUntil) / 1'000);
    bot.livedUntil = m_now;
  }
  for (; bot.livedUntil + kFrame <= m_now; bot.livedUntil += kFrame) bot.world->RunFrame(0.02f);
}

void Bots::Answer(const BotCall& call, std::int64_t unixSeconds) {
  if (call.account) {
    if (m_secrets.empty()) m_secrets = m_services.Answering().OpenBotAccounts(unixSeconds);
    Begin(call.room, {m_secrets[*call.account], std::make_shared<BotOutfit>(m_knowledge)}, false,
          unixSeconds);
  } else if (auto lost = m_lost.extract(call.room)) {
    Begin(lost.key(), lost.mapped(), true, unixSeconds);
  }
}

void Bots::Begin(std::string room, Role role, bool comesBack, std::int64_t unixSeconds) {
  auto world = std::make_unique<World>(WorldSettings{.dataFolder = {}, .virtualUtc = unixSeconds});
  const World::Scope scope(*world);
  SetLogSink(m_log);
  m_services.Connect(*world);
  BotClient& client = BotClient::Begin(role.secret);
  client.outfit = role.outfit;
  client.mode = GameModeHelper::GetGameModeFromRoomName(room);
  client.dungeon = GameModeHelper::GetDungeonIdFromRoomName(room);
  if (comesBack) client.comeBack = room;
  m_bots.push_back({std::move(room), std::move(role), std::move(world), &client, m_now, m_now});
}

}  // namespace Viza
