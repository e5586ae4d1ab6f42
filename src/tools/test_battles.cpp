#include "tools/test_battles.h"

#include <algorithm>

#include "battle/core/game_scene.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "player/session/online_manager.h"
#include "rules/global_common.h"
#include "tools/balance_bridge.h"

namespace Viza {

REGISTER_COMPONENT(TowerTestController);
REGISTER_COMPONENT(DungeonLevel);

/// The battle's scene stands in this one, below the panel.
static void OpenBattle(const std::string& scene) { Instantiate("scenes/" + scene); }

// ---- Duels and co-op

void TowerTestController::OnCreated() {
  ApplyDebugSetup();
  if (GameMode mode; balanceBridge->TryGet(BRIDGE_READY_GAME_MODE, mode)) gameMode = mode;
}
void TowerTestController::OnStarted() {
  OpenBattle(gameMode == GameMode::Coop ? "CoopScene" : "BattleScene");
}

void TowerTestController::SpawnBoss(BossType boss) {
  if (!GetPlayer()) return;
  GameStateInfo& state = GetPlayer()->battle.GSM->gameStateInfo;
  state.currentBoss = {boss};
  state.gameState = GameState::Boss;
  state.currentStateProgress = 0;
}

// ---- Dungeons

void DungeonLevel::OnCreated() {
  GlobalCommon::SetDungeonLevelEnv(true);
  ApplyDebugSetup();
  if (std::string id; balanceBridge->TryGet(BRIDGE_READY_DUNGEON_ID, id)) dungeonId = id;
  OnlineManager::currentDungeonId = dungeonId;
  OnlineManager::currentDungeonLevel = level;
  auto deck = NormalTowers;
  std::ranges::sort(deck, {}, &ForDebug::DeckTowerInfo::vizaType);
  if (std::ranges::adjacent_find(deck, {}, &ForDebug::DeckTowerInfo::vizaType) != deck.end())
    LogError("덱에 중복된 타워가 있읍니다");
  if (kingTower == KingTowerType::None) LogError("킹타워를 설정해야 합니다");
}
void DungeonLevel::OnStarted() {
  OpenBattle("DungeonScene");
  if (dungeonStartWave <= 1) return;
  CallAfter(this, 3, [this] {
    if (Player* player = GetPlayer()) player->battle.GSM->gameStateInfo.waveRound = dungeonStartWave - 1;
  });
}
void DungeonLevel::OnDestroyed() { GlobalCommon::SetDungeonLevelEnv(false); }

}  // namespace Viza
