#pragma once
#include "engine/draw/image.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class EffectLegendBack;

/// The background of a card, whose rim shows the rarity. If `rarityBackImage` isn't set, uses the image of
/// its own object.
class RarityBack : public Component {
 public:
  /// `Rarity::None` looks like `Rarity::Common`.
  void SetRarity(Rarity rarity);

 private:
  Ref<Image> rarityBackImage;
  Ref<EffectLegendBack> legendBack;  // shines behind legendary cards; may be absent
  COMPONENT(RarityBack, Component, rarityBackImage, legendBack)
};

}  // namespace Viza
