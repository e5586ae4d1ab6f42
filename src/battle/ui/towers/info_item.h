#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"

namespace Viza {

struct VizaUpgradeProperty;

/// A row of a tower's statistics.
class InfoItem : public Component {
 public:
  void SetItem(const Sprite& picture, std::string_view title, std::string_view value,
               std::string_view classLevel = {}, std::string_view powerUp = {});
  void SetItem(const VizaUpgradeProperty& property);

 private:
  Ref<Image> icon;
  Ref<Label> titleText, valueText, classLevelText;
  Ref<Label> powerUpText;  // only in battles and among towers
  COMPONENT(InfoItem, Component, icon, titleText, valueText, classLevelText, powerUpText)
};

}  // namespace Viza
