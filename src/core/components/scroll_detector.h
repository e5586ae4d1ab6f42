#pragma once
#include <functional>

#include "engine/ui/scroll_view.h"

namespace Viza {

/// Tells once when the scroll view beside it has come to rest.
class ScrollDetector : public Component {
 public:
  float threshold = 100;  // what is slower counts as rest, in canvas units a second

  /// With the place of the content.
  void StartDetect(std::function<void(Vec2)> onStopped) { onScrollStopped = std::move(onStopped); }

  void OnCreated() override { srect = Object().Get<ScrollView>(); }
  void OnFrame() override;

 private:
  Ref<ScrollView> srect;
  std::function<void(Vec2)> onScrollStopped;
  COMPONENT(ScrollDetector, Component, threshold)
};

}  // namespace Viza
