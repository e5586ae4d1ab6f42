#pragma once
#include <string_view>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/colour.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// A row of coloured words that tell what kind of game is meant. It has room for as many as its template.
class Tags : public Component {
 public:
  static constexpr std::string_view MANAGER_TAG = "Manager";  // who hosts an event

  void ResetTags();
  void AddTag(GameMode mode);
  void AddTag(std::string_view text);

 private:
  void SetLabel(std::string_view text, Colour colour);
  std::vector<Ref<SceneObject>> tags;
  std::size_t m_index = 0;  // of the next
  COMPONENT(Tags, Component, tags)
};

}  // namespace Viza
