#include "services/services.h"

#include <algorithm>
#include <stdexcept>

#include "engine/clock.h"
#include "engine/device/zoned_time.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/read_number.h"
#include "online/accounts/versioned_reply.h"
#include "online/protocol_version.h"
#include "records/player_keys.h"
#include "rules/bots/is_bot.h"
#include "rules/constants/bots.h"
#include "rules/global_common.h"
#include "rules/language.h"
#include "rules/quests/quest_kinds.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"
#include "services/clans/clan_handlers.h"
#include "services/clans/clan_history.h"
#include "services/clans/clans.h"
#include "services/content/find_mistakes.h"
#include "services/content/migrate_player_records.h"
#include "services/content/promised_rewards.h"
#include "services/functions/account/login_record.h"
#include "services/functions/server_functions.h"
#include "services/functions/tickets.h"
#include "services/functions/unlocked_contents.h"
#include "services/service_request.h"
#include "services/service_tables.h"
#include "services/summarizing_log.h"

namespace Viza {

static constexpr std::string_view kAccountPath = "/account/";
static constexpr std::string_view kRoomPath = "/rooms";
static constexpr std::string_view kContentPath = "/content";
static constexpr std::string_view kPlayPath = "/play";
static constexpr int kStatusTooManyRequests = 429;

/// Clients request this file at the start, and regularly in the lobby. Those with another protocol version
/// get a refusal instead.
static constexpr std::string_view kVersionInfoPath = "/content/version/version_info";

static std::filesystem::path AppendIfNotEmpty(const std::filesystem::path& folder, const char* name) {
  return folder.empty() ? folder : folder / name;
}

Services::Services(const ServicesSettings& settings)
    : m_durability(settings.durability),
      m_database(OpenAccountDatabase(settings.dataFolder, settings.dataUse)),
      m_backups(AppendIfNotEmpty(settings.dataFolder, "accounts.db")),
      m_random(settings.seed),
      m_titleData(AppendIfNotEmpty(settings.content, "titledata")),
      m_contentFiles(settings.content, settings.generatedContentFolder, m_titleData.begunContent),
      m_accountService(m_database, m_random, m_usageLimits),
      m_popularDecks(m_database, settings.generatedContentFolder),
      m_battleResults(m_database, m_titleData, m_random, m_popularDecks, m_contentFiles, m_usageLimits),
      m_playService(AppendIfNotEmpty(settings.content, "bots"), m_random),
      m_roomApi(m_database, m_random, m_usageLimits, settings.regions,
                [this](const std::string& user) { return m_contentFiles.CanHostMirrorRooms(user); }),
      m_leaderboards(m_database, m_titleData, m_random),
      m_activityLog(m_database, settings.activityLogSink, m_usageLimits.activityLogLines),
      m_regions(settings.regions),
      m_canEnterAnyRoom(settings.canEnterAnyRoom),
      m_maxTurnDuration(settings.maxTurnDuration) {
  if (!settings.content.empty() && !std::filesystem::exists(settings.content))
    throw std::runtime_error("There is no content folder " + settings.content.string());
  m_accountService.AddHandler<ExecuteCloudScript>(
      [this](auto& caller, auto& call) { return ExecuteServerFunction(caller, call); });
  m_roomApi.AddHandler<BotDeckInfo::RequestParam, BotDeckInfo>(
      "/getbotdeck",
      [this](auto& opponent, std::int64_t) { return m_playService.CreateBotProfile(opponent); });
  m_roomApi.canSearchMatch = [this](const MatchRequest& request) { return CanSearchMatch(request); };
  m_leaderboards.AddHandlersTo(m_roomApi);
  AddClanHandlers(m_roomApi, m_database);
  const World::Scope scope(m_world);
  SetLogSink(CreateSummarizingLog(settings.logSink));
  SaveLastUse(settings.dataFolder, settings.dataUse);
  GlobalCommon::production = settings.production;
  ServiceTables::Instance().Read(settings.content);
  ServiceTables::Instance().rivalNames = m_playService.GetBotNames();
  ServiceTables::Instance().isSeasonPassFree = settings.isSeasonPassFree;
  if (!m_titleData.GetTexts().empty()) {
    ApplyTitleData();
    RequireValidContent(!settings.generatedContentFolder.empty());
    MigratePlayerRecords(m_database);
  }
  RestorePromisedRewards(m_database, m_titleData);
  ReadBegunContent();
}

Services::~Services() {
  const World::Scope scope(m_world);
  m_backups.BackUpNow(m_database);
}

/// If the content has mistakes, throws an exception that lists them all. Operators then see them at the
/// start, before a player is affected.
void Services::RequireValidContent(bool withWaves) const {
  std::string lines;
  for (const std::string& mistake :
       FindMistakes(TitleData::instance(), ServiceTables::Instance(), withWaves ? &m_contentFiles : nullptr))
    lines += (lines.empty() ? "" : "\n") + mistake;
  if (!lines.empty()) throw std::runtime_error(lines);
}

void Services::ApplyTitleData() {
  OrderedMap<std::string, std::string> texts;
  for (const auto& [key, text] : m_titleData.GetTexts()) texts[key] = text;
  TitleData::instance().Deserialize(texts);
}

void Services::ReadBegunContent() {
  m_database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS begun_content(one INTEGER PRIMARY KEY, text TEXT NOT NULL) STRICT");
  m_database.RunScript(  // For data from before version 1.1, which contains only the season.
      "CREATE TABLE IF NOT EXISTS last_season(one, number, display_number, started);"
      "INSERT OR IGNORE INTO begun_content SELECT 1, json_object('seasons', json_array(json_object('number', "
      "number, 'displayNumber', display_number, 'startTimestamp', started))) FROM last_season;"
      "DROP TABLE last_season");
  Rows rows = m_database.Query("SELECT text FROM begun_content");
  if (!rows.Next()) return;
  m_savedBegunContent = rows.Text(0);
  FillFromJson(m_titleData.begunContent, m_savedBegunContent);
}

void Services::SaveBegunContent() {
  BegunContent& begun = m_titleData.begunContent;
  OrderedMap<std::string, std::string> waves;
  const auto addWaves = [&](const auto& dungeons) {
    for (const auto& dungeon : dungeons)
      if (auto text = m_contentFiles.ReadWaveFile(dungeon.id)) waves[dungeon.id] = std::move(*text);
  };
  addWaves(begun.weeklyDungeons);
  addWaves(begun.clanDungeons);
  begun.waves = std::move(waves);
  const std::string text = WriteJson(begun);
  if (text == m_savedBegunContent) return;
  CatchAndLog("Cannot save the running season and dungeons", [&] {  // retried a minute later if it fails
    m_database.Run("INSERT OR REPLACE INTO begun_content VALUES(1, ?)", text);
    m_savedBegunContent = text;
  });
}

/// Whether a player may look for a match. The version of their game must be known. A mirror game also needs a
/// ticket, and the player must have opened the mode by playing. The last condition discourages players from
/// creating accounts only to lose mirror games to a friend.
bool Services::CanSearchMatch(const MatchRequest& request) {
  if (IsBot(request.user)) return true;
  if (!m_contentFiles.IsSupportedVersion(request.game.version)) return false;
  if (request.game.mode != GameMode::Mirror) return true;
  const auto account = FindHumanAccount(m_database, request.user);
  return account && HasUnusedMirrorTicket(*account) &&
         HasUnlocked(*account, SealedContentsTypes::QuorinModeClassic);
}

/// Logs when the season and the dungeons end. With a mistyped year they could run for years, which is easily
/// overlooked.
static void LogRunningContent(const TitleData& title) {
  const auto log = [](const std::string& what, DateTime begin, DateTime end, std::string_view advice) {
    Log(Format("{0} runs from {1} until {2}. {3}, and restart the server", what, ToIso8601({begin}),
               ToIso8601({end}), advice));
  };
  const Season& season = title.season();
  log("Season " + std::to_string(season.displayNumber), season.StartDate(), season.EndDate(),
      "To end it sooner, set startTimestamp in season.json to the future time when the next season should "
      "start");
  const auto logDungeon = [&](const std::string& kind, const Dungeon_WeeklyDungeon* dungeon) {
    const auto time = TimeHelper::ToDateTimeIso8601Format;
    if (dungeon)
      log(kind + " dungeon " + dungeon->id, time(dungeon->startDate), time(dungeon->endDate),
          "If that is too long, correct the endDate in dungeon.json");
  };
  logDungeon("Weekly", title.dungeon().GetOngoingWeekly());
  logDungeon("Clan", title.dungeon().GetOngoingClan());
}

void Services::UpdateClockAndTitleData(std::int64_t now) {
  m_world.GetClock().SetUnixSeconds(now);  // the rules use the time of the request
  const std::int64_t minute = now / 60;
  if (m_titleDataUpdateMinute == minute) return;
  const bool isFirst = !m_titleDataUpdateMinute;
  m_titleDataUpdateMinute = minute;
  if (m_titleData.UpdateDatedContent(now) || isFirst) ApplyTitleData();
  if (isFirst && !m_titleData.GetTexts().empty()) LogRunningContent(TitleData::instance());
  SaveBegunContent();
}

ServiceReply Services::Handle(const ServiceRequest& request, std::int64_t now) {
  const ServiceRequest* next = &request;
  return std::move(HandleBatch([&] { return std::exchange(next, nullptr); }, now).front());
}

std::vector<ServiceReply> Services::HandleBatch(const std::function<const ServiceRequest*()>& next,
                                                std::int64_t now) {
  using Time = std::chrono::steady_clock;
  const auto endOfTurn =
      m_maxTurnDuration.count() > 0 ? Time::now() + m_maxTurnDuration : Time::time_point::max();
  std::vector<ServiceReply> replies;
  const DurabilityScope durabilityScope(m_database, m_durability);
  const bool isSaved = TryInTransaction(now, [&] {
    while (replies.empty() || Time::now() < endOfTurn) {
      const ServiceRequest* request = next();
      if (!request) return;
      replies.emplace_back();
      try {
        replies.back() = HandleRequest(*request, now);
      } catch (const RoomApi::NoBotAvailable&) {
        replies.back() = {kStatusCannotSave, "{}"};
      }
    }
  });
  // If the transaction couldn't begin, the first request has no reply yet.
  if (!isSaved && replies.empty() && next()) replies.emplace_back();
  if (!isSaved) replies.assign(replies.size(), {kStatusCannotSave, "{}"});
  return replies;
}

/// Saves all changes of `action` or none. Returns false if they couldn't be saved; then don't confirm
/// anything to the players.
bool Services::TryInTransaction(std::int64_t now, const std::function<void()>& action) {
  const World::Scope scope(m_world);
  UpdateClockAndTitleData(now);
  const std::int64_t changes = m_database.CountChangedRows();
  try {
    m_database.Run("BEGIN IMMEDIATE");
    action();
    m_database.Run("COMMIT");
    m_usageLimits.OnTransactionEnd(true);
    if (m_hasSaveFailed && m_database.CountChangedRows() != changes) {
      m_hasSaveFailed = false;
      Log("The database can be written again");
    }
    return true;
  } catch (...) {
    LogException("Cannot save changes to the database");
    m_hasSaveFailed = true;
    m_usageLimits.OnTransactionEnd(false);
    m_roomApi.OnSaveFailed(now);
    try {
      m_database.Run("ROLLBACK");
    } catch (...) {  // no transaction was open
    }
    return false;
  }
}

void Services::RunMaintenance(std::int64_t now) {
  const World::Scope scope(m_world);
  UpdateClockAndTitleData(now);
  m_roomApi.DeleteExpiredCodes(now);
  m_activityLog.LogDepartures(m_roomApi.getSteadySeconds(now));
  m_backups.BackUpIfDue(m_database, now);
}

std::vector<PushMessage> Services::TakePushMessages() {
  const World::Scope scope(m_world);
  return std::exchange(pushMessages.Get(), {});
}

std::vector<std::string> Services::ResetBotLogins(std::int64_t now) {
  std::vector<std::string> secrets;
  const bool isSaved = TryInTransaction(now, [&] {
    for (const std::string_view id : Constants::botUserIds)
      secrets.push_back(m_accountService.EnsureAccountAndResetLogin(id, now));
  });
  return isSaved ? secrets : std::vector<std::string>();
}

ChatHost Services::MakeChatHost(std::function<std::int64_t()> unixSeconds) {
  return {.person = [this](const std::string& user) -> ChatHost::Person {
            const auto account = FindHumanAccount(m_database, user);
            if (!account) return {};
            return {account->Key().Id, account->Read<PlayerData_Player>(PlayerDataKey::player).nickname};
          },
          .members = [this](const std::string& clan) { return Clans(m_database).GetMembers(clan); },
          .takeDepartures =
              [this] {
                const World::Scope scope(m_world);
                return std::exchange(clanDepartures.Get(), {});
              },
          .tryCountSubscription =
              [this, unixSeconds](const RequestOrigin& origin) {
                return m_usageLimits.chatSubscriptions.TryUse(origin, unixSeconds());
              },
          .tryCountText =
              [this, unixSeconds](const RequestOrigin& origin, std::size_t size) {
                return m_usageLimits.chatKilobytes.TryUse(origin, unixSeconds(),
                                                          1 + static_cast<std::int64_t>(size) / 1'024);
              },
          .saveText =
              [this, unixSeconds = std::move(unixSeconds)](const std::string& clan, const std::string& text) {
                const std::int64_t now = unixSeconds();
                TryInTransaction(now, [&] { ClanHistory(m_database).AddText(clan, text, now); });
              }};
}

/// Counts the request on its budget. Returns false if that is used up. Requests without a sign-in have their
/// own budget, so that players aren't affected by strangers at the same address.
bool Services::TryCountRequest(const ServiceRequest& request, std::int64_t now) {
  if (request.callerNetworkId.empty()) return true;
  const auto user = m_accountService.OwnerOfTicket(request.ticket, now);
  return (user ? m_usageLimits.requests : m_usageLimits.requestsWithoutAccount)
      .TryUse({request.callerNetworkId, user.value_or("")}, now);
}

ServiceReply Services::HandleRequest(const ServiceRequest& request, std::int64_t now) {
  if (request.body.size() > kMaxBodyBytes) return {413, "{}"};
  if (!TryCountRequest(request, now)) return {kStatusTooManyRequests, "{}"};
  const bool hasOtherProtocol = request.protocolVersion != 0 && request.protocolVersion != kProtocolVersion;
  if (request.path.starts_with(kAccountPath)) {
    const std::string call = request.path.substr(kAccountPath.size());
    VersionedReply reply{{.errorCode = static_cast<int>(AccountErrorCode::UpdateDue)}, kProtocolVersion};
    if (!hasOtherProtocol) reply = {m_accountService.Handle(call, request, now), kProtocolVersion};
    reply.time = static_cast<std::int32_t>(now);
    return {200, WriteJson(reply)};
  }
  if (request.path.starts_with(kRoomPath) || request.path == kPresencePath) {
    const auto user = m_accountService.Authenticate(request.ticket, now);
    if (!user) return {401, "{}"};
    m_activityLog.OnPlayerRequest(*user, request.callerNetworkId, m_roomApi.getSteadySeconds(now));
    if (request.path == kPresencePath) return {200, "{}"};
    if (request.contentHash != 0 && request.contentHash != m_titleData.GetHashCode())
      return {kStatusContentOutdated, "{}"};
    return {200, m_roomApi.Handle(request.path.substr(kRoomPath.size()), *user, request.callerNetworkId,
                                  request.body, now)};
  }
  if (request.path.starts_with(kPlayPath)) {
    ServiceRequest playRequest = request;
    playRequest.path.erase(0, kPlayPath.size());
    return m_playService.Handle(playRequest);
  }
  if (request.path == kVersionInfoPath && request.protocolVersion != kProtocolVersion)
    return {200, MakeVersionConflictReply()};
  if (request.path.starts_with(kContentPath))
    return m_contentFiles.Get(request.path.substr(kContentPath.size()));
  if (request.path == kDecksPagePath && !m_usageLimits.webPages.TryUse({request.callerNetworkId, {}}, now))
    return {kStatusTooManyRequests, "{}"};
  if (request.path == kDecksPagePath) {
    const int tier = ReadNumber<int>(QueryValue(request.query, "tier")).value_or(0);
    const auto language = ValueOf<VimoLanguage>(QueryValue(request.query, "language"));
    return {200, m_popularDecks.WritePage(tier, language.value_or(VimoLanguage::English))};
  }
  return {404, "{}"};
}

ExecuteCloudScriptResult Services::ExecuteServerFunction(const Caller& caller,
                                                         const ExecuteCloudScript& call) {
  const auto* function = ServerFunctions::Find(call.FunctionName);
  if (!function) return {{}, {{"CloudScriptAPIRequestError", "Unknown function"}}};
  const auto parameters = DecodeParameters(call.FunctionParameter);
  if (!parameters) return {{}, {{"JavascriptException", "Invalid parameters"}}};

  Account account(m_database, caller.playerId);
  FunctionCall context{account, m_titleData, m_random, static_cast<std::int32_t>(caller.now),
                       [&](const std::string& line) { m_accountService.LogClientMessage(caller, line); }};
  context.address = caller.address;
  JsonObject reply;
  try {
    const int content = std::get<JsonObject>(*parameters).Get<int>("content");
    if (content != 0 && content != m_titleData.GetHashCode()) throw Refused(std::string(kContentOutdated));
    Savepoint savepoint(m_database);
    RecordDailyVisit(context);
    JsonObject members = (*function)(context, *parameters);
    savepoint.Commit();
    reply.Add("success", true);
    for (JsonMember& member : members.members) reply.members.push_back(std::move(member));
    if (!account.GetAddedProgress().IsEmpty()) reply.Add("addedProgress", ToJson(account.GetAddedProgress()));
  } catch (const Refused& refusal) {
    reply.Add("success", false);
    reply.Add("errorDetails", refusal.details);
  } catch (...) {
    if (!m_database.IsInTransaction()) throw;  // the whole transaction was rolled back
    LogException("Server function " + call.FunctionName + " failed");
    return {{}, {{"ExecutionError", "The function failed"}}};
  }
  return {std::move(reply), {}};
}

}  // namespace Viza
