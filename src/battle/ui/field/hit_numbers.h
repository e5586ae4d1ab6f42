#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <string_view>
#include <vector>

#include "battle/core/cue.h"

namespace Viza {

/// Combines hits on the same monster in quick succession into one number. Gains in the same place, such as
/// SP, are combined in the same way. Delays numbers that would cover another one.
class HitNumbers {
 public:
  /// Between two numbers of the same kind on a monster.
  static constexpr float kMinIntervalSeconds = 0.25f;

  void Add(const Cue& hit) {
    for (PendingNumber& pending : m_pendingNumbers)
      if (CanCombine(pending.cue, hit)) {
        pending.cue.number += hit.number;
        pending.cue.at = hit.at;
        pending.lastHitAt.reset();
        return;
      }
    m_pendingNumbers.push_back({hit, 0, {}});
  }
  /// Calls `show` for each number that is due. The first hit after a pause is due at once. `positionOf`
  /// returns the current position of a cue's number, which follows its monster. Hits that find no free space
  /// in time are dropped.
  template <class ShowNumber, class PositionOf>
  void ShowDueNumbers(double now, const ShowNumber& show, const PositionOf& positionOf) {
    std::erase_if(m_shownNumbers, [now](const ShownNumber& number) { return now >= number.shownUntil; });
    for (ShownNumber& number : m_shownNumbers) number.at = positionOf(number.cue);
    std::erase_if(m_pendingNumbers, [&](PendingNumber& pending) {
      if (!pending.lastHitAt) pending.lastHitAt = now;
      if (now < pending.dueAt) return false;
      if (pending.cue.number == 0 || (pending.cue.shownOn && now - *pending.lastHitAt > kMaxHitWaitSeconds))
        return true;
      const Vec2 at = positionOf(pending.cue), size = SizeOf(pending.cue);
      if (OverlapsShownNumber(at, size)) return false;
      m_shownNumbers.push_back(
          {pending.cue, at, size, now + (pending.cue.shownOn ? kHitVisibleSeconds : kGainVisibleSeconds)});
      show(pending.cue);
      pending.cue.number = 0;
      pending.dueAt = now + kMinIntervalSeconds;
      return false;
    });
  }

 private:
  struct PendingNumber {
    Cue cue;
    double dueAt;
    std::optional<double> lastHitAt;  // time of the last hit; empty until the next `ShowDueNumbers`
  };
  struct ShownNumber {
    Cue cue;
    Vec2 at, size;
    double shownUntil;
  };
  static bool CanCombine(const Cue& one, const Cue& other) {
    constexpr float kMaxDistance = 0.4f;
    return one.shownOn == other.shownOn && one.name == other.name &&
           (one.shownOn || (one.at - other.at).Length() < kMaxDistance);
  }
  /// Returns the width and height of a displayed number, in world units.
  static Vec2 SizeOf(const Cue& cue) {
    const bool isCritical = std::string_view(cue.name) == "Text/CriticalDamage";
    float letters = 1;
    for (std::int64_t rest = cue.number; rest >= 10 && letters < 4; rest /= 10) ++letters;
    return isCritical ? Vec2{0.18f * letters, 0.26f} : Vec2{0.11f * letters, 0.17f};
  }
  bool OverlapsShownNumber(Vec2 at, Vec2 size) const {
    constexpr float kGap = 0.08f;  // with a smaller gap, two numbers look like one
    return std::ranges::any_of(m_shownNumbers, [&](const ShownNumber& number) {
      const Vec2 offset = number.at - at, minDistance = (number.size + size) * 0.5f;
      return std::abs(offset.x) < minDistance.x + kGap && std::abs(offset.y) < minDistance.y;
    });
  }
  // After this time, a hit has almost faded, and a gain flies off.
  static constexpr float kHitVisibleSeconds = 0.45f, kGainVisibleSeconds = 0.6f;
  // A waiting number is dropped this long after the last hit.
  static constexpr float kMaxHitWaitSeconds = 0.6f;
  std::vector<PendingNumber> m_pendingNumbers;
  std::vector<ShownNumber> m_shownNumbers;
};

}  // namespace Viza
