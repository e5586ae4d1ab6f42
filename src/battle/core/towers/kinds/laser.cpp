#include "battle/core/battle.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

/// Charges for some seconds, then sweeps a beam along the path. The master increases the phase when a beam is
/// due, and each client then starts the beam.
class Laser : public NormalTowerBase {
  static constexpr float baseLaserChargingDuration = 10, laserStartDelay = 0.3f;  // in seconds
  static constexpr float laserAngularVelocity = 1.2f;                             // degrees per tick

  TowerStats Stats() const override { return {}; }
  AdditionalStat AdditionalAlpha() const override {
    return MakeStat(AdditionalType::LaserDamage, LaserDamage());
  }
  AdditionalStat AdditionalBeta() const override {
    return MakeStat(AdditionalType::LaserChargingDuration, UpgradeValue{GetLaserChargingDuration()},
                    Unit::Seconds);
  }
  double State() const override {
    return GetLaserChargingDuration() -
           GetBattle().secondsPerTick * static_cast<float>(ownTick - LastBeamStartTick());
  }
  VizaLook Look() const override;
  int LitLampCount() const;

  UpgradeValue<int> LaserDamage() const { return {tdFactor.bld, tdFactor.clld, tdFactor.puld}; }
  float GetLaserDuration() const {
    return ValueOf(UpgradeValue{tdFactor.bldu, tdFactor.clldu, tdFactor.puldu}, GetTowerPowerUp());
  }
  float GetLaserChargingDuration() const {
    return baseLaserChargingDuration / static_cast<float>(std::max(1, dotCount));
  }
  int ChargingTicks() const { return GetBattle().SecondsToTicks(GetLaserChargingDuration()); }
  int BeamTicks() const { return GetBattle().SecondsToTicks(GetLaserDuration()); }
  /// Returns the tick in which a beam was last due, or 0 before the first one. Calculated from the phase's
  /// time, so that clients that join late know it, too.
  int LastBeamStartTick() const {
    const Battle& battle = GetBattle();
    return phase == 0
               ? 0
               : ownTick -
                     battle.SecondsToTicks(
                         static_cast<float>(battle.MillisecondsSince(phaseUpdateServerTimestamp)) / 1000);
  }
  /// Negative while the beam may still be on.
  int TicksSinceBeam() const { return ownTick - LastBeamStartTick() - BeamTicks(); }
  /// Returns how far the next beam is charged, 0 to 1.
  float ChargedFraction() const {
    return std::clamp(static_cast<float>(TicksSinceBeam()) / static_cast<float>(ChargingTicks()), 0.0f, 1.0f);
  }

  void OnInit() override { ReduceTickToPeriod(ChargingTicks() + BeamTicks()); }
  void Remove(VizaCreationType why) override {
    NormalTowerBase::Remove(why);
    EndLaser();
  }

  void LogicSelf() override {
    const Battle& battle = GetBattle();
    if (!battle.IsMaster() || !battle.GSM->IsTimeActiveState()) return;
    if (ownTick < LastBeamStartTick() + ChargingTicks() + BeamTicks()) return;
    player->VizaField.SetVizaPhase(*this, phase + 1);
  }
  void LogicCreature() override;

  void SelectTarget();
  void AttackWithLaser();
  bool TryPointBeam(Vec2 direction);
  void ProcessDamage();
  void EndLaser() { laserActivated = false; }

  int tickLaserActivated = 0;
  std::optional<int> lastPhaseAttackWithLaser;
  bool laserActivated = false;
  std::optional<Vec2> m_target;
  int m_lastAimTick = 0;
  std::array<Vec2, 2> m_beam;  // from the die to the path
  std::int64_t laserDamage = 0;
  std::vector<std::int64_t> hits;  // ids of the monsters that this beam has hit
  const ConstantsLaserFactor& tdFactor = Tuning().towers.laser;
};
const TowerFactory::Registration<Laser> s_laser{VizaType::Laser};

