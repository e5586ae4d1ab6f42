#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Opens the web page with the decks that players of the same tier use most. Hidden if
/// `GlobalCommon::webEndpoint` isn't set.
class MostPopularDeckButton : public Component {
 public:
  /// `trackedEvent` is the event that is sent to the analytics. It shows which page contains the button.
  void OnClicked(std::string trackedEvent);
  void OnCreated() override;
  COMPONENT(MostPopularDeckButton, Component, OnClicked)
};

}  // namespace Viza
