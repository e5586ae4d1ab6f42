#include "battle/monsters/monster.h"

#include "battle/core/battle.h"
#include "battle/core/decimal.h"
#include "battle/core/read_values.h"
#include "battle/towers/king_tower_base.h"
#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

static const GamePools::Entry<Monster, MonsterType::Normal> s_normal("Enemy/Normal");
static const GamePools::Entry<Monster, MonsterType::Speed> s_speed("Enemy/Speed");
static const GamePools::Entry<Monster, MonsterType::Big> s_big("Enemy/Big");

// ---- Its life

void Monster::InstantiatePhotonObject(Player& pathOwner, std::string_view path, std::string initUserId,
                                      std::int64_t hp, int sp) {
  Battle& battle = pathOwner.battle;
  battle.Instantiate(path, {pathOwner.UserId(), std::move(initUserId), battle.GenerateUniqueId(), hp, sp});
}

bool Monster::OnNetworkInstantiate(const RoomObjectInfo& info) {
  const auto read = ReadValues<std::string, std::string, std::int64_t, std::int64_t, int>(info.values);
  if (!read) return false;
  const auto& [pathOwner, initUser, newId, hp, newSp] = *read;
  player = &GetBattle().SideOf(pathOwner);
  initPlayer = GetBattle().SideOf(initUser).owner;  // a boss belongs to nobody: Opponent on both clients
  id = newId;
  HP = fullHP = latestHP = hp;
  sp = newSp;
  atk = monsterType == MonsterType::Big || monsterType == MonsterType::Boss ? 2 : 1;
  distance = latestDistance = 0;
  latestSentServerTimestamp = 0;
  alive = beforeStarted = true;
  blocked = false;
  debuffs.clear();
  InitPhoton(info.values, 5);
  Init();
  speed = GetDefaultSpeed();
  position = player->MonsterManager.GetPath().At(distance, &currentDir);
  player->MonsterManager.Add(*this);
  return true;
}
void Monster::Init() {}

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

void Monster::OnReturnToPool() {
  GetBattle().Show(
      {.kind = Cue::Effect, .name = "Effect/DeadMonsterNormal", .at = position, .number = HP, .on = this});
  player->MonsterManager.RemoveMonster(*this);
}

// ---- What the master tells the others

struct StreamedDebuff {
  std::int16_t trait;
  std::uint8_t active, dotCount, classLevel, powerUp;
  std::int32_t tickStart;
  std::uint8_t stack, applier, vizaFieldPositionXY, attackBuffRate, skillType;
  std::int32_t tickEnd;
};
BOOST_DESCRIBE_STRUCT(StreamedDebuff, (),
                      (trait, active, dotCount, classLevel, powerUp, tickStart, stack, applier,
                       vizaFieldPositionXY, attackBuffRate, skillType, tickEnd))
struct StreamedMonster {
  float distance;
  bool blocked;
  std::int64_t HP;
  std::vector<StreamedDebuff> debuffs;
};
BOOST_DESCRIBE_STRUCT(StreamedMonster, (), (distance, blocked, HP, debuffs))

void Monster::SyncStream(RoomWriter& out) const {
  static thread_local StreamedMonster state;  // keeps its memory
  state = {distance, blocked, HP, std::move(state.debuffs)};
  state.debuffs.clear();
  const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
  for (const Debuff* debuff : debuffs)
    state.debuffs.push_back({static_cast<std::int16_t>(debuff->trait), debuff->active, byte(debuff->dotCount),
                             byte(debuff->classLevel), byte(debuff->powerUp), debuff->tickStart,
                             byte(debuff->stack), debuff->appliedByOther,
                             byte(debuff->fieldPosition.x * 10 + debuff->fieldPosition.y),
                             byte(debuff->attackBuffRate), byte(debuff->skillType), debuff->tickEnd});
  out.Put(state);
}

