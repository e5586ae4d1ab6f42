#include "battle/core/battle.h"

#include "online/rooms/room_client.h"

namespace Viza {

Battle::Battle(GameType type, GameMode mode, std::unique_ptr<GameStateMachine> machine)
    : gameType(type),
      gameMode(mode),
      GSM(std::move(machine)),
      Player(*this, Owner::Player),
      Opponent(*this, Owner::Opponent),
      m_client(RoomClient::Instance()) {
  GSM->battle = this;
}

Battle::~Battle() { m_client.Objects().SetPool(nullptr); }
void Battle::Start() { m_client.Objects().SetPool(&GamePools); }

void Battle::Finish(Viza::Player*, bool) { GSM->SetGameStateEnd(); }

void Battle::OnFixedStep() {
  GSM->OnFixedStep();
  if (GSM->IsTotalActiveState()) {
    for (auto* side : sides) side->MonsterManager.MakeOrderedMonsters();
    for (auto* side : sides) side->VizaField.OnFixedStep();  // towers: slot by slot, then the king
    for (auto* side : sides) side->BulletManager.OnFixedStep();
    for (auto* side : sides) side->MonsterManager.OnFixedStep();
    for (auto* side : sides) side->MoveAids();
    for (auto* side : sides) side->VizaField.CommitSlotBuffs();
    OnFrame();
  }
  for (auto* side : sides) side->TellChanges();
}

void Battle::OnFrame() {
  for (auto* side : sides) side->VizaField.OnFrame(fixedStep);
  for (auto* side : sides) side->MonsterManager.OnFrame(fixedStep);
  for (auto* side : sides) side->InstallationManager.OnFrame(fixedStep);
}

bool Battle::IsMaster() const { return m_client.IsMaster(); }

NetworkObject* Battle::Instantiate(std::string_view path, const RoomValues& values) {
  return static_cast<NetworkObject*>(m_client.Objects().Instantiate(path, values));
}
void Battle::Destroy(NetworkObject& object) { m_client.Objects().Destroy(object); }

std::int64_t Battle::GenerateUniqueId() {
  return std::int64_t{m_client.CurrentRoom()->LocalMember()->ActorNumber()} << 32 |
         localTotalGeneratedMonsterIndex++;
}

int Battle::GetUniqueInstallationKey() {
  static const RoomKey kKey("installationKey");
  Room& room = *m_client.CurrentRoom();
  if (m_installationKey < 0) m_installationKey = room.Properties().Get<int>(kKey) + 100;
  room.SetProperties({{kKey.Name(), ++m_installationKey}});
  return m_installationKey;
}

}  // namespace Viza
