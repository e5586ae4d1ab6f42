#include "battle/core/monsters/field_aid.h"

#include "battle/core/battle.h"
#include "battle/core/monsters/find_dice.h"
#include "battle/core/read_values.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"
#include "rules/towers/viza_type.h"

namespace Viza {

// ---- Sending aids

/// Creates an aid on all clients. `ownValues` depend on the kind of aid.
static void CreateAid(const char* path, Player& sender, FieldPosition from, Player& receiver,
                      FieldPosition to, std::initializer_list<int> ownValues) {
  RoomValues values{sender.UserId(), from.x, from.y, receiver.UserId(), to.x, to.y};
  values.insert(values.end(), ownValues.begin(), ownValues.end());
  values.push_back(sender.battle.GSM->GameTimestamp());
  sender.battle.Instantiate(path, values);
}
static void CreateAidForOtherSide(const char* path, FieldPosition from, Player& player) {
  if (const NormalTowerBase* target = PickRandomDie(*player.other))
    CreateAid(path, player, from, *player.other, target->fieldPosition, {static_cast<int>(target->vizaType)});
}

void FieldAid::StartToKill(FieldPosition from, Player& player) {
  CreateAidForOtherSide("Support/AssassinAid", from, player);
}
void FieldAid::StartToCure(FieldPosition from, Player& player) {
  CreateAidForOtherSide("Support/CureAid", from, player);
}

void FieldAid::StartToBlender(FieldPosition from, Player& player, int numOfTargets) {
  VizaList targets = FindDice(player, [](const NormalTowerBase& viza) {
    return viza.vizaType != VizaType::Blender && viza.dotCount < Constants::maxDotCount;
  });
  const int count = static_cast<int>(targets.size());
  const auto at = [&](int index) -> auto& { return targets[static_cast<std::size_t>(index)]; };
  for (int i = 0; i < count; ++i) std::swap(at(i), at(RandomNumberGen::Next(i, count)));
  for (int i = 0; i < std::min({numOfTargets, count, 2}); ++i)
    CreateAid("Support/BlenderAid", player, from, player, at(i)->fieldPosition,
              {static_cast<int>(at(i)->vizaType)});
}

void FieldAid::StartToGhost(FieldPosition from, FieldPosition to, VizaType dstTowerType, Player& player,
                            int remainingCount, bool first) {
  CreateAid("Support/GhostAid", player, from, *player.other, to,
            {static_cast<int>(dstTowerType), remainingCount, first ? 1 : 0});
}

void FieldAid::StartChange(FieldPosition from, Gimmick::Types type, ItemTypes item, Player& player) {
  if (const NormalTowerBase* target = PickRandomDie(*player.other))
    CreateAid("Support/ChangeAid", player, from, *player.other, target->fieldPosition,
              {static_cast<int>(type), static_cast<int>(item)});
}

// ---- On all clients

bool FieldAid::OnNetworkInstantiate(const RoomObjectInfo& info) {
  constexpr std::size_t kCommonValueCount = 6, kMaxValueCount = 10;
  const auto commonValues = ReadValues<std::string, int, int, std::string, int, int>(info.values);
  if (!commonValues || info.values.size() < kCommonValueCount + 2 || info.values.size() > kMaxValueCount)
    return false;
  std::array<int, kMaxValueCount - kCommonValueCount> ownValues{};
  const std::size_t count = info.values.size() - kCommonValueCount;
  for (std::size_t i = 0; i < count; ++i) {
    const int* value = info.values[kCommonValueCount + i].As<int>();
    if (!value) return false;
    ownValues[i] = *value;
  }
  const auto& [source, fromRow, fromColumn, target, toRow, toColumn] = *commonValues;
  srcPlayer = GetBattle().FindSide(source);
  if (!srcPlayer || !ReadParameters({ownValues.data(), count - 1}) ||
      GetBattle().FindSide(target) != &TargetSide())
    return false;
  dstPos = {toRow, toColumn};
  const auto* start =
      (StartsOnTargetBoard() ? TargetSide() : *srcPlayer).VizaField.FindSlot({fromRow, fromColumn});
  const auto* end = TargetSide().VizaField.FindSlot(dstPos);
  if (!start || !end) return false;
  m_startPosition = start->centre;
  m_targetPosition = end->centre;
  startServerTimestamp = ownValues[count - 1];
  m_hasShownStart = false;
  Activate(*srcPlayer);
  return true;
}

bool FieldAid::ReadParameters(std::span<const int> values) {
  dstVizaType = static_cast<VizaType>(values[0]);
  return values.size() == 1 && !NameOf(dstVizaType).empty();
}

void FieldAid::OnFixedStep() {
  if (!active) return UpdateAfterFinish();
  const int elapsed = GetBattle().MillisecondsSince(startServerTimestamp);
  const int total = static_cast<int>(GetTotalTime() * 1000);
  if (elapsed >= total) {
    Finish();
    if (!HasTakenEffectWhileAway(elapsed - total)) Arrived();
  } else if (elapsed >= 0) {
    remainedSec = GetTotalTime() - static_cast<float>(elapsed) / 1000;
    if (!std::exchange(m_hasShownStart, true)) ShowStart();
  }
}

void FieldAid::ShowStart() {
  const Look look = GetLook();
  PlaySound(look.throwSound, srcPlayer->IsPlayerSelf() ? 1 : 0.75f);
  ShowEffect("Effect/ThrowShuriken", m_startPosition);
  if (look.hasAlarm && !srcPlayer->IsPlayerSelf()) PlaySound("BossAttackAlert");
}

Player& FieldAid::TargetSide() const { return AimsAtOwnBoard() ? *srcPlayer : *srcPlayer->other; }
void FieldAid::ShowArrival(const char* sound, const char* effect) const {
  PlaySound(sound);
  if (effect) ShowEffect(effect, m_targetPosition);
}

/// Returns how to draw the aid now. The projectile rests for a moment, then flies to the target. On the way,
/// it grows and shrinks again.
Aid::Flight FieldAid::GetFlight() const {
  if (!active || !m_hasShownStart) return {};
  const Look look = GetLook();
  Flight flight{look.projectile, m_startPosition, 1, 0, look.crosshair, m_targetPosition};
  const float total = 0.85f * GetTotalTime();
  if (remainedSec > total) return flight;
  const Vec2 offset = m_targetPosition - m_startPosition;
  const float length = offset.Length(), t = (total - remainedSec) / total;
  const Vec2 direction = length > 0.00001f ? offset * (1 / length) : Vec2{};
  const float k = (t * t + 0.75f) * std::sin(std::sqrt(t) * 3.14159265f);
  const float along = std::clamp(std::pow(t, 0.33333f), 0.0f, 1.0f);
  flight.position =
      m_startPosition + offset * along + Vec2{direction.y, -direction.x} * (m_startPosition.x * k);
  flight.scale = k + 0.5f;
  return flight;
}

}  // namespace Viza
