// Exchanges the battle's phases and pauses with the other client.
#include "battle/core/battle.h"
#include "engine/json.h"
#include "engine/log.h"
#include "online/rooms/room_client.h"
#include "rules/battles/game_state_validation.h"
#include "rules/constants/online.h"

namespace Viza {

static const RoomPropertyKey kStateKey{StringCache::GameStateKey}, kPauseKey{StringCache::PauseKey};

static Room* CurrentRoom() { return RoomClient::Instance().CurrentRoom(); }

// ---- The phases

void GameStateMachine::SetGameState(GameState state, int step) {
  if (!HasAuthority()) return;
  gameStateInfo.gameState = state;
  gameStateInfo.currentStateProgress = step;
  SetGameStateProperty();
}

void GameStateMachine::SetGameStateProperty() {
  if (!HasAuthority() || !CurrentRoom()) return;
  auto record = std::get<JsonObject>(ToJson(gameStateInfo, JsonEnumFormat::Numbers));
  if (gameStateInfo.currentBoss.empty())
    std::ranges::find(record.members, "currentBoss", &JsonMember::name)->value = {};
  CurrentRoom()->SetProperties({{kStateKey.Name(), WriteJsonText(record)}});
}

/// Reads the battle's state from the JSON in the room's property. Returns the initial state if the property
/// is missing or isn't a string, and nothing if the state is invalid. Other clients can send invalid states.
static std::optional<GameStateInfo> ReadState(const RoomValue* value, int now) {
  const std::string* text = value ? value->As<std::string>() : nullptr;
  if (!text) return GameStateInfo();
  std::string problem = "a value is out of range";
  auto state = ReadJson<GameStateInfo>(*text, &problem);
  if (state && IsValidGameState(*state, now)) return state;
  LogWarning("Ignored an invalid battle state: " + problem);
  return {};
}

void GameStateMachine::OnRoomPropChanged(const RoomTable& changed) {
  if (const RoomValue* received = changed.Find(kStateKey.Name()); received && !battle->IsMaster())
    if (auto state = ReadState(received, GameTimestamp()))
      receivedGameStateInfos.push_back(std::move(*state));
  const RoomValue* receivedPause = changed.Find(kPauseKey.Name());
  if (const RoomTable* pauseTable = receivedPause ? receivedPause->As<RoomTable>() : nullptr)
    ApplyPauseState(*pauseTable);
}

// ---- Pauses

/// Applies the start or end of a pause, as sent by the room.
void GameStateMachine::ApplyPauseState(const RoomTable& received) {
  pause = received.Get<bool>("value");
  pauseReason = received.Get<int>("rs");
  pauseStartServerTimestamp = std::min(received.Get<int>("psst"), m_clock.RoomMilliseconds());
  pausedTimestamp = received.Get<int>("pt");
}

void GameStateMachine::SetPause(bool value, int reason) {
  if (!CurrentRoom() || value == pause) return;
  const int now = m_clock.RoomMilliseconds();
  pause = value;
  pauseReason = reason;
  if (value) {
    pauseStartServerTimestamp = now;
  } else {
    pausedTimestamp += now - pauseStartServerTimestamp;
  }
  CurrentRoom()->SetProperties({{kPauseKey.Name(), RoomTable{{"value", pause},
                                                             {"rs", pauseReason},
                                                             {"psst", pauseStartServerTimestamp},
                                                             {"pt", pausedTimestamp}}}});
}

void GameStateMachine::DebugTogglePause() { SetPause(!pause, Constants::pauseReasonOther); }

// ---- Starting or resuming battles and waves

/// Returns whether the room has no battle state yet. In that case the master also removes the room's pause,
/// result and mirror deck.
bool GameStateMachine::PrepareRoomIfNew() {
  const bool isNew = !CurrentRoom()->Properties().Find(kStateKey);
  Log(isNew ? "First in this room" : "joined to the existing room");
  if (isNew && battle->IsMaster())
    CurrentRoom()->SetProperties({{StringCache::GameStateKey, {}},
                                  {StringCache::PauseKey, {}},
                                  {StringCache::ResultKey, {}},
                                  {StringCache::MirrorDeckKey, {}}});
  return isNew;
}

void GameStateMachine::Init() {
  if (PrepareRoomIfNew()) return;
  const RoomTable properties = CurrentRoom()->Properties().ToTable();
  OnRoomPropChanged(properties);
  if (!battle->IsMaster()) return;
  const auto state = ReadState(properties.Find(kStateKey.Name()), GameTimestamp());
  if (!state || (state->gameState == GameState::Ending && !properties.Find(StringCache::ResultKey)))
    return battle->Aborted.Raise();
  gameStateInfo = *state;
  RestoreWaveStartTick();
}

void GameStateMachine::NotifyWaveStarted() {
  const std::string& room = CurrentRoom()->Name();
  if (prevWave == gameStateInfo.waveRound && prevGameId == room) return;
  prevWave = gameStateInfo.waveRound;
  prevGameId = room;
  WaveStarted.Raise();
}

}  // namespace Viza
