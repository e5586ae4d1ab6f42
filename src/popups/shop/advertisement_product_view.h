#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/garage.h"

namespace Viza {

/// A product of the advertisement store. Tapping it starts the advertisement, after which the player gets the
/// product.
class AdvertisementProductView : public Component {
 public:
  void Bind(const AdvertisementProduct& product);
  void OnBuyClicked();

 private:
  bool IsAvailable() const;
  void Purchase();

  Ref<Image> icon;
  Ref<Label> titleLabel, amountLabel, boughtPerLimitLabel;
  Ref<SceneObject> priceObject, soldoutObj;
  AdvertisementProduct m_product;
  COMPONENT(AdvertisementProductView, Component, icon, titleLabel, amountLabel, boughtPerLimitLabel,
            priceObject, soldoutObj, OnBuyClicked)
};

}  // namespace Viza
