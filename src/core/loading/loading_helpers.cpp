#include "core/loading/loading_helpers.h"

#include "engine/format.h"
#include "engine/motion/animator.h"

namespace Viza {

void SetBarProgress(SceneObject& bar, float fraction, float trackPadding) {
  const float track = bar.Parent() ? bar.Parent()->Size().x : 0;
  bar.SetSize({(track - trackPadding) * fraction, bar.Size().y});
}

std::string PercentText(float fraction) { return ToText(fraction * 100, "N0") + "%"; }

void SetScreenActive(Animator& animator, bool active, bool fast) {
  animator.SetBool("Active", active);
  if (fast) animator.Play(active ? "fadeIn" : "off");
}

}  // namespace Viza
