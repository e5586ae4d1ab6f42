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
constexpr int kPhases = 1'000'000;
constexpr float kMostSlotBuff = 1'000;  // larger buffs are ignored

/// Whether a time can be from this battle. Allows for differences between the clients' clocks.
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
std::optional<WrittenViza> ReadViza(const RoomValues& values, std::string_view excludedWriter,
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

/// Returns the die's creation time and its marks.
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

/// Received changes of a board.
struct VizaField::ReceivedChanges {
  VizaField& field;
  const RoomTable& changes;
  bool isStart;
  std::string_view excludedWriter = isStart ? std::string_view() : field.player.battle.Player.UserId();

  /// Whether this client has written the property, too, and the room hasn't confirmed that yet. This client's
  /// value will then replace the received one on all clients.
  bool IsReplaced(const std::string& key) const { return !isStart && field.player.IsUnconfirmed(key); }

  /// Calls `take` for each slot whose property `what` has changed, unless IsReplaced returns true for it.
  template <class Take>
  void ForEachSlot(std::string_view what, Take take) const {
    for (const auto& [key, value] : changes.entries) {
      if (key.size() != what.size() + 2 || !key.starts_with(what) || IsReplaced(key)) continue;
      const auto* values = value.As<RoomValues>();
      Slot* slot = field.FindSlot({key[what.size()] - '0', key[what.size() + 1] - '0'});
      if (values && slot) take(*slot, *values);
    }
  }
};

void VizaField::UpdateVizaFieldFromHashtable(const RoomTable& changes, bool isStart) {
  const ReceivedChanges news{*this, changes, isStart};
  // The master decides about phases, marks and buffs, so it ignores those of other clients.
  const bool decidesHere = player.battle.IsMaster() && !isStart;
  ApplyGimmicks(news);
  ApplyDice(news);  // must come before ApplyPhases and ApplyMarks, which apply to these dice
  if (player.HasAuthority()) RemoveGimmicksUnderDice();
  if (!decidesHere) {
    ApplyPhases(news);
    ApplyMarks(news);
  }
  if (!player.IsPlayerSelf() && !isStart) ApplySkill(news);
  if (!decidesHere) ApplySlotBuffs(news);
}

void VizaField::ApplyGimmicks(const ReceivedChanges& news) {
  for (const RoomEntry& entry : news.changes.entries) {
    const auto written = Gimmick::Arguments::TryGetFrom(entry);
    Slot* slot = written ? FindSlot(written->FieldPosition) : nullptr;
    if (!slot || written->ID == news.excludedWriter || news.IsReplaced(entry.key)) continue;
    RemoveGimmickFromSlot(*slot);
    SlotToGimmick(*written);
  }
}

void VizaField::ApplyDice(const ReceivedChanges& news) {
  news.ForEachSlot(StringCache::Field, [&](Slot& slot, const RoomValues& values) {
    const auto viza = ReadViza(values, news.excludedWriter, player.battle);
    if (!viza) return;
    LogViza("UpdateDF", slot.position, viza->type, viza->pips);
    RemoveFromSlot(slot, viza->why);
    if (viza->type == VizaType::None) return;
    AddToSlot(slot, viza->creationTime, viza->type, viza->pips, viza->why, !news.isStart);
    if (!news.isStart) CountFullViza(viza->pips, viza->why);
  });
}

void VizaField::ApplyPhases(const ReceivedChanges& news) {
  news.ForEachSlot(StringCache::Phase, [&](Slot& slot, const RoomValues& values) {
    const auto read = ReadValues<int, int, int>(values);
    if (!read || !slot.viza) return;
    const auto& [phase, time, creationTime] = *read;
    if (phase >= 0 && phase < kPhases && IsPlausible(time, player.battle))
      slot.viza->SetPhase(phase, time, creationTime);
  });
}

void VizaField::ApplyMarks(const ReceivedChanges& news) {
  news.ForEachSlot(StringCache::VizaBuffs, [&](Slot& slot, const RoomValues& values) {
    const auto marks = ReadMarks(values, player.battle);
    if (marks && slot.viza && slot.viza->creationServerTimestamp == marks->first)
      slot.viza->vizaBuff.SetAllBuffs(marks->second);
  });
}

void VizaField::ApplySkill(const ReceivedChanges& news) {
  const RoomValue* trigger = news.changes.Find(StringCache::SkillTriggerPropertyKey);
  const auto* values = trigger ? trigger->As<RoomValues>() : nullptr;
  const auto cast = values ? ReadValues<std::string, int>(*values) : std::nullopt;
  if (cast && m_king && IsPlausible(std::get<1>(*cast), player.battle))
    m_king->TryCastFirstSkill(std::get<1>(*cast));
}

void VizaField::ApplySlotBuffs(const ReceivedChanges& news) {
  bool hasChanged = false;
  news.ForEachSlot(StringCache::SlotBuffs, [&](Slot& slot, const RoomValues& values) {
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
