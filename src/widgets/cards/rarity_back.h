#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// What a card lies on: its rim tells the rarity. Without an image of its own it is the object's.
class RarityBack : public Component {
 public:
  /// None is plain.
  void SetRarity(Rarity rarity);
  void SetText(std::string_view text);

 private:
  Ref<Image> rarityBackImage;
  Ref<Label> title;         // may be absent
  Ref<SceneObject> legend;  // shines behind legends; may be absent
  COMPONENT(RarityBack, Component, rarityBackImage, title, legend)
};

}  // namespace Viza