void Laser::LogicCreature() {
  const Battle& battle = GetBattle();
  if (IsPrisoner() || IsSilenced()) return EndLaser();
  // Starts no beam for a phase that began before this client joined
  if (!lastPhaseAttackWithLaser) lastPhaseAttackWithLaser = phase;
  if (!laserActivated) {
    const bool isBeamDue = std::exchange(*lastPhaseAttackWithLaser, phase) != phase;
    if (isBeamDue || !battle.IsMaster()) SelectTarget();
    if (isBeamDue) AttackWithLaser();
    return;
  }
  const auto tick = static_cast<float>(ownTick), start = static_cast<float>(tickLaserActivated);
  if (start + GetLaserDuration() / battle.secondsPerTick < tick) return EndLaser();
  Vec2 direction = m_beam[1] - m_beam[0];
  if (tick >= start + laserStartDelay / battle.secondsPerTick) {
    // Turns towards the monsters behind the target. They are on the other side if the layout is mirrored.
    const Vec2 axisSigns = player->layout.axisSigns;
    const float angle = axisSigns.x * axisSigns.y * laserAngularVelocity * 0.017453292f;
    const float cos = std::cos(angle), sin = std::sin(angle);
    direction = {cos * direction.x - sin * direction.y, sin * direction.x + cos * direction.y};
  }
  if (!TryPointBeam(direction)) return EndLaser();
  ProcessDamage();
}

/// Aims at the foremost monster. If there is none, a client that isn't master keeps the target of the
/// previous tick, because the messages about the beam and the target's death may have arrived together.
void Laser::SelectTarget() {
  const auto& ordered = player->MonsterManager.OrderedMonstersByDistance();
  if (ordered.empty()) {
    if (GetBattle().IsMaster() || m_lastAimTick < ownTick - 1) m_target.reset();
    return;
  }
  m_target = ordered.back()->Position();
  m_lastAimTick = ownTick;
}

void Laser::AttackWithLaser() {
  m_beam[0] = centre;
  if (!m_target || !TryPointBeam(*m_target - m_beam[0])) return;
  laserActivated = true;
  tickLaserActivated = ownTick;
  laserDamage = BuffedDamageOf(LaserDamage(), GetTowerPowerUp());
  hits.clear();
  ProcessDamage();
}

/// Sets the end of the beam to where a beam in the given direction meets the path. Returns false if it misses
/// the path.
bool Laser::TryPointBeam(Vec2 direction) {
  const auto cross = [](Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; };
  const Vec2 start = m_beam[0], ray = direction * 10;
  for (const Path::Segment& segment : player->MonsterManager.GetPath().segments) {
    const Vec2 way = segment.direction * segment.length;
    const float determinant = cross(way, ray);
    if (determinant == 0) continue;  // parallel
    const float segmentFraction = cross(start - segment.from, ray) / determinant;
    const float rayFraction = cross(start - segment.from, way) / determinant;
    if (segmentFraction < 0 || segmentFraction > 1 || rayFraction < 0 || rayFraction > 1) continue;
    m_beam[1] = segment.from + way * segmentFraction;
    return true;
  }
  return false;
}

/// Hits the monsters at the end of the beam, each only once per beam.
void Laser::ProcessDamage() {
  for (Monster* monster : player->MonsterManager.OrderedMonstersByDistance()) {
    if (!monster->IsActive() || !monster->OverlapPoint(m_beam[1])) continue;
    if (std::ranges::find(hits, monster->Id()) != hits.end()) continue;
    hits.push_back(monster->Id());
    Strike(*monster, laserDamage);
  }
}

/// Returns 0 to 10 while the laser charges, and -10 to 0 while the beam may be on.
int Laser::LitLampCount() const {
  const int ticks = TicksSinceBeam();
  const float level = phase > 0 && ticks < 0
                          ? std::max(static_cast<float>(ticks) / static_cast<float>(BeamTicks()), -1.0f)
                          : ChargedFraction();
  return static_cast<int>(std::nearbyint(level * 10));
}

VizaLook Laser::Look() const {
  return {.strong = laserActivated,
          .litLampCount = LitLampCount(),
          .glow = TicksSinceBeam() < 0 ? 1 : std::floor(ChargedFraction() * 60) / 60,  // grows in 60 steps
          .beam = laserActivated ? m_beam.data() : nullptr};
}

}  // namespace
}  // namespace Viza
