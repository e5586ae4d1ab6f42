// The player's summon points and hit points, summoning and power-ups.
#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/for_debug.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {

// ---- Summoning

bool Player::IsSummonable() const {
  const GameStateMachine& GSM = *battle.GSM;
  if (battle.gameType == GameType::Tutorial && !VizaField.HasTutorialSummon()) return false;
  if (battle.gameType == GameType::Online && GSM.pause) return false;
  return CanWriteAsOwner() && GSM.gameStateInfo.gameState > GameState::SelectingBoss && SP() >= SCost;
}

bool Player::Summon() {
  if (!IsSummonable() || summonableDices.empty()) return false;
  if (!VizaField.Summon(1, VizaCreationType::PlayerSummon)) return false;
  AddPlayerAction(PlayerActionType::Summon, SCost);
  NormalTowerSummonedCount += 1;
  SPMine = SPMine - SCost;  // may become negative, because the player can also spend the points in SPMaster
  if (!ForDebug::devSingleMode) {
    SCost += Constants::costIncrementForSummon;
  } else if (battle.gameMode != GameMode::Dungeon) {
    other->VizaField.Summon(1, VizaCreationType::PlayerSummon);
  }
  if (!std::exchange(hasSummonedAtLeastOnce, true)) FirstTowerSummoned.Raise();
  return true;
}

bool Player::HasSummonedAtLeastOnce() const {
  return hasSummonedAtLeastOnce || battle.gameType == GameType::Dev;
}

int Player::UsedSP() const {
  const int summons = SCost / Constants::costIncrementForSummon - 1;
  return SCost * summons / 2;
}

VizaType Player::GetRandomViza(VizaType excluded) {
  if (ForDebug::DevSummonOnly != VizaType::None) return ForDebug::DevSummonOnly;
  if (HasViza(nextRandomVizaType)) return std::exchange(nextRandomVizaType, VizaType::None);
  std::array<VizaType, Constants::handVizaCount> choice;
  const auto end = std::ranges::remove_copy(summonableDices, choice.begin(), excluded).out;
  return choice[static_cast<std::size_t>(RandomNumberGen::Next(static_cast<int>(end - choice.begin())))];
}

// ---- Power-ups

void Player::PowerUp(int slot, bool chargesOnly) {
  const GameStateMachine& GSM = *battle.GSM;
  const VizaType type = GetVizaType(slot);
  if (battle.gameType == GameType::Tutorial && !IsPowerUpEnabled(type)) return;
  if (!CanWriteAsOwner() || GSM.Is(GameState::Waiting) || !HasSummonedAtLeastOnce()) return;
  if (battle.gameType == GameType::Online && GSM.pause) return;
  const int cost = GetPowerUpCost(slot);
  if (cost == 0 || SP() < cost) return;
  AddPlayerAction(PlayerActionType::PowerUp, cost, type);
  SPMine = SPMine - cost;
  if (chargesOnly) return;
  HandPowerUp[slot] += 1;
  PowerUpCount += 1;
  battle.Show({.kind = Cue::Sound, .name = "PowerUpClick"});
  if (GetFieldTowerCount(slot) > 0) battle.Show({.kind = Cue::Sound, .name = "PowerUp"});
}

int Player::GetPowerUpCost(int slot) const {
  const auto level = static_cast<std::size_t>(HandPowerUp.At(slot));
  return level >= 1 && level <= Constants::powerUpCost.size() ? Constants::powerUpCost[level - 1] : 0;
}

// ---- Summon points and hit points

static int ClampedSPSum(std::int64_t points, int amount) {
  return static_cast<int>(std::clamp<std::int64_t>(points + amount, -Constants::MaxSP, Constants::MaxSP));
}
void Player::AddSP(int amount) {
  if (battle.IsMaster()) SPMaster = ClampedSPSum(SPMaster, amount);
}
void Player::AddSPMine(int amount) { SPMine = ClampedSPSum(SPMine, amount); }

void Player::Damage(int damage) {
  if (damage <= 0 || !battle.IsMaster() || !photonPlayer) return;
  if (battle.IsCoopLike()) {
    if (battle.gameMode == GameMode::Dungeon) HP = 0, other->HP = 0;
    return battle.Finish(nullptr, false);
  }
  if (KingTowerBase* king = VizaField.KingTower()) king->ShowHitEffect();
  HP = std::max(0, HP - damage);
}

}  // namespace Viza
