#include "battle/ui/effects/cue_effect.h"
#include "battle/ui/field/pooled_views.h"
#include "engine/draw/line_renderer.h"

namespace Viza {

/// One segment of a chain lightning.
class LightningBolt : public Component, public ICueEffect {
 public:
  void OnCreated() override { line = Object().Get<LineRenderer>(); }
  void Play(const Cue& cue) override {
    Object().scale = {1, 1};
    line->points.clear();
    AddPath({});  // the object is placed where the segment begins
    AddPath(ToCanvasUnits(cue.to - cue.at));
  }
  /// Adds a point to the line.
  void AddPath(Vec2 point) { line->points.push_back(point); }

 private:
  Ref<LineRenderer> line;
  COMPONENT(LightningBolt, Component)
};
REGISTER_COMPONENT(LightningBolt);

}  // namespace Viza
