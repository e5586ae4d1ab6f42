#pragma once
#include "engine/world.h"

namespace Viza {

/// When the server granted something. Rewards are shown one after another: the player's records may have been
/// read again before an amount's turn comes, and then they hold it.
class GrantedMoment {
 public:
  bool IsCounted() const { return m_reads != s_reads.Get(); }
  static void OnRecordsRead() { ++s_reads.Get(); }

 private:
  static inline PerWorld<int> s_reads = 0;
  int m_reads = s_reads;
};

}  // namespace Viza