void Monster::SyncStream(RoomReader& in, std::int32_t sentAt) {
  StreamedMonster state;
  if (!in.Get(state) || !in.AtEnd() || state.HP < 0 || state.distance < 0) return;
  latestSentServerTimestamp = sentAt;
  latestDistance = state.distance;
  latestHP = state.HP;
  blocked = state.blocked;
  for (const StreamedDebuff& streamed : state.debuffs) {
    const auto trait = static_cast<DebuffTrait>(streamed.trait);
    if (trait == DebuffTrait::None || NameOf(trait).empty()) continue;
    auto* debuff = const_cast<Debuff*>(FindDebuff(trait));
    if (!debuff) debuff = AddDebuff(trait);
    if (!debuff) continue;
    static_cast<DebuffParameters&>(*debuff) = {
        .active = streamed.active != 0,
        .dotCount = streamed.dotCount,
        .classLevel = streamed.classLevel,
        .powerUp = streamed.powerUp,
        .tickStart = streamed.tickStart,
        .stack = streamed.stack,
        .appliedByOther = streamed.applier != 0,
        .fieldPosition = {streamed.vizaFieldPositionXY / 10, streamed.vizaFieldPositionXY % 10},
        .attackBuffRate = streamed.attackBuffRate,
        .skillType = streamed.skillType,
        .tickEnd = streamed.tickEnd};
  }
  if (!beforeStarted) return;
  distance = latestDistance;
  HP = latestHP;
}

void Monster::TakeOver() {
  if (latestSentServerTimestamp != 0) HP = latestHP;
}

// ---- Each step

void Monster::OnFixedStep() {
  debuffSlowEffect = debuffWeakEffect = 0;
  debuffParalysisEffect = debuffStunEffect = false;
  for (std::size_t i = 0; i < debuffs.size() && IsActive(); ++i) debuffs[i]->ApplyDebuff(*this);
  const float rate = 1 - std::min(Constants::maxDebuffSlowEffect, debuffSlowEffect) +
                     std::min(Constants::maxStaticSpeedUpEffect, player->StaticDebuffSpeedUp) -
                     std::min(Constants::maxStaticSlowEffect, player->StaticDebuffSlow);
  speed = debuffParalysisEffect ? 0
          : debuffStunEffect    ? 0.1f
                                : GetDefaultSpeed() * std::max(Constants::minTotalSpeedRate, rate);
  distance = blocked ? latestDistance : distance + player->battle.fixedStep * speed;
  blocked = false;
  if (IsActive()) player->InstallationManager.ActOnPath(*this);
}

void Monster::OnFrame(float frameTime) {
  const Path& path = player->MonsterManager.GetPath();
  beforeStarted = false;
  if (player->battle.IsMaster()) {
    latestDistance = distance;
    latestHP = HP;
  } else if (latestSentServerTimestamp != 0) {
    const int age = World::Current().GetClock().RoomMilliseconds() - latestSentServerTimestamp;
    const float lead = std::min(1.5f, static_cast<float>(age) / 1000) * speed;
    distance = blocked ? latestDistance
                       : distance + (latestDistance + lead - distance) * std::min(1.0f, frameTime / 0.2f);
    HP = latestHP;
  }
  position = path.At(distance, &currentDir);
  if (distance < path.totalDistance - radius || !player->battle.IsMaster()) return;
  Player& owner = *player;
  Finish(true, nullptr);
  owner.Damage(atk);
}

// ---- Damage

void Monster::Damage(std::int64_t damage, Vec2 at, bool isCritical, VizaType attByNormalTower,
                     KingTowerType attByKingTower, Player* attByPlayer) {
  if (!alive) return;
  Battle& battle = player->battle;
  float rate = debuffWeakEffect;
  if (attByPlayer) {
    rate += attByPlayer->TowerDamageIncreaseRate;
    rate += attByPlayer->HandDamageIncreaseRate.At(attByPlayer->GetHandSlot(attByNormalTower));
    if (attByKingTower != KingTowerType::None) rate += attByPlayer->KingTowerDamageIncreaseRate;
  }
  damage += TimesDecimal(rate, damage);
  battle.Show({.kind = Cue::Number,
               .name = isCritical ? "Text/CriticalDamage" : "Text/NormalDamage",
               .at = at + Vec2{0, isCritical ? 0.6f : 0.4f},
               .number = damage,
               .on = this});
  player->MonsterManager.DPSCalculator.AddDamage(battle.GSM->GameTimestamp(), damage);
  if (!battle.IsMaster()) return;
  const std::int64_t dealt = std::min(HP, damage);
  HP -= dealt;
  if (attByPlayer && attByNormalTower != VizaType::None)
    attByPlayer->AddDamageResultProperties(attByNormalTower, dealt, HP == 0);
  if (HP == 0) Kill(attByPlayer);
}

