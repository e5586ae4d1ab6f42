#include "battle/core/monsters/debuff.h"

namespace Viza {
namespace {

/// Does nothing while the monster lives; its death leaves a cloud on the path.
struct VirusDebuff : Debuff {
  void ApplyDebuff(Monster&) override {}
};
const DebuffFactory::Entry<VirusDebuff> s_virusDebuff{DebuffTrait::Virus};

}  // namespace
}  // namespace Viza
