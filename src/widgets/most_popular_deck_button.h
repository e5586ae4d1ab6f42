#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Opens the web page with the most played decks of the player's trophy tier. Hidden if
/// `GlobalCommon::webEndpoint` isn't set.
class MostPopularDeckButton : public Component {
 public:
  /// `trackedEvent` is the event that is sent to the analytics. It shows which page contains the button.
  void OnClicked(std::string trackedEvent);
  void OnCreated() override;
  COMPONENT(MostPopularDeckButton, Component, OnClicked)
};

}  // namespace Viza
