#include "bots/game_data_bridge.h"

#include <algorithm>
#include <array>

#include "battle/core/battle.h"
#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "rules/battles/game_result_information.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"

namespace Viza {

static constexpr const char* kJsonContentType = "application/json";

static std::string ServiceAddress(std::initializer_list<std::string> parts) {
  std::string address = GlobalCommon::pelkServerEndpoint;
  for (const std::string& part : parts) address += "/" + PercentEncode(part);
  return address;
}
std::string GameDataBridge::GetAddress(const std::string& what) const {
  return ServiceAddress(
      {m_settings.serviceType, what, GlobalCommon::pelkServiceId, m_settings.revision, playId});
}

// ---- Creating and ending a play, and sending snapshots

Routine GameDataBridge::Create(Settings settings) {
  constexpr int kAttempts = 5;
  playId.clear();
  m_settings = std::move(settings);
  const std::string address =
      ServiceAddress({m_settings.serviceType, "init", GlobalCommon::pelkServiceId, m_settings.revision});
  for (int attempt = 0; attempt < kAttempts && playId.empty(); ++attempt) {
    const WebCall call = SendWebRequest(WebRequest::Get(address, Constants::sendWebRequestTimeout));
    co_await call;
    if (call.Reply().IsError()) {
      LogWarning(call.Reply().error);
    } else {
      playId = call.Reply().body;
    }
  }
  if (playId.empty()) co_return;
  currentNo = 0;
  Log(Format("gdb created : {0} version : {1} epsilon : {2} level : {3}", playId, m_settings.version,
             m_settings.epsilon, m_settings.botLevel));
}

void GameDataBridge::Initialize(Player& thePlayer, Player& theOpponent) {
  if (playId.empty()) return;
  player = &thePlayer;
  opponent = &theOpponent;
  m_playerSent = m_opponentSent = {};
  Log(Format("gdb init : player = {0}, opponent = {1}", thePlayer.owner, theOpponent.owner));
  for (Player* side : {&thePlayer, &theOpponent}) side->SetRecordPlayerAction(true);
  prevSnapshotTimestamp = thePlayer.battle.GSM->GameTimestamp();
}

Routine GameDataBridge::Process() {
  if (playId.empty() || !player || !opponent) co_return;
  std::string snapshot = WriteJson(TakeSnapshot());
  if (IsRecordOnly()) {
    SendDetachedRequest(WebRequest::PostText(GetAddress("push"), std::move(snapshot), kJsonContentType));
    co_return;
  }
  const WebCall call =
      SendWebRequest(WebRequest::PostText(GetAddress("play") + MakeQueryString(), std::move(snapshot),
                                          kJsonContentType, Constants::sendWebRequestTimeout));
  co_await call;
  if (call.Reply().IsError()) {
    LogWarning(call.Reply().error);
  } else if (!call.Reply().body.empty()) {
    playActions = PutPlayAction(call.Reply().body);
  }
}

void GameDataBridge::Terminate() {
  if (playId.empty()) return;
  Log("Terminate " + playId);
  SendDetachedRequest(WebRequest::PostFormEncoded(GetAddress("end"), " "));
  currentNo = 0;
  playId.clear();
}

// ---- Requests and replies

std::string GameDataBridge::MakeQueryString() const {
  std::string query;
  const auto add = [&](const std::string& name, const std::string& value) {
    query += (query.empty() ? "?" : "&") + name + "=" + PercentEncode(value);
  };
  if (m_settings.epsilon > 0) add("epsilon", ToText(m_settings.epsilon));
  if (!m_settings.version.empty()) add("v", m_settings.version);
  const int penalty = player ? GetPenaltySP(player->SCost, m_settings.botLevel) : 0;
  if (penalty >= 1) add("soul_penalty", ToText(penalty));
  if (const int dodge = GetDodgeProb(m_settings.botLevel); dodge <= 99) add("dodge_prob", ToText(dodge));
  return query;
}

std::vector<PlayAction> GameDataBridge::PutPlayAction(const std::string& reply) {
  const auto isNoAction = [](const PlayAction& action) { return action.action == PlayAction::kNoAction; };
  std::string problem;
  const auto result = ReadJson<PlayActionResult>(reply, &problem);
  if (!result) {
    LogWarning("Invalid reply of the play service: " + problem);
    return {};
  }
  if (result->actions) {
    const bool hasNoAction = result->actions->size() == 1 && isNoAction(result->actions->front());
    return hasNoAction ? std::vector<PlayAction>() : *result->actions;
  }
  if (isNoAction(*result)) return {};
  return {*result};
}

/// Returns the value for a level from 1 to 10.
template <class T>
static T ValueForLevel(const std::array<T, 10>& values, int botLevel) {
  return values[static_cast<std::size_t>(std::clamp(botLevel, 1, 10) - 1)];
}

/// Estimates how much SP a player has earned by the time that summoning costs `cost`.
static int GetEarnedSP(int cost) {
  if (cost < 41) return 0;
  const int summons = cost / 10;
  return (summons - 3) * (5 * summons - 20);
}
int GameDataBridge::GetPenaltySP(int scost, int botLevel) {
  static constexpr std::array penaltyFactors{4.0f, 2.5f, 1.5f, 1.0f, 0.7f, 0.4f, 0.2f, 0.1f, 0.0f, 0.0f};
  return static_cast<int>(ValueForLevel(penaltyFactors, botLevel) * static_cast<float>(GetEarnedSP(scost)));
}
int GameDataBridge::GetDodgeProb(int botLevel) {
  static constexpr std::array dodgeProbs{0, 0, 0, 0, 10, 20, 30, 50, 70, 90};
  return ValueForLevel(dodgeProbs, botLevel);
}

void GameDataBridge::ReportDeckResult(const std::string& deckId, const GameResultInformation& gameResult) {
  if (deckId.empty() || gameResult.isVoid) return;
  Log("Report deck result " + deckId);
  const BotDeckReportRequestParam report{
      .player_id = gameResult.isWin ? gameResult.loserId : gameResult.winnerId,
      .player_trophy = gameResult.isWin ? gameResult.loserTrophy : gameResult.winnerTrophy,
      .mode = std::string(NameOf(gameResult.gameMode)),
      .bot_win = int{gameResult.isWin && !gameResult.isDraw},
      .wave = gameResult.wave};
  SendDetachedRequest(WebRequest::PostText(ServiceAddress({"bot-deck", GlobalCommon::pelkServiceId, deckId}),
                                           WriteJson(report), kJsonContentType));
}

}  // namespace Viza
