#include "battle/core/monsters/monster.h"

namespace Viza {
namespace {

/// Lets the monster move only very slowly. Afterwards it can't be stunned again for a while.
struct BoxerStunDebuff : HoldingDebuff {
  float Duration() const override { return 1.5f; }
  void Hold(Monster& monster) const override { monster.debuffStunEffect = true; }
  int GetTickEnd(int now) const override { return now; }
};
const DebuffFactory::Entry<BoxerStunDebuff> s_boxerStunDebuff{DebuffTrait::BoxerStun};

}  // namespace
}  // namespace Viza
