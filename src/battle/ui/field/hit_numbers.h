#pragma once
#include <algorithm>
#include <vector>

#include "battle/core/cue.h"

namespace Viza {

/// Adds up what hits one monster in quick succession, and waits while another number stands there: so numbers
/// don't cover each other, and tell more.
class HitNumbers {
 public:
  static constexpr float kSeconds = 0.25f;  // between two numbers of a monster

  void Add(const Cue& hit) {
    for (Sum& sum : m_sums)
      if (sum.cue.on == hit.on && sum.cue.name == hit.name) {
        sum.cue.number += hit.number;
        sum.cue.at = hit.at;
        return;
      }
    m_sums.push_back({hit, 0});
  }
  /// Calls for each number that is due; the first hit after a rest is at once.
  template <class ShowIt>
  void ShowDue(float now, const ShowIt& show) {
    std::erase_if(m_taken, [now](const Place& place) { return now >= place.until; });
    std::erase_if(m_sums, [&](Sum& sum) {
      if (now < sum.restsUntil) return false;
      if (sum.cue.number == 0) return true;
      if (IsTaken(sum.cue)) return false;
      m_taken.push_back({sum.cue.name, sum.cue.at, now + kStands});
      show(sum.cue);
      sum.cue.number = 0;
      sum.restsUntil = now + kSeconds;
      return false;
    });
  }

 private:
  struct Sum {
    Cue cue;
    float restsUntil;
  };
  /// Where a number stands. Those of another kind rise further in.
  struct Place {
    const char* name;
    Vec2 at;
    float until;
  };
  bool IsTaken(const Cue& cue) const {
    constexpr Vec2 kRoom{0.5f, 0.24f};  // of a number, in the world
    return std::ranges::any_of(m_taken, [&](const Place& place) {
      const Vec2 way = place.at - cue.at;
      return place.name == cue.name && std::abs(way.x) < kRoom.x && std::abs(way.y) < kRoom.y;
    });
  }
  static constexpr float kStands = 0.45f;  // seconds, until it has faded
  std::vector<Sum> m_sums;
  std::vector<Place> m_taken;
};

}  // namespace Viza
