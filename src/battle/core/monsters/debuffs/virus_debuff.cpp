#include "battle/core/monsters/debuff.h"

namespace Viza {
namespace {

/// Has no effect while the monster lives. When it dies, it leaves a cloud on the path.
struct VirusDebuff : Debuff {
  void ApplyDebuff(Monster&) override {}
};
const DebuffFactory::Registration<VirusDebuff> s_virusDebuff{DebuffTrait::Virus};

}  // namespace
}  // namespace Viza
