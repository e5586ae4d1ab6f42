#include "core/components/animator_passer.h"

#include <algorithm>

namespace Viza {

REGISTER_COMPONENT(AnimatorPasser);

void AnimatorPasser::InvokeActions(std::string key) {
  const auto found = std::ranges::find(onActions, key, &decltype(onActions)::value_type::first);
  if (found == onActions.end()) return;
  const std::function<void()> action = found->second;  // it may set further ones
  if (action) action();
}

}  // namespace Viza
