#pragma once
#include "engine/draw/canvas_group.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "engine/motion/curve.h"
#include "tutorial/guide_ui.h"

namespace Viza {

// Positions are shares of the screen's size, from its lower left corner. The templates must anchor the
// elements to that corner.

/// Shows the guide Quori and what she says. An icon that asks for a touch can appear after a while.
class DialogueForm : public Component {
 public:
  void Show(std::string_view text, float fxAppearTime, bool showTouchIcon, Vec2 viewportPosition);
  void MoveTo(Vec2 viewportPosition);
  /// Sets when the touch icon appears, in seconds from now.
  void SetFxAppearTime(float fxAppearTime);
  void SetMood(GuideMood mood);
  void PlayDisappear();
  /// The animation that PlayDisappear starts calls this at its end.
  void Hide();
  bool IsTouchIconShown() const { return fxTouch->IsSelfActive(); }
  void OnFrame() override;

 private:
  Ref<Animator> _animator;
  Ref<Label> textLabel;
  Ref<SceneObject> fxTouch;
  Ref<Image> quori;
  Vec2 _viewportPosition;
  double _fxAppearTime = 0;
  bool _showTouchIcon = false, _isDisappearing = false;
  COMPONENT(DialogueForm, Component, _animator, textLabel, fxTouch, quori, Hide)
};

/// Darkens the screen around an element: the dark area closes in on it, then a text appears above it.
class HighlightForm : public Component {
 public:
  void Show(Vec2 viewportPosition, float diameter) { ShowWithText(viewportPosition, diameter, {}); }
  void ShowWithText(Vec2 viewportPosition, float diameter, std::string_view text);
  /// Widens the bright circle around the element again, then hides the form.
  void Hide();
  void OnCreated() override;
  void OnFrame() override;

 private:
  void SetAnchoredPosition(Vec2 viewportPosition);
  void SetDiameter(float diameter) { Object().SetSize({diameter, diameter}); }

  Ref<Label> textLabel;
  Curve curve;
  float fxTime = 0.3f;
  float _startDiameter = 0, _diameter = 0;
  double _startTime = 0, _endTime = 0;
  COMPONENT(HighlightForm, Component, textLabel, curve, fxTime)
};

/// A ring with a glow inside, in any size.
class HighlightCircle : public Component {
 public:
  void SetDiameter(float diameter);

 private:
  Ref<SceneObject> circle, ring;
  COMPONENT(HighlightCircle, Component, circle, ring)
};

/// Draws attention to an element with a pointing finger, pulsing rings or a glowing circle.
class EffectForm : public Component {
 public:
  void Show(GuideEffectTypes type, Vec2 viewportPosition, float diameter);
  void SetHighlightCircleDiameter(float diameter) { fxHighlightCircle->SetDiameter(diameter); }
  void Hide();
  void OnCreated() override { Hide(); }

 private:
  Ref<SceneObject> fxFinger, fxTouch;
  Ref<HighlightCircle> fxHighlightCircle;
  COMPONENT(EffectForm, Component, fxFinger, fxTouch, fxHighlightCircle)
};

/// A finger that shows how to drag, once or repeatedly, along a trail between two lights.
class DragAndDropForm : public Component {
 public:
  void Show(Vec2 startViewportPosition, Vec2 endViewportPosition, float dragging, bool isLoop = true);
  /// Stops the gesture, but leaves the finger where it is.
  void StopRoutine() { _gestureRoutine.Stop(); }
  void Hide();
  void OnCreated() override { Hide(); }

 private:
  Routine PlayGesture(Vec2 start, Vec2 end, bool isLoop);
  Routine PlayGestureOnce(Vec2 start, Vec2 end);
  void ShowTrail(Vec2 start, Vec2 end);
  void SetVisible(bool shown);

  Ref<SceneObject> fingerTransform;
  Ref<Animator> _fingerAnimator;
  Ref<CanvasGroup> _fingerFadeGroup;
  Ref<SceneObject> trailRoot;               // the whole trail, with both lights
  std::vector<Ref<SceneObject>> endLights;  // the lights at the start and at the end
  std::vector<Ref<SceneObject>> trail;
  Curve draggingCurve;
  float pressTime = 0.25f, draggingTime = 1, releaseTime = 0.3f;
  RoutineHandle _gestureRoutine;
  COMPONENT(DragAndDropForm, Component, fingerTransform, _fingerAnimator, _fingerFadeGroup, trailRoot,
            endLights, trail, draggingCurve, pressTime, releaseTime)
};

}  // namespace Viza
