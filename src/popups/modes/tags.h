#pragma once
#include <string_view>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/colour.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// A row of coloured labels that describe a game. The template limits their number.
class Tags : public Component {
 public:
  static constexpr std::string_view MANAGER_TAG = "Manager";  // shown to hosts of a private mirror event

  void ResetTags();
  void AddTag(GameMode mode);
  void AddTag(std::string_view text);

 private:
  void SetLabel(std::string_view text, Colour colour);
  std::vector<Ref<SceneObject>> tags;
  std::size_t m_index = 0;  // the next free label
  COMPONENT(Tags, Component, tags)
};

}  // namespace Viza
