#pragma once
#include <string>

#include "engine/draw/image.h"

namespace Viza {

/// A clan's badge: an emblem in the clan's colour.
class ClanBadge : public Component {
 public:
  /// The colour as in "FF8020"; what is no colour counts as white.
  void Bind(int emblemIndex, const std::string& emblemColor);
  void SetNoClan();

 private:
  Ref<Image> back, emblem;
  COMPONENT(ClanBadge, Component, back, emblem)
};

}  // namespace Viza
