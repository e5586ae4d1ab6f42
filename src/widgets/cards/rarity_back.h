#pragma once
#include "engine/draw/image.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class EffectLegendBack;

/// What a card lies on: its rim tells the rarity. Without an image of its own it is the object's.
class RarityBack : public Component {
 public:
  /// None is plain.
  void SetRarity(Rarity rarity);

 private:
  Ref<Image> rarityBackImage;
  Ref<EffectLegendBack> legendBack;  // shines behind legends; may be absent
  COMPONENT(RarityBack, Component, rarityBackImage, legendBack)
};

}  // namespace Viza
