#include "battle/core/battle.h"
#include "rules/constants/battle.h"

// Applies debuffs to a monster, and sends its state from the master to the other client.

namespace Viza {

const Debuff* Monster::FindDebuff(DebuffTrait trait) const {
  const auto found = std::ranges::find(debuffs, trait, &Debuff::trait);
  return found == debuffs.end() ? nullptr : *found;
}

Debuff* Monster::AddDebuff(DebuffTrait trait) {
  auto& made = m_createdDebuffs[static_cast<std::size_t>(trait)];
  if (!made) made = DebuffFactory::CreateInstance(trait);
  if (!made) return nullptr;
  made->trait = trait;
  debuffs.push_back(made.get());
  return made.get();
}

void Monster::NotifyDebuffUpdated(const Debuff& debuff) {
  using enum DebuffEffectType;
  const DebuffEffectType newEffect = monsterDebuff.NotifyDebuffUpdated(debuff);
  if (newEffect == Ice1 || newEffect == Ice2 || newEffect == Ice3)
    GetBattle().Show({.kind = Cue::Sound, .name = player->IsPlayerSelf() ? "IceAttack" : "OppIceAttack"});
}

static bool CheckStunIgnoreTime(const Debuff& debuff, int tick) {
  constexpr int STUN_IGNORE_TIME = 90;
  return debuff.trait == DebuffTrait::BoxerStun && debuff.tickEnd >= 1 &&
         debuff.tickEnd + STUN_IGNORE_TIME >= tick;
}

bool Monster::ApplyDebuff(Player& applier, DebuffTrait trait, DebuffParameters parameters, int maxStack,
                          bool needToAccumulateDotCount) {
  if (!alive) return false;
  auto* existing = const_cast<Debuff*>(FindDebuff(trait));
  if (!GetBattle().IsMaster()) return !existing;
  const int tick = GetBattle().GSM->tick;
  parameters.tickStart = tick;
  parameters.appliedByOtherSide = &applier != player;
  parameters.attackBuffRate = std::clamp(parameters.attackBuffRate, 0, 255);  // sent as one byte
  if (!existing) {
    parameters.stack = 1;
    existing = AddDebuff(trait);
    existing->Set(parameters);
    NotifyDebuffUpdated(*existing);
    return true;
  }
  if (existing->active && !parameters.active) {
    existing->active = false;
    existing->stack = 0;
    existing->tickEnd = parameters.tickEnd;
  } else {
    if (CheckStunIgnoreTime(*existing, tick) || existing->stack >= maxStack) return false;
    if (needToAccumulateDotCount)
      parameters.dotCount = std::min(parameters.dotCount + existing->dotCount, 255);
    parameters.stack = std::min(existing->stack + 1, int{Constants::maxDebuffStack});
    parameters.tickEnd = existing->tickEnd;
    existing->Set(parameters);
  }
  NotifyDebuffUpdated(*existing);
  return false;
}

// ---- The stream: distance, whether the monster is blocked, hit points, number of debuffs, the debuffs, and
// the values of `WriteExtraState`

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

static StreamedDebuff ToStream(const Debuff& debuff) {
  const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
  return {.trait = static_cast<std::int16_t>(debuff.trait),
          .active = debuff.active,
          .dotCount = byte(debuff.dotCount),
          .classLevel = byte(debuff.classLevel),
          .powerUp = byte(debuff.powerUp),
          .tickStart = debuff.tickStart,
          .stack = byte(debuff.stack),
          .applier = debuff.appliedByOtherSide,
          .vizaFieldPositionXY = byte(debuff.fieldPosition.x * 10 + debuff.fieldPosition.y),
          .attackBuffRate = byte(debuff.attackBuffRate),
          .skillType = static_cast<std::uint8_t>(debuff.skillType),
          .tickEnd = debuff.tickEnd};
}
static DebuffParameters FromStream(const StreamedDebuff& streamed) {
  return {.active = streamed.active != 0,
          .dotCount = streamed.dotCount,
          .classLevel = streamed.classLevel,
          .powerUp = streamed.powerUp,
          .tickStart = streamed.tickStart,
          .stack = streamed.stack,
          .appliedByOtherSide = streamed.applier != 0,
          .fieldPosition = {streamed.vizaFieldPositionXY / 10, streamed.vizaFieldPositionXY % 10},
          .attackBuffRate = streamed.attackBuffRate,
          .skillType = static_cast<VimoSkill>(streamed.skillType),
          .tickEnd = streamed.tickEnd};
}

void Monster::SyncStream(RoomWriter& out) const {
  if (GetBattle().GSM->IsCompleteEndState()) return;
  out.Put(distance);
  out.Put(blocked);
  out.Put(HP);
  out.Put(static_cast<std::uint8_t>(debuffs.size()));
  for (const Debuff* debuff : debuffs) out.Put(ToStream(*debuff));
  WriteExtraState(out);
}

void Monster::SyncStream(RoomReader& in, std::int32_t sentAt) {
  constexpr int kMaxBattleTicks = 1 << 30;  // in ticks
  float newDistance = 0;
  bool newBlocked = false;
  std::int64_t newHP = 0;
  std::uint8_t count = 0;
  std::array<StreamedDebuff, kValues<DebuffTrait>.size()> streamed;
  if (!in.Get(newDistance) || !in.Get(newBlocked) || !in.Get(newHP) || !in.Get(count) || newDistance < 0 ||
      newHP < 0 || count >= streamed.size())
    return;
  for (std::size_t i = 0; i < count; ++i) {
    StreamedDebuff& one = streamed[i];
    if (!in.Get(one) || one.trait <= 0 || one.trait >= std::ssize(streamed) || one.tickStart < 0 ||
        one.tickStart > kMaxBattleTicks || one.tickEnd < 0 || one.tickEnd > kMaxBattleTicks)
      return;
  }
  if (!ReadExtraState(in) || !in.AtEnd()) return;

  latestSentServerTimestamp = sentAt;
  latestDistance = newDistance;
  latestHP = newHP;
  blocked = newBlocked;
  for (std::size_t i = 0; i < count; ++i) {
    const DebuffParameters received = FromStream(streamed[i]);
    auto* debuff = const_cast<Debuff*>(FindDebuff(static_cast<DebuffTrait>(streamed[i].trait)));
    if (debuff && debuff->CheckTheSameAs(received)) continue;
    if (!debuff) debuff = AddDebuff(static_cast<DebuffTrait>(streamed[i].trait));
    debuff->Set(received);
    NotifyDebuffUpdated(*debuff);
  }
  if (!beforeStarted) return;
  distance = latestDistance;
  HP = latestHP;
}

/// Prepares the monster for this client's role as master. Applies the last received hit points. Limits the
/// debuffs' ticks to the current tick, because each client counts its own ticks. Without this limit, a web or
/// stun would hold the monster for too long if the former master's count was ahead.
void Monster::OnBecameMaster() {
  if (latestSentServerTimestamp != 0) HP = latestHP;
  for (Debuff* debuff : debuffs) {
    debuff->tickStart = std::min(debuff->tickStart, GetBattle().GSM->tick);
    debuff->tickEnd = std::min(debuff->tickEnd, GetBattle().GSM->tick);
  }
}

}  // namespace Viza
