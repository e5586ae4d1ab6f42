#pragma once
#include <vector>

#include "engine/draw/label.h"

namespace Viza {

/// The card of an event whose hosts invite players to mirror duels: it counts down to the start, then to the
/// end, and is gone at other times.
class EventPrivateMirrorMode : public Component {
 public:
  /// Looks whether there is one. While it is shown the card follows the event by itself.
  void UpdateContent();
  void OnEnabled() override { Start(Follow()); }
  void Preview() { ShowExample(0); }
  void PreviewAhead() { ShowExample(5'000); }

 private:
  Routine Follow();
  void ShowExample(int secondsToStart);
  void Show(int secondsShown);
  void OnPlay();
  void OnHelp();
  void OnLink();

  Ref<Label> remainingText, messageText;
  std::vector<Ref<SceneObject>> showAtPreparing, showAtProcessing;
  COMPONENT(EventPrivateMirrorMode, Component, remainingText, messageText, showAtPreparing, showAtProcessing,
            OnPlay, OnHelp, OnLink, Preview, PreviewAhead)
};

}  // namespace Viza
