#pragma once
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

/// A flag that the player can choose as their own.
class CountryFlag : public Component {
 public:
  void SetItem(const std::string& countryCode);
  void OnTapped();

 private:
  Ref<Image> image;
  Ref<Label> label;
  Ref<SceneObject> selected;
  std::string m_countryCode = "default";
  COMPONENT(CountryFlag, Component, image, label, selected, OnTapped)
};

}  // namespace Viza
