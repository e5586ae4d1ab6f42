#include "bots/bots.h"

#include <algorithm>

#include "bots/bot_client.h"
#include "bots/bot_persona.h"
#include "rules/battles/room_name.h"
#include "services/embedded_services.h"
#include "services/summarizing_log.h"
#include "services/thread_time.h"

namespace Viza {

static constexpr std::int64_t kFrameMilliseconds = 20;  // one fixed step
// After a shorter delay, bots catch up frame by frame; after a longer one, in a single frame.
static constexpr std::int64_t kMaxCatchUpMilliseconds = 1'000;
// After this processor time, the remaining bots wait for the next step.
static constexpr std::chrono::milliseconds kMaxStepTime{50};
// The bots share a thread, and a player can fill a battle with thousands of things. So a bot loses its
// connection if a frame of its battle takes more processor time than this on average. In usual battles it is
// 0.05 to 0.12 ms, so the limit leaves room for machines that are more than ten times as slow.
static constexpr std::chrono::milliseconds kMaxFrameTime{2};
static constexpr int kAveragedFrames = 50;
// A bot leaves if its battle hasn't begun after this time, because its opponent may be gone.
static constexpr std::int64_t kBattleStartTimeoutMilliseconds = 20'000;
// A bot can return to its battle for this long after it has lost the connection.
static constexpr std::int64_t kRejoinTimeoutMilliseconds = 600'000;

static LogSink CreateBotLogSink(const LogSink& log) {
  return [counted = CreateSummarizingLog(log)](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) counted(level, "Bot: " + std::string(line));
  };
}

Bots::Bots(EmbeddedServices& services, int secondsUntilBot, const LogSink& log,
           const std::filesystem::path& content)
    : m_services(services),
      m_secondsUntilBot(secondsUntilBot),
      m_log(CreateBotLogSink(log)),
      m_botContent(BotContent::Read({.folder = content.empty() ? content : content / "bots"})) {
  services.afterTurn = [this](std::int64_t milliseconds, std::int64_t unixSeconds) {
    if (unixSeconds != std::exchange(m_lastPollAt, unixSeconds)) PollForRequests(unixSeconds);
    m_hasOwnThread ? m_threadBridge.ForwardRequests() : Step(milliseconds, unixSeconds);
  };
}
Bots::~Bots() {
  m_isStopping = true;
  if (m_thread.joinable()) m_thread.join();
  m_services.afterTurn = {};
}

void Bots::StartThread() {
  m_hasOwnThread = true;
  m_thread = std::thread([this] {
    using namespace std::chrono;
    while (!m_isStopping) {
      const auto start = steady_clock::now();
      CatchAndLog("bots", [&] {
        m_threadBridge.RunReplyCallbacks();
        Step(duration_cast<milliseconds>(start.time_since_epoch()).count(),
             duration_cast<seconds>(system_clock::now().time_since_epoch()).count());
      });
      std::this_thread::sleep_until(start + milliseconds(kFrameMilliseconds));
    }
  });
}

/// Asks the server which bots are needed. `Step` creates them.
void Bots::PollForRequests(std::int64_t unixSeconds) {
  for (BotRequest& request : m_services.GetServices().TakeBotRequests(unixSeconds, m_secondsUntilBot)) {
    if (request.accountIndex && m_secrets.empty())
      m_secrets = m_services.GetServices().ResetBotLogins(unixSeconds);
    if (request.accountIndex && m_secrets.empty()) continue;  // the server will request another bot
    std::string secret = request.accountIndex ? m_secrets[*request.accountIndex] : "";
    const std::lock_guard lock(m_mutex);
    m_pendingRequests.push_back({std::move(request), std::move(secret)});
  }
}

