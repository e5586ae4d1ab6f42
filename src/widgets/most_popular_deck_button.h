#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Leads to the web page with the decks that win most among players of the same strength.
class MostPopularDeckButton : public Component {
 public:
  /// The event tells from which page.
  void OnClicked(std::string trackedEvent);
  COMPONENT(MostPopularDeckButton, Component, OnClicked)
};

}  // namespace Viza
