#include "core/components/emoticon_sprite_pool.h"

namespace Viza {

REGISTER_COMPONENT(EmoticonSpritePool);

Sprite EmoticonSpritePool::Get(Emoticon::Types kind) const {
  const std::string_view name = NameOf(kind);
  if (name.empty()) return defaultSprite;
  const Sprite sprite("emoticon/" + std::string(name));
  return sprite.IsMissing() ? defaultSprite : sprite;
}

Sprite EmoticonSpritePool::Get(std::string_view kind) const {
  const auto value = ValueOfNameOrNumber<Emoticon::Types>(kind);
  return value ? Get(*value) : defaultSprite;
}

}  // namespace Viza
