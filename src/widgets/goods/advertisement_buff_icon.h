#pragma once
#include "engine/draw/image.h"
#include "rules/player_types.h"

namespace Viza {

/// The icon of a battle buff, with a light effect while the buff is active.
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
