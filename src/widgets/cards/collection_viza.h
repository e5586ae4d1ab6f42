#pragma once
#include <functional>

#include "engine/motion/animator.h"
#include "widgets/cards/deck_viza.h"

namespace Viza {

class RarityBack;
class RedBadge;

/// A card of the deck page: a tower of the collection, or one in a slot of the deck.
class CollectionViza : public DeckViza {
 public:
  /// In the collection or in the deck, from 0.
  int index = 0;
  std::function<void(CollectionViza&)> OnVizaSelected;

  void SetViza(VizaType type, int classLevel, bool cardImage = false) override;
  void SetCount(int newCount, bool hideGauge = false, bool showEffect = false) override;
  /// A dragged tower is over it and would take its place.
  void SetFocused(bool focused);
  void Greet() { animator->Play("Taken"); }
  /// Whether anybody sees its motion.
  void SetPlaying(bool playing);
  void OnTapped();

 private:
  Ref<RarityBack> back;
  Ref<Label> newText;      // for a tower without a card
  Ref<RedBadge> badge;     // of the kind that the card shows; may be absent
  Ref<Animator> animator;  // swells while its flag Focused is set; its state Taken greets a new tower
  bool m_isFocused = false;
  COMPONENT(CollectionViza, DeckViza, back, newText, badge, animator, OnTapped)
};

/// A tower that is still to be collected: a shadow with its name.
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
