#include "bots/bots.h"

#include "bots/bot_client.h"
#include "bots/bot_persona.h"
#include "rules/battles/room_name.h"
#include "services/counting_log.h"
#include "services/embedded_services.h"

namespace Viza {

static constexpr std::int64_t kFrame = 20;  // milliseconds; one fixed step
// Milliseconds. After a shorter delay, bots catch up frame by frame; after a longer one, in a single frame.
static constexpr std::int64_t kLongestStall = 1'000;
// In milliseconds. A bot leaves if its battle hasn't begun after this time, because its opponent may be gone.
static constexpr std::int64_t kMustPlay = 20'000;
// Milliseconds for which a bot can return to a battle after losing the connection.
static constexpr std::int64_t kComesBack = 600'000;

static LogSink OnlyTroubles(const LogSink& log) {
  return [counted = CountingLog(log)](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) counted(level, "Bot: " + std::string(line));
  };
}

Bots::Bots(EmbeddedServices& services, int patience, const LogSink& log, const std::filesystem::path& content)
    : m_services(services),
      m_patience(patience),
      m_log(OnlyTroubles(log)),
      m_knowledge(BotKnowledge::Read({.folder = content.empty() ? content : content / "bots"})) {
  services.afterTurn = [this](std::int64_t milliseconds, std::int64_t unixSeconds) {
    if (unixSeconds != std::exchange(m_lastLook, unixSeconds)) PollForCalls(unixSeconds);
    m_isAside ? m_door.ExchangeMessages(m_services) : Step(milliseconds, unixSeconds);
  };
}
Bots::~Bots() {
  m_isOver = true;
  if (m_thread.joinable()) m_thread.join();
  m_services.afterTurn = {};
}

void Bots::StartThread() {
  m_isAside = true;
  m_thread = std::thread([this] {
    using namespace std::chrono;
    while (!m_isOver) {
      const auto start = steady_clock::now();
      Guard("bots", [&] {
        m_door.DeliverReplies();
        Step(duration_cast<milliseconds>(start.time_since_epoch()).count(),
             duration_cast<seconds>(system_clock::now().time_since_epoch()).count());
      });
      std::this_thread::sleep_until(start + milliseconds(kFrame));
    }
  });
}

/// Asks the server which bots are needed. `Step` creates them.
void Bots::PollForCalls(std::int64_t unixSeconds) {
  for (BotRequest& call : m_services.GetServices().CallBots(unixSeconds, m_patience)) {
    if (call.account && m_secrets.empty()) m_secrets = m_services.GetServices().OpenBotAccounts(unixSeconds);
    if (call.account && m_secrets.empty()) continue;  // the server will request another bot
    std::string secret = call.account ? m_secrets[*call.account] : "";
    const std::lock_guard lock(m_mutex);
    m_wanted.push_back({std::move(call), std::move(secret)});
  }
}

void Bots::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_now = milliseconds;
  std::optional<Wanted> wanted;
  if (const std::lock_guard lock(m_mutex); !m_wanted.empty()) {
    wanted = std::move(m_wanted.front());
    m_wanted.pop_front();
  }
  for (Bot& bot : m_bots) UpdateBot(bot);
  for (Bot& bot : m_bots)
    if (IsOver(bot) && bot.client->HasBegunBattle() && !bot.client->HasSucceeded())
      m_lost.insert_or_assign(bot.room, Lost{std::move(bot.role), m_now});
  std::erase_if(m_bots, [this](const Bot& bot) { return IsOver(bot); });
  std::erase_if(m_lost, [this](const auto& entry) { return m_now - entry.second.since > kComesBack; });
  // Handled last, because the request may be for a bot that has just lost its connection.
  if (wanted) StartOrRejoin(std::move(*wanted), unixSeconds);
}

bool Bots::IsOver(const Bot& bot) const {
  return bot.client->HasEnded() || (!bot.client->HasBegunBattle() && m_now - bot.bornAt > kMustPlay);
}

/// Runs the bot's world until the current time.
void Bots::UpdateBot(Bot& bot) const {
  if (m_now - bot.simulatedUntil > kLongestStall) {
    bot.world->RunFrame(static_cast<float>(m_now - bot.simulatedUntil) / 1'000);
    bot.simulatedUntil = m_now;
  }
  for (; bot.simulatedUntil + kFrame <= m_now; bot.simulatedUntil += kFrame) bot.world->RunFrame(0.02f);
}

void Bots::StartOrRejoin(Wanted wanted, std::int64_t unixSeconds) {
  BotRequest& call = wanted.call;
  if (call.account) {
    Begin(call.room, {wanted.secret, std::make_shared<BotPersona>(m_knowledge), std::move(call.place)}, false,
          unixSeconds);
  } else if (auto lost = m_lost.extract(call.room)) {
    Begin(lost.key(), std::move(lost.mapped().role), true, unixSeconds);
  }
}

void Bots::Begin(std::string room, Role role, bool comesBack, std::int64_t unixSeconds) {
  auto world = std::make_unique<World>(WorldSettings{.dataFolder = {}, .virtualUtc = unixSeconds});
  const World::Scope scope(*world);
  SetLogSink(m_log);
  m_isAside ? m_door.Connect(*world) : m_services.Connect(*world);
  BotClient& client = BotClient::Begin(role.secret);
  client.outfit = role.outfit;
  const RoomName name = RoomName::Read(room);
  client.mode = name.mode;
  client.dungeon = name.dungeon;
  if (comesBack) {
    client.rejoinRoom = room;
  } else {
    client.outfit->ChooseNameAndTrophies();
  }
  m_bots.push_back({std::move(room), std::move(role), std::move(world), &client, m_now, m_now});
}

}  // namespace Viza
