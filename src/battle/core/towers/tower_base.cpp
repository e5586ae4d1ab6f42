#include "battle/core/towers/tower_base.h"

#include "battle/core/battle.h"
#include "engine/log.h"
#include "rules/constants/battle.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"

namespace Viza {

static constexpr int kMaxTicksPerStep = Constants::maxVizaLogicTick;

static int MillisecondsToTicks(int milliseconds, float secondsPerTick) {
  return static_cast<int>(static_cast<float>(milliseconds) / secondsPerTick / 1000);
}

Battle& TowerBase::GetBattle() const { return player->battle; }

void TowerBase::Init(Player& side, FieldPosition at, Vec2 slotCentre, int creationTime) {
  player = &side;
  fieldPosition = at;
  centre = slotCentre;
  creationServerTimestamp = phaseUpdateServerTimestamp = creationTime;
  startEnvTickCount = GetBattle().GSM->GameTimestamp();
  ownTick = MillisecondsToTicks(startEnvTickCount - creationServerTimestamp, GetBattle().secondsPerTick);
  OnInit();
  startOwnTick = ownTick;  // set after OnInit, which may change ownTick
}

void TowerBase::OnFixedStep() {
  const GameStateMachine& GSM = *GetBattle().GSM;
  const int target =
      startOwnTick + MillisecondsToTicks(GSM.GameTimestamp() - startEnvTickCount, GetBattle().secondsPerTick);
  if (target - ownTick > kMaxTicksPerStep) {
    ownTick = target - kMaxTicksPerStep;
    LogWarning("Too many Logic Tick");
    player->VizaField.NotifyVizaFieldUpdated();  // the tower may have become ready in a skipped tick
  }
  for (; ownTick <= target; ++ownTick) {
    if (waitingCreationTickCount != 0 && ownTick == waitingCreationTickCount)
      player->VizaField.NotifyVizaFieldUpdated();
    Logic();
    if (m_removedInTick != kNotRemoved) return;  // the tower has removed itself
  }
}

void TowerBase::Remove(VizaCreationType) { m_removedInTick = GetBattle().GSM->tick; }
bool TowerBase::CanBeDeleted() const {
  return m_removedInTick != kNotRemoved &&
         GetBattle().GSM->tick > m_removedInTick + GetBattle().ticksPerSecond;
}

void TowerBase::SetPhase(int newPhase, int time, int creationTime) {
  if (creationTime != creationServerTimestamp) return;
  phase = newPhase;
  phaseUpdateServerTimestamp = time;
}

// ---- Stats

float TowerBase::GetCoolTime(int powerUp) const {
  const TowerStats stats = Stats();
  return ValueOf<float>({stats.BaseCoolTime, stats.ClassLevelCoolTime, stats.PowerUpCoolTime}, powerUp);
}
std::int64_t TowerBase::GetDamage(int powerUp) const {
  const TowerStats stats = Stats();
  return BuffedDamageOf({stats.BaseDamage, stats.ClassLevelDamage, stats.PowerUpDamage}, powerUp);
}
int TowerBase::GetDefaultDamage() const {
  const TowerStats stats = Stats();
  return stats.BaseDamage + stats.ClassLevelDamage * (classLevel - 1);
}

std::int64_t TowerBase::ToDamagePerSecond(double damage, int powerUp) const {
  const double coolTime = GetRealCoolTime(powerUp);
  return coolTime > 0 ? static_cast<std::int64_t>(damage / coolTime) : 0;
}

TowerBase::Hit TowerBase::CriticalizeDamage(const Player& player, std::int64_t damage,
                                            float additionalCriticalRate) {
  const double rate{Constants::basicCriticalRate + player.AddCriticalRate + additionalCriticalRate};
  const std::int64_t percent = player.CriticalDamage + player.AddCriticalDamage;
  if (player.battle.gameType == GameType::TowerBalance) {  // uses the average of normal and critical hits
    const double more = std::clamp(rate, 0.0, 1.0) * static_cast<double>(percent - 100) / 100;
    // The result is rounded up or down at random, so that fractions of weak hits count.
    const double average = static_cast<double>(damage) * (1 + more);
    return {static_cast<std::int64_t>(average + RandomNumberGen::NextDouble()), false};
  }
  if (RandomNumberGen::NextDouble() > rate) return {damage, false};
  return {static_cast<std::int64_t>(static_cast<double>(damage * percent) / 100.0), true};
}

// ---- Shooting

void TowerBase::Logic() {
  if (IsCreatedAndReady()) LogicSelf();
}

void TowerBase::LogicSelf() {
  if (!GetBattle().GSM->CanTowersShoot()) return;
  const int powerUp = GetTowerPowerUp();
  const float interval =
      std::max(GetRealCoolTime(powerUp), Constants::minCoolTime) / GetBattle().secondsPerTick;
  const int shots = CountShotsInThisTick(interval);
  if (shots <= 0) return;
  Monster* monster = SelectMonster();
  for (int shot = 0; shot < shots; ++shot) Fire(0, monster, powerUp);
}

/// Returns the monster that has come furthest, or null if there is none.
Monster* TowerBase::SelectMonster() {
  return FindLastAliveIn(player->MonsterManager.OrderedMonstersByDistance(),
                         [](const Monster&) { return true; });
}

float TowerBase::AngleTo(Vec2 target) const {
  const Vec2 offset = target - centre;
  return std::atan2(-offset.x, offset.y) * 57.29578f;
}
Vec2 TowerBase::DirectionFromAngle(float degrees) {
  const float angle = degrees * 0.017453293f;
  return {-std::sin(angle), std::cos(angle)};
}

// ---- Sounds and effects

void TowerBase::PlaySound(const char* name, float volume) const {
  GetBattle().Show({.kind = Cue::Sound, .name = name, .volumeOrScale = volume});
}
void TowerBase::PlaySound(const char* ownSound, const char* opponentSound, float volume) const {
  PlaySound(player->IsPlayerSelf() ? ownSound : opponentSound, volume);
}
void TowerBase::ShowEffect(const char* pool, Vec2 at, float size) const {
  GetBattle().Show({.kind = Cue::Effect, .name = pool, .at = at, .volumeOrScale = size});
}
void TowerBase::PlayAnimation(const char* trigger, int pipIndex) const {
  GetBattle().Show({.kind = Cue::Animation, .name = trigger, .number = pipIndex, .shownOn = this});
}

}  // namespace Viza
