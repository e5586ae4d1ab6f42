#include "battle/core/monsters/monster.h"

#include "battle/core/battle.h"
#include "battle/core/read_values.h"
#include "engine/clock.h"
#include "rules/constants/battle.h"
#include "rules/constants/online.h"
#include "rules/for_debug.h"

namespace Viza {

static const GamePools::Registration<Monster, MonsterType::Normal> s_normal("Enemy/Normal");
static const GamePools::Registration<Monster, MonsterType::Speed> s_speed("Enemy/Speed");
static const GamePools::Registration<Monster, MonsterType::Big> s_big("Enemy/Big");

float Monster::GetDefaultSpeed() const {
  switch (monsterType) {
    case MonsterType::Speed:
      return 2 * Constants::monsterSpeed;
    case MonsterType::Big:
    case MonsterType::Boss:
      return Constants::monsterSpeed * 8 / 9;
    default:
      return Constants::monsterSpeed;
  }
}

// ---- Creation, removal and animations

void Monster::InstantiatePhotonObject(Player& attackedSide, std::string_view path, std::string initUserId,
                                      std::int64_t hp, int sp) {
  Battle& battle = attackedSide.battle;
  battle.Instantiate(path, {attackedSide.UserId(), std::move(initUserId), battle.GenerateUniqueId(), hp, sp});
}

bool Monster::OnNetworkInstantiate(const RoomObjectInfo& info) {
  id = 0;  // 0 until all values have been checked
  const auto read = ReadValues<std::string, std::string, std::int64_t, std::int64_t, int>(info.values);
  if (!read || !GetBattle().MayHaveBeenMaster(info.sender)) return false;
  const auto& [attackedUserId, initUser, newId, hp, newSp] = *read;
  Player* owner = GetBattle().FindSide(attackedUserId);
  if (!owner || newId == 0 || hp < 0 || newSp < 0 || !InitPhoton(info.values, 5)) return false;
  player = owner;
  // `initUser` is empty for a boss, so `initPlayer` is Opponent on both clients
  initPlayer = GetBattle().FindSideOrOpponent(initUser).owner;
  id = newId;
  HP = fullHP = latestHP = hp;
  sp = newSp;
  atk = monsterType == MonsterType::Big || monsterType == MonsterType::Boss ? 2 : 1;
  distance = latestDistance = 0;
  latestSentServerTimestamp = 0;
  alive = beforeStarted = true;
  blocked = false;
  imageScale = 1;
  debuffs.clear();
  monsterDebuff.Init();
  Init();
  speed = m_defaultSpeed = GetDefaultSpeed();
  // The monster has moved on while the message was on its way.
  const auto age = static_cast<float>(World::Current().GetClock().RoomMilliseconds() - info.sentAt) / 1000;
  distance += std::clamp(age, 0.0f, Constants::maxDiffTimeBetweenMasterSlave) * speed;
  m_stepEndDistance = distance;
  m_isPositionCurrent = false;
  player->MonsterManager.Add(*this);
  return true;
}

void Monster::OnReturnToPool() {
  const bool wasAlive = std::exchange(alive, false);
  if (id == 0) return;  // OnNetworkInstantiate has refused this monster
  player->MonsterManager.RemoveMonster(*this);
  const GameStateMachine& GSM = *GetBattle().GSM;
  if (GSM.IsEndSquenceState()) return;
  if (wasAlive) ShowInstantDeathIfSniped();  // Finish may have shown it already
  // At the end of a round, the remaining monsters are removed without being killed.
  const bool isCleared = GSM.IsFightOver() || (GSM.Is(GameState::Boss) &&
                                               GSM.gameStateInfo.currentStateProgress < PhaseStep::Fighting);
  if (!isCleared) {
    HP = 0;
    ShowGainedSPUnlessMaster();
  }
  ShowDeath();
}

void Monster::ShowDeath() const {
  GetBattle().Show({.kind = Cue::Effect,
                    .name = "Effect/DeadMonsterNormal",
                    .at = Position(),
                    .number = HP,
                    .shownOn = this});
}
void Monster::PlayAnimation(const char* trigger) const {
  GetBattle().Show({.kind = Cue::Animation, .name = trigger, .shownOn = this});
}

// ---- Each step

void Monster::OnFixedStep() {
  debuffSlowEffect = debuffWeakEffect = 0;
  debuffParalysisEffect = debuffStunEffect = false;
  for (std::size_t i = 0; i < debuffs.size() && IsActive(); ++i) debuffs[i]->ApplyDebuff(*this);
  if (!IsActive()) return;  // killed by a debuff
  Walk();
  SetBlocked(false);
  player->InstallationManager.ActOnPath(*this);
  // The distance before this step decides, as for the lists of the partner's targets. Otherwise, a mine would
  // explode under a new monster without hurting it.
  if (IsActive() && GetBattle().IsCoopLike() &&
      latestDistance >= player->other->MonsterManager.CoopMaxDistanceUntilOwn())
    player->other->InstallationManager.ActOnPath(*this);
}

void Monster::Walk() {
  const float rate = 1 - std::min(Constants::maxDebuffSlowEffect, debuffSlowEffect) +
                     std::min(Constants::maxStaticSpeedUpEffect, player->StaticDebuffSpeedUp) -
                     std::min(Constants::maxStaticSlowEffect, player->StaticDebuffSlow);
  speed = debuffParalysisEffect ? 0
          : debuffStunEffect    ? 0.1f
                                : m_defaultSpeed * std::max(Constants::minTotalSpeedRate, rate);
  if (ForDebug::devSingleMode)
    speed = std::max(Constants::minTotalSpeedRate, speed + Constants::DevMonsterSpeed());
  distance = blocked ? latestDistance : distance + GetBattle().secondsPerTick * speed;
}

/// Blocks or releases the monster. On a client that isn't master, it stays blocked until an update from the
/// master releases it.
void Monster::SetBlocked(bool value) {
  if (value || (blocked && GetBattle().IsMaster())) blocked = value;
}

void Monster::UpdatePosition() const {
  position = player->MonsterManager.GetPath().At(m_stepEndDistance, &currentDir);
  m_isPositionCurrent = true;
}

bool Monster::HasReachedEnd() const { return distance >= player->MonsterManager.TotalDistance() - Radius(); }

void Monster::OnFrame(float frameTime) {
  const Battle& battle = GetBattle();
  beforeStarted = false;
  if (battle.IsMaster()) {
    latestDistance = distance;
    latestHP = HP;
  } else if (latestSentServerTimestamp != 0) {
    const auto age =
        static_cast<float>(World::Current().GetClock().RoomMilliseconds() - latestSentServerTimestamp) / 1000;
    const float lead = std::min(Constants::maxDiffTimeBetweenMasterSlave, age) * speed;
    const float correctionFraction = std::clamp(frameTime / Constants::networkLerpTime, 0.0f, 1.0f);
    distance = blocked ? latestDistance : distance + (latestDistance + lead - distance) * correctionFraction;
    HP = latestHP;
  }
  m_stepEndDistance = distance;
  m_isPositionCurrent = false;
  if (!HasReachedEnd() || !battle.IsMaster()) return;
  if (!battle.GSM->IsTotalActiveState()) return;  // another monster may have just ended the battle
  Player& owner = *player;
  if (!battle.IsCoopLike()) {
    Finish(true, nullptr);
  } else if (atk == 0) {
    GetBattle().Destroy(*this);
  }
  owner.Damage(atk);
}

}  // namespace Viza
