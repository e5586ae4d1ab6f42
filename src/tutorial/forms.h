#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "tutorial/guide_ui.h"

namespace Viza {

/// A line of the tutorial in a box, and after a while the sign that a touch goes on.
class DialogueForm : public Component {
 public:
  void Show(std::string_view text, float fxAppearTime, bool showTouchIcon, Vec2 viewportPosition);
  void PlayDisappear() { Object().SetActive(false); }
  void OnFrame() override;

 private:
  Ref<Label> textLabel;
  Ref<SceneObject> fxTouch;
  float _fxAppearTime = 0;
  bool _showTouchIcon = false;
  COMPONENT(DialogueForm, Component, textLabel, fxTouch)
};

/// A ring around what is spoken of, with a word.
class HighlightForm : public Component {
 public:
  void ShowWithText(Vec2 viewportPosition, float diameter, std::string_view text);
  void Hide() { Object().SetActive(false); }

 private:
  Ref<Label> textLabel;
  COMPONENT(HighlightForm, Component, textLabel)
};

/// Points at what to press.
class EffectForm : public Component {
 public:
  void Show(GuideEffectTypes type, Vec2 viewportPosition, float diameter);
  void Hide();

 private:
  Ref<SceneObject> fxFinger, fxTouch, fxHighlightCircle;
  COMPONENT(EffectForm, Component, fxFinger, fxTouch, fxHighlightCircle)
};

/// A finger that shows again and again how to drag.
class DragAndDropForm : public Component {
 public:
  void Show(Vec2 startViewportPosition, Vec2 endViewportPosition, float draggingTime);
  void Hide();

 private:
  Routine Gesture(Vec2 start, Vec2 end, float draggingTime);
  Ref<SceneObject> fingerTransform;
  RoutineHandle _gestureRoutine;
  COMPONENT(DragAndDropForm, Component, fingerTransform)
};

}  // namespace Viza
