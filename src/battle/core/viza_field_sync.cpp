// Applies a board's properties as received from the room. Invalid values are ignored, because another client
// may be faulty or manipulated.
#include "battle/core/battle.h"
#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/read_values.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/board.h"
#include "rules/towers/viza_type.h"

namespace Viza {
namespace {

// Phases must be below this. The limit is high because the Reactor combines two numbers in its phase.
constexpr int kPhaseLimit = 1'000'000;
constexpr float kMaxSlotBuff = 1'000;  // larger buffs are ignored

/// Whether a time can be from this battle. Allows for differences between the clients' clocks.
bool IsPlausibleTime(int time, const Battle& battle) {
  constexpr int kMaxClockDifferenceMs = 10'000;
  return time >= 0 && time <= battle.GSM->GameTimestamp() + kMaxClockDifferenceMs;
}

struct ReceivedViza {
  int creationTime;
  VizaType type;
  int pips;
  VizaCreationType why;
};
std::optional<ReceivedViza> ReadViza(const RoomValues& values, std::string_view excludedWriter,
                                     const Battle& battle) {
  const auto read = ReadValues<std::string, int, std::int16_t, std::uint8_t, std::uint8_t>(values);
  if (!read) return {};
  const auto& [writer, time, type, pips, why] = *read;
  const bool isValid = IsPlausibleTime(time, battle) && type >= 0 &&
                       type < static_cast<int>(VizaType::ENDOFDICES) && pips >= 1 &&
                       pips <= Constants::maxDotCount && why < kValues<VizaCreationType>.size();
  if (!isValid || writer == excludedWriter) return {};
  return ReceivedViza{time, static_cast<VizaType>(type), pips, static_cast<VizaCreationType>(why)};
}

/// Returns the die's creation time and its buffs.
std::optional<std::pair<int, VizaBuff::StartTimes>> ReadVizaBuffs(const RoomValues& values,
                                                                  const Battle& battle) {
  const int* creationTime = values.empty() ? nullptr : values[0].As<int>();
  if (!creationTime) return {};
  VizaBuff::StartTimes starts;
  starts.fill(VizaBuff::kNoTime);
  for (std::size_t i = 1; i + 1 < values.size(); i += 2) {
    const auto* buff = values[i].As<std::uint8_t>();
    const int* start = values[i + 1].As<int>();
    if (buff && start && *buff < starts.size() && IsPlausibleTime(*start, battle)) starts[*buff] = *start;
  }
  return std::pair{*creationTime, starts};
}

}  // namespace

/// Received changes of a board.
struct VizaField::ReceivedChanges {
  VizaField& field;
  const RoomTable& changes;
  bool isInitial;
  std::string_view excludedWriter = isInitial ? std::string_view() : field.player.battle.Player.UserId();

  /// Whether this client has written the property, too, and the room hasn't confirmed that yet. This client's
  /// value will then replace the received one on all clients.
  bool HasNewerLocalValue(const std::string& key) const {
    return !isInitial && field.player.IsUnconfirmed(key);
  }

