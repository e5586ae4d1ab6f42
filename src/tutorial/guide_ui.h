#pragma once
#include <string_view>

#include "engine/describe.h"
#include "engine/geometry.h"
#include "engine/world.h"

namespace Viza {

DEFINE_ENUM(GuideEffectTypes, Finger, Touch, HighlightCircle)

/// How Quori looks while she speaks: she tells something, shows what to do, or is proud of the player.
DEFINE_ENUM(GuideMood, Talk, Point, Cheer)

/// What shows the tutorial's hints. Places are shares of the screen from its lower left, diameters are in the
/// canvas's units, times in seconds.
class ITutorialGuideUI {
 public:
  virtual void ShowDialogue(std::string_view text, float fxAppearTime, bool showTouchIcon,
                            Vec2 viewportPosition) = 0;
  virtual void HideDialogue() = 0;
  virtual void ShowHighlightWithText(Vec2 viewportPosition, float diameter, std::string_view text) = 0;
  virtual void HideHighlight() = 0;
  virtual void ShowEffect(GuideEffectTypes type, Vec2 viewportPosition, float diameter) = 0;
  virtual void HideEffect() = 0;
  virtual void ShowDragAndDrop(Vec2 startViewportPosition, Vec2 endViewportPosition, float draggingTime) = 0;
  virtual void HideDragAndDrop() = 0;
  /// For the dialogue that is shown, and those to come.
  virtual void SetMood(GuideMood mood) = 0;
  /// What a clip points at, by the name that the script gives it; none for one that isn't there.
  virtual const SceneObject* FindTarget(std::string_view name) const = 0;

 protected:
  ~ITutorialGuideUI() = default;
};

/// The one that the timeline speaks to; none outside the tutorial.
struct GuideUI {
  static inline PerWorld<ITutorialGuideUI*> command{nullptr};
};

}  // namespace Viza
