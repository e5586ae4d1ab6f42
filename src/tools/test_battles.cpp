#include "tools/test_battles.h"

#include <algorithm>
#include <filesystem>

#include "battle/scene/game_scene.h"
#include "engine/device/whole_file.h"
#include "engine/format.h"
#include "engine/log.h"
#include "player/session/current_game.h"
#include "rules/global_common.h"
#include "rules/waves/dungeon_wave_info.h"
#include "tools/balance_bridge.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(TowerTestController);
REGISTER_COMPONENT(DungeonLevel);

static constexpr int kLastBoss = static_cast<int>(BossType::Reinforcer);

// ---- Duels and co-op

void TowerTestController::OnCreated() {
  ApplyDebugSetup();
  if (GameMode mode; testBattleBridge->TryGet(BRIDGE_READY_GAME_MODE, mode)) gameMode = mode;
  currentGameMode = gameMode;
}
void TowerTestController::OnStarted() {
  OpenBattleThenReturn(gameMode == GameMode::Coop ? "CoopScene" : "BattleScene");
}

void TowerTestController::SpawnBoss() {
  if (!GetPlayer() || gameMode != GameMode::Battle || !GetPlayer()->battle.GSM->Is(GameState::Wave)) return;
  for (Player* side : GetPlayer()->battle.sides) side->MonsterManager.Clear();
  GameStateInfo& state = GetPlayer()->battle.GSM->gameStateInfo;
  state.currentBoss = {selectedBoss};
  state.gameState = GameState::Boss;
  state.currentStateProgress = PhaseStep::Entered;
}
void TowerTestController::SetWaveRound(int round) {
  if (GetPlayer()) GetPlayer()->battle.GSM->gameStateInfo.waveRound = std::max(1, round);
}

/// Draws buttons that change the wave's number. In duels, also draws buttons that select a boss and let it
/// appear.
void TowerTestController::DrawExtraButtons(Box at) {
  if (!GetPlayer()) return;
  const float line = at.height / 4, third = at.width / 3;
  const int round = GetPlayer()->battle.GSM->gameStateInfo.waveRound;
  if (DrawButton({at.x, at.y, third, line}, "−")) SetWaveRound(round - 1);
  DrawLabel({at.x + third, at.y, third, line}, ToText(round));
  if (DrawButton({at.x + 2 * third, at.y, third, line}, "+")) SetWaveRound(round + 1);
  if (gameMode != GameMode::Battle) return;
  if (DrawButton({at.x, at.y + 1.2f * line, at.width, 1.7f * line}, "", UIPools::GetBossSprite(selectedBoss)))
    selectedBoss = static_cast<BossType>(static_cast<int>(selectedBoss) % kLastBoss + 1);
  if (DrawButton({at.x, at.y + 3 * line, at.width, line}, "Boss")) SpawnBoss();
}

// ---- Dungeons

void DungeonLevel::OnCreated() {
  GlobalCommon::SetDungeonLevelEnv(true);
  ApplyDebugSetup();
  if (std::string id; testBattleBridge->TryGet(BRIDGE_READY_DUNGEON_ID, id)) dungeonId = id;
  currentGameMode = GameMode::Dungeon;
  currentDungeonId = dungeonId;
  currentDungeonLevel = level;
  auto deck = NormalTowers;
  std::ranges::sort(deck, {}, &ForDebug::DeckTowerInfo::vizaType);
  if (std::ranges::adjacent_find(deck, {}, &ForDebug::DeckTowerInfo::vizaType) != deck.end())
    LogError("덱에 중복된 타워가 있읍니다");
  if (kingTower == KingTowerType::None) LogError("킹타워를 설정해야 합니다");
}
/// Returns the contents of the dungeon's local wave file, or an empty string if there is none. The file is in
/// the folder `Tools/waveInfo`, beside the data folder.
std::string DungeonLevel::LoadLocalJson() const {
  const std::filesystem::path folder = World::Current().Settings().dataFolder.parent_path();
  return ReadWholeFile(folder / "Tools/waveInfo" / ("wave_info_" + dungeonId + "_dev.json")).value_or("");
}

/// Opens the dungeon. Uses the local wave file if there is one, so that developers can test waves before they
/// are published.
void DungeonLevel::OnStarted() {
  OpenBattleThenReturn("DungeonScene");
  if (const std::string local = LoadLocalJson(); !local.empty()) {
    std::string problem;
    if (auto waves = DungeonWaveInfo::FromJson(local, &problem))
      GameScene::Instance()->battle->dungeonWaves = std::make_shared<DungeonWaveInfo>(std::move(*waves));
    else
      LogError(problem);
  }
  if (dungeonStartWave <= 1) return;
  CallAfter(this, 3, [this] {
    if (Player* player = GetPlayer()) player->battle.GSM->gameStateInfo.waveRound = dungeonStartWave - 1;
  });
}
void DungeonLevel::OnDestroyed() { GlobalCommon::SetDungeonLevelEnv(false); }

}  // namespace Viza
