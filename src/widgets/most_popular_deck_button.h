#pragma once
#include "engine/component_type.h"

namespace Viza {

/// Leads to the web page with the decks that win most among players of the same strength, where there is one.
class MostPopularDeckButton : public Component {
 public:
  /// The event tells from which page.
  void OnClicked(std::string trackedEvent);
  void OnCreated() override;
  COMPONENT(MostPopularDeckButton, Component, OnClicked)
};

}  // namespace Viza
