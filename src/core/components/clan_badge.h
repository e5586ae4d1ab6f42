#pragma once
#include <string>

#include "engine/draw/image.h"

namespace Viza {

/// A clan's badge: an emblem in the clan's colour.
class ClanBadge : public Component {
 public:
  /// `emblemColor` is hexadecimal, such as "FF8020". White if it is invalid.
  void Bind(int emblemIndex, const std::string& emblemColor);
  void Bind(int emblemIndex, Colour colour);
  void SetNoClan();

  /// Returns the emblem's picture. An invalid index, which another player may have sent, selects the first
  /// emblem.
  static Sprite GetEmblemSprite(int index);

  int EmblemIndex() const { return m_emblemIndex; }
  Colour Color() const { return emblem->colour; }
  std::string EmblemColor() const;  // the colour as text, as Bind expects it

 private:
  Ref<Image> back, emblem;
  int m_emblemIndex = 0;
  COMPONENT(ClanBadge, Component, back, emblem)
};

}  // namespace Viza
