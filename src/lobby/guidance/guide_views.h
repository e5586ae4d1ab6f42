#pragma once
#include "engine/motion/curve.h"
#include "engine/ui/button.h"
#include "lobby/guidance/guide_command.h"
#include "player/guidance/focus_rect.h"

namespace Viza {

class DialogueForm;

// What a guide shows. Each view has a routine that ends when its step is done; the view stays until somebody
// hides it. What it points at may go at any moment: then the step is done as well.

class GuideComponent : public Component {
 public:
  void Show() { Object().SetActive(true); }
  void Hide() { Object().SetActive(false); }
  COMPONENT(GuideComponent, Component)
};

/// Quori says one message after the other. A tap anywhere goes on, once there was time to read.
class DialogueGuide : public GuideComponent, public ITapped {
 public:
  Routine StartGuide(Messages messageGetters);
  /// Her place, as a share of the screen from its lower left.
  void MoveTo(Vec2 viewportPosition);
  void StopReading() { _readAllMessages = true; }
  void OnTapped(PointerEvent&) override;

 private:
  void SetMessage(std::size_t index);

  Ref<DialogueForm> form;
  float touchGuideStartTime = 0.5f;
  Vec2 _place{0.5f, 0.5f};
  Messages _messageGetters;
  std::size_t _messageIndex = 0;
  bool _readAllMessages = false;
  COMPONENT(DialogueGuide, GuideComponent, form, touchGuideStartTime)
};

/// A window in the dark, around something on the screen.
class GuideFrame : public GuideComponent {
 protected:
  /// With the target's size, a share of the way from another one.
  void Place(const SceneObject& target, Vec2 startSize, float share);
  Vec2 CanvasSize() const;

  Curve curve;
  float duration = 0.4f;
  Vec2 margin;

 private:
  COMPONENT(GuideFrame, GuideComponent, curve, duration, margin)
};

/// The window closes in on a button and stays on it until the player presses it.
class FocusGuide : public GuideFrame {
 public:
  Routine StartButtonGuide(Ref<Button> button, GuideFingerAnchor fingerAnchor);
  void CheckOnClicked();

 private:
  void SetFingerAnchor(GuideFingerAnchor fingerAnchor);

  Ref<SceneObject> block, finger;
  bool _done = false;
  COMPONENT(FocusGuide, GuideFrame, block, finger)
};

/// The same, while Quori tells why.
class FocusDialogueGuide : public GuideComponent {
 public:
  Routine StartButtonGuide(MessageGetter message, Ref<Button> button, GuideFingerAnchor fingerAnchor);

 private:
  Ref<DialogueForm> textBox;
  Ref<FocusGuide> focusGuide;
  COMPONENT(FocusDialogueGuide, GuideComponent, textBox, focusGuide)
};

/// The window opens over an area.
class HighlightGuide : public GuideFrame {
 public:
  Routine Play(Ref<SceneObject> area, std::optional<float> overrideDuration);
  /// Wherever the area has gone.
  void Follow(const SceneObject& area) { Place(area, {}, 1); }
  COMPONENT(HighlightGuide, GuideFrame)
};

/// The same, and then Quori explains it. A tap anywhere goes on.
class HighlightDialogueGuide : public GuideComponent {
 public:
  Routine StartRectGuide(Ref<SceneObject> area, Messages messages, std::optional<float> overrideDuration);

 private:
  Routine Follow(Ref<SceneObject> area);

  Ref<HighlightGuide> highlight;
  Ref<DialogueGuide> dialogue;
  RoutineHandle m_following;
  COMPONENT(HighlightDialogueGuide, GuideComponent, highlight, dialogue)
};

}  // namespace Viza
