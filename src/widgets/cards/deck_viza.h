#pragma once
#include "widgets/cards/simple_viza.h"

namespace Viza {

class VizaGauge;

/// A tower with the number of cards that the player has, and whether it is in the current deck.
class DeckViza : public SimpleViza {
 public:
  /// Sets the number of cards. The gauge shows the progress to the next upgrade. With `showEffect`, it counts
  /// up from the previous number.
  virtual void SetCount(int newCount, bool hideGauge = false, bool showEffect = false);
  void SetIsUsingOnDeck();

  int Count() const { return count; }

 protected:
  Ref<VizaGauge> gauge;
  Ref<SceneObject> onDeckObject;
  int count = 0;
  COMPONENT(DeckViza, SimpleViza, gauge, onDeckObject)
};

}  // namespace Viza
