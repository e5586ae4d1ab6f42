#pragma once
#include "engine/draw/image.h"
#include "rules/player_types.h"

namespace Viza {

/// The picture of a battle buff. A light goes over it while the buff runs.
class AdvertisementBuffIcon : public Component {
 public:
  void Bind(AdBuffTypes type);
  bool Ongoing() const;
  void OnFrame() override { activatedFx->SetActive(Ongoing()); }

 private:
  Ref<Image> iconImage;
  Ref<SceneObject> activatedFx;
  AdBuffTypes m_type{};
  COMPONENT(AdvertisementBuffIcon, Component, iconImage, activatedFx)
};

}  // namespace Viza
