#include "battle/core/battle.h"

#include "battle/core/battle_result.h"
#include "battle/core/towers/king_tower_base.h"
#include "engine/log.h"

namespace Viza {

Battle::Battle(GameType type, GameMode mode, std::unique_ptr<GameStateMachine> machine)
    : gameType(type),
      gameMode(mode),
      GSM(std::move(machine)),
      Player(*this, Owner::Player),
      Opponent(*this, Owner::Opponent),
      m_client(RoomClient::Instance()) {
  GSM->battle = this;
  Player.other = &Opponent;
  Opponent.other = &Player;
}

Battle::~Battle() { m_client.Objects().SetPool(nullptr); }
void Battle::Start() {
  m_client.Objects().SetPool(&GamePools);
  m_hasStarted = true;
  m_startedAt = GSM->GameTimestamp();
  if (IsMaster())
    for (auto* side : sides) side->MonsterManager.OnBecameMaster();
  for (const auto& [code, content] : std::exchange(m_earlyEvents, {}))
    for (auto* side : sides) side->InstallationManager.OnNetworkEvent(code, content);
}

void Battle::Finish(Viza::Player* winner, bool isSurrender) {
  const bool wasEndedByMaster = GSM->IsEndSquenceState() && !IsMaster();
  if (wasEndedByMaster || m_resultState != ResultState::NotSent) return LogError("duplicated ending");
  m_resultState = ResultState::Sent;
  for (auto* side : sides) side->propertyQueue.Flush();
  for (auto* side : sides) side->SendChanges();
  GSM->SetGameStateEnd();
  m_client.CurrentRoom()->SetOpen(false);
  SendBattleResult(*this, winner ? *winner : Player, isSurrender);
}

/// Ends a duel if a king has fallen. Also sends the result if the former master began to end the battle but
/// hasn't sent one.
///
/// Called before a step, not when a king falls, because both kings may fall in the same step.
static void FinishIfDecided(Battle& battle) {
  Player &own = battle.Player, &other = battle.Opponent;
  const bool isDuel = !battle.IsCoopLike();
  if (isDuel && other.HP == 0) return battle.Finish(&own);
  if (isDuel && own.HP == 0) return battle.Finish(&other);
  // In a duel, this counts as a surrender by the former master's player.
  if (battle.gameType == GameType::Online && battle.GSM->IsEndSquenceState()) battle.Finish(nullptr, isDuel);
}

/// Handles the battle's result when the room sends it, or the room's refusal. Only the master can set the
/// ending state. A client that becomes master later sets it in OnFixedStep.
void Battle::OnRoomPropChanged(const RoomTable& changed) {
  const RoomValue* result = changed.Find(StringCache::ResultKey);
  // Both clients may have ended the battle at the same time. Wait for the reply to this client's own result.
  if (!result || m_client.CurrentRoom()->Properties().IsWritePending(StringCache::ResultKey)) return;
  // Null after this client has sent a result means that the room has refused it. At the start of a battle,
  // null only means that the master has cleared the property.
  if (result->IsNull()) {
    if (m_resultState != ResultState::Sent) return;
    m_resultState = ResultState::NotSent;
    if (IsMaster()) Aborted.Raise();
    return;
  }
  const RoomTable* resultTable = result->As<RoomTable>();
  if (!resultTable || std::exchange(m_resultState, ResultState::Confirmed) == ResultState::Confirmed) return;
  m_result = *resultTable;
  m_gameId = m_client.CurrentRoom()->Name();
  for (auto* side : sides) side->CacheProperties();
  if (!GSM->IsEndSquenceState()) GSM->SetGameStateEnd();
  Finished.Raise();
}

void Battle::OnMasterSwitched() {
  // Makes GetUniqueInstallationKey read the key from the room again, because the former master has used some
  // keys.
  m_lastInstallationKey = -1;
  for (auto* side : sides) {
    if (IsMaster()) side->MonsterManager.OnBecameMaster();
    side->InstallationManager.OnMasterSwitched();
  }
  KingTowerBase* king = IsMaster() ? Player.VizaField.KingTower() : nullptr;
  if (king && Opponent.photonPlayer)
    king->RecastUnconfirmedSkill(Heartbeat::MaxDeliveryMilliseconds(*Opponent.photonPlayer));
}

/// Handles an event about installations. Once the battle has started, ignores events from another active
/// member who isn't the master. Accepts events from members who are away or have left, because they may have
/// been master when they sent them.
void Battle::OnEvent(int code, const RoomTable& content, const RoomMember* sender) {
  if (!m_hasStarted) {
    m_earlyEvents.emplace_back(code, content);
  } else if (!sender || sender->IsMaster() || sender->IsLocal() || sender->IsInactive()) {
    for (auto* side : sides) side->InstallationManager.OnNetworkEvent(code, content);
  }
}

void Battle::OnFixedStep() {
  if (!m_hasStarted || !m_client.IsInRoom()) return;
  if (!GSM->IsCompleteEndState()) heartbeat.OnFixedStep();
  if (m_resultState == ResultState::Confirmed && IsMaster() && !GSM->IsEndSquenceState())
    GSM->SetGameStateEnd();
  if (IsMaster() && m_resultState == ResultState::NotSent) FinishIfDecided(*this);
  GSM->OnFixedStep();
  if (GSM->IsTotalActiveState()) {
    for (auto* side : sides) side->MonsterManager.MakeOrderedMonsters();
    for (auto* side : sides) side->VizaField.OnFixedStep();  // the dice in slot order, then the king
    for (auto* side : sides) side->BulletManager.OnFixedStep();
    for (auto* side : sides) side->MonsterManager.OnFixedStep();
    for (auto* side : sides) side->UpdateAids();
    for (auto* side : sides) side->VizaField.CommitSlotBuffs();
    OnFrame();
  }
  for (auto* side : sides) side->SendChanges();
}

void Battle::OnFrame() {
  for (auto* side : sides) side->VizaField.OnFrame(secondsPerTick);
  for (auto* side : sides) side->MonsterManager.OnFrame(secondsPerTick);
  for (auto* side : sides) side->InstallationManager.OnFrame(secondsPerTick);
}

Player* Battle::FindSide(std::string_view userId) {
  for (Viza::Player* side : sides)
    if (side->UserId() == userId) return side;
  return nullptr;
}

bool Battle::MayHaveBeenMaster(int sender) const {
  const RoomMember* member = m_client.CurrentRoom()->FindMember(sender);
  return !member || member->IsMaster() || member->IsLocal() || member->IsInactive();
}

int Battle::MillisecondsSince(int time) const {
  constexpr std::int64_t kMaxMilliseconds = 1 << 30;
  return static_cast<int>(
      std::clamp(std::int64_t{GSM->GameTimestamp()} - time, -kMaxMilliseconds, kMaxMilliseconds));
}

NetworkObject* Battle::Instantiate(std::string_view path, const RoomValues& values) {
  return static_cast<NetworkObject*>(m_client.Objects().Instantiate(path, values));
}
void Battle::Destroy(NetworkObject& object) { m_client.Objects().Destroy(object); }

std::int64_t Battle::GenerateUniqueId() {
  return std::int64_t{m_client.CurrentRoom()->LocalMember()->ActorNumber()} << 32 |
         localTotalGeneratedMonsterIndex++;
}

/// Returns an unused key. Saves some of the keys in the room's properties. A new master continues 100 keys
/// after the last saved one, because the former master may have used some of the next keys.
int Battle::GetUniqueInstallationKey() {
  static const RoomPropertyKey kKeyProperty{StringCache::InstallationUniqueIdKey};
  constexpr int kMaxKey = 1'000'000'000, kSkippedKeys = 100, kKeysPerSave = 25;
  Room& room = *m_client.CurrentRoom();
  const bool isFirst = m_lastInstallationKey < 0;
  if (isFirst)
    m_lastInstallationKey = std::clamp(room.Properties().Get<int>(kKeyProperty), 0, kMaxKey) + kSkippedKeys;
  ++m_lastInstallationKey;
  if (isFirst || m_lastInstallationKey % kKeysPerSave == 0)
    room.SetProperties({{kKeyProperty.Name(), m_lastInstallationKey}});
  return m_lastInstallationKey;
}

}  // namespace Viza
