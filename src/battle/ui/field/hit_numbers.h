#pragma once
#include <vector>

#include "battle/core/cue.h"

namespace Viza {

/// Adds up what hits one monster in quick succession: so its numbers don't cover each other, and tell more.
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
    std::erase_if(m_sums, [&](Sum& sum) {
      if (now < sum.restsUntil) return false;
      if (sum.cue.number == 0) return true;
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
  std::vector<Sum> m_sums;
};

}  // namespace Viza