void Monster::DamageWithDelay(std::int64_t damage, bool isCritical, float seconds, VizaType attByNormalTower,
                              Player* attByPlayer) {
  player->MonsterManager.LaterHits.push_back({GetBattle().GSM->tick + GetBattle().Ticks(seconds), this, id,
                                              damage, isCritical, attByNormalTower, attByPlayer});
}

void Monster::Heal(float healRate) {
  if (!alive) return;
  const std::int64_t gain =
      std::min(fullHP, HP + static_cast<std::int64_t>(static_cast<float>(fullHP) * healRate)) - HP;
  if (gain <= 0) return;
  player->battle.Show(
      {.kind = Cue::Number, .name = "Text/BossHeal", .at = position, .number = gain, .on = this});
  if (player->battle.IsMaster()) HP += gain;
}

void Monster::Finish(bool needAddSP, Player* finishedPlayer) {
  if (!std::exchange(alive, false)) return;
  Battle& battle = player->battle;
  if (!battle.IsMaster()) return;
  Player& finisher = finishedPlayer ? *finishedPlayer : *player;
  if (monsterType == MonsterType::Boss) finisher.BossKillCount += 1;
  if (needAddSP) EarnSP(finisher);
  battle.Destroy(*this);
  if (needAddSP) player->MonsterManager.RespawnToOther(initPlayer);
}

/// Returns what skills have added. The monster keeps the raised value.
int Monster::EarnSP(Player& finishedPlayer) {
  if (finishedPlayer.AddSPEarningRate > 0)
    sp = static_cast<int>((finishedPlayer.AddSPEarningRate + 1) * static_cast<float>(sp));
  const SkillHelper::GainedSP gained =
      SkillHelper::GetSkillBuffedGainedSP(sp, finishedPlayer.VizaField.KingTower()->PassiveSkills());
  sp = gained.total;
  finishedPlayer.AddSP(sp);
  if (finishedPlayer.IsPlayerSelf() || GetBattle().IsCoopLike())
    GetBattle().Show(
        {.kind = Cue::Number, .name = "Text/GainedSP", .at = position + Vec2{0, radius}, .number = sp});
  return gained.added;
}

// ---- Debuffs

const Debuff* Monster::FindDebuff(DebuffTrait trait) const {
  const auto found = std::ranges::find(debuffs, trait, &Debuff::trait);
  return found == debuffs.end() ? nullptr : *found;
}

Debuff* Monster::AddDebuff(DebuffTrait trait) {
  auto& made = m_knownDebuffs[static_cast<std::size_t>(trait)];
  if (!made) made = TypeFactory<Debuff, DebuffTrait>::CreateInstance(trait);
  if (!made) return nullptr;
  made->trait = trait;
  debuffs.push_back(made.get());
  return made.get();
}

bool Monster::ApplyDebuff(Player& applier, DebuffTrait trait, DebuffParameters given, int maxStack,
                          bool needToAccumulateDotCount) {
  if (!alive) return false;
  auto* known = const_cast<Debuff*>(FindDebuff(trait));
  if (!player->battle.IsMaster()) return !known;
  const int tick = player->battle.GSM->tick;
  given.tickStart = tick;
  given.appliedByOther = &applier != player;
  given.attackBuffRate = std::min(given.attackBuffRate, 255);  // one byte where it is sent
  if (!known) {
    static_cast<DebuffParameters&>(*AddDebuff(trait)) = given;
    return true;
  }
  if (known->active && !given.active) {  // it is over
    known->active = false;
    known->stack = 0;
    known->tickEnd = given.tickEnd;
    return false;
  }
  constexpr int kStunIgnoreTime = 90;
  if (trait == DebuffTrait::BoxerStun && known->tickEnd >= 1 && known->tickEnd + kStunIgnoreTime >= tick)
    return false;
  if (known->stack >= maxStack) return false;
  if (needToAccumulateDotCount) given.dotCount = (given.dotCount + known->dotCount) & 255;
  given.stack = std::min(known->stack + 1, int{Constants::maxDebuffStack});
  given.tickEnd = known->tickEnd;
  static_cast<DebuffParameters&>(*known) = given;
  return false;
}

}  // namespace Viza
