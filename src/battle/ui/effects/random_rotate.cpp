#include "engine/component_type.h"
#include "engine/random_index.h"

namespace Viza {

/// Rotates an effect randomly each time it is shown, so that many of them don't look the same.
class RandomRotate : public Component {
 public:
  void OnEnabled() override { Object().rotation = static_cast<float>(RandomIndex(360)); }
  COMPONENT(RandomRotate, Component)
};
REGISTER_COMPONENT(RandomRotate);

}  // namespace Viza
