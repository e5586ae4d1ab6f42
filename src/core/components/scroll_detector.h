#pragma once
#include <functional>

#include "engine/ui/scroll_view.h"

namespace Viza {

/// Detects when the scroll view of its object stops.
class ScrollDetector : public Component {
 public:
  float threshold = 100;  // below this speed the view counts as stopped, in canvas units per second

  /// Calls `onStopped` once when the view has stopped, with the position of the content.
  void StartDetect(std::function<void(Vec2)> onStopped) { onScrollStopped = std::move(onStopped); }

  void OnCreated() override { srect = Object().Get<ScrollView>(); }
  void OnFrame() override;

 private:
  Ref<ScrollView> srect;
  std::function<void(Vec2)> onScrollStopped;
  COMPONENT(ScrollDetector, Component, threshold)
};

}  // namespace Viza
