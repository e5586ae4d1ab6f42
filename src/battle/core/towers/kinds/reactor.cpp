#include <numbers>

#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Satellites orbit the die, one per pip. A monster that is touched by a satellite loses a fraction of its
/// hit points.
class Reactor : public NormalTowerBase {
  static constexpr float orbitRadius = 0.9f, kFullTurn = 2 * std::numbers::pi_v<float>;

  TowerStats Stats() const override { return {1, 0, 0, tdFactor.bd, tdFactor.cld, tdFactor.pud}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::AtomicDamage, AtomicDamageRate(), Unit::Percent);
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::RotationSpeed, RotationPeriod(), Unit::Seconds);
  }
  VizaLook Look() const override {
    return {.satellites = {m_satellitePositions.data(), static_cast<std::size_t>(m_satelliteCount)}};
  }
  UpgradeValue<float> AtomicDamageRate() const { return {tdFactor.badr, tdFactor.cladr, tdFactor.puadr}; }
  UpgradeValue<float> RotationPeriod() const { return {tdFactor.brp, 0, tdFactor.purp}; }

  void OnInit() override;
  // Runs a first tick, which places the satellites, unless the die appears with a delay
  void InitSatellites() { Logic(); }
  void LogicCreature() override;
  void CheckPowerUp(int powerUp);  // adapts the orbit and its speed to the power-up
  void PlaceSatellites();
  void UpdateNearbyMonsters();
  void ProcessDamage(int powerUp);
  void AttackWithSatellite(Monster& monster, int powerUp, Vec2 at);

  // When the satellites were at `currentPhaseStartAngle`, on the battle's clock. Set again on all clients
  // when the power-up changes, because that changes the speed.
  int currentPhaseStartServerTimestamp = 0, prevPowerUp = 0;
  // Angles in radians, speed in radians per second.
  float currentPhaseStartAngle = 0, currentAngle = 0, angluarSpeed = 0;
  int m_satelliteCount = 0;
  std::array<Vec2, Constants::maxDotCount> m_satellitePositions;
  struct SatelliteInfo {
    // Ids of the monsters that the satellite touched at its latest check, and at the check before
    std::vector<std::int64_t> hits, oldHits;
  };
  std::array<SatelliteInfo, Constants::maxDotCount> satellites;
  struct NearbyMonster {
    Monster* monster;
    Vec2 at;
    float radius;
  };
  std::vector<NearbyMonster> m_nearbyMonsters;  // monsters that satellites may touch in this tick
  const ConstantsReactorFactor& tdFactor = Tuning().towers.reactor;
};
const TowerFactory::Registration<Reactor> s_reactor{VizaType::Reactor};

void Reactor::OnInit() {
  currentPhaseStartServerTimestamp = GetBattle().GSM->GameTimestamp();
  InitSatellites();
  angluarSpeed = kFullTurn / ValueOf(RotationPeriod(), GetTowerPowerUp());
}

void Reactor::LogicCreature() {
  m_satelliteCount = IsPrisoner() ? 0 : dotCount;
  if (m_satelliteCount == 0) return;
  const int powerUp = GetTowerPowerUp();
  CheckPowerUp(powerUp);
  const int age = GetBattle().GSM->GameTimestamp() - currentPhaseStartServerTimestamp;
  currentAngle = currentPhaseStartAngle + angluarSpeed * static_cast<float>(age) / 1000;
  PlaceSatellites();
  if (GetBattle().GSM->IsVizaActiveState()) ProcessDamage(powerUp);
}

void Reactor::CheckPowerUp(int powerUp) {
  // The phase is the power-up times kPowerUpFactor, plus the angle times kAngleFactor.
  constexpr int kPowerUpFactor = 100'000;
  constexpr float kAngleFactor = 10'000;
  const bool isPhaseOfOtherOrbit = phaseUpdateServerTimestamp != currentPhaseStartServerTimestamp;
  if (GetBattle().IsMaster()) {
    // Begin a new orbit if the power-up has changed. Also begin one if the received phase belongs to another
    // orbit, for example after this client has come back to the battle.
    if (powerUp == prevPowerUp && !isPhaseOfOtherOrbit) return;
    prevPowerUp = powerUp;
    currentPhaseStartAngle = std::fmod(currentAngle, kFullTurn);
    player->VizaField.SetVizaPhase(
        *this, static_cast<int>(currentPhaseStartAngle * kAngleFactor) + powerUp * kPowerUpFactor);
    currentPhaseStartServerTimestamp = phaseUpdateServerTimestamp;
  } else {
    if (!isPhaseOfOtherOrbit) return;
    prevPowerUp = phase / kPowerUpFactor;
    currentPhaseStartAngle = static_cast<float>(phase % kPowerUpFactor) / kAngleFactor;
    currentPhaseStartServerTimestamp = phaseUpdateServerTimestamp;
  }
  // The master may not have sent the power-up yet.
  const int appliedPowerUp = prevPowerUp > 0 ? prevPowerUp : powerUp;
  angluarSpeed = kFullTurn / ValueOf(RotationPeriod(), appliedPowerUp);
}

void Reactor::PlaceSatellites() {
  for (int i = 0; i < m_satelliteCount; ++i) {
    const float angle =
        kFullTurn / static_cast<float>(m_satelliteCount) * static_cast<float>(i) + currentAngle;
    m_satellitePositions[static_cast<std::size_t>(i)] =
        centre + Vec2{-std::sin(angle), std::cos(angle)} * player->layout.axisSigns * orbitRadius;
  }
}

/// Collects the monsters near enough to be hit by a satellite, so that each satellite checks only these.
void Reactor::UpdateNearbyMonsters() {
  m_nearbyMonsters.clear();
  for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance()) {
    const Vec2 at = monster->Position(), offset = at - centre;
    const float reach = orbitRadius + monster->Radius() + 0.01f;
    if (std::abs(offset.x) <= reach && std::abs(offset.y) <= reach)
      m_nearbyMonsters.push_back({monster, at, monster->Radius()});
  }
}

void Reactor::ProcessDamage(int powerUp) {
  UpdateNearbyMonsters();
  for (std::size_t i = 0; i < static_cast<std::size_t>(m_satelliteCount); ++i) {
    const Vec2 at = m_satellitePositions[i];
    if (player->VizaField.ContainsBounds(at)) continue;  // satellites over the board do no damage
    auto& [hits, oldHits] = satellites[i];
    std::swap(hits, oldHits);
    hits.clear();
    for (const auto& [monster, middle, radius] : m_nearbyMonsters) {
      if (!Monster::SquareContains(middle, radius, at) || !monster->IsActive()) continue;
      hits.push_back(monster->Id());
      if (std::ranges::find(oldHits, monster->Id()) == oldHits.end())
        AttackWithSatellite(*monster, powerUp, at);
    }
  }
}

void Reactor::AttackWithSatellite(Monster& monster, int powerUp, Vec2 at) {
  const auto damage =
      static_cast<std::int64_t>(ValueOf(AtomicDamageRate(), powerUp) * static_cast<float>(monster.HP));
  Strike(monster, {GetAttackBuffedDamage(damage), false});
  const Vec2 arm = at - centre;
  GetBattle().Show(
      {.kind = Cue::Effect, .name = "Effect/SatelliteHit", .at = at, .to = at + Vec2{-arm.y, arm.x}});
}

}  // namespace
}  // namespace Viza
