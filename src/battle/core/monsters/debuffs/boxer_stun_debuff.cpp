#include "battle/core/monsters/monster.h"

namespace Viza {
namespace {

/// A punch after which the monster staggers on. Its end protects it from the next one for a while.
struct BoxerStunDebuff : HoldingDebuff {
  float Duration() const override { return 1.5f; }
  void Hold(Monster& monster) const override { monster.debuffStunEffect = true; }
  int TickEnd(int now) const override { return now; }
};
const DebuffFactory::Entry<BoxerStunDebuff> s_boxerStunDebuff{DebuffTrait::BoxerStun};

}  // namespace
}  // namespace Viza