  /// Calls `apply` for each slot whose `property` has changed, unless HasNewerLocalValue returns true for
  /// it.
  template <class Apply>
  void ForEachSlotToUpdate(std::string_view property, Apply apply) const {
    for (const auto& [key, value] : changes.entries) {
      if (key.size() != property.size() + 2 || !key.starts_with(property) || HasNewerLocalValue(key))
        continue;
      const auto* values = value.As<RoomValues>();
      Slot* slot = field.FindSlot({key[property.size()] - '0', key[property.size() + 1] - '0'});
      if (values && slot) apply(*slot, *values);
    }
  }
};

void VizaField::UpdateVizaFieldFromHashtable(const RoomTable& changes, bool isInitial) {
  const ReceivedChanges received{*this, changes, isInitial};
  // The master decides about phases and buffs, so it ignores those of other clients.
  const bool keepsOwnValues = player.battle.IsMaster() && !isInitial;
  ApplyGimmicks(received);
  ApplyDice(received);  // must come before ApplyPhases and ApplyVizaBuffs, which apply to these dice
  if (player.HasAuthority()) RemoveGimmicksUnderDice();
  if (!keepsOwnValues) {
    ApplyPhases(received);
    ApplyVizaBuffs(received);
  }
  if (!player.IsPlayerSelf() && !isInitial) ApplySkill(received);
  if (!keepsOwnValues) ApplySlotBuffs(received);
}

void VizaField::ApplyGimmicks(const ReceivedChanges& received) {
  for (const RoomEntry& entry : received.changes.entries) {
    const auto written = Gimmick::Arguments::TryGetFrom(entry);
    Slot* slot = written ? FindSlot(written->FieldPosition) : nullptr;
    if (!slot || written->ID == received.excludedWriter || received.HasNewerLocalValue(entry.key)) continue;
    RemoveGimmickFromSlot(*slot);
    SlotToGimmick(*written);
  }
}

void VizaField::ApplyDice(const ReceivedChanges& received) {
  received.ForEachSlotToUpdate(StringCache::Field, [&](Slot& slot, const RoomValues& values) {
    const auto viza = ReadViza(values, received.excludedWriter, player.battle);
    if (!viza) return;
    LogViza("UpdateDF", slot.position, viza->type, viza->pips);
    RemoveFromSlot(slot, viza->why);
    if (viza->type == VizaType::None) return;
    AddToSlot(slot, viza->creationTime, viza->type, viza->pips, viza->why, !received.isInitial);
    if (!received.isInitial) RecordIfAllPips(viza->pips, viza->why);
  });
}

void VizaField::ApplyPhases(const ReceivedChanges& received) {
  received.ForEachSlotToUpdate(StringCache::Phase, [&](Slot& slot, const RoomValues& values) {
    const auto read = ReadValues<int, int, int>(values);
    if (!read || !slot.viza) return;
    const auto& [phase, time, creationTime] = *read;
    if (phase >= 0 && phase < kPhaseLimit && IsPlausibleTime(time, player.battle))
      slot.viza->SetPhase(phase, time, creationTime);
  });
}

void VizaField::ApplyVizaBuffs(const ReceivedChanges& received) {
  received.ForEachSlotToUpdate(StringCache::VizaBuffs, [&](Slot& slot, const RoomValues& values) {
    const auto buffs = ReadVizaBuffs(values, player.battle);
    if (buffs && slot.viza && slot.viza->creationServerTimestamp == buffs->first)
      slot.viza->vizaBuff.SetAllBuffs(buffs->second);
  });
}

void VizaField::ApplySkill(const ReceivedChanges& received) {
  const RoomValue* trigger = received.changes.Find(StringCache::SkillTriggerPropertyKey);
  const auto* values = trigger ? trigger->As<RoomValues>() : nullptr;
  const auto cast = values ? ReadValues<std::string, int>(*values) : std::nullopt;
  if (cast && m_king && IsPlausibleTime(std::get<1>(*cast), player.battle))
    m_king->TryCastFirstSkill(std::get<1>(*cast));
}

void VizaField::ApplySlotBuffs(const ReceivedChanges& received) {
  bool hasChanged = false;
  received.ForEachSlotToUpdate(StringCache::SlotBuffs, [&](Slot& slot, const RoomValues& values) {
    for (std::size_t i = 0; i + 1 < values.size(); i += 2) {
      const auto* type = values[i].As<std::uint8_t>();
      const auto* amount = values[i + 1].As<float>();
      if (!type || !amount || *type >= SlotBuff::kTypeCount || std::fabs(*amount) > kMaxSlotBuff) continue;
      slot.buff.SetBuff(static_cast<SlotBuffType>(*type), *amount);
      hasChanged = true;
    }
  });
  if (hasChanged) NotifyVizaFieldUpdated();
}

}  // namespace Viza
