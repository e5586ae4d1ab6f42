#pragma once
#include <functional>

#include "engine/motion/animator.h"
#include "widgets/cards/deck_viza.h"

namespace Viza {

class RarityBack;
class RedBadge;

/// A tower card that the player can tap, such as one in the collection or in a slot of the deck.
class CollectionViza : public DeckViza {
 public:
  /// For a card of the deck: its slot, from 0.
  int index = 0;
  std::function<void(CollectionViza&)> OnVizaSelected;

  void SetViza(VizaType type, int classLevel, bool cardImage = false) override;
  void SetCount(int newCount, bool hideGauge = false, bool showEffect = false) override;
  /// Enlarges the card if `focused` is true, to show that a dragged tower would replace it.
  void SetFocused(bool focused);
  void PlayPlacedAnimation() { animator->Play("Taken"); }
  /// Starts or stops the animation of the gauge. It should be stopped while the card isn't visible.
  void SetGaugeAnimationEnabled(bool playing);
  void OnTapped();

 private:
  Ref<RarityBack> back;
  Ref<Label> newText;  // the text "New!!", shown if `count` is 0
  Ref<RedBadge> badge;
  // The animator's flag `Focused` enlarges the card. Its state `Taken` is played after the player has put
  // another tower into this slot of the deck.
  Ref<Animator> animator;
  bool m_isFocused = false;
  COMPONENT(CollectionViza, DeckViza, back, newText, badge, animator, OnTapped)
};

/// A tower that the player hasn't collected yet: a darkened picture with its name.
class LockedViza : public SimpleViza {
 public:
  std::function<void(LockedViza&)> OnVizaSelected;

  void SetViza(VizaType type, int classLevel, bool cardImage = false) override;
  void OnTapped();

 private:
  Ref<RarityBack> back;
  COMPONENT(LockedViza, SimpleViza, back, OnTapped)
};

}  // namespace Viza
