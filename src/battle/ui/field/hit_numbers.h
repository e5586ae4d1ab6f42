#pragma once
#include <algorithm>
#include <cmath>
#include <optional>
#include <string_view>
#include <vector>

#include "battle/core/cue.h"

namespace Viza {

/// Adds up what hits one monster, or is gained in one place, in quick succession, and waits while another
/// number stands there: so numbers don't cover each other, and tell more.
class HitNumbers {
 public:
  static constexpr float kSeconds = 0.25f;  // between two numbers of a monster

  /// `life` tells what was hit from what the same object is later. Call `DropStale` before the hits of a
  /// frame.
  void Add(const Cue& hit, std::int64_t life = 0) {
    for (Sum& sum : m_sums)
      if (IsOfOne(sum.cue, hit)) {
        sum.cue.number += hit.number;
        sum.cue.at = hit.at;
        sum.waitsSince.reset();
        return;
      }
    m_sums.push_back({hit, life, 0, {}});
  }
  /// A crowd can keep a number waiting until what was hit is something else.
  template <class LifeOf>
  void DropStale(const LifeOf& lifeOf) {
    std::erase_if(m_sums, [&](const Sum& sum) { return lifeOf(sum.cue) != sum.life; });
  }
  /// Calls for each number that is due; the first hit after a rest is at once. `placeOf` tells where the
  /// number of a cue stands now, for it goes along with its monster. Hits that find no room for a while are
  /// left out: where a crowd falls at its gate, they would still rise when nobody is there any more.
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
    std::optional<double> waitsSince;  // the last hit; none: it has just come
  };
  struct Standing {
    Cue cue;
    Vec2 at, size;
    double until;
  };
  static bool IsOfOne(const Cue& one, const Cue& other) {
    constexpr float kNear = 0.4f;
    return one.on == other.on && one.name == other.name && (one.on || (one.at - other.at).Length() < kNear);
  }
  /// What a number covers, in the world.
  static Vec2 SizeOf(const Cue& cue) {
    const bool isGreat = std::string_view(cue.name) == "Text/CriticalDamage";
    float letters = 1;
    for (std::int64_t rest = cue.number; rest >= 10 && letters < 4; rest /= 10) ++letters;
    return isGreat ? Vec2{0.18f * letters, 0.26f} : Vec2{0.11f * letters, 0.17f};
  }
  bool IsTaken(Vec2 at, Vec2 size) const {
    constexpr float kGap = 0.08f;  // narrower, two numbers would read as one
    return std::ranges::any_of(m_standing, [&](const Standing& number) {
      const Vec2 way = number.at - at, room = (number.size + size) * 0.5f;
      return std::abs(way.x) < room.x + kGap && std::abs(way.y) < room.y;
    });
  }
  // Seconds, until a hit has faded, and until a gain flies off
  static constexpr float kHitStands = 0.45f, kGainStands = 0.6f;
  static constexpr float kHitWaits = 0.6f;  // at most
  std::vector<Sum> m_sums;
  std::vector<Standing> m_standing;
};

}  // namespace Viza
