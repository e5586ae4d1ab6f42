#pragma once
#include "engine/motion/curve.h"
#include "engine/ui/button.h"
#include "lobby/guidance/guide_command.h"
#include "player/guidance/focus_rect.h"

namespace Viza {

class DialogueForm;

// The views of the guides. A view stays visible after its routine has ended, until Hide is called.

class GuideComponent : public Component {
 public:
  void Show() { Object().SetActive(true); }
  void Hide() { Object().SetActive(false); }
  COMPONENT(GuideComponent, Component)
};

/// Quori says one message after the other. Once the touch icon has appeared, a tap anywhere shows the next
/// message.
class DialogueGuide : public GuideComponent, public ITapped {
 public:
  Routine StartGuide(Messages messageGetters);
  /// Sets Quori's position as a fraction of the screen, from its lower left corner.
  void MoveTo(Vec2 viewportPosition);
  void EndDialogue() { _readAllMessages = true; }
  void OnTapped(PointerEvent&) override;

 private:
  void SetMessage(std::size_t index);

  Ref<DialogueForm> form;
  float touchGuideStartTime = 0.5f;
  Vec2 _viewportPosition{0.5f, 0.5f};
  Messages _messageGetters;
  std::size_t _messageIndex = 0;
  bool _readAllMessages = false;
  COMPONENT(DialogueGuide, GuideComponent, form, touchGuideStartTime)
};

/// A frame around a target. The screen outside the frame is darkened.
class GuideFrame : public GuideComponent {
 protected:
  /// Places the frame around the target. `progress` is that of its size from `startSize` to the size of the
  /// target.
  void PlaceAround(const SceneObject& target, Vec2 startSize, float progress);
  Vec2 CanvasSize() const;

  Curve curve;
  float duration = 0.4f;
  Vec2 margin;

 private:
  COMPONENT(GuideFrame, GuideComponent, curve, duration, margin)
};

/// Shrinks the frame from the whole screen to a button, and waits for the player to press it.
class FocusGuide : public GuideFrame {
 public:
  Routine StartButtonGuide(Ref<Button> button, GuideFingerAnchor fingerAnchor);
  void CheckOnClicked();  // called when the player presses the button; ends the guide

 private:
  void SetFingerAnchor(GuideFingerAnchor fingerAnchor);

  Ref<SceneObject> block, finger;
  bool _done = false;
  COMPONENT(FocusGuide, GuideFrame, block, finger)
};

/// Shrinks the frame to a button, while Quori explains why the player should press it.
class FocusDialogueGuide : public GuideComponent {
 public:
  Routine StartButtonGuide(MessageGetter message, Ref<Button> button, GuideFingerAnchor fingerAnchor);

 private:
  Ref<DialogueForm> textBox;
  Ref<FocusGuide> focusGuide;
  COMPONENT(FocusDialogueGuide, GuideComponent, textBox, focusGuide)
};

/// Enlarges the frame until it surrounds an area.
class HighlightGuide : public GuideFrame {
 public:
  Routine Play(Ref<SceneObject> area, std::optional<float> overrideDuration);
  /// Moves the frame to the area's current position.
  void MoveToArea(const SceneObject& area) { PlaceAround(area, {}, 1); }
  COMPONENT(HighlightGuide, GuideFrame)
};

/// Opens the frame around an area, and then Quori explains it.
class HighlightDialogueGuide : public GuideComponent {
 public:
  Routine StartRectGuide(Ref<SceneObject> area, Messages messages, std::optional<float> overrideDuration);

 private:
  Routine FollowArea(Ref<SceneObject> area);

  Ref<HighlightGuide> highlight;
  Ref<DialogueGuide> dialogue;
  RoutineHandle m_following;
  COMPONENT(HighlightDialogueGuide, GuideComponent, highlight, dialogue)
};

}  // namespace Viza
