#pragma once
#include <string>

#include "engine/draw/image.h"

namespace Viza {

/// A clan's badge: an emblem in the clan's colour.
class ClanBadge : public Component {
 public:
  /// The colour as in "FF8020"; what is no colour counts as white.
  void Bind(int emblemIndex, const std::string& emblemColor);
  void Bind(int emblemIndex, Colour colour);
  void SetNoClan();

  /// The first for a number that has none: another player may tell any.
  static Sprite GetEmblemSprite(int index);

  int EmblemIndex() const { return m_emblemIndex; }
  Colour Color() const { return emblem->colour; }
  std::string EmblemColor() const;  // as Bind reads it

 private:
  Ref<Image> back, emblem;
  int m_emblemIndex = 0;
  COMPONENT(ClanBadge, Component, back, emblem)
};

}  // namespace Viza
