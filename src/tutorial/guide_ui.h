#pragma once
#include <string_view>

#include "engine/describe.h"
#include "engine/geometry.h"
#include "engine/world.h"

namespace Viza {

DEFINE_ENUM(GuideEffectTypes, Finger, Touch, HighlightCircle)

/// Quori's look while she speaks: explaining, pointing at something, or proud of the player.
DEFINE_ENUM(GuideMood, Talk, Point, Cheer)

/// Shows the tutorial's hints. Times are in seconds, and diameters are in canvas units. Positions are
/// fractions of the screen, from its lower left corner.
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
  /// Sets Quori's look for the current dialogue and the following ones.
  virtual void SetMood(GuideMood mood) = 0;
  /// Returns the object that the tutorial's script calls `name`, or null if there is none.
  virtual const SceneObject* FindTarget(std::string_view name) const = 0;

 protected:
  ~ITutorialGuideUI() = default;
};

/// Gives the clips of the tutorial's timeline access to the hints. `command` is null outside the tutorial.
struct GuideUI {
  static inline PerWorld<ITutorialGuideUI*> command{nullptr};
};

}  // namespace Viza
