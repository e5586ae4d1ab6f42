#pragma once
#include <vector>

#include "engine/draw/label.h"

namespace Viza {

/// The card of an event in which hosts invite players to mirror duels. It counts down to the start, then to
/// the end.
class EventPrivateMirrorMode : public Component {
 public:
  /// Shows the card if there is an event, otherwise hides it. While shown, the card updates itself every
  /// second, and disappears when the event has ended.
  void UpdateContent();
  void OnEnabled() override { StartRoutine(UpdateRegularly()); }
  void Preview() { ShowExample(0); }
  void PreviewBeforeStart() { ShowExample(5'000); }

 private:
  Routine UpdateRegularly();
  void ShowExample(int secondsToStart);
  void Show(int secondsShown);
  void OnPlayClicked();
  void OnHelpClicked();
  void OnLinkClicked();

  Ref<Label> remainingText, messageText;
  std::vector<Ref<SceneObject>> showAtPreparing, showAtProcessing;
  COMPONENT(EventPrivateMirrorMode, Component, remainingText, messageText, showAtPreparing, showAtProcessing,
            OnPlayClicked, OnHelpClicked, OnLinkClicked, Preview, PreviewBeforeStart)
};

}  // namespace Viza
