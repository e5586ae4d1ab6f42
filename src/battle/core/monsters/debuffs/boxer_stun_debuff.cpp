#include "battle/core/monsters/monster.h"

namespace Viza {
namespace {

/// Lets the monster move only very slowly. Afterwards it can't be stunned again for a while.
struct BoxerStunDebuff : HoldingDebuff {
  float DurationSeconds() const override { return 1.5f; }
  void Hold(Monster& monster) const override { monster.debuffStunEffect = true; }
  int GetEndTickToStore(int now) const override { return now; }
};
const DebuffFactory::Registration<BoxerStunDebuff> s_boxerStunDebuff{DebuffTrait::BoxerStun};

}  // namespace
}  // namespace Viza
