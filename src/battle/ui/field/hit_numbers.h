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
  static constexpr float kSeconds = 0.25f;  // shortest time between two numbers of the same kind on a monster

  /// `life` identifies the monster, as its object is reused for others. Call `DropStale` before you add the
  /// hits of a frame.
  void Add(const Cue& hit, std::int64_t life = 0) {
    for (Sum& sum : m_sums)
      if (CanCombine(sum.cue, hit)) {
        sum.cue.number += hit.number;
        sum.cue.at = hit.at;
        sum.waitsSince.reset();
        return;
      }
    m_sums.push_back({hit, life, 0, {}});
  }
  /// Removes the hits on monsters whose object has become another monster. This can happen in a crowd, where
  /// numbers have to wait for free space.
  template <class LifeOf>
  void DropStale(const LifeOf& lifeOf) {
    std::erase_if(m_sums, [&](const Sum& sum) { return lifeOf(sum.cue) != sum.life; });
  }
  /// Calls `show` for each number that is due. The first hit after a pause is due at once. `placeOf` returns
  /// the current position of a cue's number, which follows its monster. Hits that find no free space in time
  /// are dropped.
  template <class ShowIt, class PlaceOf>
  void ShowDue(double now, const ShowIt& show, const PlaceOf& placeOf) {
    std::erase_if(m_standing, [now](const Standing& number) { return now >= number.until; });
    for (Standing& number : m_standing) number.at = placeOf(number.cue);
    std::erase_if(m_sums, [&](Sum& sum) {
      if (!sum.waitsSince) sum.waitsSince = now;
      if (now < sum.restsUntil) return false;
      if (sum.cue.number == 0 || (sum.cue.on && now - *sum.waitsSince > kHitWaits)) return true;
      const Vec2 at = placeOf(sum.cue), size = SizeOf(sum.cue);
      if (IsTaken(at, size)) return false;
      m_standing.push_back({sum.cue, at, size, now + (sum.cue.on ? kHitStands : kGainStands)});
      show(sum.cue);
      sum.cue.number = 0;
      sum.restsUntil = now + kSeconds;
      return false;
    });
  }

 private:
  struct Sum {
    Cue cue;
    std::int64_t life;
    double restsUntil;
    std::optional<double> waitsSince;  // time of the last hit; empty until the next `ShowDue`
  };
  struct Standing {
    Cue cue;
    Vec2 at, size;
    double until;
  };
  static bool CanCombine(const Cue& one, const Cue& other) {
    constexpr float kNear = 0.4f;
    return one.on == other.on && one.name == other.name && (one.on || (one.at - other.at).Length() < kNear);
  }
  /// Returns the width and height of a displayed number, in world units.
  static Vec2 SizeOf(const Cue& cue) {
    const bool isGreat = std::string_view(cue.name) == "Text/CriticalDamage";
    float letters = 1;
    for (std::int64_t rest = cue.number; rest >= 10 && letters < 4; rest /= 10) ++letters;
    return isGreat ? Vec2{0.18f * letters, 0.26f} : Vec2{0.11f * letters, 0.17f};
  }
  bool IsTaken(Vec2 at, Vec2 size) const {
    constexpr float kGap = 0.08f;  // with a smaller gap, two numbers look like one
    return std::ranges::any_of(m_standing, [&](const Standing& number) {
      const Vec2 way = number.at - at, room = (number.size + size) * 0.5f;
      return std::abs(way.x) < room.x + kGap && std::abs(way.y) < room.y;
    });
  }
  // Seconds until a hit has almost faded, and until a gain flies off.
  static constexpr float kHitStands = 0.45f, kGainStands = 0.6f;
  static constexpr float kHitWaits = 0.6f;  // seconds from the last hit until a waiting number is dropped
  std::vector<Sum> m_sums;
  std::vector<Standing> m_standing;
};

}  // namespace Viza
