#include "engine/component_type.h"
#include "engine/random_choice.h"

namespace Viza {

/// Turns an effect by chance each time that it is shown: a hail of the same must not look it.
class RandomRotate : public Component {
 public:
  void OnEnabled() override { Object().rotation = static_cast<float>(RandomIndex(360)); }
  COMPONENT(RandomRotate, Component)
};
REGISTER_COMPONENT(RandomRotate);

}  // namespace Viza