void Bots::Step(std::int64_t milliseconds, std::int64_t unixSeconds) {
  m_now = milliseconds;
  std::optional<PendingRequest> pending;
  if (const std::lock_guard lock(m_mutex); !m_pendingRequests.empty()) {
    pending = std::move(m_pendingRequests.front());
    m_pendingRequests.pop_front();
  }
  const std::chrono::nanoseconds endOfStep = GetThreadTime() + kMaxStepTime;
  std::ranges::sort(m_bots, {}, &Bot::frameTime);  // slow battles must not delay the others
  for (Bot& bot : m_bots) RunBotUntilNow(bot, endOfStep);
  for (Bot& bot : m_bots) {
    if (bot.frameTime > kMaxFrameTime) {
      const World::Scope scope(*bot.world);
      LogWarning("disconnected, because its battle takes too much processor time");
    }
    if (IsOver(bot) && bot.client->HasBegunBattle() && !bot.client->HasLeftBattle())
      m_disconnectedBots.insert_or_assign(bot.room, DisconnectedBot{std::move(bot.identity), m_now});
  }
  std::erase_if(m_bots, [this](const Bot& bot) { return IsOver(bot); });
  std::erase_if(m_disconnectedBots, [this](const auto& entry) {
    return m_now - entry.second.disconnectedAt > kRejoinTimeoutMilliseconds;
  });
  // Handled last, because the request may be for a bot that has just lost its connection.
  if (pending) StartOrRejoin(std::move(*pending), unixSeconds);
}

bool Bots::IsOver(const Bot& bot) const {
  return bot.frameTime > kMaxFrameTime || bot.client->HasEnded() ||
         (!bot.client->HasBegunBattle() && m_now - bot.createdAt > kBattleStartTimeoutMilliseconds);
}

/// Runs the bot's world until the current time, or until the thread has used `endOfStep` of processor time.
void Bots::RunBotUntilNow(Bot& bot, std::chrono::nanoseconds endOfStep) const {
  std::chrono::nanoseconds time = GetThreadTime();
  while (bot.simulatedUntil + kFrameMilliseconds <= m_now && time < endOfStep) {
    const std::int64_t delay = m_now - bot.simulatedUntil;
    const std::int64_t frame = delay > kMaxCatchUpMilliseconds ? delay : kFrameMilliseconds;
    bot.world->RunFrame(static_cast<float>(frame) / 1'000);
    bot.simulatedUntil += frame;
    const std::chrono::nanoseconds taken = GetThreadTime() - time;
    time += taken;
    if (bot.client->HasBegunBattle()) bot.frameTime += (taken - bot.frameTime) / kAveragedFrames;
  }
}

void Bots::StartOrRejoin(PendingRequest pending, std::int64_t unixSeconds) {
  BotRequest& request = pending.request;
  if (request.accountIndex) {
    StartBot(request.room,
             {pending.secret, std::make_shared<BotPersona>(m_botContent), std::move(request.reservation)},
             false, unixSeconds);
  } else if (auto disconnected = m_disconnectedBots.extract(request.room)) {
    StartBot(disconnected.key(), std::move(disconnected.mapped().identity), true, unixSeconds);
  }
}

void Bots::StartBot(std::string room, Identity identity, bool isRejoining, std::int64_t unixSeconds) {
  auto world = std::make_unique<World>(WorldSettings{.dataFolder = {}, .virtualUtc = unixSeconds});
  const World::Scope scope(*world);
  SetLogSink(m_log);
  m_hasOwnThread ? m_threadBridge.Connect(*world) : m_services.Connect(*world);
  BotClient& client = BotClient::Create(identity.secret);
  client.persona = identity.persona;
  const RoomName name = RoomName::Parse(room);
  client.mode = name.mode;
  client.dungeon = name.dungeon;
  client.assignedRoom = room;
  client.isRejoining = isRejoining;
  if (!isRejoining) client.persona->ChooseNameAndTrophies();
  m_bots.push_back({std::move(room), std::move(identity), std::move(world), &client, m_now, m_now});
}

}  // namespace Viza
