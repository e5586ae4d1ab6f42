/*
 * Writes a title and its value into two labels, both of which must be set before SetItem is
 * called.
 */
#pragma once
#include <string_view>

#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

class StatItem : public Component {
 public:
  void SetItem(std::string_view titleText, std::string_view valueText) {
    title->text = titleText;
    value->text = valueText;
  }

 private:
  Ref<Label> title, value;
  COMPONENT(StatItem, Component, title, value)
};

}  // namespace Viza
