// What other clients have written about a board. It is taken only where it makes sense: they may be broken,
// or not ours at all.
#include "battle/core/battle.h"
#include "battle/core/gimmicks/gimmick_base.h"
#include "battle/core/read_values.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/core/towers/normal_tower_base.h"
#include "rules/constants/board.h"

namespace Viza {
namespace {

constexpr int kPhases = 1'000'000;      // a kind may put several numbers into one
constexpr float kMostSlotBuff = 1'000;  // far above what any board can gather

/// Clocks of clients differ by some milliseconds; nothing comes from a far future or from before the battle.
bool IsPlausible(int time, const Battle& battle) {
  constexpr int kAhead = 10'000;
  return time >= 0 && time <= battle.GSM->GameTimestamp() + kAhead;
}

struct WrittenViza {
  int creationTime;
  VizaType type;
  int pips;
  VizaCreationType why;
};
std::optional<WrittenViza> ReadViza(const RoomValues& values, const std::string& excludedWriter,
                                    const Battle& battle) {
  const auto read = ReadValues<std::string, int, std::int16_t, std::uint8_t, std::uint8_t>(values);
  if (!read) return {};
  const auto& [writer, time, type, pips, why] = *read;
  const bool makesSense = IsPlausible(time, battle) && type >= 0 &&
                          type < static_cast<int>(VizaType::ENDOFDICES) && pips >= 1 &&
                          pips <= Constants::maxDotCount && why < kValues<VizaCreationType>.size();
  if (!makesSense || writer == excludedWriter) return {};
  return WrittenViza{time, static_cast<VizaType>(type), pips, static_cast<VizaCreationType>(why)};
}

/// The marks of a die, and when it was created.
std::optional<std::pair<int, VizaBuff::Starts>> ReadMarks(const RoomValues& values, const Battle& battle) {
  const int* creationTime = values.empty() ? nullptr : values[0].As<int>();
  if (!creationTime) return {};
  VizaBuff::Starts starts;
  starts.fill(VizaBuff::kNone);
  for (std::size_t i = 1; i + 1 < values.size(); i += 2) {
    const auto* mark = values[i].As<std::uint8_t>();
    const int* start = values[i + 1].As<int>();
    if (mark && start && *mark < starts.size() && IsPlausible(*start, battle)) starts[*mark] = *start;
  }
  return std::pair{*creationTime, starts};
}

}  // namespace

void VizaField::UpdateVizaFieldFromHashtable(const RoomTable& changes, bool isStart) {
  const Battle& battle = player.battle;
  const std::string nobody;
  const std::string& excludedWriter = isStart ? nobody : battle.Player.UserId();
  const bool decidesHere = battle.IsMaster() && !isStart;  // phases, marks and buffs

  // What was written here meanwhile comes after it, and all clients will see that.
  const auto isReplaced = [&](const std::string& key) { return !isStart && player.IsUnderWay(key); };

  const auto update = [&](std::string_view what, auto&& take) {
    for (const auto& [key, value] : changes.entries) {
      if (key.size() != what.size() + 2 || !key.starts_with(what) || isReplaced(key)) continue;
      const auto* values = value.As<RoomValues>();
      Slot* slot = FindSlot({key[what.size()] - '0', key[what.size() + 1] - '0'});
      if (values && slot) take(*slot, *values);
    }
  };
  for (const RoomEntry& entry : changes.entries) {
    const auto written = Gimmick::Arguments::TryGetFrom(entry);
    Slot* slot = written ? FindSlot(written->FieldPosition) : nullptr;
    if (!slot || written->ID == excludedWriter || isReplaced(entry.key)) continue;
    RemoveGimmickFromSlot(*slot);
    SlotToGimmick(*written);
  }
  update(StringCache::Field,
         [&](Slot& slot, const RoomValues& values) {  // what follows is meant for these dice
           const auto viza = ReadViza(values, excludedWriter, battle);
           if (!viza) return;
           LogViza("UpdateDF", slot.position, viza->type, viza->pips);
           RemoveFromSlot(slot, viza->why);
           if (viza->type == VizaType::None) return;
           AddToSlot(slot, viza->creationTime, viza->type, viza->pips, viza->why, !isStart);
           if (!isStart) CountFullViza(viza->pips, viza->why);
         });
  if (player.IsDecidedHere()) RemoveGimmicksUnderDice();
  if (!decidesHere) {
    update(StringCache::Phase, [&](Slot& slot, const RoomValues& values) {
      const auto read = ReadValues<int, int, int>(values);
      if (!read || !slot.viza) return;
      const auto& [phase, time, creationTime] = *read;
      if (phase >= 0 && phase < kPhases && IsPlausible(time, battle))
        slot.viza->SetPhase(phase, time, creationTime);
    });
    update(StringCache::VizaBuffs, [&](Slot& slot, const RoomValues& values) {
      const auto marks = ReadMarks(values, battle);
      if (marks && slot.viza && slot.viza->creationServerTimestamp == marks->first)
        slot.viza->vizaBuff.SetAllBuffs(marks->second);
    });
  }
  if (const RoomValue* trigger = changes.Find(StringCache::SkillTriggerPropertyKey);
      trigger && !player.IsPlayerSelf() && !isStart) {
    const auto* values = trigger->As<RoomValues>();
    const auto cast = values ? ReadValues<std::string, int>(*values) : std::nullopt;
    if (cast && m_king && IsPlausible(std::get<1>(*cast), battle))
      m_king->TryCastFirstSkill(std::get<1>(*cast));
  }
  if (decidesHere) return;
  bool hasChanged = false;
  update(StringCache::SlotBuffs, [&](Slot& slot, const RoomValues& values) {
    for (std::size_t i = 0; i + 1 < values.size(); i += 2) {
      const auto* type = values[i].As<std::uint8_t>();
      const auto* amount = values[i + 1].As<float>();
      if (!type || !amount || *type >= SlotBuff::kTypes || std::fabs(*amount) > kMostSlotBuff) continue;
      slot.buff.SetBuff(static_cast<SlotBuffType>(*type), *amount);
      hasChanged = true;
    }
  });
  if (hasChanged) NotifyVizaFieldUpdated();
}

}  // namespace Viza
