#pragma once
#include <string_view>

#include "engine/component_type.h"
#include "engine/draw/sprite.h"
#include "rules/rewards/reward_types.h"

namespace Viza {

/// The pictures of emoticons, by kind or by its name.
class EmoticonSpritePool : public Component {
 public:
  Sprite defaultSprite{"emoticon/emo_1"};  // for what has none

  Sprite Get(Emoticon::Types kind) const;
  Sprite Get(std::string_view kind) const;
  COMPONENT(EmoticonSpritePool, Component, defaultSprite)
};

}  // namespace Viza
